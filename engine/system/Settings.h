// Typed values kept on the device between runs.
#pragma once

#include <json/value.h>

#include <string>

namespace engine {

class Settings {
 public:
  static Settings& shared();

  void load(std::string path);  // by the shell, before the game starts
  const std::string& path() const { return path_; }

  bool getBool(const std::string& key, bool fallback = false) const;
  int getInt(const std::string& key, int fallback = 0) const;
  double getDouble(const std::string& key, double fallback = 0) const;
  std::string getText(const std::string& key, const std::string& fallback = "") const;
  void setBool(const std::string& key, bool value);
  void setInt(const std::string& key, int value);
  void setDouble(const std::string& key, double value);
  void setText(const std::string& key, const std::string& value);
  void lend(const std::string& key, const std::string& value);  // counts until it is set, or the game ends
  void flush();                                                 // writes the file whole or not at all

 private:
  const Json::Value& value(const std::string& key) const;
  void set(const std::string& key, Json::Value value);

  std::string path_;
  Json::Value values_{Json::objectValue}, lent_{Json::objectValue};
  bool changed_ = false;
};

}  // namespace engine
