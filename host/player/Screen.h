// The running scene as a player sees it at one moment: what is there, where, and in which order.
#pragma once

#include <string>
#include <vector>

#include "engine/draw/Pictures.h"
#include "engine/scene/Node.h"
#include "host/player/Target.h"

namespace host {

struct Sight {
  enum class Kind { Other, Text, Picture, Frame, Button, Field, Building };

  Kind kind = Kind::Other;
  engine::RefPtr<engine::Node> node;
  std::string name;    // a text itself, a picture's name, a building's kind
  engine::Rect whole;  // in the window; of a text its letters, of a building the middle of its ground
  engine::Rect shown;  // what the views around it and the window leave of that
  const engine::Node* window = nullptr;  // the innermost one that holds it
  const engine::Frame* frame = nullptr;  // of a picture
  bool onMap = false;

  bool isPicture() const { return kind == Kind::Picture || kind == Kind::Frame; }
};

class Screen {
 public:
  Screen();

  // One for each visible node, in the order of drawing.
  const std::vector<Sight>& sights() const { return sights_; }
  const Sight* sightOf(const engine::Node* node) const;
  const engine::Node* topWindow() const;  // null without one

  bool inView(const Sight& sight) const;  // its middle is not cut off
  // In view, and not under a picture of a later window.
  bool isSeen(const Sight& sight) const;
  // The button that the sight is, is part of, or is written on; null for none.
  const Sight* buttonOf(const Sight& sight) const;

  // All that fits the target, seen or not, the best first.
  std::vector<const Sight*> find(const Target& target) const;
  static bool isNamed(const Sight& sight, const std::string& name);

  std::string textsIn(const engine::Node* node) const;
  std::string describe(const Sight& sight) const;
  std::string describe(const engine::Node* node) const;
  std::string list() const;  // the texts, buttons and fields that are seen, one a line

 private:
  void collect(engine::Node* node, engine::Rect view, const engine::Node* window, bool onMap);
  std::vector<const Sight*> named(const Target& target) const;

  std::vector<Sight> sights_;
};

std::string classOf(const engine::Object* object);                 // its name
bool holds(const engine::Node* outer, const engine::Node* inner);  // also itself

template <class Kind>
const Kind* around(const engine::Node* node) {
  while (node && !dynamic_cast<const Kind*>(node)) node = node->parent();
  return dynamic_cast<const Kind*>(node);
}

}  // namespace host
