/*
 * Takes in the running scene as a flat list of sights and answers questions about it: what lies on
 * top, what can be seen, which things fit a name, and how to put them in words. The constructor
 * walks the tree once and fills the list in the order of drawing; nothing is added later, so the
 * pointers that the queries return stay good as long as the list does. isSeen and buttonOf step
 * through the list from the sight they are given, which must therefore be an element of it and not
 * a copy. The rectangles are those of that one moment, while inView still asks the live nodes.
 */
#include "host/player/Screen.h"

#include <cxxabi.h>

#include <algorithm>
#include <cmath>
#include <cstdlib>
#include <cstring>
#include <sstream>
#include <tuple>

#include "Classes/battle/Pathing.h"
#include "Classes/buildings/DVBuilding.h"
#include "Classes/core/I18N.h"
#include "Classes/map/MapLayer.h"
#include "engine/nodes/EditBox.h"
#include "engine/nodes/Menu.h"
#include "engine/nodes/TableView.h"
#include "engine/scene/Director.h"

namespace host {

namespace {

using Kind = Sight::Kind;

constexpr Point kFarOutside{-1e6f, -1e6f};  // every view that clips cuts this point off

std::string nameOf(const Frame* frame) { return frame->name.empty() ? frame->texture->file() : frame->name; }

// The middle lies halfway between the two corner cells after both have gone through toISO. Cells
// {5, 7, 3, 3} give first (4, 6) and last (6, 8); with a single cell first and last are the same,
// and its own point comes out.
Point groundOf(const DVBuilding* building) {
  const Rect cells = building->toRect();
  const Point first = cells.origin() - Point{1, 1}, last = first + Point{cells.width - 1, cells.height - 1};
  return building->parent()->toWorld(lerp(Pathing::toISO(first), Pathing::toISO(last), 0.5f));
}

// What the node itself shows, and where.
Sight recognise(Node* node, bool onMap) {
  Sight sight;
  sight.node = node;
  Rect part{0, 0, node->width(), node->height()};
  // A label, sprite or nine-slice with alpha 0 falls through its branch, and if no later one takes
  // it, it stays Other with an empty name: then only its tags or the node itself can find it.
  // Buttons and fields need no colour of their own.
  const bool drawn = node->shownColor().a > 0;
  if (const auto* label = dynamic_cast<Label*>(node); label && drawn && !label->letters().empty()) {
    sight.kind = Kind::Text;
    sight.name = label->text();
    part = label->letters();
  } else if (const auto* sprite = dynamic_cast<Sprite*>(node); sprite && drawn && sprite->frame()) {
    sight.kind = Kind::Picture;
    sight.frame = sprite->frame();
  } else if (const auto* frame = dynamic_cast<NineSlice*>(node); frame && drawn && frame->frame()) {
    sight.kind = Kind::Frame;
    sight.frame = frame->frame();
  } else if (dynamic_cast<Button*>(node)) {
    sight.kind = Kind::Button;
  } else if (dynamic_cast<EditBox*>(node)) {
    sight.kind = Kind::Field;
  } else if (const auto* building = onMap ? dynamic_cast<DVBuilding*>(node) : nullptr) {
    // The square of 2 by 2 has the ground point as its centre: (400, 300) gives {399, 299, 2, 2}.
    // It is in window coordinates already, hence the return before the node's own transform is
    // applied.
    const Point ground = groundOf(building);
    sight.kind = Kind::Building;
    sight.name = building->kindKey();
    sight.whole = {ground.x - 1, ground.y - 1, 2, 2};
    return sight;
  }
  if (sight.frame) sight.name = nameOf(sight.frame);
  sight.whole = node->toWorldTransform().apply(part);
  return sight;
}

// Whether the pattern fits the whole text; each of its placeholders stands for anything.
bool fitsPattern(std::string_view text, std::string_view pattern) {
  const size_t mark = pattern.find('%');
  if (mark == std::string_view::npos) return text == pattern;
  if (!text.starts_with(pattern.substr(0, mark))) return false;
  // A placeholder runs from its % to the next s, d, f or %, so "%.1f" and "%%" are one each. If
  // none follows, it ends with the pattern, and min keeps end + 1 within what substr accepts.
  const size_t end = std::min(pattern.find_first_of("sdf%", mark + 1), pattern.size() - 1);
  // Each length is tried for the placeholder, the empty one too. With "3/10" and "%d/%d" the rest
  // "/%d" fails at "3/10" but fits at "/10", where the second %d takes in "10" until the empty
  // text meets the empty rest.
  for (size_t next = mark; next <= text.size(); ++next)
    if (fitsPattern(text.substr(next), pattern.substr(end + 1))) return true;
  return false;
}

// The words must not begin or stop inside a longer word, that is, between two letters or digits.
// "Go" is not found in "Gold", where o and l meet at its end, but it is in "Go!".
bool hasWords(const std::string& text, const std::string& words) {
  // For a find at the very start, at - 1 wraps round to the largest size_t, and the comparison
  // with the size makes that "no word here". The cast keeps bytes above 127 from reaching isalnum
  // as negative numbers.
  const auto inWord = [&](size_t at) {
    return at < text.size() && std::isalnum(static_cast<uint8_t>(text[at]));
  };
  if (words.empty()) return false;
  for (size_t at = text.find(words); at != std::string::npos; at = text.find(words, at + 1)) {
    const size_t end = at + words.size();
    if (!(inWord(at - 1) && inWord(at)) && !(inWord(end - 1) && inWord(end))) return true;
  }
  return false;
}

// "#129/7": the last tag is the node's, the others are its ancestors'.
bool hasTags(const Node* node, const std::string& name) {
  std::vector<int> tags;
  std::istringstream path(name.substr(1));
  for (std::string tag; std::getline(path, tag, '/');) tags.push_back(std::atoi(tag.c_str()));
  if (tags.empty() || node->tag() != tags.back()) return false;
  // Climbs and ticks off the tags from the last to the first, passing over ancestors with other
  // tags: for "#129/7" the 129 may sit at any height above the node.
  for (; node && !tags.empty(); node = node->parent())
    if (node->tag() == tags.back()) tags.pop_back();
  return tags.empty();
}

// The first two values are also the indices of the two lists in named, so kNone has to stay behind
// them.
enum Fit { kWhole, kPart, kNone };

// Tags are tried first, then the exact name or, for pictures, the end of a path: "ui/ok.png" fits
// "ok.png" but not "k.png". Only texts go further: a key known to I18N is compared by its
// translation, any other name is looked for as words.
Fit fitOf(const Sight& sight, const std::string& name) {
  if (name.size() > 1 && name[0] == '#' && hasTags(sight.node, name)) return kWhole;
  if (sight.name.empty()) return kNone;
  if (sight.name == name || (sight.isPicture() && sight.name.ends_with("/" + name))) return kWhole;
  if (sight.kind != Kind::Text) return kNone;
  if (!I18N::getInstance()->has(name)) return hasWords(sight.name, name) ? kPart : kNone;
  const std::string pattern = tr(name);
  return fitsPattern(sight.name, pattern) ? kWhole : hasWords(sight.name, pattern) ? kPart : kNone;
}

int sharedAncestors(const Node* one, const Node* other) {
  int count = 0;
  for (; one; one = one->parent()) count += holds(one, other);
  return count;
}

}  // namespace

// __cxa_demangle hands over memory from malloc, or null when it fails, and free takes both. A name
// without a colon stays whole, since npos + 1 is 0.
std::string classOf(const Object* object) {
  char* name = abi::__cxa_demangle(typeid(*object).name(), nullptr, nullptr, nullptr);
  const std::string whole = name ? name : "an object";
  std::free(name);
  return whole.substr(whole.rfind(':') + 1);
}

// Null on either side gives false, because the climb then ends at null; isSeen relies on that when
// there is no window.
bool holds(const Node* outer, const Node* inner) {
  while (inner && inner != outer) inner = inner->parent();
  return inner;
}

Screen::Screen() {
  const Size size = Director::shared().windowSize();
  if (Scene* scene = Director::shared().running())
    collect(scene, {0, 0, size.width, size.height}, nullptr, false);
}

// An invisible node takes its whole subtree out, so the ancestors of a listed node are listed as
// well. A window counts as its own window. What a node clips narrows the view for its children
// only; its own shown is cut by the views above it.
void Screen::collect(Node* node, Rect view, const Node* window, bool onMap) {
  if (!node->visible()) return;
  if (node->isWindow()) window = node;
  onMap = onMap || dynamic_cast<MapLayer*>(node);
  Sight sight = recognise(node, onMap);
  sight.shown = sight.whole.intersection(view);
  sight.window = window;
  sight.onMap = onMap;
  // A view that cuts off elsewhere than at its own edge is asked point by point, in inView.
  if (node->clips(kFarOutside) && node->clips(sight.whole.origin() - Point{1, 1}) &&
      !node->clips(sight.whole.origin() + Point{1, 1}))
    view = sight.shown;

  // Children with negative z are drawn behind their parent and go in before it: z -1, 0 and 2 give
  // child, node, child, child. topWindow, isSeen and buttonOf know over and under from this order
  // alone.
  const auto children = node->children();
  for (const auto& child : children)
    if (child->z() < 0) collect(child, view, window, onMap);
  sights_.push_back(std::move(sight));
  for (const auto& child : children)
    if (child->z() >= 0) collect(child, view, window, onMap);
}

// Null for a node that was not visible when the list was made.
const Sight* Screen::sightOf(const Node* node) const {
  const auto found = std::ranges::find_if(sights_, [=](const Sight& sight) { return sight.node == node; });
  return found == sights_.end() ? nullptr : &*found;
}

const Node* Screen::topWindow() const {
  const Node* top = nullptr;
  for (const Sight& sight : sights_)
    if (sight.node->isWindow()) top = sight.node;
  return top;
}

bool Screen::inView(const Sight& sight) const {
  const Size size = Director::shared().windowSize();
  // A text or a button must have its true centre in view; of other sights the part that is left
  // will do. A picture from x 0 to 1000 in a view 400 wide is asked at 200, not at 500.
  const Point middle = sight.kind == Kind::Text || sight.kind == Kind::Button || sight.shown.empty()
                           ? sight.whole.center()
                           : sight.shown.center();
  return Rect{0, 0, size.width, size.height}.contains(middle) && sight.node->reachable(middle);
}

bool Screen::isSeen(const Sight& sight) const {
  if (!inView(sight)) return false;
  // Without this the pictures of the top window would count as covering the nodes that contain it,
  // such as the scene.
  if (sight.kind == Kind::Other && holds(sight.node, topWindow())) return true;
  // Covered means that the rectangle of a later picture holds the centre; how transparent the
  // picture is there plays no part.
  return std::none_of(&sight + 1, sights_.data() + sights_.size(), [&](const Sight& later) {
    return later.isPicture() && later.window && later.window != sight.window &&
           later.shown.contains(sight.whole.center());
  });
}

const Sight* Screen::buttonOf(const Sight& sight) const {
  if (const Button* button = around<Button>(sight.node)) return sightOf(button);
  if (dynamic_cast<const Menu*>(sight.node.get())) {
    for (const auto& child : sight.node->children())
      if (const Sight* first = sightOf(child); first && first->kind == Kind::Button) return first;
  }
  if (sight.kind != Kind::Text && !sight.isPicture()) return nullptr;
  // Goes back through the drawing order, so the nearest button beneath wins. The comparison comes
  // before the step down, which leaves out the sight itself and still tests the first element. A
  // text taller than the button is not taken as written on it.
  for (const Sight* below = &sight; below-- != sights_.data();) {
    if (below->kind == Kind::Button && below->window == sight.window && below->onMap == sight.onMap &&
        below->shown.contains(sight.whole.center()) && sight.whole.height <= below->whole.height)
      return below;
  }
  return nullptr;
}

bool Screen::isNamed(const Sight& sight, const std::string& name) { return fitOf(sight, name) != kNone; }

std::vector<const Sight*> Screen::named(const Target& target) const {
  std::vector<const Sight*> found[2];
  for (const Sight& sight : sights_) {
    const Fit fit = !target.node ? fitOf(sight, target.name) : sight.node == target.node ? kWhole : kNone;
    if (fit != kNone) found[fit].push_back(&sight);
  }
  const auto order = [](const Sight* sight) {
    if (sight->kind == Kind::Building)
      return std::pair{0.0f, static_cast<float>(static_cast<const DVBuilding*>(sight->node.get())->getBid())};
    // Like the lines of a page: higher y first, then from the left. Rounding puts 100.2 and 99.8
    // on the same line, so that x decides between them.
    return std::pair{-std::round(sight->whole.center().y), sight->whole.x};
  };
  for (auto& some : found) std::ranges::stable_sort(some, {}, order);
  // A whole fit comes before a part fit wherever the two stand on the screen.
  found[kWhole].insert(found[kWhole].end(), found[kPart].begin(), found[kPart].end());
  return found[kWhole];
}

std::vector<const Sight*> Screen::find(const Target& target) const {
  std::vector<const Sight*> found = named(target);
  const auto hidden = [this](const Sight* sight) { return sight->kind != Kind::Building && !isSeen(*sight); };
  if (!target.neighbour.empty()) {
    const std::vector<const Sight*> others = named(target.neighbour);
    const auto other = std::ranges::find_if_not(others, hidden);
    if (other == others.end() || found.empty()) return {};
    // Kinship in the tree goes before distance: a sight with three shared ancestors at 200 points
    // beats one with two at 20. The minus makes the most shared the smallest pair.
    const auto remoteness = [&](const Sight* sight) {
      return std::pair{-sharedAncestors(sight->node, (*other)->node),
                       sight->whole.center().distance((*other)->whole.center())};
    };
    const Sight* nearest = *std::ranges::min_element(found, {}, remoteness);
    // A row without such a thing does not borrow that of the next row.
    const auto* row = around<TableCell>((*other)->node);
    if (row && !holds(row, nearest->node)) return {};
    return {nearest};
  }
  if (target.index < 0) return found;
  // The index counts from 0 among the things that are seen, so the hidden ones must go first;
  // buildings count wherever they are.
  std::erase_if(found, hidden);
  if (static_cast<size_t>(target.index) >= found.size()) return {};
  return {found[static_cast<size_t>(target.index)]};
}

std::string Screen::textsIn(const Node* node) const {
  std::string texts;
  for (const Sight& sight : sights_)
    if (sight.kind == Kind::Text && holds(node, sight.node)) texts += (texts.empty() ? "" : " ") + sight.name;
  return texts;
}

std::string Screen::describe(const Node* node) const {
  const Sight* sight = sightOf(node);
  return sight ? describe(*sight) : classOf(node);
}

std::string Screen::describe(const Sight& sight) const {
  std::string words = sight.kind == Kind::Text ? '"' + sight.name + '"' : sight.name;
  if (sight.kind == Kind::Other) words = classOf(sight.node);
  if (sight.kind == Kind::Button || sight.kind == Kind::Field) {
    const auto* button = dynamic_cast<const Button*>(sight.node.get());
    words = !button ? "field" : button->enabled() ? "button" : "disabled button";
    const auto picture = std::ranges::find_if(
        sights_, [&](const Sight& part) { return part.isPicture() && holds(sight.node, part.node); });
    if (picture != sights_.end()) words += " " + picture->name;
    if (const std::string texts = textsIn(sight.node); !texts.empty()) words += " \"" + texts + '"';
  }
  if (sight.node->tag() != -1) words += " #" + std::to_string(sight.node->tag());
  const Point middle = sight.whole.center();
  return words + formatText(" at %.0f %.0f", middle.x, middle.y);
}

std::string Screen::list() const {
  std::string lines;
  for (const Sight& sight : sights_) {
    // Texts inside buttons and fields get no line of their own, as describe already puts them into
    // the line of their holder.
    const bool alone =
        sight.kind == Kind::Text && !around<Button>(sight.node) && !around<EditBox>(sight.node);
    const bool listed =
        alone || sight.kind == Kind::Button || sight.kind == Kind::Field || sight.node->isWindow();
    if (listed && isSeen(sight)) lines += "  " + describe(sight) + "\n";
  }
  return lines;
}

}  // namespace host
