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
};

constexpr Language kLanguages[] = {
    {"Chinese", "zh", "i18n/lang_zh.txt", "UI/font/zh-Hans.fnt"},
    {"Korean", "ko", "i18n/lang_kr.txt", "UI/font/korean.fnt"},
    {"Arabic", "ar", "i18n/lang_ar.txt", "UI/font/ar.fnt"},
    {"Japanese", "ja", "i18n/lang_jp.txt", "UI/font/jp.fnt"},
    {"English", "en", "i18n/lang_en.txt", "UI/font/en.fnt"},
    {"Russian", "ru", "i18n/lang_ru.txt", nullptr},
};
constexpr const Language& kKorean = kLanguages[1];

const Language* chosen() {
  const std::string name = Settings::shared().getText(setting::kLanguage);
  for (const Language& language : kLanguages)
    if (name == language.name) return &language;
  return nullptr;
}

const Language* ofDevice() {
  const std::string code = Device::language();
  for (const Language& language : kLanguages)
    if (code == language.device) return &language;
  return nullptr;
}

}  // namespace

I18N* I18N::getInstance() { return Singleton<I18N>::get(); }

std::string I18N::localForKey(const std::string& key) const {
  if (!key.empty() && !has(key)) missing_.insert(key);
  return json::textAt(table_, key);
}

bool I18N::has(const std::string& key) const { return json::has(table_, key); }

std::string I18N::getCurLanguageFile() {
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
  for (const Language* language : {chosen(), ofDevice()})
    if (language && language->font) return language->font;
  return kKorean.font;
}

std::string tr(const std::string& key) { return I18N::getInstance()->localForKey(key); }
std::string trFilled(const std::string& key, const std::vector<TextValue>& values) {
  return fillText(tr(key), values);
}
void showToast(const std::string& text) { DvGM::shared()->showTipsToCurScene(text); }
void showCheer(const std::string& text) { DvGM::shared()->showTipsToCurScene(text, true); }
