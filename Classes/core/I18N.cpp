/*
 * Settles the language, loads its table of texts and writes numbers and titles in its manner.
 * reloadData() asks getCurLanguageFile() for the file, which also sets language_ and tells DvGM,
 * and then parses it into table_. tr() reads from that table, while amountText() and titled() take
 * separators and colons from the row of kLanguages that language_ names.
 */
#include "Classes/core/I18N.h"

#include "Classes/core/DvGM.h"
#include "Classes/core/Json.h"
#include "Classes/core/SettingKeys.h"
#include "engine/base/Singleton.h"
#include "engine/system/Device.h"
#include "engine/system/Files.h"
#include "engine/system/Settings.h"

namespace {

struct Language {
  const char *name, *device, *file, *font;  // Russian has no bitmap font of its own
  const char* separator;                    // between the thousands of a number,
  int64_t separatedFrom;                    // if it is at least this
  const char *colon, *gap;                  // between a title and its value
};

// The Russian space is as wide as a comma: a plain one closes up between letters with an edge. No line breaks
// at it. The invisible letter behind the Arabic gap keeps the two numbers of "120+30" in their order.
constexpr Language kLanguages[] = {
    {"Chinese", "zh", "i18n/lang_zh.txt", "UI/font/zh-Hans.fnt", ",", 1000, "：", ""},
    {"Korean", "ko", "i18n/lang_kr.txt", "UI/font/korean.fnt", ",", 1000, ":", " "},
    {"Arabic", "ar", "i18n/lang_ar.txt", "UI/font/ar.fnt", ",", 1000, ":", " \u200e"},
    {"Japanese", "ja", "i18n/lang_jp.txt", "UI/font/jp.fnt", ",", 1000, "：", ""},
    {"English", "en", "i18n/lang_en.txt", "UI/font/en.fnt", ",", 1000, ":", " "},
    {"Russian", "ru", "i18n/lang_ru.txt", nullptr, "\u2004", 10000, ":", " "},
};
constexpr const Language& kKorean = kLanguages[1];

const Language* named(const std::string& name) {
  for (const Language& language : kLanguages)
    if (name == language.name) return &language;
  return nullptr;
}

const Language* chosen() { return named(Settings::shared().getText(setting::kLanguage)); }

const Language* ofDevice() {
  const std::string code = Device::language();
  for (const Language& language : kLanguages)
    if (code == language.device) return &language;
  return nullptr;
}

// Follows language_, not the setting, so a changed setting shows in numbers only after
// reloadData(). An unknown or still empty name falls back to Korean.
const Language& current() {
  const Language* language = named(I18N::getInstance()->getCurLanguage());
  return language ? *language : kKorean;
}

}  // namespace

I18N* I18N::getInstance() { return Singleton<I18N>::get(); }

std::string I18N::localForKey(const std::string& key) const {
  // Remembers keys the table lacks, for missing(); an empty key is no mistake and is not noted.
  if (!key.empty() && !has(key)) missing_.insert(key);
  return json::textAt(table_, key);
}

bool I18N::has(const std::string& key) const { return json::has(table_, key); }

std::string I18N::getCurLanguageFile() {
  // The player's choice wins over the device's language, and Korean serves when neither is in the
  // list.
  const Language* language = chosen();
  if (!language) language = ofDevice();
  if (!language) language = &kKorean;
  language_ = language->name;
  DvGM::shared()->setUsingLanguange(language_);
  return language->file;
}

void I18N::reloadData() {
  const Files& files = Files::shared();
  table_ = json::parse(files.read(files.newestPath(getCurLanguageFile())).value_or(""));
}

std::string I18N::getCurLocalFnt() const {
  // A language without a font is passed over: with Russian chosen on an English device this gives
  // the English font, on a Russian device the Korean one.
  for (const Language* language : {chosen(), ofDevice()})
    if (language && language->font) return language->font;
  return kKorean.font;
}

std::string tr(const std::string& key) { return I18N::getInstance()->localForKey(key); }
std::string trFilled(const std::string& key, const std::vector<TextValue>& values) {
  return fillText(tr(key), values, amountText);
}

std::string amountText(int64_t amount) {
  const Language& language = current();
  std::string text = std::to_string(amount);
  // In Russian 9999 stays whole and 10000 is split; in the other languages splitting starts at
  // 1000.
  if (amount > -language.separatedFrom && amount < language.separatedFrom) return text;
  const size_t firstDigit = amount < 0 ? 1 : 0;
  // Works from the end, so places still to come do not shift: 1601600 becomes 1601,600 and then
  // 1,601,600. Counting from the first digit keeps a separator from following the minus sign of
  // -100000.
  for (size_t end = text.size(); end > firstDigit + 3;) text.insert(end -= 3, language.separator);
  return text;
}

std::string titled(const std::string& title) { return title + current().colon; }
std::string titled(const std::string& title, const std::string& value) {
  return titled(title) + current().gap + value;
}

void showToast(const std::string& text) { DvGM::shared()->showTipsToCurScene(text); }
void showCheer(const std::string& text) { DvGM::shared()->showTipsToCurScene(text, true); }
