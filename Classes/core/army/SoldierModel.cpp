/*
 * Turns the stored record of a troop kind, or merely its name, into a working model. init takes
 * stock, level and the four attribute lines from a record, while initNew starts at level 1 with
 * aptitude 1 and empty slots; both call readType first, since the later lookups need the name. A
 * transformation waits in Change_ as a proposal: the before and after methods let the two states
 * be compared, and useChangeInfo makes the proposal the current state. The attribute lines follow
 * the order of kKeys throughout, and the grade weights depend on that order.
 */
#include "Classes/core/army/SoldierModel.h"

#include <algorithm>
#include <cstdlib>

#include "Classes/Custom/Soldier/UnitKind.h"
#include "Classes/core/DvConfig.h"
#include "Classes/core/Json.h"

namespace {

// What an aptitude of 1 to 4 counts towards the grade.
constexpr int kAptitudePercents[4][4] = {
    {100, 200, 300, 400}, {75, 150, 225, 300}, {55, 110, 165, 220}, {20, 40, 60, 80}};

// Golden troops are named after their kind: "h104" is of "c104".
const UnitKind& kindOf(const std::string& typeName) {
  return unitKind(typeName.starts_with('h') ? "c" + typeName.substr(1) : typeName);
}

bool summons(const std::string& typeName) {
  return kindOf(typeName).summoner.when != UnitKind::Summons::None;
}

int grade(const std::array<int, 4>& aptitudes) {
  int sum = 0;
  // An aptitude outside 1 to 4 adds nothing, which also keeps the table index in range.
  for (int i = 0; i < 4; ++i)
    if (aptitudes[i] >= 1 && aptitudes[i] <= 4) sum += kAptitudePercents[i][aptitudes[i] - 1];
  // Aptitudes 4, 3, 2, 1 give 400 + 225 + 110 + 20 = 755 and so grade 4; the same four in reverse
  // give 100 + 150 + 165 + 80 = 495, only grade 2. The earlier lines weigh more.
  return sum < 351 ? 1 : sum < 551 ? 2 : sum < 701 ? 3 : sum > 800 ? 5 : 4;
}

// An item id as the slots keep it.
std::string itemId(const Json::Value& value) { return json::isEmpty(value) ? "0" : json::toText(value); }

}  // namespace

SoldierModel* SoldierModel::create(const Json::Value& record, const std::string& typeName, BaseBody* home) {
  auto* model = ReleasePool::add(new SoldierModel(home));
  model->init(record, typeName);
  return model;
}

SoldierModel* SoldierModel::createNew(const std::string& typeName, BaseBody* home) {
  auto* model = ReleasePool::add(new SoldierModel(home));
  model->initNew(typeName);
  return model;
}

// The model is first made at level 1 and then raised by setLevel, so everything that depends on
// the level is worked out in the usual way.
SoldierModel* SoldierModel::createWithLevel(int level, const std::string& typeName, BaseBody* home) {
  SoldierModel* model = createNew(typeName, home);
  model->setLevel(level);
  return model;
}

const Json::Value& SoldierModel::levelRow(int level) const {
  return json::at(DvConfig::shared()->getSoldierConfig(), typeName_, std::to_string(level));
}

// What the kind brings with it at every level.
void SoldierModel::readType(const std::string& typeName) {
  typeName_ = typeName;
  // "c104" is dark, while "c1" and "c10" are not: the length test demands a further character
  // behind "c10".
  setIsDark(typeName.size() > 3 && typeName.compare(0, 3, "c10") == 0);
  resType_ = getIsDark() ? "rc" : "rb";
  // Of the golden troops, commanders help only those that summon.
  if (typeName.starts_with('c') || summons(typeName))
    setClass(static_cast<kSoldierClass>(kindOf(typeName).commanderGroup));

  const Json::Value& row = levelRow(1);
  // The configuration has one row for each level, so the number of rows is the top level.
  maxLevel_ = json::size(json::get(DvConfig::shared()->getSoldierConfig(), typeName));
  house_ = json::intAt(row, "_data", "h");
  time_ = json::intAt(row, "_data", "t");
  ft_ = json::at(row, "_data", "ft");
  type_ = json::textAt(row, "type");
  isAir_ = json::boolAt(row, "isAir");
  isRange_ = json::boolAt(row, "isRange");
  targetType_ = json::intAt(row, "targetType");
  atkRange_ = json::intAt(row, "atkRange");
  areaRange_ = json::intAt(row, "areaRange");
  atkSpeed_ = json::intAt(row, "atkSpeed");
}

bool SoldierModel::init(const Json::Value& record, const std::string& typeName) {
  readType(typeName);
  setC(json::intAt(record, "_c"));
  // Rows are numbered from 1, so a record with a level of 0 is lifted to the first one.
  level_ = std::max(json::intAt(record, "level"), 1);
  for (int i = 0; i < 4; ++i) {
    const Json::Value& attribute = json::at(record, "attr", kKeys[i]);
    lines_[i].aptitude = json::intAt(attribute, "_p");
    lines_[i].base = json::intAt(attribute, "base");
    lines_[i].equipment = itemId(json::get(attribute, "equipment"));
  }
  setWishes(json::intAt(record, "chnum"));
  // Only the model of c1 takes this time from its record; on the other kinds it keeps its start
  // value.
  if (typeName == "c1") setLastFreeTransform(json::intAt(record, "lst"));
  setChange(json::get(record, "change"));
  setIsUnlock(json::boolAt(record, "u"));
  readSummons(levelRow(1));
  // Comes last, when the type, level and attribute lines are in place.
  calculateMaxValue();
  return true;
}

bool SoldierModel::initNew(const std::string& typeName) {
  readType(typeName);
  // readType sets a class only for "c" kinds and those that summon, so this one is given its class
  // here. SoldierConfig makes the "d" kinds through createNew, which leads here.
  if (typeName == "d106") setClass(kClassPlane);
  level_ = 1;
  for (int i = 0; i < 4; ++i) {
    lines_[i].aptitude = 1;
    lines_[i].equipment = "0";
    lines_[i].base = json::intAt(gains(i, 1), "base", 0);
  }
  calculateMaxValue();
  return true;
}

// How many units can be called up depends on the level; how strong they are stands in the first level's row.
void SoldierModel::readSummons(const Json::Value& row) {
  // Kinds that don't summon keep the start values of all the summon properties.
  if (!summons(typeName_)) return;
  setSummonCollDownTime(json::intAt(row, "summonTime"));
  setSummonlimitInLand(json::intAt(row, "summonLimit"));
  setSummonMaxlimit(json::intAt(row, "summonLimitMax"));
  setSummonlimitOnce(1);
  const Json::Value& first = levelRow(1);
  setSummonsoldierDam(json::floatAt(first, "summonStateAtk"));
  setSummonsoldierdef(json::floatAt(first, "summonStateAc"));
  setSummonsoldierlife(json::floatAt(first, "summonStateLife"));
  setSummonsoldiermove(json::floatAt(first, "summonStateSpeed"));
}

// The level is taken as it is, without a check against maxLevel_, so the caller has to stay within
// the configured rows. The values are recalculated at once.
void SoldierModel::setLevel(int level) {
  level_ = level;
  levelChanged();
  calculateAllValue();
}

int SoldierModel::gradeBeforeTransform() const {
  return grade({lines_[0].aptitude, lines_[1].aptitude, lines_[2].aptitude, lines_[3].aptitude});
}

// 0 means that no transformation is waiting; real grades run from 1 to 5.
int SoldierModel::gradeAfterTransform() const {
  if (json::isEmpty(Change_)) return 0;
  std::array<int, 4> aptitudes;
  for (int i = 0; i < 4; ++i) aptitudes[i] = json::intAt(Change_, kKeys[i], "_p");
  return grade(aptitudes);
}

// Sets the current aptitudes and bases against those that transformAfterValues reads from the
// proposal; both go through topValues, so the results can be compared line by line.
SoldierModel::Values SoldierModel::transformBeforeValues() const {
  return topValues({lines_[0].aptitude, lines_[1].aptitude, lines_[2].aptitude, lines_[3].aptitude},
                   {lines_[0].base, lines_[1].base, lines_[2].base, lines_[3].base});
}

SoldierModel::Values SoldierModel::transformAfterValues() const {
  if (json::isEmpty(Change_)) return {};
  std::array<int, 4> aptitudes, bases;
  for (int i = 0; i < 4; ++i) {
    aptitudes[i] = json::intAt(Change_, kKeys[i], "_p");
    bases[i] = json::intAt(Change_, kKeys[i], "base");
  }
  return topValues(aptitudes, bases);
}

// Takes over aptitude and base but leaves the equipment in its slots. Without a waiting
// transformation nothing happens.
void SoldierModel::useChangeInfo() {
  if (json::isEmpty(Change_)) return;
  for (int i = 0; i < 4; ++i) {
    lines_[i].aptitude = json::intAt(Change_, kKeys[i], "_p");
    lines_[i].base = json::intAt(Change_, kKeys[i], "base");
  }
  calculateAllValue();
  levelChanged();
  // Cleared last, since the lines above are read from it. Afterwards gradeAfterTransform gives 0,
  // and a second call changes nothing.
  setChange(Json::Value());
}
