/*
 * Sets up a panel of the design size that takes touches, and gives it two ways to be shown and
 * left. Inside a running scene it goes by being taken out of its parent; after a push it stands in
 * a scene of its own, which freeCtrl pops. initArea holds the setup that panels of another shape
 * share, and initUICtrl adds the usual frame and close button to it.
 */
#include "Classes/ui/common/DVUIController.h"

#include <climits>

#include "Classes/STL/Widgets.h"
#include "Classes/map/CurrentBody.h"
#include "Classes/net/NetLink.h"
#include "Classes/ui/social/ChatView.h"
#include "engine/nodes/ColorLayer.h"
#include "engine/nodes/Snapshot.h"
#include "engine/scene/Director.h"

namespace {

constexpr int kCloseButtonTag = 100, kCloseMenu = 1047;

}  // namespace

void DVUIController::initArea(int priority) {
  Layer::init();
  setTouchPriority(priority, true);
  setTouchEnabled(true);
  setContentSize(kDesignArea);
  setPosition(designOrigin());
}

bool DVUIController::initUICtrl() {
  initArea(priority::kPanel);

  addFrame(this, Style::Window, kDesignArea, {480, 320});
  closeButtonMenu_ = addMenu(this, priority::kPanelMenu, 101, kCloseMenu);
  addButton(closeButtonMenu_, kCloseButton, "", {910, 601}, call(this, &DVUIController::closeMenu),
            {.tag = kCloseButtonTag});
  return true;
}

DVLabel* DVUIController::addTitle(const std::string& text) {
  return addLabel(this, text, {480, 608}, kTitle);
}

void DVUIController::onEnter() {
  ModalWindow::onEnter();
  ChatView* chat = ChatView::sharedChat();
  if (chat && ownBaseIsShown()) chat->popView();
}

bool DVUIController::touchBegan(Touch* touch) {
  noteScreenAction();
  return true;
}

void DVUIController::doCallbackCloseMenu() {
  removeFromParent();
  // The spinner hangs on the scene, not on the panel, so it has to be removed by itself. No member
  // may be used here, as the panel may be gone after removeFromParent.
  if (Scene* scene = Director::shared().running()) scene->remove(NetLink::kSpinnerTag);
}

DVUIController* DVUIController::pushLayerToScene() {
  auto* panel = ReleasePool::add(new DVUIController);
  pushOverPicture(panel);
  return panel;
}

void DVUIController::pushOverPicture(DVUIController* panel) {
  Scene* scene = Scene::create();
  // Taken before the push, while the old scene is still the running one. If there is no picture,
  // the panel stands on the dark layer alone.
  if (Sprite* picture = snapshot(Director::shared().running())) {
    picture->setPosition(Director::shared().center());
    scene->add(picture, 0);
  }
  scene->add(ColorLayer::create(Color4{0, 0, 0, 100}), 1, 1);
  scene->add(panel, 2, 2);
  Director::shared().push(scene);
}

void DVUIController::freeCtrl() { Director::shared().pop(); }
