// Base of every full-screen panel: a 960 x 640 design area in the middle of the window with its frame and a
// close button. A panel builds its content in `init` after `initUICtrl`:
//
//   bool Shop::init() {
//     if (!initUICtrl()) return false;
//     addTitle(tr("shop"));
//     ...
#pragma once

#include <string>

#include "Classes/core/Prelude.h"
#include "Classes/ui/common/ModalWindow.h"

class DVLabel;
namespace engine {
class Menu;
}

class DVUIController : public ModalWindow {
 public:
  CREATE(DVUIController)
  bool init() override { return initUICtrl(); }
  virtual bool initUICtrl();

  // Over a still picture of the scene, which `freeCtrl` brings back.
  static DVUIController* pushLayerToScene();
  void freeCtrl();

  void onEnter() override;
  bool touchBegan(Touch* touch) override;
  void doCallbackCloseMenu() override;

 protected:
  void initArea(int priority);  // without a frame, for panels of another shape
  static void pushOverPicture(DVUIController* panel);
  DVLabel* addTitle(const std::string& text);
  Menu* closeButtonMenu() const { return closeButtonMenu_; }

 private:
  WeakPtr<Menu> closeButtonMenu_;
};
