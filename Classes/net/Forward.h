// Hands replies to the windows that asked for them. One that has been closed in the meantime hears nothing.
#pragma once

#include <json/value.h>

// forward(&RankingUIController::reloadTabelView, reply); false when the window is not open.
template <class Window>
bool forward(void (Window::*show)(const Json::Value&), const Json::Value& reply) {
  Window* window = Window::shared();
  if (window) (window->*show)(reply);
  return window != nullptr;
}
