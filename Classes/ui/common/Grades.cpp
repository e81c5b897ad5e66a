/*
 * Turns aptitudes and grades into colours and picture names, and plays a ray effect that removes
 * itself at the end.
 */
#include "Classes/ui/common/Grades.h"

#include "Classes/STL/Widgets.h"
#include "Classes/core/Constants.h"
#include "engine/scene/Action.h"

Color gradeColor(int aptitude) {
  constexpr Color kColors[] = {kTextGreen, kTextBlue, kTextViolet, kTextOrange};
  return aptitude >= 1 && aptitude <= std::ssize(kColors) ? kColors[aptitude - 1] : kWhite;
}

std::string gradePicture(int grade) {
  // Grade 1 gives order_d.png and 4 gives order_a.png; 5 gets the s, and so does any number out of
  // range.
  return std::string("UI/transform/order_") + (grade >= 1 && grade <= 4 ? "dcba"[grade - 1] : 's') + ".png";
}

void addRay(Node* parent, Point place, float turnSeconds, int z, int tag) {
  // Growing takes 0.2 seconds and runs beside the turn; the fade starts when both are done.
  addIcon(parent, "UI/raylevelup.png", place, {.scale = 0, .z = z, .tag = tag})
      ->run(act::sequence(act::together(act::scaleTo(0.2f, 1), act::rotateBy(turnSeconds, 360)),
                          act::fadeOut(1), act::removeSelf()));
}
