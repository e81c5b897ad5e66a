// A phone that has never run the game, for as long as this lives: the packaged resources, an empty folder,
// a Java side that answers from a table, and the log.
#pragma once

#include <map>
#include <memory>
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
  struct Lines {
    std::mutex mutex;
    std::vector<std::string> all;
  };
  // Every thread logs, and one may do so beyond the phone's end.
  const std::shared_ptr<Lines> logged_ = std::make_shared<Lines>();
  std::map<std::string, std::vector<std::string>> calls_;
};

}  // namespace support
