/*
 * Works out the amount held from an origin in time, a rate and a cap, so nothing is counted up
 * while it runs; a check each second only looks after fullness and the bubbles. Lt_ is that origin
 * while producing and minus the amount held while paused, and startWork and pauseWork convert
 * between the two. Collecting applies bonuses and the store's capacity, then moves the origin so
 * that the remainder stays held.
 */
#include "Classes/buildings/kinds/DVProducer.h"

#include "Classes/buildings/DVTipsSystem.h"
#include "Classes/core/DVAudioGM.h"
#include "Classes/core/DVBuffInfo.h"
#include "Classes/core/Json.h"
#include "Classes/core/Ratio.h"
#include "Classes/core/Resource.h"
#include "Classes/core/TimeText.h"
#include "Classes/core/progress/AllianceTechInfo.h"
#include "Classes/core/progress/DailyTaskInfo.h"
#include "Classes/core/progress/VipInfo.h"
#include "Classes/map/CurrentBody.h"
#include "Classes/net/NetAPI.h"
#include "Classes/net/ServerTime.h"
#include "Classes/ui/main/MainUICtrl.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/base/Text.h"

namespace {

// collect uses the Resource value as the index, so the rows must keep the order of that enum, and
// a new resource needs a row here. The last row has neither buff nor sound, which is why both are
// tested for null before use.
constexpr struct Product {
  AllianceTech tech;
  float (*extraChance)();
  float (*extraShare)();
  float (DVBuffInfo::*buff)() const;
  const char* sound;
} kProducts[] = {
    {kTechRaOutput, VipInfo::getVipResourceAddRate, VipInfo::getVipResourceAddPercent,
     &DVBuffInfo::getBaseBuffSelfRaAdd, "collection1.mp3"},
    {kTechRbOutput, VipInfo::getVipResourceAddRate, VipInfo::getVipResourceAddPercent,
     &DVBuffInfo::getBaseBuffSelfRbAdd, "collection2.mp3"},
    {kTechRcOutput, VipInfo::getVipRcAddRate, VipInfo::getVipRcAddPercent, nullptr, nullptr},
};

constexpr int kTutorialAmount = 200;
constexpr int kTallUraniumLevel = 5;  // from which its moving part stands higher
constexpr float kTallUraniumLift = 22, kSoundVolume = 1.2f;

// Rolls 1 to 100. All producers that are collected in one second share the roll, and so are lucky together.
int rollOfThisSecond() {
  static int second = -1, roll = 0;
  // exchange stores the current second and returns the previous one, so a new number is drawn only
  // when the second has changed. The starting -1 makes the first call draw.
  if (std::exchange(second, serverTime()) != serverTime()) roll = Random::between(1, 100);
  return roll;
}

float ownBuff(const Product& product) {
  const DVBuffInfo* buffs = currentBuffInfo(true);
  // A factor of 1 leaves the amount alone when there are no buffs or the product has none.
  return buffs && product.buff ? (buffs->*product.buff)() : 1;
}

int withAllianceTech(const Product& product, int amount) {
  const float factor = AllianceTechInfo::shareInstance()->getAllianceBuff(product.tech);
  log("output: %d, %f", amount, factor);
  amount = truncated(static_cast<float>(amount) * factor);
  log("output1: %d", amount);
  return amount;
}

}  // namespace

void DVProducer::readRecord(const Json::Value& record) {
  Lt_ = json::intAt(record, "lt");
  At_ = json::intAt(record, "at");
  Po_ = json::intAt(record, "po");
  Sl_ = json::intAt(record, "sl");
  // Must come before startWork, which works out the amount held with a rate that depends on these
  // values.
  speedUpBySs(json::intAt(record, "ss"), json::intAt(record, "se"), json::intAt(record, "sx"));
  if (getStatus() == kStateIdle) startWork();  // "lt" may be an amount held, or 0 in a new producer
}

void DVProducer::activateState(const std::string& look) {
  DVBuilding::activateState(look);
  placeAnimation();
  // The new look stands still unless the producer is idle and has not filled up.
  if (getStatus() != kStateIdle || isFull_) stopAnimation();
}

void DVProducer::placeAnimation() {
  Node* animation = child(kTagLookAnimation);
  if (animation && getName() == "rc" && getLevel() >= kTallUraniumLevel) {
    const float described = json::floatAt(description(), currentLook(), "DVAnimSprite", "0", "y");
    // The lift is added to the described height, not to the present one, so repeated calls do not
    // raise it further: 40 becomes 62 each time.
    animation->setPosition(animation->position().x, described + kTallUraniumLift);
  }
}

void DVProducer::setLevel(int level) {
  DVBuilding::setLevel(level);
  const Json::Value& data = json::get(levelEntry(level), "_data");
  ps_ = json::floatAt(data, "ps");
  mp_ = json::intAt(data, "mp");
  placeAnimation();
}

void DVProducer::setStatus(int state) {
  DVBuilding::setStatus(state);
  if (getStatus() == kStateUpgrade) freeBubbles();
}

void DVProducer::freeBubbles() {
  mapTips()->freeCollectTipsWithBuilding(this);
  mapTips()->freeFullTipsWithBuilding(this);
}

void DVProducer::speedUpBySs(int ss, int se, int sx) {
  Ss_ = ss;
  Se_ = se;
  Sx_ = sx;
}

// A rate of 0.5 gives 1800. A speed-up is included, the cap is not.
int DVProducer::oneHourProduce() const { return truncated(ps() * kHourSeconds); }
int DVProducer::producerResAmount() const { return output().amount(serverTime()); }
bool DVProducer::isCollectable() const { return output().worthCollecting(producerResAmount()); }

void DVProducer::startWork() {
  if (getBid() < 0) return;  // it is only being placed
  // An Lt_ of -300 stands for 300 held and becomes an origin that yields 300 now. A positive
  // origin is kept, so a second call does not shift it.
  if (Lt_ <= 0) Lt_ = output().originHolding(producerResAmount(), serverTime());
  startProduct();
}

void DVProducer::pauseWork() {
  // Holding 300 stores -300. An empty producer stores 0, which startWork converts as well.
  if (Lt_ > 0) Lt_ = -producerResAmount();
  stopProduct();
}

void DVProducer::startProduct() {
  isFull_ = false;
  startAnimation();
  // Collecting restarts a producer that may still be running; dropping the old check first leaves
  // just one.
  unschedule(call(this, &DVProducer::chreakIsFull));
  schedule(call(this, &DVProducer::chreakIsFull), 1);
  mapTips()->freeFullTipsWithBuilding(this);
}

void DVProducer::stopProduct() {
  stopAnimation();
  unschedule(call(this, &DVProducer::chreakIsFull));
  if (isFull_) mapTips()->fullTipsWithBuilding(this);
}

void DVProducer::reStartProduct() {
  Lt_ = serverTime();
  startProduct();
}

void DVProducer::chreakIsFull() {
  if (producerResAmount() >= mp_) {
    // Set before stopProduct, which puts up the full bubble only when it finds this flag. The flag
    // also makes the test below free the collect bubble.
    isFull_ = true;
    stopProduct();
  }
  if (isCollectable() && !isFull_)
    mapTips()->collectTipsWithBuilding(this);
  else
    mapTips()->freeCollectTipsWithBuilding(this);
}

int DVProducer::collect(bool collectAll) {
  const std::optional<Resource> resource = resourceNamed(getName());
  if (getStatus() != kStateIdle || !resource) return kCollectedNothing;
  const Product& product = kProducts[static_cast<int>(*resource)];

  // The cap applies after the alliance factor: 900 held with a factor of 1.2 and a cap of 1000
  // gives 1000.
  int amount = std::min(withAllianceTech(product, producerResAmount()), mp_);
  const bool lucky = static_cast<float>(rollOfThisSecond()) < product.extraChance() * 100;
  const int bonus = lucky ? truncated(static_cast<float>(amount) * product.extraShare()) : 0;
  // Replaces the amount after the bonus was worked out, so the bonus still stems from the real
  // amount.
  if (DvGM::shared()->getCurNewTask()) amount = kTutorialAmount;

  NetAccount* account = shownAccount();
  const Collection taken = collectInto(stockOf(account, *resource), capacityOf(account, *resource), amount,
                                       bonus, ownBuff(product));
  setStock(account, *resource, taken.stock);
  showCollected(taken, lucky);
  goOnAfter(taken);

  if (collectAll) {
    // Producer 12 with 350 lucky ra adds "12-ra-350-1". This path plays no sound and adds no daily
    // task progress.
    if (taken.collected != 0)
      DvGM::shared()->getCollectAllData().push_back(
          formatText("%d-%s-%d-%d", getBid(), getName().c_str(), taken.collected, lucky));
  } else if (taken.result != kCollectedNothing) {
    if (taken.collected > 0 && product.sound) playSound(product.sound, kSoundVolume);
    NetAPI::shareInstance()->takeResourceWithCatogory(getCategory(), getName(), getBid(), taken.collected,
                                                      lucky);
    DailyTaskInfo::shareInstance()->setDailyTaskAdd("a1", taken.collected);
  }
  return taken.result;
}

void DVProducer::showCollected(const Collection& taken, bool lucky) {
  MainUICtrl* hud = MainUICtrl::shareMainUICtrl();
  if (!hud) return;
  if (taken.result == kCollectedAll)
    hud->showCollectTipsByResName(taken.collected, this, lucky);
  else
    hud->showFullResByName(getName());
}

void DVProducer::goOnAfter(const Collection& taken) {
  if (taken.result == kCollectedNothing) return;
  if (!output().worthCollecting(taken.remainder)) mapTips()->freeCollectTipsWithBuilding(this);
  // When nothing was taken the origin stays, and with it the amount held.
  if (taken.collected <= 0) return;
  Lt_ = output().originHolding(taken.remainder, serverTime());
  startProduct();
}
