#include "Classes/STL/DVMenuItem.h"

#include "Classes/STL/Widgets.h"
#include "Classes/core/DVAudioGM.h"
#include "Classes/core/DvGM.h"
#include "Classes/net/ServerTime.h"

namespace {

DVMenuItem* fromPictures(Sprite* (*picture)(const std::string&), const std::string& normal,
                         const std::string& selected, const std::string& disabled, Callback<Node*> action) {
  if (normal.empty()) return nullptr;
  const auto optional = [=](const std::string& name) { return name.empty() ? nullptr : picture(name); };
  return make<DVMenuItem>(picture(normal), optional(selected), optional(disabled), std::move(action));
}

Sprite* ofFile(const std::string& file) { return Sprite::create(file); }

}  // namespace

DVMenuItem* DVMenuItem::create(const std::string& normal, const std::string& selected,
                               Callback<Node*> action) {
  return fromPictures(ofFile, normal, selected, "", std::move(action));
}

DVMenuItem* DVMenuItem::create(const std::string& normal, const std::string& selected,
                               const std::string& disabled, Callback<Node*> action) {
  return fromPictures(ofFile, normal, selected, disabled, std::move(action));
}

DVMenuItem* DVMenuItem::createWithFrame(const std::string& normal, const std::string& selected,
                                        Callback<Node*> action) {
  return fromPictures(Sprite::fromFrame, normal, selected, "", std::move(action));
}

DVMenuItem* DVMenuItem::createWithFrame(const std::string& normal, const std::string& selected,
                                        const std::string& disabled, Callback<Node*> action) {
  return fromPictures(Sprite::fromFrame, normal, selected, disabled, std::move(action));
}

void DVMenuItem::pressed() {
  restScale_ = {scaleX(), scaleY()};
  noteScreenAction();
  DvGM* game = DvGM::shared();
  if (game->getHasAnotherMenuWorking()) return;
  game->setHasAnotherMenuWorking(true);

  const int now = serverTime();
  if (now <= lastPress_) return;
  lastPress_ = now;
  Button::pressed();
  playSound(game->getCurNewTask() ? "T_atk1.mp3" : "Button.mp3", 0.5f);
  setScale(restScale_.x * 0.8f, restScale_.y * 0.8f);
}

void DVMenuItem::released() {
  DvGM::shared()->setHasAnotherMenuWorking(false);
  Button::released();
  setScale(restScale_.x, restScale_.y);
}
