/*
 * Makes the player's input field and labels that keep text of unknown content within a fixed room.
 * A foreign text is first tamed, which limits its length, accents and control characters. Then it
 * is tried at up to three sizes, and at the smallest one it is cut by bisection until it fits with
 * its ellipsis.
 */
#include "Classes/STL/TextField.h"

#include "engine/base/Text.h"

namespace {

constexpr float kLeastShare = 0.75f;  // of a text's size
constexpr int kMostMarks = 2;         // accents on one letter: more would pile up beyond the line

bool isMark(char32_t c) { return (c >= 0x300 && c <= 0x36F) || (c >= 0x20D0 && c <= 0x20FF); }
bool turnsDirection(char32_t c) { return (c >= 0x202A && c <= 0x202E) || (c >= 0x2066 && c <= 0x2069); }
bool isControl(char32_t c) { return c < ' ' || (c >= 0x7F && c < 0xA0) || c == 0x2028 || c == 0x2029; }

std::u32string tamed(const std::string& text, size_t most, bool keepsLines) {
  std::u32string letters;
  int marks = 0;
  // A letter takes at most 4 bytes in UTF-8, so this is enough for `most` letters and spares
  // decoding the rest of a huge text.
  for (const char32_t c : decodeUtf8(std::string_view(text).substr(0, 4 * most))) {
    marks = isMark(c) ? marks + 1 : 0;
    if (marks <= kMostMarks && !turnsDirection(c))
      letters += isControl(c) && !(keepsLines && c == '\n') ? U' ' : c;
  }
  return letters.substr(0, most);
}

class ForeignText : public DVLabel {
 public:
  // Must come before the first setText, which divides by size_. The full size is remembered
  // because `fits` changes the style, and each later text starts from full size again.
  void keepTo(Size room) {
    room_ = room;
    size_ = style().size;
  }

  void setText(const std::string& text) override {
    // More letters than these cannot be seen, however narrow they are.
    const float lines = std::max(room_.height / (size_ * kLeastShare), 1.0f);
    // For one line of 200 points at size 20 this allows 200 / 20 * 5 = 50 letters.
    const std::u32string letters =
        tamed(text, static_cast<size_t>(lines * room_.width / size_ * 5), room_.height > 0);
    for (const float share : {1.0f, 0.88f, kLeastShare})
      if (fits(letters, share)) return;
    // The first `fitting` letters are taken to fit and the first `tooMany` are known not to; the
    // loop halves the gap until they are neighbours.
    size_t fitting = 0, tooMany = letters.size();
    while (tooMany - fitting > 1) {
      const size_t count = (fitting + tooMany) / 2;
      (fits(letters.substr(0, count) + U'…', kLeastShare) ? fitting : tooMany) = count;
    }
    // The last attempt may have been one that was too long, so the result is set once more.
    fits(letters.substr(0, fitting) + U'…', kLeastShare);
  }

 private:
  bool fits(const std::u32string& letters, float share) {
    if (TextStyle resized = style(); resized.size != size_ * share) {
      resized.size = size_ * share;
      Label::setText("");
      setStyle(resized);
    }
    // Calls the base method by name, since the override would come back here without end.
    Label::setText(encodeUtf8(letters));
    return room_.height > 0 ? height() <= room_.height : width() <= room_.width;
  }

  Size room_;
  float size_ = 0;
};

}  // namespace

EditBox* addTextField(Node* parent, Point middle, const FieldLook& look) {
  EditBox* field = EditBox::create(look.size, make<NineSlice>(std::string(look.picture)));
  field->setStyle(look.textSize, kBlack);
  field->setMaxLength(look.mostCharacters);
  field->setReturnKey(look.returnKey);
  field->setPriority(look.priority);
  field->setPosition(middle);
  parent->add(field, look.z, look.tag);
  return field;
}

DVLabel* addForeignText(Node* parent, const std::string& text, Point place, const LabelLook& look) {
  auto* label = make<ForeignText>(
      "", TextStyle{.size = look.size, .box = {look.box.width, 0}, .align = startOfReading(look.align)});
  label->keepTo(look.box.height > 0 ? look.box : Size{look.fit, 0});
  label->setText(text);
  label->setShifts(false);
  if (look.outlined) label->setOutline(look.size / 10, kInk);
  label->setColor(look.color);
  label->setAnchor(look.anchor);
  label->setPosition(place);
  parent->add(label, look.z, look.tag);
  return label;
}

// The byte that breaks a line is not counted in the new one: 25 bytes at 10 a line break at the
// 11th and the 22nd, which gives 3. An empty text has 1 line.
int estimateLines(const std::string& text, int bytesPerLine) {
  int lines = 1, column = 0;
  for (const char byte : text) {
    const bool breaks = column >= bytesPerLine || byte == '\n';
    lines += breaks;
    column = breaks ? 0 : column + 1;
  }
  return lines;
}
