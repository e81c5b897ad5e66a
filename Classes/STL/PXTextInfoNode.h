// A block of text rows: one label a row, or a title and its value, given as "title+++value". The first text
// is the top row; the block stands on its origin.
#pragma once

#include <string>
#include <vector>

#include "Classes/STL/Widgets.h"
#include "Classes/core/Prelude.h"
#include "engine/base/Property.h"
#include "engine/nodes/Label.h"

// "Title:" at one end of a row and its value at the other; the title where reading starts.
struct PairRow {
  float left, right, y;
};
void addPair(Node* parent, const std::string& title, const std::string& value, PairRow row,
             LabelLook titleLook, LabelLook valueLook);
// The text of a title that always stands left of its value: with a colon, except in languages that are read
// from the right.
std::string titleOnTheLeft(const std::string& title);

class PXTextInfoNode : public Node {
 public:
  static PXTextInfoNode* textInfoWithArray(const std::vector<std::string>& texts);
  static PXTextInfoNode* textInfo2ColWithArray(const std::vector<std::string>& texts);
  static PXTextInfoNode* textInfo2ColWithArrayRight(const std::vector<std::string>& texts);

  PROPERTY(int, FontSize, 20)
  PROPERTY(int, TextSpace, 2)  // points between rows
  PROPERTY(Color, TitleColor, kPaleBlue)
  PROPERTY(Color, TextColor, kPaleYellow)
  PROPERTY(RefPtr<Label>, FirstLabel, nullptr)  // the top row's value
  PROPERTY(RefPtr<Label>, FirstTitle, nullptr)

 private:
  void addPairs(const std::vector<std::string>& texts, bool fromRight);
  float rowY(const std::vector<std::string>& texts, size_t row, const Label* label) const;
};
