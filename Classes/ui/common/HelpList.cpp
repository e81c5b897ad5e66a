/*
 * Lays out numbered help texts as rows of a scrolling list. init measures each text first, because
 * the list is given all row sizes at once, and fillRow later builds a row from what was stored.
 * texts_ and sizes_ are filled in step, so one row number fits both.
 */
#include "Classes/ui/common/HelpList.h"

#include <algorithm>

#include "Classes/STL/TextField.h"
#include "Classes/STL/Widgets.h"

namespace {

constexpr float kLineHeight = 45;
// In both looks the box is 30 points wider than the paragraph: fillRow puts the box at 20 and the
// text at 40, which leaves 20 points on the left and 10 on the right.
constexpr HelpList::Look kCentre{{20, 40, 920, 470}, 850, 880, 122};
constexpr HelpList::Look kPopUp{{210, 80, 540, 470}, 470, 500, 59};

Label* addParagraph(Node* parent, const std::string& text, float width) {
  return addText(
      parent, text, {},
      {.size = 20, .color = kPaleBlue, .anchor = {0, 1}, .box = {width, 0}, .align = Align::Left, .z = 2});
}

}  // namespace

int getLineCount(const std::string& text, int limit) { return estimateLines(text, limit + 1); }

bool HelpList::init(const std::string& prefix, int count, const Look& look) {
  if (!Layer::init()) return false;
  look_ = look;
  // Only there to hold the paragraphs while their heights are read. They must be as wide as those
  // in fillRow, or the rows would not fit their texts.
  Node* measure = Node::create();
  for (int line = 1; line <= count; ++line) {
    const std::string text = tr(prefix + std::to_string(line));
    const float height = addParagraph(measure, text, look.text)->height();
    // Two lines give (90 + 100) / 500 * 281, about 107 points. The row takes this or the text's
    // height plus 40, whichever is more.
    const float box = (kLineHeight * static_cast<float>(getLineCount(text, look.limit)) + 100) / 500 * 281;
    texts_.push_back(text);
    // The count is rough: a box is never lower than its text.
    sizes_.push_back({look.place.width, look.box > 0 ? std::max(box, height + 40) : height});
  }
  addList(this, look.place, {}, count, call(this, &HelpList::fillRow))->setSizes(sizes_);
  return true;
}

void HelpList::fillRow(TableCell* cell, int row) {
  const float height = cell->height();
  if (look_.box > 0) addFrame(cell, Style::Notice, {look_.box, height}, {20, 0}, {.anchor = {0, 0}, .z = 1});
  // The paragraph hangs from its upper left corner, 20 points below the top of the box, or right
  // at the top of the cell if there is no box.
  addParagraph(cell, texts_[static_cast<size_t>(row)], look_.text)
      ->setPosition(40, look_.box > 0 ? height - 20 : height);
}

DVHelpNode* DVHelpNode::create(const std::string& contentKey, int count) {
  return make<DVHelpNode>(contentKey + "_content_", count, kCentre);
}

DVHelpInfoNode* DVHelpInfoNode::create(const std::string& contentKey, int count) {
  return make<DVHelpInfoNode>(contentKey + "_content_", count, kPopUp);
}
