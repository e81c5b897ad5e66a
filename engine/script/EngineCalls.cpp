/*
 * Lets scripts pass colours as plain numbers and functions as integer handles, which callbacks
 * hold on to and hand to Script when they fire.
 */
#include "engine/script/EngineCalls.h"

#include <algorithm>
#include <memory>

#include "engine/script/Script.h"

namespace engine {
namespace {

// Clamped before the cast, which would wrap round: 300 would become 44 instead of 255.
uint8_t part(int value) { return static_cast<uint8_t>(std::clamp(value, 0, 255)); }

}  // namespace

void setNodeColor(Node* node, int red, int green, int blue) {
  node->setColor({part(red), part(green), part(blue)});
}

void scheduleFunction(Node* node, int function, float interval) {
  // Copies of the callback share this one wrapper, which lives until the last of them is gone.
  const auto kept = std::make_shared<ScriptFunction>(function);
  node->schedule([node, kept](float) { Script::shared().callFunction(kept->handle(), node); }, interval);
}

ColorLayer* createColorLayer(int red, int green, int blue, int alpha) {
  return ColorLayer::create(Color4{part(red), part(green), part(blue), part(alpha)});
}

Button* createButton(Node* normal, Node* pressed, Node* disabled) {
  return Button::create(normal, pressed, disabled, nullptr);
}

void setButtonAction(Button* button, int function) {
  const auto kept = std::make_shared<ScriptFunction>(function);
  button->setAction([kept](Node* sender) { Script::shared().callFunction(kept->handle(), sender); });
}

}  // namespace engine
