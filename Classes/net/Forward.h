// Hands replies to the windows that asked for them. One that has been closed in the meantime hears nothing.
#pragma once

#include <json/value.h>

#include <initializer_list>

#include "Classes/ui/main/MainUICtrl.h"

// forward(&RankingUIController::reloadTabelView, reply); false when the window is not open.
template <class Window>
bool forward(void (Window::*show)(const Json::Value&), const Json::Value& reply) {
  Window* window = Window::shared();
  if (window) (window->*show)(reply);
  return window != nullptr;
}

// A panel below the main HUD, by the tags on the way to it; null when one is missing.
template <class Panel = Node>
Panel* hudChild(std::initializer_list<int> tags) {
  Node* node = MainUICtrl::shareMainUICtrl();
  for (int tag : tags) node = node ? node->child(tag) : nullptr;
  return dynamic_cast<Panel*>(node);
}
