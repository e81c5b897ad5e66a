/*
 * Turns a set of notices into a scrolling list with rows of different heights. Both forms of init
 * end in initList, which copies the notices into entries_, translates their texts and works out a
 * height for each row. The list then calls fillRow for a row's content; a derived class can add to
 * it and reserve room for that through the foot.
 */
#include "Classes/ui/social/DVNoticeNode.h"

#include "Classes/STL/TextField.h"
#include "Classes/core/DvGM.h"
#include "Classes/core/I18N.h"
#include "Classes/core/Json.h"

namespace {

constexpr Rect kList{20, 40, 920, 470};
constexpr float kLine = 45 * 281 / 500.0f, kAroundLines = 200 * 281 / 500.0f;

// The servers know no languages: what they write themselves stands as it is, but they may also name a text.
std::string translated(const std::string& text) { return I18N::getInstance()->has(text) ? tr(text) : text; }

}  // namespace

int DVNoticeNode::getLineCount(const std::string& text) { return estimateLines(text, 123); }

bool DVNoticeNode::init() { return init(DvGM::shared()->getNotice()); }
bool DVNoticeNode::init(const Json::Value& notices) { return initList(notices, 0); }

bool DVNoticeNode::initList(const Json::Value& notices, float foot) {
  if (!Layer::init()) return false;
  foot_ = foot;
  for (const auto& [number, entry] : json::numbered(json::get(notices, "d"))) {
    // Inserting at the front reverses the order: entries read as 1, 2, 3 are shown as 3, 2, 1.
    entries_.insert(entries_.begin(), *entry);
    for (const char* part : {"title", "c"})
      json::into(entries_.front(), part) = translated(json::textAt(*entry, part));
  }
  std::vector<Size> sizes;
  // A text of four lines with no foot gives 4 × 25.29 + 112.4 = 213.56.
  for (const Json::Value& entry : entries_)
    sizes.push_back({kList.width, kLine * static_cast<float>(getLineCount(json::textAt(entry, "c"))) +
                                      kAroundLines + foot});
  addIcon(this, "UI/notice_harbour.jpg", {480, 270}, {.scale = 2, .z = 0});
  list_ = addList(this, kList, {}, 0, call(this, &DVNoticeNode::fillRow));
  list_->setSizes(sizes);
  list_->setCount(static_cast<int>(entries_.size()));
  return true;
}

void DVNoticeNode::fillRow(TableCell* row, int index) {
  const float top = row->height();
  addFrame(row, Style::Notice, {880, top}, {20, 0}, {.anchor = {0, 0}});
  addSlice(row, "UI/notice_head.png", {60, 16, 20, 20}, {866, 50}, {460, top - 7}, {.anchor = kTopMiddle});
  addForeignText(row, json::textAt(entries_[index], "title"), {460, top - 50},
                 {.size = 26, .anchor = {0.5f, 0}, .fit = 740, .z = 2});
  // The box starts 62 below the top and ends 18 + foot_ above the row's bottom, which keeps the
  // text out of the foot.
  addForeignText(row, json::textAt(entries_[index], "c"), {40, top - 62},
                 {.size = 20,
                  .color = kPaleBlue,
                  .anchor = {0, 1},
                  .box = {840, top - 80 - foot_},
                  .align = Align::Left,
                  .z = 2});
}
