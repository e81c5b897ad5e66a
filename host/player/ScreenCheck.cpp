/*
 * Looks over the running scene for missing resources and flaws of layout and returns them as
 * indented lines, or an empty string. faults first names what was not yet known as missing, then
 * runs an Inspection, which takes a fresh Screen, picks the parts to judge, and tries texts for
 * size, room and overlaps and buttons for reach. Layout faults pass through report, which drops
 * those on things named in meant. A missing name is told once, while a layout fault comes back at
 * each call as long as it lasts.
 */
#include "host/player/ScreenCheck.h"

#include <algorithm>
#include <cmath>
#include <map>

#include "Classes/core/DvGM.h"
#include "Classes/core/I18N.h"
#include "engine/nodes/EditBox.h"
#include "engine/nodes/Menu.h"
#include "engine/scene/Director.h"
#include "engine/system/Files.h"
#include "host/player/Player.h"
#include "host/player/Screen.h"

namespace host {

namespace {

using Kind = Sight::Kind;

constexpr float kAir = 3;             // points by which things may overlap
constexpr float kLeastShare = 0.6f;   // of its size, to which a text may be shrunk
constexpr float kSmallestText = 10;   // points, whatever has made the text so small
constexpr float kMostHidden = 0.08f;  // of a text's area
constexpr int kOpaque = 160;          // alpha

std::set<std::string> missingNow() {
  std::set<std::string> all = Pictures::shared().missing();
  all.insert(I18N::getInstance()->missing().begin(), I18N::getInstance()->missing().end());
  return all;
}

// The overlap must exceed kAir both ways: a strip 3 wide and 50 high is no meeting.
bool meet(const Rect& a, const Rect& b) {
  const Rect both = a.intersection(b);
  return both.width > kAir && both.height > kAir;
}

bool within(const Rect& inner, const Rect& outer, float air = kAir) {
  return inner.x >= outer.x - air && inner.y >= outer.y - air && inner.right() <= outer.right() + air &&
         inner.top() <= outer.top() + air;
}

// Each file is read and decoded once, and a failure is kept too, as an empty optional. The map is
// never destroyed and its elements do not move, so the references handed out stay valid.
const std::optional<Image>& sheetOf(const std::string& file) {
  static auto& sheets = *new std::map<std::string, std::optional<Image>>;
  if (!sheets.contains(file)) sheets[file] = Image::decode(Files::shared().read(file).value_or(""));
  return sheets[file];
}

// A picture that is faint everywhere is decoration, and no backdrop for a text.
bool isHaze(const Frame& frame) {
  // The verdict belongs to the texture's file, so frames of one sheet share it, and a single
  // strong pixel anywhere makes them all count. Textures without a file and sheets that cannot be
  // decoded are no haze.
  constexpr int kFaint = 64;
  static auto& known = *new std::map<std::string, bool>;
  const auto [found, isNew] = known.try_emplace(frame.texture->file(), false);
  if (!isNew || found->first.empty()) return found->second;
  int most = 255;
  if (const std::optional<Image>& sheet = sheetOf(found->first)) {
    most = 0;
    for (size_t alpha = 3; alpha < sheet->rgba.size(); alpha += 4)
      most = std::max<int>(most, sheet->rgba[alpha]);
  }
  return found->second = most < kFaint;
}

// `at` counts from the lower left of the frame's full size.
int alphaOf(const Frame& frame, Point at) {
  const std::string& file = frame.texture->file();
  // Without a file there are no pixels to look up, so the picture counts as solid. An undecodable
  // sheet, or a point outside the part that the sheet holds, counts as clear.
  if (file.empty()) return 255;
  const std::optional<Image>& sheet = sheetOf(file);
  const Point kept = at - frame.offset;
  if (!sheet || !Rect{0, 0, frame.rect.width, frame.rect.height}.contains(kept)) return 0;
  // The sheet counts y downwards, and a turned frame has its axes swapped in it. For a rect at
  // (100, 50), 40 wide and 20 high, the point (10, 5) lies at (110, 65), or at (105, 60) if
  // turned.
  const Point inSheet = frame.rect.origin() +
                        (frame.turned ? Point{kept.y, kept.x} : Point{kept.x, frame.rect.height - kept.y});
  // Pixels of the sheet for one unit of the texture: 2048 pixels for a width of 1024 give 2. The
  // clamps catch points on the far edge, which would fall one pixel outside.
  const float density = static_cast<float>(sheet->width) / frame.texture->size().width;
  const int x = std::clamp(static_cast<int>(inSheet.x * density), 0, sheet->width - 1);
  const int y = std::clamp(static_cast<int>(inSheet.y * density), 0, sheet->height - 1);
  return sheet->rgba[static_cast<size_t>(y * sheet->width + x) * 4 + 3];
}

// Rings, glows and the corners of round pictures hide nothing.
bool isOpaqueAt(const Sight& picture, Point point) {
  if (!picture.shown.contains(point) || !picture.node->reachable(point)) return false;
  const Size size = picture.frame->size;
  int alpha = 0;
  if (const auto* sprite = dynamic_cast<const Sprite*>(picture.node.get())) {
    // Mirroring is undone here, because the pixels in the sheet are not mirrored.
    Point at = sprite->toLocal(point);
    if (sprite->mirroredX()) at.x = size.width - at.x;
    if (sprite->mirroredY()) at.y = size.height - at.y;
    alpha = alphaOf(*sprite->frame(), at);
  } else {
    // A stretched frame has no simple way back from the point to a pixel, so the middle of its
    // picture stands for all of it.
    alpha = alphaOf(*picture.frame, {size.width / 2, size.height / 2});
  }
  // Both alphas count: 200 in the picture and 204 on the node make 160, just enough to hide.
  return alpha * picture.node->shownColor().a / 255 >= kOpaque;
}

bool hides(const Sight& picture, const Rect& text) {
  // The text is probed at the centres of 24 by 5 cells. Of these 120 points 8 % are 9.6, so the
  // tenth opaque one makes it hidden.
  constexpr int kColumns = 24, kRows = 5;
  if (!meet(picture.shown, text)) return false;
  int hidden = 0;
  for (int column = 0; column < kColumns; ++column)
    for (int row = 0; row < kRows; ++row)
      hidden += isOpaqueAt(picture, text.origin() + Point{text.width * (column + 0.5f) / kColumns,
                                                          text.height * (row + 0.5f) / kRows});
  return hidden > kMostHidden * kColumns * kRows;
}

// A shadow or an outline is the same text once more.
bool isShadow(const Sight& a, const Sight& b) {
  return a.name == b.name && a.whole.center().distance(b.whole.center()) < 2 * kAir;
}

// Frames, banners and the faces of buttons carry texts; an icon with a number on its corner does not.
bool carries(const Sight& below, const Sight& text) {
  // A text that fits inside is carried by any picture; one that sticks out needs more. On an icon
  // of 40 by 40, a number 20 wide centred at (36, 6) sticks out on the right and is 14 off the
  // middle height, more than the quarter of 10, so the icon is no backdrop.
  const Rect& room = below.whole;
  if (!below.isPicture() || !room.contains(text.whole.center())) return false;
  if (within(text.whole, room, 0)) return true;
  if (below.kind == Kind::Frame) return room.height >= text.whole.height;
  const bool inTheMiddle = std::abs(room.center().y - text.whole.center().y) < room.height / 4;
  const Button* button = around<Button>(below.node);
  const bool face = button && button->picture() == below.node && text.node->parent() == button &&
                    std::abs(room.center().x - text.whole.center().x) < room.width / 4;
  return inTheMiddle && (face || (room.width >= 1.5f * room.height && room.height >= text.whole.height));
}

// Told by its place and its movement: a label directly in the running scene with an action still
// going on.
bool isToast(const Node* node) {
  return dynamic_cast<const Label*>(node) && node->parent() == Director::shared().running() &&
         node->actionCount() > 0;
}

class Inspection {
 public:
  // With a window open only its contents are judged, otherwise all that is neither on the map nor
  // a toast or the child of one. parts_ points into screen_ and meant_ is a reference, so the
  // caller's list must outlive the Inspection.
  explicit Inspection(const std::vector<std::string>& meant) : meant_(meant) {
    const Node* window = screen_.topWindow();
    for (const Sight& sight : screen_.sights()) {
      const bool toast = isToast(sight.node.get()) || isToast(sight.node->parent());
      if (window ? holds(window, sight.node) : !sight.onMap && !toast) parts_.push_back(&sight);
    }
  }

  std::string run() {
    for (const Sight* part : parts_) {
      if (part->kind != Kind::Text || isScrolledAway(*part)) continue;
      checkSize(*part);
      checkRoom(*part);
      checkOverlaps(*part);
    }
    // A guide keeps the player from all buttons but one.
    if (DvGM::shared()->getCurNewTask() || DvGM::shared()->getInEquipTask()) return faults_;
    for (const Sight* part : parts_)
      if (part->kind == Kind::Button) checkReach(*part);
    return faults_;
  }

 private:
  static bool isScrolledAway(const Sight& sight) { return !sight.node->reachable(sight.whole.center()); }

  // A name covers all that lies inside the thing it finds, and also the button around that thing:
  // naming a button's text excuses the button too.
  bool isMeant(const Sight& sight) const {
    return std::ranges::any_of(meant_, [&](const std::string& name) {
      return std::ranges::any_of(screen_.find(name), [&](const Sight* named) {
        return holds(named->node, sight.node) ||
               (sight.kind == Kind::Button && holds(sight.node, named->node));
      });
    });
  }

  void report(const Sight& sight, const std::string& what, const Sight* other = nullptr) {
    if (isMeant(sight) || (other && isMeant(*other))) return;
    faults_ +=
        "  " + screen_.describe(sight) + " " + what + (other ? " " + screen_.describe(*other) : "") + "\n";
  }

  void checkSize(const Sight& text) {
    const auto* label = static_cast<const Label*>(text.node.get());
    const Transform world = label->toWorldTransform();
    // The lengths of the two transformed axes are the scales, whatever the rotation, and the
    // smaller one counts. Size 20 squeezed to 0.45 in one direction gives 9 points and is
    // reported.
    const float points =
        label->style().size * std::min(std::hypot(world.a, world.b), std::hypot(world.c, world.d));
    if (label->shrunk() < kLeastShare)
      report(text, formatText("is shrunk to %.0f %%", label->shrunk() * 100));
    else if (points < kSmallestText)
      report(text, formatText("is only %.1f points high", points));
  }

  void checkRoom(const Sight& text) {
    const Size window = Director::shared().windowSize();
    const Rect& place = text.whole;
    if (around<EditBox>(text.node)) return;  // a field shows the end of what is too long
    // Two opposite corners decide whether a scrolling view cuts the text. If it does, the text is
    // not held against the window, and only its shown part is measured against the backdrop.
    const bool inView =
        text.node->reachable(place.origin()) && text.node->reachable({place.right(), place.top()});
    if (text.shown.empty() && !text.window) return;  // it waits beside the window to slide in
    if (inView && !within(place, {0, 0, window.width, window.height}, 0))
      return report(text, "leaves the window");
    // Addresses in the list follow the drawing order, so part < &text means drawn before, and the
    // last match is the picture directly beneath. Haze is taken only if the text fits on it, and
    // so never leads to a fault.
    const Sight* backdrop = nullptr;
    for (const Sight* part : parts_)
      if (part < &text && carries(*part, text) && part->node->reachable(place.center()) &&
          (within(place, part->whole) || !isHaze(*part->frame)))
        backdrop = part;
    if (backdrop && !within(inView ? place : text.shown, backdrop->whole))
      report(text, "leaves its backdrop", backdrop);
  }

  void checkOverlaps(const Sight& text) {
    for (const Sight* other : parts_) {
      // The text also meets itself here, but the branches below ask for strictly later or earlier
      // parts. For the same reason two texts that overlap are reported once, by the one drawn
      // first.
      if (!meet(text.shown, other->shown) || (!other->isPicture() && isScrolledAway(*other))) continue;
      if (other > &text && other->kind == Kind::Text && !isShadow(text, *other))
        report(text, "lies under", other);
      else if (other > &text && other->isPicture() && hides(*other, text.shown))
        report(text, "is hidden by", other);
      else if (other < &text && other->isPicture() && isStrangeButton(*other, text) &&
               hides(*other, text.shown))
        report(text, "runs onto the button", other);
    }
  }

  bool isStrangeButton(const Sight& picture, const Sight& text) const {
    const Button* button = around<Button>(picture.node);
    return button && !holds(button, text.node) &&
           !screen_.sightOf(button)->whole.contains(text.whole.center());
  }

  void checkReach(const Sight& sight) {
    const auto* menu = dynamic_cast<const Menu*>(sight.node->parent());
    // What cannot be pressed anyway, or is scrolled out of its view, needs no way to it.
    if (!static_cast<const Button*>(sight.node.get())->enabled() || (menu && !menu->enabled()) ||
        isScrolledAway(sight))
      return;
    // As with texts, what lies wholly outside and belongs to no window is passed over.
    if (sight.shown.empty() && !sight.window) return;
    if (const std::string obstacle = Player::obstacleTo(screen_, sight); !obstacle.empty())
      report(sight, "is not reached: " + obstacle);
  }

  const Screen screen_;
  const std::vector<std::string>& meant_;
  std::vector<const Sight*> parts_;
  std::string faults_;
};

}  // namespace

// Takes what is missing so far as the starting point, so that faults names only what comes after.
void ScreenCheck::forgetMissing() { knownMissing_ = missingNow(); }

std::string ScreenCheck::faults(const std::vector<std::string>& meant) {
  std::string faults;
  // The insert stands before the look into meant, so a name excused in one call is known from then
  // on and is not reported by a later call without it.
  for (const std::string& name : missingNow())
    if (knownMissing_.insert(name).second && std::ranges::find(meant, name) == meant.end())
      faults += "  " + name + " is missing\n";
  return faults + Inspection(meant).run();
}

}  // namespace host
