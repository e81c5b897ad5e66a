// Fetches a version file and, when it names a new version, a zip package that it unpacks into a directory.
// The version installed last stands in the settings. Destroying the manager cancels and silences it without
// holding up a frame.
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
    int shortSeconds = 10;       // for the version and the signature, which are some bytes
    int slowSeconds = 20;        // that a package may come slower than any line the game can be played on
    size_t mostBytes = 1 << 30;  // of a package
    std::string publicKey;       // PEM; when set, the package needs a valid signature at `package` + ".sig"
  };

  CREATE(UpdateManager)
  bool init(Source source);
  ~UpdateManager() override;

  Callback<int> onProgress;  // whole per cent
  Callback<> onSuccess;
  Callback<Error> onError;

  void start();        // does nothing while it runs already
  static bool busy();  // a check, download or unpacking is under way; calls that wait for a frame don't count

 private:
  struct Work;
  struct Workers;
  Source source_;
  std::shared_ptr<Work> work_;
};

}  // namespace engine
