/*
 * Places titles and values in rows, either at the two ends of a given row or as a block of labels.
 * A block is filled completely before its maker returns, with the sizes and colours it has at that
 * time; setting these properties later does not restyle its rows. Each height follows from the
 * row's index, counted from the bottom.
 */
#include "Classes/STL/PXTextInfoNode.h"

#include <utility>

#include "Classes/STL/Widgets.h"

namespace {

// The tag of a value is this plus its row, so the value in row 3 has the tag 2003.
constexpr int kFirstValueTag = 2000;
constexpr const char* kJoint = "+++";

}  // namespace

void addPair(Node* parent, const std::string& title, const std::string& value, PairRow row,
             LabelLook titleLook, LabelLook valueLook) {
  if (readsFromRight()) std::swap(row.left, row.right);
  titleLook.anchor = readsFromRight() ? kRightMiddle : kLeftMiddle;
  valueLook.anchor = readsFromRight() ? kLeftMiddle : kRightMiddle;
  addLabel(parent, titled(title), {row.left, row.y}, titleLook);
  addLabel(parent, value, {row.right, row.y}, valueLook);
}

std::string titleOnTheLeft(const std::string& title) { return readsFromRight() ? title : titled(title); }

PXTextInfoNode* PXTextInfoNode::textInfoWithArray(const std::vector<std::string>& texts) {
  auto* block = make<PXTextInfoNode>();
  for (size_t row = 0; row < texts.size(); ++row) {
    Label* label = addText(block, texts[row], {}, {.size = 20, .color = block->TextColor_, .anchor = {0, 0}});
    label->setPosition(0, block->rowY(texts, row, label));
  }
  return block;
}

PXTextInfoNode* PXTextInfoNode::textInfo2ColWithArray(const std::vector<std::string>& texts) {
  auto* block = make<PXTextInfoNode>();
  block->addPairs(texts, false);
  return block;
}

PXTextInfoNode* PXTextInfoNode::textInfo2ColWithArrayRight(const std::vector<std::string>& texts) {
  auto* block = make<PXTextInfoNode>();
  block->addPairs(texts, true);
  return block;
}

float PXTextInfoNode::rowY(const std::vector<std::string>& texts, size_t row, const Label* label) const {
  // With 3 texts, labels 24 high and a space of 2, the rows stand at 52, 26 and 0. This is even
  // only while all labels have the same height.
  return static_cast<float>(texts.size() - 1 - row) * (label->height() + static_cast<float>(TextSpace_));
}

void PXTextInfoNode::addPairs(const std::vector<std::string>& texts, bool fromRight) {
  const auto size = static_cast<float>(FontSize_);
  const Point anchor{fromRight ? 1.0f : 0.0f, 0};
  for (size_t row = 0; row < texts.size(); ++row) {
    const std::string& text = texts[row];
    const size_t joint = text.find(kJoint);
    // A text without exactly one joint is skipped, but its row stays empty, because the others are
    // placed by index. If it is the top one, FirstLabel and FirstTitle are not set.
    if (joint == std::string::npos || text.find(kJoint, joint + 3) != std::string::npos) continue;
    Label* title = addText(this, titled(text.substr(0, joint), ""), {},
                           {.size = size, .color = TitleColor_, .anchor = anchor});
    const float y = rowY(texts, row, title);
    title->setPosition(0, y);
    Label* value = addText(
        this, text.substr(joint + 3), {fromRight ? -title->width() : title->width(), y},
        {.size = size, .color = TextColor_, .anchor = anchor, .tag = kFirstValueTag + static_cast<int>(row)});
    // Where reading starts at the right, the value takes the left place and the title follows it.
    if (!fromRight && startOfReading(Align::Left) == Align::Right) {
      value->setPosition(0, y);
      title->setPosition(value->width(), y);
    }
    if (row == 0) {
      setFirstLabel(value);
      setFirstTitle(title);
    }
  }
}
