// The engine's functions in a form that Lua can call, for engine/script/Engine.pkg.
#pragma once

#include "engine/nodes/ColorLayer.h"
#include "engine/nodes/EditBox.h"
#include "engine/nodes/Label.h"
#include "engine/nodes/Menu.h"
#include "engine/nodes/NineSlice.h"
#include "engine/nodes/ProgressBar.h"
#include "engine/nodes/Sprite.h"
#include "engine/scene/Director.h"

namespace engine {

inline float nodeX(const Node* node) { return node->position().x; }
inline float nodeY(const Node* node) { return node->position().y; }
inline void setNodeSize(Node* node, float width, float height) { node->setContentSize({width, height}); }
void setNodeColor(Node* node, int red, int green, int blue);
// The function gets the node; it is called until the node's timers end.
void scheduleFunction(Node* node, int function, float interval);

ColorLayer* createColorLayer(int red, int green, int blue, int alpha);
inline void setSpriteFrame(Sprite* sprite, const std::string& name) { sprite->setFrame(name); }
inline void setLabelBox(Label* label, float width, float height) { label->setBox({width, height}); }
inline EditBox* createEditBox(float width, float height) {
  return EditBox::create(Size{width, height}, nullptr);
}

Button* createButton(Node* normal, Node* pressed = nullptr, Node* disabled = nullptr);
void setButtonAction(Button* button, int function);  // gets the button

inline Scene* runningScene() { return Director::shared().running(); }
inline float windowWidth() { return Director::shared().windowSize().width; }
inline float windowHeight() { return Director::shared().windowSize().height; }

}  // namespace engine
