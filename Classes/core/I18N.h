// The texts of the current language, and the short ways to them: tr("key"), tr("key", values...),
// toast("key", ...). Placeholders are filled from typed values; whatever a table holds, a wrong one prints
// nothing.
#pragma once

#include <json/value.h>

#include <set>
#include <string>
#include <vector>

#include "Classes/core/Prelude.h"
#include "engine/base/Object.h"
#include "engine/base/Text.h"

class I18N : public Object {
 public:
  static I18N* getInstance();
  void init() { reloadData(); }

  std::string localForKey(const std::string& key) const;  // "" when the table lacks it
  bool has(const std::string& key) const;
  const std::set<std::string>& missing() const { return missing_; }  // keys asked for in vain
  const Json::Value& getLocal() const { return table_; }
  virtual std::string getCurLanguage() const { return language_; }
  virtual void setCurLanguage(std::string language) { language_ = language; }
  std::string getCurLanguageFile();  // also makes the language of that file the current one
  void reloadData();
  std::string getCurLocalFnt() const;

 private:
  std::string language_;
  Json::Value table_;
  mutable std::set<std::string> missing_;
};

std::string tr(const std::string& key);
std::string trFilled(const std::string& key, const std::vector<TextValue>& values);
template <class First, class... Rest>
std::string tr(const std::string& key, const First& first, const Rest&... rest) {
  return trFilled(key, {TextValue(first), TextValue(rest)...});
}

void showToast(const std::string& text);
template <class... Values>
void toast(const std::string& key, const Values&... values) {
  showToast(tr(key, values...));
}

// The same for good news, which must not look like a refusal.
void showCheer(const std::string& text);
template <class... Values>
void cheer(const std::string& key, const Values&... values) {
  showCheer(tr(key, values...));
}
