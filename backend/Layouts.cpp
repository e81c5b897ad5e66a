// All grown bases share one ground plan, from the inside out: a walled keep around the headquarters, eight
// wards inside a second wall, and the town before it. A style says which walls come first, and what is
// inside.
#include "backend/Layouts.h"

#include <algorithm>
#include <vector>

#include "backend/Json.h"
#include "backend/Site.h"

namespace backend {

namespace {

// The plots of one quarter, in the order in which they are taken.
constexpr Cell kLargePlots[] = {{3, -1},  {8, -2}, {8, 8},   {14, -2}, {14, 5},
                                {14, -9}, {14, 9}, {14, 14}, {17, -15}};
constexpr Cell kSmallPlots[] = {{3, 3},    {9, -5},  {9, 3},  {14, 2},  {14, -5},
                                {14, -12}, {18, -2}, {18, 6}, {18, -8}, {18, 2}};
constexpr Cell kMinePlots[] = {{5, 2}, {7, 2}, {13, 4}, {13, -10}, {11, -3}, {13, 13}, {17, 1}};
constexpr Cell kFlagPlots[] = {{4, -3}, {7, -6}, {13, -6}};
constexpr Cell kChestPlots[] = {{18, 12}, {18, -18}, {18, 2}, {18, -11}, {14, 18}};
constexpr Cell kWildPlots[] = {{18, 9},   {18, 17},   {10, 18},  {-5, 18},  {-19, 14},
                               {-20, -6}, {-18, -20}, {-7, -20}, {13, -20}, {18, -5}};
constexpr int kKeep = 6, kWards = 12;  // where the two walls run

const Kind kHeadquarters{"basement", "basement"}, kWall{"defense", "d1"};

// What is worth most stands nearest to the middle.
const char* const kInsideOut[] = {"commandCenter", "storage",  "bastion", "herohall", "missilebase", "tower",
                                  "techcenter",    "barracks", "house",   "producer", "landmine"};

// Keep and Wards are closed rings of 13 and 25 plots in a quarter, and Spokes are the 10 plots
// that link them. Together that is room for 4 * 48 = 192 pieces.
enum class Wall { Keep, Wards, Spokes };
struct Style {
  Wall walls[3];          // in the order in which they are built
  const char* innermost;  // this category goes before all others
};
// The bases of players have the first style; the stages have each in turn.
constexpr Style kStyles[] = {{{Wall::Keep, Wall::Wards, Wall::Spokes}, "commandCenter"},
                             {{Wall::Spokes, Wall::Wards, Wall::Keep}, "producer"},
                             {{Wall::Spokes, Wall::Keep, Wall::Wards}, "tower"}};

// A stage has as many towers as suit the army that its headquarters can house, so that nobody who has grown
// along finds a stage much harder than the next ones.
int64_t towersOfStage(int64_t stage, int64_t headquarters) {
  // The first stage of each five has the table's number, and each further one a twenty-fifth more,
  // rounded down: 19 becomes 19 * 29 / 25 = 22 at the fifth. The headquarters' level is an index
  // here and must lie from 1 to kTopHeadquarters, which layOutStage sees to.
  constexpr int64_t kFirst[kTopHeadquarters] = {1, 4, 6, 11, 11, 16, 16, 17, 19, 19};
  return stage == 1 ? 0 : kFirst[headquarters - 1] * (25 + (stage - 1) % 5) / 25;
}

// One entry for each building, in the order in which the headquarters' levels allow them.
std::vector<Kind> inOrderOfUnlocking(const Tables& tables, std::initializer_list<const char*> categories) {
  std::vector<Kind> order;
  for (int64_t level = 1; level <= kTopHeadquarters; ++level) {
    for (const char* category : categories) {
      for (const std::string& name : at(tables.config, category).getMemberNames()) {
        const Kind kind{category, name};
        for (int64_t i = allowedCount(tables, kind, level - 1); i < allowedCount(tables, kind, level); ++i)
          order.push_back(kind);
      }
    }
  }
  return order;
}

// A ring grows from its four corners until the gates close; the spokes run between the wards.
void addPlots(std::vector<Cell>& plots, Wall wall) {
  // Runs from 7 to 11 in both directions; the plots at 6 and 12 belong to the rings and would
  // otherwise be listed twice.
  if (wall == Wall::Spokes) {
    for (int along = kKeep + 1; along < kWards; ++along) plots.push_back({along, kKeep});
    for (int along = kKeep + 1; along < kWards; ++along) plots.push_back({kKeep, along});
    return;
  }
  const int line = wall == Wall::Keep ? kKeep : kWards;
  // The corner comes first, then pairs that move towards the axes: (6, 6), (6, 5), (5, 6) and so
  // on to (6, 0), (0, 6). A list cut short thus leaves its gaps in the middle of the sides.
  plots.push_back({line, line});
  for (int along = line - 1; along >= 0; --along) plots.insert(plots.end(), {{line, along}, {along, line}});
}

void buildWalls(Site& site, const Style& style, int64_t level, int64_t pieces) {
  std::vector<Cell> plots;
  for (const Wall wall : style.walls) addPlots(plots, wall);
  // One plot stands for a piece in each quarter, so 50 pieces fill 12 plots and the rest is
  // dropped. The cut falls on the walls that the style names last.
  plots.resize(std::min(plots.size(), static_cast<size_t>(pieces / 4)));
  // The same plot is offered again until put returns null, which is when it takes no more pieces.
  for (const Cell& plot : plots) {
    while (site.put(kWall, level, {&plot, 1})) continue;
  }
}

// Flags in the yards, and wild growth on a ring outside the buildings.
void decorate(const Tables& tables, Site& site, int64_t headquarters, int variant) {
  const Kind ornament{"ornament", "d" + std::to_string(1 + variant % 3)};
  if (at(tables.config, "ornament", ornament.name).isObject()) {
    for (int i = 0; i < 2; ++i) site.put(ornament, 1, kFlagPlots);
    // Two of a sort for every three full levels: headquarters 7 gives 7 / 3 * 2 = 4 flags, namely
    // "d4", "d4", "d5" and "d5".
    for (int64_t i = 0; i < headquarters / 3 * 2; ++i)
      site.put({"ornament", "d" + std::to_string(4 + i / 2)}, 1, kFlagPlots);
  }
  const std::vector<std::string> wild = at(tables.config, "obstacle").getMemberNames();
  for (size_t i = 0; i < std::size(kWildPlots) && !wild.empty(); ++i) {
    Cell plot = kWildPlots[i];
    // 18 becomes 15 and -19 becomes -15, as the division drops the fraction towards zero.
    if (headquarters < 3) plot = {plot.x * 5 / 6, plot.y * 5 / 6};  // a small base lies in a small clearing
    // The variant shifts the start in the list, so that bases with the same plots differ in their
    // growth.
    const Kind kind{"obstacle", wild[(i + static_cast<size_t>(variant)) % wild.size()]};
    if (Json::Value* record = site.put(kind, 1, {&plot, 1})) (*record)["r"] = i % 2 == 1;
  }
}

struct Planned {
  Kind kind;
  int64_t level;
};

// The order of the steps is the order of precedence for ground: headquarters, walls, buildings by
// category, then ornaments and growth on what is left. The plan runs from early to late kinds and
// is read backwards.
void build(const Tables& tables, Json::Value& info, int64_t headquarters, int variant, const Style& style,
           int64_t walls, const std::vector<Planned>& plan) {
  Site site(tables, info, variant);
  site.putAt(kHeadquarters, headquarters, {-2, -2});
  buildWalls(site, style, allowedLevel(tables, kWall, headquarters), walls);
  std::vector<std::string> categories(std::begin(kInsideOut), std::end(kInsideOut));
  // Moves the style's favourite to the front and leaves the others in their order: with "tower"
  // the list begins tower, commandCenter, storage.
  std::stable_partition(categories.begin(), categories.end(),
                        [&](const std::string& one) { return one == style.innermost; });
  for (const std::string& category : categories) {
    // The later a kind comes, the stronger it is.
    for (auto one = plan.rbegin(); one != plan.rend(); ++one) {
      if (one->kind.category != category) continue;
      // The side chooses the list of plots: 3 and more large, 2 small, 1 those of mines. The
      // result of put is not looked at, so a building that finds no plot is simply missing from
      // the base.
      const int side = tables.side(category, one->kind.name);
      using Plots = std::span<const Cell>;
      site.put(one->kind, one->level,
               side > 2   ? Plots(kLargePlots)
               : side > 1 ? Plots(kSmallPlots)
                          : kMinePlots);
    }
  }
  decorate(tables, site, headquarters, variant);
}

// For the small bases whose buildings have fixed cells; the lists of plots are not used here.
void layOutClearing(const Tables& tables, Json::Value& info,
                    std::span<const std::pair<Kind, Cell>> standing) {
  constexpr Cell kWild[] = {{-16, -14}, {13, -12}, {-13, 11}, {14, 12}, {-16, 0}, {8, -17}};
  Site site(tables, info);
  for (const auto& [kind, cell] : standing) site.putAt(kind, 1, cell);
  // A straight row of ten pieces, from x = -6 to 3.
  for (int x = -6; x < 4; ++x) site.putAt(kWall, 1, {x, 9});
  const std::vector<std::string> wild = at(tables.config, "obstacle").getMemberNames();
  // The table only limits the number, to six at most; the names are counted up from "o1" and not
  // taken from the list.
  for (size_t i = 0; i < std::min(wild.size(), std::size(kWild)); ++i) {
    const Kind kind{"obstacle", "o" + std::to_string(i + 1)};  // the cheap ones
    if (Json::Value* record = site.putAt(kind, 1, kWild[i])) (*record)["r"] = i % 2 == 1;
  }
}

}  // namespace

// Searches from the highest level down for the first whose need is met. If levels 2 and 3 need
// headquarters 3 and 5, headquarters 4 gives 2. A level without a stated need is allowed, and
// level 1 is the answer when nothing else fits, even for an unknown kind.
int64_t allowedLevel(const Tables& tables, const Kind& kind, int64_t headquarters) {
  const Json::Value& levels = at(tables.config, kind.category, kind.name);
  int64_t level = static_cast<int64_t>(levels.size());
  for (; level > 1; --level) {
    const Json::Value& need = at(levels, std::to_string(level), "_need", "basement.basement");
    if (!need.isArray() || need.empty() || toInt(need[0]) <= headquarters) break;
  }
  return std::max<int64_t>(1, level);
}

// The total at that level, not the gain over the one before; inOrderOfUnlocking subtracts on that
// ground. A kind that is not listed gives 0.
int64_t allowedCount(const Tables& tables, const Kind& kind, int64_t headquarters) {
  return toInt(at(tables.building("basement", "basement", headquarters), "unlock", kind.key()));
}

void layOutFirstBase(const Tables& tables, Json::Value& info) {
  const std::pair<Kind, Cell> kStanding[] = {{kHeadquarters, {-2, -2}},     {{"producer", "ra"}, {-7, -2}},
                                             {{"producer", "rb"}, {4, -2}}, {{"storage", "s1"}, {-2, 4}},
                                             {{"house", "h1"}, {4, 4}},     {{"barracks", "b1"}, {-2, -7}},
                                             {{"tower", "t1"}, {-6, 4}}};
  layOutClearing(tables, info, kStanding);
}

void layOutTutorialBase(const Tables& tables, Json::Value& info) {
  const std::pair<Kind, Cell> kStanding[] = {
      {kHeadquarters, {-2, -2}}, {{"producer", "ra"}, {5, 0}}, {{"house", "h1"}, {0, 5}}};
  layOutClearing(tables, info, kStanding);
}

// Knows these four categories; any other makes the look-up throw std::out_of_range.
std::pair<int, int> tutorialPlace(const Tables& tables, const Kind& kind) {
  const std::map<std::string, Cell> kPlots = {
      {"tower", {-6, -2}}, {"producer", {-6, 1}}, {"storage", {4, -6}}, {"barracks", {-6, -6}}};
  return mapPoint(kPlots.at(kind.category), tables.side(kind.category, kind.name));
}

void layOutGrownBase(const Tables& tables, Json::Value& info, int64_t headquarters, int variant) {
  std::vector<Planned> plan;
  for (const char* category : kInsideOut) {
    for (const std::string& name : at(tables.config, category).getMemberNames()) {
      const Kind kind{category, name};
      const int64_t allowed = allowedCount(tables, kind, headquarters);
      const int64_t top = allowedLevel(tables, kind, headquarters);
      // Where more than two are allowed, one is left unbuilt: 4 allowed gives 3 standing. Storage
      // is built in full.
      const bool oneLeft = allowed > 2 && kind.category != "storage";
      // The first, fourth and seventh of a kind stand one level lower: with a top level of 5, four
      // buildings get 4, 5, 5, 4.
      for (int64_t i = 0; i < allowed - oneLeft; ++i)
        plan.push_back({kind, i % 3 == 0 ? std::max<int64_t>(1, top - 1) : top});
    }
  }
  build(tables, info, headquarters, variant, kStyles[0], allowedCount(tables, kWall, headquarters), plan);
}

void layOutStage(const Tables& tables, Json::Value& info, int64_t stage) {
  // A stage without an entry reads as 0 and is raised to headquarters 1, which keeps the level a
  // valid index for towersOfStage.
  const int64_t headquarters = std::clamp<int64_t>(
      toInt(at(tables.config, "attackBarrier", std::to_string(stage), "blevel")), 1, kTopHeadquarters);
  // Each group has a count of its own, so more towers never crowd out other buildings in the plan.
  // Stage 10 asks for 3 + 30 / 5 = 9 common buildings and 10 / 3 = 3 mines.
  const std::pair<std::vector<Kind>, int64_t> shares[] = {
      {inOrderOfUnlocking(tables, {"storage", "house", "producer", "barracks", "techcenter"}),
       3 + stage * 3 / 5},
      {inOrderOfUnlocking(tables, {"tower"}), towersOfStage(stage, headquarters)},
      {inOrderOfUnlocking(tables, {"landmine"}), stage / 3}};
  std::vector<Planned> plan;
  for (const auto& [order, count] : shares) {
    for (size_t i = 0; i < std::min(order.size(), static_cast<size_t>(count)); ++i)
      plan.push_back({order[i], allowedLevel(tables, order[i], headquarters)});
  }
  // The stage also serves as variant and picks the style by its remainder. Stage 10 takes the
  // second style with 56 pieces, hence 14 plots: all ten spokes and the first four plots of the
  // outer wall.
  build(tables, info, headquarters, static_cast<int>(stage), kStyles[stage % std::ssize(kStyles)],
        16 + 4 * stage, plan);
}

Json::Value allianceBase(const Tables& tables) {
  const std::pair<const char*, Cell> kStanding[] = {
      {"abasement", {-2, -2}}, {"aproducer", {-9, -1}}, {"amissilebase", {7, -1}}, {"acreditbase", {-1, -9}},
      {"aherobase", {-1, 7}},  {"ahouse", {-8, 6}},     {"abattlebase", {6, -8}}};
  Json::Value info;
  Site site(tables, info);
  // Category and name are the same for these kinds. The main building stands at level 3, the
  // others at 1.
  for (const auto& [name, cell] : kStanding)
    site.putAt({name, name}, std::string(name) == "abasement" ? 3 : 1, cell);
  return info["b"];
}

// Adds one chest at each call, and gives false when none of its plots will take it.
bool placeChest(const Tables& tables, Json::Value& info) {
  return Site(tables, info).put({"box", "b1"}, 1, kChestPlots) != nullptr;
}

}  // namespace backend
