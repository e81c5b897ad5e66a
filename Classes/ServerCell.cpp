/*
 * Builds a server's row in two looks laid over each other and switches between them by visibility
 * alone. `init` adds both backgrounds and signs, hides the chosen pair, then puts the texts and
 * badges on top. `setHighLight` swaps the pairs later through the weak pointers that `init`
 * filled, and nothing in this class turns the cell plain again.
 */
#include "Classes/ServerCell.h"

#include "Classes/STL/Widgets.h"
#include "Classes/core/Constants.h"
#include "Classes/core/Json.h"

bool ServerCell::init(const Json::Value& server, const std::string& key) {
  key_ = key;
  const Rect source{0, 0, 72, 78}, middle{20, 20, 32, 38};
  const struct {
    const char *frame, *sign;
    Size size;
    WeakPtr<Node>* nodes;
  } looks[] = {
      {"UI/ChooseServer/serveBg.png", "UI/ChooseServer/serveLogo.png", {443, 69}, plain_},
      {"UI/ChooseServer/serveBgSelected.png", "UI/ChooseServer/serveLogoSelected.png", {447, 72}, chosen_}};
  for (const auto& look : looks) {
    if (NineSlice* frame = NineSlice::create(look.frame, source, middle)) {
      frame->setContentSize(look.size);
      frame->setAnchor(0, 0);
      frame->setPosition(78, 0);
      add(frame);
      // Slot 0 stays null when the frame can't be made, so the loops over these arrays test their
      // nodes.
      look.nodes[0] = frame;
    }
    look.nodes[1] = addIcon(this, look.sign, {40, 38});
  }
  for (Node* node : chosen_)
    if (node) node->setVisible(false);

  addIcon(this, "UI/alliance/line_vertical.png", {280, 32}, {.anchor = {1, 0.5f}, .z = 2});
  name_ = addLabel(this, json::textAt(server, "name"), {101, 39},
                   {.color = kTextBlue, .anchor = {0, 0.5f}, .fit = 170, .z = 2});
  // State 0 gets no badge; 2 would read the text "serverState2".
  if (const int state = json::intAt(server, "state")) {
    Sprite* badge = addIcon(this, "UI/ChooseServer/serveHot.png", {37, 35}, {.z = 3});
    addLabel(badge, tr("serverState" + std::to_string(state)), {badge->width() / 2, badge->height() / 2 + 3},
             {.size = 18, .fit = badge->width() - 6});
  }
  const Json::Value& character = json::get(server, "user");
  if (json::isEmpty(character))
    noUser_ = addLabel(this, tr("noUser"), {403, 30}, {.size = 18, .color = kTextBlue, .fit = 220, .z = 2});
  else
    addCharacter(character);
  return true;
}

void ServerCell::addCharacter(const Json::Value& character) {
  addIcon(this, "UI/ChooseServer/serveUser.png", {295, 33}, {.z = 3});
  const DVLabel* level =
      addLabel(this, json::textAt(character, "level"), {506, 20}, {.size = 22, .anchor = {1, 0}, .z = 2});
  // The shown width is the label's width times its scale. With 30, "lv." ends at 506 - 30 = 476
  // and the name may take 150 - 30 = 120.
  const float levelWidth = level->width() * level->scaleX();
  addLabel(this, "lv.", {506 - levelWidth, 22}, {.size = 18, .anchor = {1, 0}, .z = 2});
  addLabel(this, json::textAt(character, "name"), {313, 31},
           {.size = 18, .anchor = {0, 0.5f}, .fit = 150 - levelWidth, .z = 2});
}

void ServerCell::setHighLight() {
  for (Node* node : plain_)
    if (node) node->setVisible(false);
  for (Node* node : chosen_)
    if (node) node->setVisible(true);
  // `noUser_` is null when the player has a character on this server.
  for (DVLabel* label : {name_.get(), noUser_.get()})
    if (label) label->setColor(kTextGreen);
}
