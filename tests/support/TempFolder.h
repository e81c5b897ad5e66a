// A folder of its own for one test; gone afterwards.
#pragma once

#include <stdlib.h>

#include <filesystem>
#include <fstream>
#include <iterator>
#include <string>

namespace support {

class TempFolder {
 public:
  TempFolder() {
    std::string name = (std::filesystem::temp_directory_path() / "dovrane.XXXXXX").string();
    // mkdtemp writes the final name over the six X in place, which is why it needs a string that
    // may be changed.
    path_ = std::string(mkdtemp(name.data())) + "/";
  }
  ~TempFolder() {
    // With an error code remove_all reports failure without throwing, which a destructor must not
    // do.
    std::error_code error;
    std::filesystem::remove_all(path_, error);
  }
  // A copy would remove the same folder a second time. This line also keeps the compiler from
  // adding a move.
  TempFolder(const TempFolder&) = delete;

  const std::string& path() const { return path_; }  // ends in "/"

  // The name may contain folders, which are created, and an existing file is overwritten. The
  // stream is a temporary, so it is closed before the path is returned.
  std::string put(const std::string& name, const std::string& bytes) const {
    const std::filesystem::path file = path_ + name;
    std::filesystem::create_directories(file.parent_path());
    std::ofstream(file, std::ios::binary) << bytes;
    return file.string();
  }
  // A missing file reads as "", just like an empty one; has tells them apart.
  std::string read(const std::string& name) const {
    std::ifstream file(path_ + name, std::ios::binary);
    return {std::istreambuf_iterator<char>(file), {}};
  }
  bool has(const std::string& name) const { return std::filesystem::exists(path_ + name); }
  // Every file and folder below, hidden ones too.
  size_t count() const {
    return static_cast<size_t>(std::distance(std::filesystem::recursive_directory_iterator(path_),
                                             std::filesystem::recursive_directory_iterator()));
  }

 private:
  std::string path_;
};

}  // namespace support
