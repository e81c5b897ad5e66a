/*
 * Builds an attribute bar from a trough, three fills laid over each other, a title and an icon
 * left of the trough. The makers end in createWithType: those that take a key turn it into a type
 * first, and those that take a number put the type's title before it. The first fill jumps to its
 * value, while the second and third grow to theirs. The values are kept beside the fills, so the
 * getters don't depend on how far a growth has come.
 */
#include "Classes/STL/PXProgressTimer.h"

#include <algorithm>
#include <cmath>

#include "Classes/STL/Widgets.h"
#include "engine/base/Log.h"

namespace {

// Indexed by kPXProgressType, so the rows must stand in the order of the enum. A new type needs
// its row here too: a row left out at the end would have a null title, which getTitleFromType
// dereferences.
constexpr struct {
  const char *title, *icon;
} kTypes[kPXTypeCount] = {
    {"attack", "atk.png"},
    {"defend", "def.png"},
    {"life", "blood.png"},
    {"soldierXp", "icon_bigoil.png"},
    {"barSpeed", "speed.png"},
    {"people", "icon_population.png"},
    {"volume", "icon_bigmetal.png"},
    {"volume", "icon_bigoil.png"},
    {"volume", "icon_bigUranium.png"},
    {"volume", "icon_bigoil.png"},
    {"productionRate", "icon_bigmetal.png"},
    {"productionRate", "icon_bigoil.png"},
    {"productionRate", "icon_bigUranium.png"},
    {"attackDistance", "range.png"},
    {"criticle", "baoji.png"},
    {"waitingQueue", "icon_bigoil.png"},
    {"", "time.png"},
    {"missilebasevolume", "volume.png"},
    {"speedbackblood", "icon_medical.png"},
    {"consumeOil", "icon_bigoil.png"},
    {"consumeRc", "icon_bigUranium.png"},
    {"commandAtk", "Icon_courage.png"},
    {"commandDef", "Icon_charm.png"},
    {"commandHlp", "Icon_strategy.png"},
    {"commandCri", "Icon_whole.png"},
    {"commanderCenterConfig", "GeneralStateIcon.png"},
    {"rebuildLandmineRes", "icon_bigmetal.png"},
    {"landmineAttackDistance", "range.png"},
    {"missiledamageAdd", "atk.png"},
};

// Bar 1 lies in front. The fills are one point wide and stretched.
constexpr struct {
  const char* picture;
  int z;
} kBars[3] = {
    {"UI/new_progress_bar.png", 2}, {"UI/new_progress_bar2.png", 1}, {"UI/red_progress_bar.png", 0}};

constexpr float kIconWidth = 35;

// A key other than "df", "l" and "s" counts as attack, "d" among them.
int typeOf(const std::string& key) {
  return key == "df" ? kPXDefence : key == "l" ? kPXLife : key == "s" ? kPXSpeed : kPXAttack;
}

// A share of an empty total is no number, and counts as 0.
float finite(float percentage) { return std::isfinite(percentage) ? percentage : 0; }

}  // namespace

// --- Makers

PXProgressTimer* PXProgressTimer::shared(float width) { return make<PXProgressTimer>(width); }

// Sets the type twice, since setProgressType changes only the icon and setBarType only the number
// that setNewLabel reads. Without a title the label stays empty.
PXProgressTimer* PXProgressTimer::createWithType(int type, float percentage1, float percentage2,
                                                 const char* title) {
  PXProgressTimer* bar = shared(0);
  bar->setProgressType(type);
  bar->setPercentage1(percentage1);
  bar->setPercentage2(percentage2);
  bar->setBarType(type);
  if (title) bar->title_->setText(title);
  return bar;
}

PXProgressTimer* PXProgressTimer::createWithNumber(int type, float percentage1, float percentage2,
                                                   const char* text) {
  // Without a text there is no bar at all, so callers must expect null.
  if (!text) return nullptr;
  const std::string title = getTitleFromType(type);
  // What `titled` returns lives until this whole expression ends, so its c_str holds during the
  // call. Moved to a line of its own, it would need a named string. A type without a title, such
  // as kPXTime, shows the bare text.
  return createWithType(type, percentage1, percentage2, title.empty() ? text : titled(title, text).c_str());
}

PXProgressTimer* PXProgressTimer::createWithTarget(const char* key, float percentage1, float percentage2,
                                                   const char* title) {
  return key ? createWithType(typeOf(key), percentage1, percentage2, title) : nullptr;
}

PXProgressTimer* PXProgressTimer::createWithTargetNumber(const char* key, float percentage1,
                                                         float percentage2, const char* text) {
  return key ? createWithNumber(typeOf(key), percentage1, percentage2, text) : nullptr;
}

std::string PXProgressTimer::getTitleFromType(int type) {
  // Gives an empty string for a type out of range as well as for one without a title.
  return type >= 0 && type < kPXTypeCount && *kTypes[type].title ? tr(kTypes[type].title) : "";
}

// --- The bar

bool PXProgressTimer::init(float width) {
  if (!Layer::init()) return false;
  Sprite* trough = addIcon(this, "UI/new_bar_bg.png", {0, 0}, {.anchor = {0, 0}, .z = -1});
  if (!trough) return false;
  if (width > 0) trough->setScaleX(width / trough->width());
  setContentSize({trough->width() * trough->scaleX(), trough->height()});
  setAnchor(0.5f, 0.5f);

  for (int i = 0; i < 3; ++i) {
    bars_[i] = ProgressBar::create(makePicture(kBars[i].picture));
    if (!bars_[i]) return false;
    bars_[i]->setGrowth({0, 1}, {1, 0});
    bars_[i]->setAnchor(0, 0);
    bars_[i]->setPosition(1, 0);
    // One point of the trough stays visible at either end: in a trough of 200, a fill one point
    // wide is stretched by 198.
    bars_[i]->setScaleX((this->width() - 2) / bars_[i]->width());
    add(bars_[i], kBars[i].z);
  }
  title_ = addLabel(this, "", {}, {.anchor = {0, 0}, .fit = this->width(), .z = 3});
  title_->setOutline(0);  // it would break the rim of the trough right below
  title_->setPosition(4, 18);
  return true;
}

void PXProgressTimer::setProgressType(int type) {
  // The type is an index into kTypes; one out of range leaves the old icon in place.
  if (!CHECK_THAT(type >= 0 && type < kPXTypeCount)) return;
  if (icon_) icon_->removeFromParent();
  icon_ = addIcon(this, kTypes[type].icon, {-kIconWidth, 0}, {.anchor = {0, 0}});
  // Shrinks wide icons but never enlarges small ones: a width of 70 gives 0.5, and a width of 20
  // stays at 1.
  if (icon_) icon_->setScale(std::min(1.0f, kIconWidth / icon_->width()));  // the title begins right of it
}

void PXProgressTimer::setNewLabel(const std::string& format) {
  title_->setText(fillText(format, {getTitleFromType(type_)}));
}

void PXProgressTimer::setPercentage1(float percentage) {
  // No growth has to be stopped here, as `grow` is called only for the other two fills.
  values_[0] = finite(percentage);
  bars_[0]->setPercentage(values_[0]);
}

void PXProgressTimer::setPercentage2(float percentage) { grow(1, percentage); }
void PXProgressTimer::setPercentage3(float percentage) { grow(2, percentage); }

void PXProgressTimer::setPrecentage2WithoutAnimation(float percentage) {
  values_[1] = finite(percentage);
  // A growth still running would overwrite the new value.
  bars_[1]->stopActions();
  bars_[1]->setPercentage(values_[1]);
}

// Here `bar` is the index from 0, so 1 means the second percentage. The target is stored at once,
// and the growth starts from what the fill shows now, so a call during an earlier growth carries
// on without a jump.
void PXProgressTimer::grow(int bar, float percentage) {
  values_[bar] = finite(percentage);
  bars_[bar]->stopActions();
  bars_[bar]->run(act::progress(0.8f, bars_[bar]->percentage(), values_[bar]));
}
