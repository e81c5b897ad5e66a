/*
 * Builds a window of two tabs around one hero, his commander page and his fighter page, and
 * remembers the position he was opened from. Both pages are created at init and handed to the tab
 * row, whose indexes follow the order in which they are added. Going back closes the window and
 * opens the chooser with the stored position and hero.
 */
#include "Classes/ui/hero/CommandAttUICtrl.h"

#include "Classes/STL/Widgets.h"
#include "Classes/ui/common/OpenWindow.h"
#include "Classes/ui/hero/CommandAttNode.h"
#include "Classes/ui/hero/HeroAttNode.h"
#include "Classes/ui/hero/HeroChoosers.h"
#include "Classes/ui/main/HudSlots.h"

CommandAttUICtrl* CommandAttUICtrl::shared() { return OpenWindow<CommandAttUICtrl>::shared(); }

bool CommandAttUICtrl::init(HeroModel* hero, int position) {
  // A page that cannot be created ends init before the window registers itself as the shared one.
  Node *commander = CommandAttNode::create(hero),
       *fighter = HeroAttNode::create(hero, HeroAttNode::kFromCommander);
  if (!commander || !fighter || !initUICtrl()) return false;
  OpenWindow<CommandAttUICtrl>::set(this);
  hero_ = hero;
  position_ = position;
  add(commander);
  add(fighter);
  Menu* menu = addMenu(this, priority::kPanelMenu, 5);
  tabs_.add(addButton(menu, kGreenButton, tr("commanderatt"), {380, 612},
                      call(this, &CommandAttUICtrl::doCommanderAttItem)),
            commander);
  tabs_.add(
      addButton(menu, kGreenButton, tr("heroattr"), {580, 612}, call(this, &CommandAttUICtrl::doHeroAttItem)),
      fighter);
  doCommanderAttItem();
  return true;
}

void CommandAttUICtrl::doHeroAttItem() {
  tabs_.select(1);
  // What was done on the other tab may have changed what the commanders give to the hero.
  if (HeroAttNode* page = HeroAttNode::shared()) page->setCurType(page->getCurType());
}

void CommandAttUICtrl::doGoBack(Node* sender) {
  closeMenu(sender);
  openOnHud(DVCommanderChoose::create(position_, hero_), hud::kOverPanel);
}

// An empty choice selects kBreak, a filled one kBreakChosen. Without an open commander page the
// choice is dropped.
void CommandAttUICtrl::breakHeroesFromChoose(const HeroList& chosen) {
  CommandAttNode* view = CommandAttNode::shared();
  if (!view) return;
  view->setHeroes(chosen);
  view->setCurType(chosen.empty() ? CommandAttNode::kBreak : CommandAttNode::kBreakChosen);
}
