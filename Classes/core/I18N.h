// The texts of the current language, and the short ways to them: tr("key"), tr("key", values...),
// toast("key", ...). Placeholders are filled from typed values; whatever a table holds, a wrong one prints
// nothing. Whole numbers get the language's separators, in tr as in amountText and in the labels that are
// given a number; ids and what is sent to a server are written with std::to_string.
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

std::string amountText(int64_t amount);  // 1601600: "1,601,600", in Russian "1 601 600"

std::string tr(const std::string& key);
std::string trFilled(const std::string& key, const std::vector<TextValue>& values);
template <class First, class... Rest>
std::string tr(const std::string& key, const First& first, const Rest&... rest) {
  return trFilled(key, {TextValue(first), TextValue(rest)...});
}

// The same for patterns that every language shares: amountText("%d/%d", 800, 2000).
template <class First, class... Rest>
std::string amountText(const char* pattern, const First& first, const Rest&... rest) {
  return fillText(pattern, {TextValue(first), TextValue(rest)...}, amountText);
}

// "Life: 1,200", or "Life:" where the value stands apart. Chinese and Japanese have a colon of their own.
std::string titled(const std::string& title, const std::string& value);
std::string titled(const std::string& title);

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
