// The game's button: it clicks, and shrinks while it is held. When several are held, only the first one shows
// it, but each runs its action on release. Screens make theirs with addButton (Widgets.h).
#pragma once

#include <string>

#include "Classes/core/Prelude.h"
#include "engine/nodes/Menu.h"

class DVMenuItem : public Button {
 public:
  // `create` takes picture files, `createWithFrame` frames of the loaded atlases. A picture with an empty
  // name is left out; without the normal one the result is null.
  static DVMenuItem* create(const std::string& normal, const std::string& selected,
                            Callback<Node*> action = {});
  static DVMenuItem* create(const std::string& normal, const std::string& selected,
                            const std::string& disabled, Callback<Node*> action = {});
  static DVMenuItem* createWithFrame(const std::string& normal, const std::string& selected,
                                     Callback<Node*> action = {});
  static DVMenuItem* createWithFrame(const std::string& normal, const std::string& selected,
                                     const std::string& disabled, Callback<Node*> action = {});

  void pressed() override;
  void released() override;

 private:
  int lastPress_ = -1;  // server second of the last press that showed
  Point restScale_{1, 1};
};
