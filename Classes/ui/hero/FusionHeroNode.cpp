/*
 * Lets two chosen heroes be fused into one and books what the server sends back. The tab holds two
 * source slots and a result slot, and fill() keeps each slot's hero, icon, level text and the
 * counter in step. The slot buttons open a chooser, which hands its hero back through
 * fusionHeroesFromChoose(). dofusion() then checks the pair and asks for confirmation, and
 * ConfirmdoFusion() sends the request and takes both heroes out of the army. The reply enters at
 * the static answered(), which books it with or without an open tab.
 */
#include "Classes/ui/hero/FusionHeroNode.h"

#include "Classes/core/DvConfig.h"
#include "Classes/core/Ratio.h"
#include "Classes/core/TimeText.h"
#include "Classes/map/CurrentBody.h"
#include "Classes/net/Forward.h"
#include "Classes/net/NetAPI.h"
#include "Classes/ui/common/Gates.h"
#include "Classes/ui/common/OpenWindow.h"
#include "Classes/ui/common/SimpleHelpUIController.h"
#include "Classes/ui/common/SmallDialog.h"
#include "Classes/ui/hero/CommandCenterUICtrl.h"
#include "Classes/ui/hero/HeroChoosers.h"
#include "Classes/ui/hero/HeroWidgets.h"
#include "Classes/ui/main/HudSlots.h"

namespace {

constexpr ButtonLook kSlotButton{"trainCenterDotLine.png"};
constexpr int kChooserZ = 999;
constexpr LabelRow kLabels[] = {
    {"commandconsume", {150, 515}, {.anchor = kBottomMiddle, .fit = 200}},
    {"fusionHero_SameHero", {45, 42}, {.size = 22, .color = kPaleYellow, .anchor = kBottomLeft, .fit = 330}},
    {"fusionHero_disapper", {480, 450}, {.color = kPaleYellow, .anchor = kBottomMiddle, .fit = 440}},
    {"fusionGet", {730, 250}, {.anchor = kTopLeft, .fit = 200}},
    {"fusionGetNotice",
     {730, 220},
     {.size = 20, .color = kPaleBlue, .anchor = kTopLeft, .box = {185, 0}, .align = Align::Left}}};
constexpr IconRow kPictures[] = {{"UI/hero/fusion_bg.jpg", {480, 297}, {.scale = 2, .z = 0}},
                                 {"addSolider.png", {150, 430}, {.z = 2}},
                                 {"addSolider.png", {150, 230}, {.z = 2}},
                                 {"UI/hero/extractCommander03.png", {830, 385}, {.scale = 0.8f}},
                                 {"icon_soul.png", {800, 120}, {.anchor = {1, 0.5f}}}};

struct Fused {
  HeroModel* hero;
  int souls;
};

// While this request is unanswered, both dofusion() and ConfirmdoFusion() refuse to start another
// fusion.
bool fusionIsUnderWay() { return NetAPI::shareInstance()->isUnderWay("hero.smeltHero"); }

// Adds the winnings to the army and is shared by the open tab and by answered() without one, so it
// must run once per reply. The souls count even if the reply yields no hero: a stock of 40 and 15
// won make 55, and just insertHero() is skipped.
Fused book(const Json::Value& reply) {
  const Json::Value& data = json::at(reply, "d", "d");
  const Fused won{heroFromReply(data), json::intAt(data, "soul")};
  if (SoldierConfig* army = currentSoldierConfig(true)) {
    army->setSoulNum(addClamped(army->getSoulNum(), won.souls));
    if (won.hero) army->insertHero(won.hero);
  }
  cheer("fusionHero_success");
  return won;
}

}  // namespace

FusionHeroNode* FusionHeroNode::shared() { return OpenWindow<FusionHeroNode>::shared(); }

bool FusionHeroNode::init() {
  static constexpr ButtonRow<FusionHeroNode> kButtons[] = {
      {kSlotButton, "", {150, 430}, &FusionHeroNode::selectedCommandItem},
      {kSlotButton, "", {150, 230}, &FusionHeroNode::selectedCommandItem2},
      {kBlueButton, "fusionHero", {480, 100}, &FusionHeroNode::dofusion},
      {kInfoButton, "", {888, 520}, &FusionHeroNode::goHelpView}};
  OpenWindow<FusionHeroNode>::set(this);
  army_ = shownSoldierConfig();
  const Json::Value event = json::get(DvConfig::shared()->getActiveConfig(), "a237");
  addLabel(this, tr("thisActiveTime", monthDay(json::intAt(event, "st")), monthDay(json::intAt(event, "et"))),
           {480, 540}, {.size = 20, .color = kPaleBlue, .anchor = kBottomMiddle, .fit = 440});
  addFrame(this, Style::Field, {916, 545}, {480, 25}, {.anchor = kBottomMiddle, .z = 0});
  addButtons(this, kButtons);
  addLabels(this, kLabels);
  addIcons(this, kPictures);
  addIcon(this, "upgrade_arrow.png", {480, 340}, {.scale = 1.5f})->setRotation(90);
  addRedBar(this, {480, 170});
  count_ = addLabel(this, tr("commandselNum", 0), {480, 170}, {.fit = 200});
  souls_ = addLabel(this, "", {810, 120}, {.anchor = kLeftMiddle, .fit = 120});
  // fill() writes to slot.level and count_ without testing them, so these labels must exist before
  // a hero is put into a slot. Each stands 100 below its slot's middle: {150, 430} gives {150,
  // 330}.
  for (Slot* slot : {&slots_[0], &slots_[1], &result_})
    slot->level = addLabel(this, "", slot->middle - Point{0, 100}, {.size = 22, .fit = 200});
  return true;
}

// A null hero empties the slot. The old icon goes first, or the new one would lie on top of it.
// The counter is worked out afresh from slots_ alone, so filling result_ leaves the number as it
// was: one source slot filled and one empty shows 1.
void FusionHeroNode::fill(Slot& slot, HeroModel* hero) {
  slot.hero = hero;
  if (slot.icon) slot.icon->removeFromParent();
  slot.icon =
      hero ? addHeroIcon(this, hero, kHeroLvCommander, slot.middle - DVHeroIcon::kMiddle, 3) : nullptr;
  slot.level->setText(hero ? tr("fusionHero_level", hero->getLevel()) : "");
  count_->setText(tr("commandselNum", static_cast<int>(std::ranges::count_if(
                                          slots_, [](const Slot& each) { return each.hero.get(); }))));
}

// --- Choosing

void FusionHeroNode::selectedCommandItem(Node*) {
  // The chooser is hung on the parent, not on this tab. With no hero at all there is nothing to
  // choose from, so the recruiting of the command centre is opened instead.
  if (army_->allHeroseCount() > 0) return parent()->add(DVFusionChoose::create(1), kChooserZ);
  toast("noCommander");
  if (CommandCenterUICtrl* window = CommandCenterUICtrl::shared()) window->doRecruit();
}

// The second list is made of the heroes that suit the first, hence the first slot has to be filled
// before this one.
void FusionHeroNode::selectedCommandItem2(Node*) {
  HeroModel* first = getFusionHeroModel1();
  if (!first) return toast("fusionHero_SelectFirst");
  if (!army_->isCanBreakHeroes(first)) return toast("noCommanderBreak");
  parent()->add(DVFusionChoose::create(first), kChooserZ);
}

void FusionHeroNode::fusionHeroesFromChoose(const HeroList& chosen, int slot) {
  // A late reply may have used him up while the chooser stood open.
  if (!chosen.empty() && army_->getHeroModel(chosen[0]->getKey(), chosen[0]->getCategory()))
    fill(slots_[slot == 1 ? 0 : 1], chosen[0]);
  // A result shown from an earlier fusion is cleared on each return from the chooser, even if the
  // hero was not accepted.
  fill(result_, nullptr);
  souls_->setText("");
}

// --- Fusing

void FusionHeroNode::dofusion(Node*) {
  const HeroModel *first = getFusionHeroModel1(), *second = getFusionHeroModel2();
  // Two calls, because the second list reads through both pointers and may be built only after the
  // first has ruled out null. The types are compared here again since the first hero can be
  // exchanged after the second was picked.
  if (refused({{fusionIsUnderWay(), "fusionHero_wait"}, {!first || !second, "fusionHero_AtLeast2"}}) ||
      refused({{first->getType() != second->getType(), "fusionHero_SameHero"},
               {first->getKey() == second->getKey(), "fusionHero_Selected"}}))
    return;
  openOnHudOnce(SmallDialog::creatHeroFusion(call(this, &FusionHeroNode::ConfirmdoFusion)),
                hud::kCancelDialog);
}

// The two leave the army at once: until the answer comes, nobody may sell them or spend anything on them.
void FusionHeroNode::ConfirmdoFusion() {
  removeFromHud(hud::kCancelDialog);
  HeroModel *first = getFusionHeroModel1(), *second = getFusionHeroModel2();
  // The slots are read and tested again, as a reply may have emptied them while the dialog stood
  // open.
  if (fusionIsUnderWay() || !first || !second) return;
  NetAPI::shareInstance()->smeltHero(first->getKey(), second->getKey(), first->getCategory(),
                                     second->getCategory());
  // The slots still hold references, so both heroes stay alive and visible after leaving the army,
  // until refreshNode() empties the slots.
  for (HeroModel* used : {first, second}) army_->deleteHero(used);
  playCommanderAnimation(this, result_.middle);
}

void FusionHeroNode::answered(const Json::Value& reply) {
  // Either the open tab takes the reply and books it in refreshNode(), or it is booked here; doing
  // both would add the souls twice.
  if (!forward(&FusionHeroNode::refreshNode, reply)) book(reply);
}

void FusionHeroNode::refreshNode(const Json::Value& reply) {
  const auto [hero, souls] = book(reply);
  souls_->setText(amountText(souls));
  fill(result_, hero);
  // Emptying the source slots releases the used heroes and brings the counter back to 0, ready for
  // the next pair.
  for (Slot& slot : slots_) fill(slot, nullptr);
}

void FusionHeroNode::goHelpView(Node*) {
  openOnHud(SimpleHelpUIController::create("fusionHero_help", "fusionHeros_helpContent_", 3),
            hud::kFusionHelp);
}
