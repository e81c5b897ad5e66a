// A phone that has never run the game, for as long as this lives: the packaged resources, an empty folder,
// a Java side that answers from a table, and the log.
#pragma once

#include <map>
#include <mutex>
#include <string>
#include <vector>

#include "tests/support/TempFolder.h"

namespace support {

class Phone {
 public:
  Phone();
  ~Phone();

  bool wasLogged(const std::string& part) const;
  std::vector<std::string> logged() const;
  void forgetLogged();
  // The arguments of each call of "Class.method", joined by ",".
  std::vector<std::string> javaCalls(const std::string& method) const;

  TempFolder folder;
  std::map<std::string, std::string> java = {{"Dovrane.getPackagename", "android_mm"},
                                             {"Dovrane.getUserid", "ada"},
                                             {"Dovrane.getVersonName", "3.5"},
                                             {"Dovrane.isNetworkAvailble", "true"}};

 private:
  mutable std::mutex mutex_;  // every thread logs
  std::vector<std::string> logged_;
  std::map<std::string, std::vector<std::string>> calls_;
};

}  // namespace support
