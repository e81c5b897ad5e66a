/*
 * Lays out tabs from left to right in a scrolling strip and links them to pages by tag. A press
 * reaches doButtonAction, and setSelectedTab then shows the page whose tag is the tab's plus 100
 * and hides the pages of the other tabs. initUI must run first, because addTab puts its menu into
 * the strip made there.
 */
#include "Classes/ui/common/TabUIController.h"

#include <ctime>

#include "Classes/STL/Widgets.h"
#include "Classes/net/ServerTime.h"

namespace {

constexpr Rect kStrip{30, 525, 900, 62};  // higher than the tabs: their marks stand out
constexpr float kGap = 10, kTabHeight = 48;

std::string gameTime() {
  // The time is in UTC, so players in different time zones read the same clock; tm_mon counts from
  // 0, hence the + 1.
  const std::time_t now = serverTime();
  std::tm utc{};
  gmtime_r(&now, &utc);
  return formatText(" (Game Time is : %02d/%02d %02d:%02d)", utc.tm_mon + 1, utc.tm_mday, utc.tm_hour,
                    utc.tm_min);
}

}  // namespace

bool TabUIController::initUI() {
  if (!initUICtrl()) return false;
  addFrame(this, Style::Field, {910, 500}, {480, 270});
  strip_ = DVScrollView::create(kStrip.size());
  strip_->setDirection(ScrollView::Direction::Horizontal);
  strip_->setPosition(kStrip.origin());
  add(strip_, 2);
  return true;
}

// --- Tabs

void TabUIController::addTab(DVAttentionMenuItem* tab) {
  if (!tab) return;  // a script's
  float end = kGap;
  // end is computed before the new tab joins tabs_, so it covers the earlier ones. Sums are cut to
  // whole units: after one tab 140.6 wide, end is 150 + 10 = 160 and the next tab starts at 170.
  for (const auto& before : tabs_) end = static_cast<float>(static_cast<int>(end + before->width())) + kGap;
  tabs_.emplace_back(tab);
  Menu* menu = addMenu(strip_->container(), priority::kTabMenu, 0, tab->tag() + kMenuTag);
  addButton(menu, tab, {kGap + end + tab->width() / 2, kTabHeight / 2}, {.tag = tab->tag()});
  strip_->setContentExtent({kGap + end + tab->width(), kTabHeight});
}

DVAttentionMenuItem* TabUIController::addTab(const std::string& title, int tag) {
  auto* tab = DVAttentionMenuItem::createWithTitle(title, call(this, &TabUIController::doButtonAction));
  tab->setTag(tag);
  addTab(tab);
  return tab;
}

DVAttentionMenuItem* TabUIController::tab(int tag) const {
  for (const auto& each : tabs_)
    if (each->tag() == tag) return each;
  return nullptr;
}

void TabUIController::showPage(int tag, bool shown) {
  if (Node* page = child(tag + kPageTag)) page->setVisible(shown);
}

void TabUIController::setSelectedTab(int tag) {
  for (const auto& each : tabs_) {
    const bool chosen = each->tag() == tag;
    // The chosen tab is disabled until another is picked. A tag that no tab has enables all tabs
    // and hides their pages.
    each->setEnabled(!chosen);
    showPage(each->tag(), chosen);
  }
}

void TabUIController::doButtonAction(Node* sender) { setSelectedTab(sender->tag()); }

bool TabUIController::doButtonActionDefault(bool flag1, bool flag2) {
  if (tabs_.empty()) return false;
  // Goes through the virtual doButtonAction, so a window that overrides it also sees this first
  // opening.
  if (!flag1 && !flag2) doButtonAction(tabs_.front());
  return true;
}

void TabUIController::setIsShowAttention(int tag, bool shown) {
  if (DVAttentionMenuItem* found = tab(tag)) found->setIsShowAttention(shown);
}

void TabUIController::setIsShowAttentionHot(int tag, bool shown) {
  if (DVAttentionMenuItem* found = tab(tag)) found->setIsShowAttentionHot(shown);
}

void TabUIController::setTitle(const std::string& key) {
  DVLabel* title = addTitle(key == "messageCenter" ? tr(key) + gameTime() : tr(key));
  if (key == "messageCenter") title->setScale(0.9f);
}
