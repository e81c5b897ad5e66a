/*
 * Puts passing signs of the account on the HUD: rays and a panel for a new level, and an icon
 * about renaming. The parts of the level sign run their own actions side by side and are found
 * again by tag, which is how removeLevelUp takes them down. A picture that cannot be created
 * leaves out its part, and the rest still appears.
 */
#include "Classes/ui/main/AccountSigns.h"

#include "Classes/STL/DVLabel.h"
#include "Classes/core/DvGM.h"
#include "Classes/core/I18N.h"
#include "Classes/core/SettingKeys.h"
#include "Classes/ui/main/HudSlots.h"
#include "engine/nodes/Sprite.h"
#include "engine/scene/Action.h"
#include "engine/scene/Director.h"
#include "engine/system/Settings.h"

namespace {

constexpr int kLevelPanelTag = 213, kLevelRayTag = 214;

// Appears, stays, fades, and is done.
void present(Node* node, float appear, float stay, const Callback<>& done) {
  node->setScale(0);
  node->run(act::sequence(act::scaleTo(appear, 1), act::delay(stay), act::fadeOut(1), act::call(done)));
}

}  // namespace

// The ray, both labels and the panel are each given `done`, so it has to bear more than one call.
void showLevelUp(Node* hud, int level, const Callback<>& done) {
  const Point center = Director::shared().center();
  if (Sprite* ray = Sprite::create("UI/raylevelup.png")) {
    ray->setPosition(center);
    ray->setScale(0);
    // The turn outlasts the growth, so the ray ends after 1.8 + 1 = 2.8 seconds, just as the panel
    // does with 0.3 + 1.5 + 1.
    ray->run(act::sequence(act::together(act::scaleTo(0.3f, 1), act::rotateBy(1.8f, 360)), act::fadeOut(1),
                           act::call(done)));
    hud->add(ray, 9998, kLevelRayTag);
  }
  if (Sprite* panel = Sprite::create("UI/levelup_Panel.png")) {
    panel->setPosition(center);
    const struct {
      std::string text;
      float y;
    } lines[] = {{tr("levelUp"), 5}, {std::to_string(level), -35}};
    for (const auto& line : lines) {
      DVLabel* label = DVLabel::create(line.text, I18N::getInstance()->getCurLocalFnt());
      label->setPosition(panel->width() / 2 - 3, panel->height() / 2 + line.y);
      present(label, 0.1f, 1.5f, done);
      panel->add(label, 1);
    }
    present(panel, 0.3f, 1.5f, done);
    hud->add(panel, 9999, kLevelPanelTag);
  }
}

void removeLevelUp(Node* hud) {
  hud->remove(kLevelPanelTag);
  hud->remove(kLevelRayTag);
}

void showRenameHint(Node* hud) {
  // The test for the tag keeps repeated calls from stacking icons.
  if (hud->child(hud::kRenameHint) || DvGM::shared()->getCurNewTask() ||
      Settings::shared().getBool(setting::kRenameHintSeen))
    return;
  if (Sprite* hint = Sprite::fromFrame("attention_icon.png")) {
    hint->setPosition(235, Director::shared().windowSize().height - 22);
    hud->add(hint, 2, hud::kRenameHint);
  }
}
