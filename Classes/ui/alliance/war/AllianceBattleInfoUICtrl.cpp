#include "Classes/ui/alliance/war/AllianceBattleInfoUICtrl.h"

#include <algorithm>

#include "Classes/ui/alliance/war/WarPieces.h"

namespace {

constexpr int kPages = kWarOver, kPagesTag = 1111, kPageTags = 5000;
constexpr float kPageWidth = 960, kMarkerStep = 150, kArrowsRest = 1;

}  // namespace

bool AllianceBattleInfoUICtrl::init() {
  if (!initUICtrl()) return false;
  addTitle(tr("AllianceBattle"));
  AllianceBattleInfo* pager = AllianceBattleInfo::create();
  add(pager, 1);
  for (int phase = 1; phase <= kPages; ++phase) {
    const float x = 270 + kMarkerStep * static_cast<float>(phase - 1);
    if (phase < kPages) addIcon(this, "UI/box/chest_line.png", {x + 70, 500}, {.anchor = {0.45f, 0.5f}});
    addIcon(this, "UI/box/light_01.png", {x, 500}, {.z = 2, .tag = phase});
    addLabel(this, std::to_string(phase), {x, 500}, {.size = 26, .z = 3, .outlined = true});
  }
  const int now = std::clamp(warPhase(), 1, kPages);
  setSelectPoint(now);
  pager->setContainAtId(now);
  return true;
}

void AllianceBattleInfoUICtrl::setSelectPoint(int phase) {
  for (int each = 1; each <= kPages; ++each)
    child<Sprite>(each)->setPicture(each == phase ? "UI/box/light_01.png" : "UI/box/light_02.png");
}

bool AllianceBattleInfo::init() {
  arrows_ = addMenu(this, priority::kScrollView, 5);
  left_ = addButton(arrows_, {"UI/factory/Btn_left.png"}, "", {60, 330},
                    call(this, &AllianceBattleInfo::leftMoveLeft));
  right_ = addButton(arrows_, {"UI/factory/Btn_right.png"}, "", {900, 330},
                     call(this, &AllianceBattleInfo::leftMoveRight));
  addFrame(this, Style::Field, {900, 370}, {480, 45}, {.anchor = {0.5f, 0}, .z = 0});
  pages_ = DVScrollLayer::create(kPageWidth, kPages, Size{920, 560}, Point{20, 0});
  pages_->setTarget(this, this);
  add(pages_, 1, kPagesTag);
  for (int number = 1; number <= kPages; ++number) {
    Node* page = AllianceBattleInfoNode::create(number);
    page->setPosition(460 + kPageWidth * static_cast<float>(number - 1), 250);
    pages_->add(page, 0, kPageTags + number);
  }
  return true;
}

void AllianceBattleInfo::setContainAtId(int page) {
  pages_->setCurContain(page);
  showLeftRightArrowWithId(page);
}

void AllianceBattleInfo::showLeftRightArrowWithId(int page) {
  left_->setVisible(page != 1);
  right_->setVisible(page != kPages);
}

void AllianceBattleInfo::pageChanged(Node* sender) {
  const int page = pages_->getCurrentPage();
  showLeftRightArrowWithId(page);
  if (auto* window = dynamic_cast<AllianceBattleInfoUICtrl*>(parent())) window->setSelectPoint(page);
  arrows_->setEnabled(false);
  scheduleOnce(call(this, &AllianceBattleInfo::enableArrows), kArrowsRest);
}

bool AllianceBattleInfoNode::init(int page) {
  const std::string number = std::to_string(page);
  addLabel(this, tr("AllianceBattleInfo_title_" + number), {0, 110},
           {.size = 28, .color = kPaleYellow, .fit = 770});
  addText(this, tr("AllianceBattleInfo_content_" + number), {0, 80},
          {.size = 20, .anchor = {0.5f, 1}, .box = {770, 0}, .align = Align::Left});
  return true;
}
