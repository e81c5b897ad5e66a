// The game's button: clicks, shrinks while it is held, and only one at a time does so. Its action always runs
// on release. Screens make theirs with addButton (Widgets.h).
#pragma once

#include <string>

#include "Classes/core/Prelude.h"
#include "engine/nodes/Menu.h"

class DVMenuItem : public Button {
 public:
  // Of picture files, or of frames of the loaded atlases. An empty name leaves that picture out; without a
  // normal one there is no button.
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
