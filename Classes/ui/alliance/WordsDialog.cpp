/*
 * Builds the shared alliance text field and the dialog around it: initWords lays out field and
 * buttons, and confirm hands the text to the subclass's send.
 */
#include "Classes/ui/alliance/WordsDialog.h"

#include "Classes/core/Notices.h"
#include "engine/system/Notifications.h"

EditBox* addAllianceField(Node* parent, Point middle, int mostCharacters, int tag, float height) {
  EditBox* field = addTextField(
      parent, middle,
      {.size = {425, height}, .mostCharacters = mostCharacters, .textSize = 22, .z = 10, .tag = tag});
  Notifications::shared().listen(notice::kEndEditing, call(field, &EditBox::end));
  return field;
}

EditBox* WordsDialog::initWords(const Words& words) {
  SmallDialog::init();
  // SmallDialog::init has to come first, as frame_ and crest_ are used from here on.
  frame_->remove(crest_);
  field_ = addAllianceField(frame_, fromMiddle(0, words.fieldY), words.mostCharacters, kWordsField);
  field_->setText(tr(words.text));
  Menu* menu = addMenu(frame_, priority::kDialogMenu);
  addButton(menu, kGreenButton, tr("cancel"), fromMiddle(-120, words.buttonsY),
            call(this, &WordsDialog::cancel));
  addButton(menu, kGreenButton, tr("confirm"), fromMiddle(120, words.buttonsY),
            call(this, &WordsDialog::confirm));
  return field_;
}

void WordsDialog::confirm(Node* sender) {
  // The text is read and sent before the dialog leaves its parent, which may free it.
  send(field_->text());
  removeFromParent();
}
