#include "Classes/STL/DVLabel.h"

#include <algorithm>
#include <utility>

#include "Classes/STL/Widgets.h"
#include "Classes/core/DvGM.h"

namespace {

constexpr struct {
  const char* language;
  float up;
} kShifts[] = {{"Korean", 3}, {"Arabic", 3}, {"Japanese", 6}, {"Russian", 5}};

}  // namespace

DVLabel* DVLabel::create(const std::string& text, const std::string& font) {
  return make<DVLabel>(text, 24.0f);
}

void DVLabel::setAlignment(Align alignment) {
  TextStyle changed = style();
  changed.align = alignment;
  setStyle(changed);
}

void DVLabel::setPosition(Point place) {
  const std::string language = DvGM::shared()->getUsingLanguange();
  for (const auto& shift : kShifts)
    if (Shifts_ && language == shift.language) place.y += shift.up;
  Label::setPosition(place);
}

void DVLabel::fitInto(Size place) {
  place_ = place;
  fit();
  layOutStrip();
}

void DVLabel::setText(const std::string& text) {
  if (text == this->text()) return;
  Label::setText(text);
  fit();
  layOutStrip();
}

void DVLabel::addStrip() {
  setPassesLook(true);  // the strip fades with its words
  strip_ = addFrame(this, Style::Strip, {}, {}, {.z = -1});
  layOutStrip();
}

void DVLabel::layOutStrip() {
  if (!strip_) return;
  const Rect words = letters();
  strip_->setVisible(!text().empty());
  strip_->setContentSize(Size{words.width + 56, words.height + 6});
  strip_->setPosition(words.center());
}

void DVLabel::fit() {
  if (place_.width <= 0) return;
  if (std::exchange(broken_, false)) setBox({});
  shrink(1);
  const auto share = [&] {
    const Size size = contentSize() * scale();
    const float upright = place_.height > 0 ? place_.height / std::max(size.height, 1.0f) : 1;
    return std::min({1.0f, place_.width / std::max(size.width, 1.0f), upright});
  };
  const float inOneLine = share();
  if (inOneLine < 0.7f && place_.height > 0 && lines() == 1 && style().box == Size{}) {
    setBox({width() * 0.6f, 0});
    broken_ = share() > inOneLine;
    if (!broken_) setBox({});
  }
  shrink(share());
}
