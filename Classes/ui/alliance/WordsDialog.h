// A dialog with one field for words to an alliance, "cancel" and "confirm".
#pragma once

#include "Classes/STL/TextField.h"
#include "Classes/ui/common/SmallDialog.h"

// The field of all alliance screens. Typing ends when a notice comes up that must be seen.
EditBox* addAllianceField(Node* parent, Point middle, int mostCharacters, int tag, float height = 53);
inline constexpr int kNameField = 102, kWordsField = 103;

class WordsDialog : public SmallDialog {
 protected:
  struct Words {
    const char* text;  // what stands in the field at first
    int mostCharacters;
    float fieldY, buttonsY;  // from the middle
  };
  EditBox* initWords(const Words& words);
  static Point fromMiddle(float x, float y) { return {kFrame.width / 2 + x, kFrame.height / 2 + y}; }
  virtual void send(std::string words) = 0;

 private:
  void confirm(Node* sender);
  void cancel(Node* sender) { removeFromParent(); }

  WeakPtr<EditBox> field_;
};
