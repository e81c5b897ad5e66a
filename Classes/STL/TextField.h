// Texts that people write: the field in which the player types, and labels for what others have typed.
#pragma once

#include "Classes/STL/Widgets.h"
#include "engine/nodes/EditBox.h"

struct FieldLook {
  Size size;
  int mostCharacters;
  float textSize = 24;
  const char* picture = "UI/name_input_box.png";
  EditBox::ReturnKey returnKey = EditBox::ReturnKey::Done;
  int priority = priority::kDialog, z = 1, tag = -1;
};
EditBox* addTextField(Node* parent, Point middle, const FieldLook& look);

// Whatever the text holds, it stays in its place: one line of `look.fit`, or as many as go into `look.box`.
// What is too long gets somewhat smaller, and then ends in "…". This holds for its later texts too.
DVLabel* addForeignText(Node* parent, const std::string& text, Point place, const LabelLook& look);

// A rough count by bytes, for places where measuring the text would take too long.
int estimateLines(const std::string& text, int bytesPerLine);
