// Fetches a version file and, when it names a new version, a zip package that it unpacks into a directory.
// Destroying the manager cancels and silences it without holding up a frame.
#pragma once

#include <memory>
#include <string>

#include "engine/base/Callback.h"

namespace engine {

class UpdateManager : public Object {
 public:
  enum class Error { Network, NoNewVersion, CreateFile, Unpack };

  struct Source {
    std::string package, version;  // addresses
    std::string directory;         // writable, ends in "/"
    int connectSeconds = 5;
    std::string publicKey;  // PEM; when set, the package needs a valid signature at `package` + ".sig"
  };

  CREATE(UpdateManager)
  bool init(Source source);
  ~UpdateManager() override;

  Callback<int> onProgress;  // whole per cent
  Callback<> onSuccess;
  Callback<Error> onError;

  void start();
  static bool busy();  // any update under way

 private:
  struct Work;
  std::shared_ptr<Work> work_;
};

}  // namespace engine
