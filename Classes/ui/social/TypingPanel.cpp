/*
 * Builds the common look of the panels that ask for one word, and keeps the prompt and the field
 * so that a subclass can change or read them later.
 */
#include "Classes/ui/social/TypingPanel.h"

#include "Classes/STL/TextField.h"
#include "Classes/ui/common/Backdrop.h"

void TypingPanel::initTyping(const std::string& title, const std::string& prompt, const std::string& text,
                             float fieldY) {
  initArea(priority::kPanel);
  addFrame(this, Style::Window, {688, 433}, {480, 320});
  addBackdrop(this, {168, 250, 624, 208});
  addLabel(this, title, {480, 502}, {.size = 35, .color = kPaleBlue, .fit = 520});
  addButton(this, kCloseButton, "", {785, 496}, call(this, &TypingPanel::closeMenu));
  prompt_ = addLabel(this, prompt, {480, 420}, {.fit = 620});
  // The caller chooses only the height of the field; its width and the limit of 14 characters are
  // the same for all.
  field_ = addTextField(this, {480, fieldY}, {.size = {416, 53}, .mostCharacters = 14, .tag = 102});
  field_->setText(text);
}
