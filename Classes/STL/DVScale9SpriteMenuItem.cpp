#include "Classes/STL/DVScale9SpriteMenuItem.h"

#include "Classes/STL/Widgets.h"

DVScale9SpriteMenuItem* DVScale9SpriteMenuItem::createWithFile(int kind, Size size, Callback<Node*> action) {
  if (kind != 0) return nullptr;
  return make<DVScale9SpriteMenuItem>(makeFrame(Style::Tab, size), makeFrame(Style::TabOpen, size),
                                      makeFrame(Style::TabOpen, size), std::move(action));
}
