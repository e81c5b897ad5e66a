// A field to type in, drawn in the scene: background, text, placeholder, caret.
#pragma once

#include <functional>

#include "engine/base/Delegate.h"
#include "engine/nodes/Label.h"
#include "engine/nodes/NineSlice.h"

namespace engine {

class EditBox;

class EditDelegate {
 public:
  virtual ~EditDelegate() = default;
  virtual void editBegan(EditBox* box) {}
  virtual void editChanged(EditBox* box, const std::string& text) {}
  virtual void editReturned(EditBox* box) {}
  // After return in a single line, a tap elsewhere, hiding, or leaving the stage.
  virtual void editEnded(EditBox* box) {}
};

class EditBox : public Node {
 public:
  enum class ReturnKey { Default, Done, Send, Search, Go };

  CREATE(EditBox)
  EditBox() { setAnchor(0.5f, 0.5f); }
  bool init() override { return init(Size{}, nullptr); }
  bool init(Size size, NineSlice* background);

  void setText(const std::string& text);
  const std::string& text() const { return text_; }
  void setPlaceholder(const std::string& text, Color color = kGray);
  void setStyle(float fontSize, Color color);
  void setMaxLength(int characters) { maxLength_ = characters; }  // 0 = none
  void setMultiLine(bool on);
  void setReturnKey(ReturnKey key) { returnKey_ = key; }
  ReturnKey returnKey() const { return returnKey_; }
  void setPriority(int priority);
  void setEnabled(bool enabled);
  void setDelegate(EditDelegate* delegate, Object* owner);

  void begin();
  void end();
  bool editing() const { return current() == this; }
  static EditBox* current();

  // From the shell, for the field being edited.
  static void typed(const std::string& text);
  static void composing(const std::string& text);  // by an input method, not yet accepted
  static void erase();
  static void returnPressed();
  // Told when typing begins and ends: the shell shows a keyboard and reads text.
  static void onKeyboard(std::function<void(bool shown, Rect field)> listener);

  void setVisible(bool visible) override;
  void onEnter() override;
  void onExit() override;
  bool touchBegan(Touch* touch) override;
  void touchEnded(Touch* touch) override;
  void draw(Renderer& renderer, const Transform& world) override;

 private:
  void change(const std::string& text);
  void showText();
  bool shown() const;
  void endWhenHidden();
  void fingerDown(Touch* touch);
  void registerTouches();
  EditDelegate* delegate() const { return delegate_.get(); }

  std::string text_, composing_;
  RefPtr<Node> field_;  // cuts off what is too long
  RefPtr<Label> label_, placeholder_;
  double beganAt_ = 0;
  Delegate<EditDelegate> delegate_;
  int maxLength_ = 0, priority_ = -128;
  bool multiLine_ = false, enabled_ = true;
  ReturnKey returnKey_ = ReturnKey::Default;
};

}  // namespace engine
