/*
 * Puts the research list and the donations on one page and switches between them. Both children
 * are made from the same alliance data and stay children of the page; a touch on a tab selects it
 * in tabs_ and then has the chosen child refresh itself. The strip with the player's contribution
 * is a free function, so that both tabs can draw the same head.
 */
#include "Classes/ui/alliance/AllianceTechNode.h"

#include "Classes/STL/DVAttentionMenuItem.h"
#include "Classes/STL/Widgets.h"
#include "Classes/core/Ask.h"
#include "Classes/core/NetAccount.h"
#include "Classes/map/CurrentBody.h"
#include "Classes/ui/alliance/AllianceTechDonateNode.h"
#include "Classes/ui/alliance/AllianceTechListNode.h"
#include "Classes/ui/common/SimpleHelpUIController.h"
#include "Classes/ui/main/HudSlots.h"

namespace {

// Passed to tabs_.select() as positions, so the order must be that of kTabs in initWithData().
enum Tab { kList, kDonations };
constexpr int kFirstTabTag = 101, kHelpLines = 3, kHelpZ = 228;
constexpr float kTabsY = 545, kStripY = 498;

}  // namespace

int ownContribution() { return ask(ownAccount(), &NetAccount::getAllianceCtv); }

Label* addContributionStrip(Node* page) {
  addIcon(page, "UI/mainui/resources_bg.png", {30, kStripY}, {.scale = 0.9f, .anchor = {0, 0.5f}});
  const Label* caption = addLabel(page, tr("AllianceIns_leftNum"), {46, kStripY},
                                  {.size = 20, .color = kPaleBlue, .anchor = {0, 0.5f}, .fit = 260});
  // The icon and the amount follow the caption's measured end, as its width changes with the
  // language: a caption ending at x = 200 puts the icon at 226 and the amount at 248.
  const float end = caption->bounds().right();
  addIcon(page, "UI/skill/ctv.png", {end + 26, kStripY}, {.scale = 0.4f});
  return addLabel(page, ownContribution(), {end + 48, kStripY}, {.size = 22, .anchor = {0, 0.5f}});
}

AllianceTechNode* AllianceTechNode::createWithData(const Json::Value& alliance) {
  auto* node = ReleasePool::add(new AllianceTechNode);
  return node->initWithData(alliance) ? node : nullptr;
}

bool AllianceTechNode::initWithData(const Json::Value& alliance) {
  list_ = AllianceTechListNode::createWithData(alliance);
  donations_ = AllianceTechDonateNode::createWithData(alliance);
  const struct {
    const char* title;
    void (AllianceTechNode::*open)(Node*);
    Node* page;
  } kTabs[] = {{"AllianceTechList", &AllianceTechNode::onTouchMenuList, list_},
               {"AllianceTechDonate", &AllianceTechNode::onTouchMenuDonate, donations_}};

  Menu* menu = addMenu(this);
  float left = 30;
  // Tabs are laid out by their own width: one 150 wide that starts at 30 is centred at 105, and
  // the next starts at 185.
  for (int tag = kFirstTabTag; const auto& [title, open, page] : kTabs) {
    auto* tab = DVAttentionMenuItem::createWithTitle(tr(title), call(this, open));
    addButton(menu, tab, {left + tab->width() / 2, kTabsY}, {.tag = tag++});
    left += tab->width() + 5;
    add(page);
    tabs_.add(tab, page);
  }
  addButton(menu, kInfoButton, "", {900, 540}, call(this, &AllianceTechNode::showHelpInfo));
  // Comes last, for it needs tabs_ filled and list_ set.
  onTouchMenuList();
  return true;
}

void AllianceTechNode::onTouchMenuList(Node* sender) {
  tabs_.select(kList);
  list_->refresh();
}

void AllianceTechNode::onTouchMenuDonate(Node* sender) {
  tabs_.select(kDonations);
  donations_->refresh();
}

void AllianceTechNode::showHelpInfo(Node* sender) {
  openOnHud(SimpleHelpUIController::create("Alliancetech_help", "Alliancetech_helpcontent_", kHelpLines),
            {kHelpZ});
}
