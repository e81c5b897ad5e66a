/*
 * Builds a wide map of bases inside a view that scrolls sideways. The window's init only prepares
 * the view and sends the request; reloadData fills the map from a reply. Tapping a base stores its
 * number and brings up the shared attack button, which starts the battle.
 */
#include "Classes/ui/events/ExpeditionUIController.h"

#include "Classes/STL/DVScrollView.h"
#include "Classes/core/DvGM.h"
#include "Classes/core/Json.h"
#include "Classes/net/NetAPI.h"
#include "Classes/ui/events/AwardParts.h"

namespace {

// The content is as wide as the map but only as high as the view, so there is nothing to scroll
// vertically.
constexpr Size kMap{2234, 590}, kView{900, 570};
constexpr Point kBases[] = {{180, 390},  {270, 280},  {380, 170},  {580, 280},  {710, 160},
                            {840, 240},  {1000, 350}, {1130, 160}, {1280, 290}, {1470, 290},
                            {1650, 140}, {1750, 300}, {1910, 350}, {2010, 170}, {2110, 280}};
constexpr int kEnemy = 100001;  // whichever base was chosen

}  // namespace

bool ExpeditionUIController::init() {
  if (!initUICtrl()) return false;
  addTitle(tr("Expedition"));
  DVScrollView* view = DVScrollView::create(kView);
  view->setDirection(ScrollView::Direction::Horizontal);
  view->setContentExtent({kMap.width, kView.height});
  view->setPosition(30, 0);
  add(view, 1);
  map_ = view->container();
  NetAPI::shareInstance()->getExpeditionInfo();
  return true;
}

void ExpeditionUIController::reloadData(const Json::Value& reply) {
  // An empty reply leaves the map as it was.
  if (json::isEmpty(reply)) return;
  // This removes the popup as well, which is why a new, hidden one is made right after.
  map_->removeAll();
  popup_ = Node::create();
  popup_->setVisible(false);
  map_->add(popup_, 2);
  addButton(popup_, kAwardButton, tr("replay.attack"), {0, 50},
            call(this, &ExpeditionUIController::enterBattle), kOverPages);
  addFitted(map_, "UI/ExpeditionMap.png", {0, 20}, kMap.width, {.anchor = {0, 0}, .z = 0});
  // Numbers start at 1 because they are reply keys and button tags, and 0 means that no base is
  // chosen.
  for (int number = 1; number <= std::ssize(kBases); ++number) {
    const int level = json::intAt(reply, "d", "team", std::to_string(number), "blevel");
    const std::string picture = formatText("UI/buildings/basement.basement_%d.png", level);
    Node* base = addButton(map_, {shrinkable(picture).c_str()}, "", kBases[number - 1],
                           call(this, &ExpeditionUIController::doBasementClick), {.z = 1, .tag = number});
    base->setScale(0.35f);
    if (json::intAt(reply, "d", "guan") < 1)
      addIcon(base, "icon_Checkpoint.png", {200, 190}, {.scale = 1.4f});
  }
}

void ExpeditionUIController::doBasementClick(Node* base) {
  // The popup goes 100 below the base; its button sits 50 higher inside it.
  popup_->setPosition(base->position() - Point{0, 100});
  popup_->setVisible(true);
  chosen_ = base->tag();
}

void ExpeditionUIController::enterBattle() {
  if (chosen_ == 0) return;
  // Set before the jump, so the flag is already there when the battle is entered.
  DvGM::shared()->setIsExpendition(true);
  DvGM::shared()->gotoGhostHouseByFid(kEnemy, false, 0, 0, 0);
}
