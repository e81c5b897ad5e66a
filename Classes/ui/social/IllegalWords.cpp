/*
 * Tests typed text against a word list, a range of widths and the signs space and '&'. Each check
 * builds pairs of a condition and a message key, hands them to refused() and returns the opposite
 * of its answer. The list is read again on each call of hasIllegalWords, so no state is kept
 * between calls.
 */
#include "Classes/ui/social/IllegalWords.h"

#include <strings.h>

#include "Classes/core/Prelude.h"
#include "Classes/ui/common/Gates.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/system/Files.h"

namespace {

constexpr int kNarrowestName = 2, kWidestName = 14;

bool holds(const std::string& text, char sign) { return text.find(sign) != std::string::npos; }

}  // namespace

std::string IllegalWords::getShileldWord() { return Files::shared().read("i18n/senwords.txt").value_or(""); }

int IllegalWords::unicodeLengthOfString(const std::string& text) {
  int width = 0;
  for (size_t at = 0; at < text.size();) {
    const bool ascii = static_cast<unsigned char>(text[at]) <= 0x7F;
    // Two ASCII letters and one character of three bytes make 2 + 2 = 4. The limits of 2 and 14
    // thus stand for one to seven such wide characters.
    width += ascii ? 1 : 2;
    at += ascii ? 1 : 3;
  }
  return width;
}

int IllegalWords::hasIllegalWords(const std::string& text) {
  for (const std::string& word : split(getShileldWord(), ',')) {
    if (word.empty()) continue;  // it would be found in every text
    // The whole text is compared without regard to ASCII case, but a word inside a longer text
    // must match exactly: with "bad" listed, "BAD" is caught and "BADGE" is not.
    const bool same = strcasecmp(word.c_str(), text.c_str()) == 0;
    if (!same && text.find(word) == std::string::npos) continue;
    log(same ? "word1 %s" : "word2 %s", word.c_str());
    return 1;
  }
  return 0;
}

int IllegalWords::checkWords(const std::string& text) {
  const int width = unicodeLengthOfString(text);
  // All conditions are worked out before refused() is called, so the word list is read even for a
  // text that is too long; only a '&' spares that.
  return !refused({{holds(text, ' '), "wordContainNoSpace"},
                   {width < kNarrowestName, "wordMustHaveTwoWords"},
                   {width > kWidestName, "wordMustHaveSevenWords"},
                   {holds(text, '&') || hasIllegalWords(text), "wordContainIllegalWords"}});
}

int IllegalWords::checkWordsWithNoSpace(const std::string& text) {
  return !refused(
      {{hasIllegalWords(text) != 0, "wordContainIllegalWords"}, {holds(text, ' '), "wordContainNoSpace"}});
}

int IllegalWords::checkWordsWithAndSymbol(const std::string& text) {
  return !refused({{holds(text, '&'), "wordContainIllegalWords"}});
}

int IllegalWords::checkWordsWithIllegalWorlds(const std::string& text) {
  return !refused({{hasIllegalWords(text) != 0, "desContainIllegalWords"}});
}
