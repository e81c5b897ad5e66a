#include "Classes/STL/DVLabel.h"

#include "Classes/core/DvGM.h"

namespace {

constexpr struct {
  const char* language;
  float up;
} kShifts[] = {{"Korean", 3}, {"Arabic", 3}, {"Japanese", 6}, {"Russian", 5}};

}  // namespace

DVLabel* DVLabel::create(const std::string& text, const std::string& font) {
  return make<DVLabel>(text, 24.0f);
}

void DVLabel::setAlignment(Align alignment) {
  TextStyle changed = style();
  changed.align = alignment;
  setStyle(changed);
}

void DVLabel::setPosition(Point place) {
  const std::string language = DvGM::shared()->getUsingLanguange();
  for (const auto& shift : kShifts)
    if (language == shift.language) place.y += shift.up;
  Label::setPosition(place);
}
