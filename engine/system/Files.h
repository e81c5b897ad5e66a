// The game's files: packaged resources and, before them, what updates brought into the writable directory.
#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace engine {

class Files {
 public:
  static Files& shared();

  // Set by the shell; both end in "/". The packaged folder also tells the density of the pictures.
  void setPackagedDirectory(std::string path);
  void setWritableDirectory(std::string path);
  // Keeps other games out of the writable directory until this process ends or claims another one; false when
  // a game has it already.
  bool claimWritableDirectory();
  const std::string& writableDirectory() const { return writable_; }
  const std::string& packagedDirectory() const { return packaged_; }
  // Pixels to a point of the picture with that name: folders of pictures that the game always shows small
  // have a density of their own.
  float density(std::string_view name = "") const;
  const std::vector<std::string>& fonts() const { return fonts_; }  // faces in order of fallback

  // Names a file that the system itself keeps in the writable directory: no update replaces it.
  void guard(const std::string& path) { guarded_.push_back(path); }
  const std::vector<std::string>& guarded() const { return guarded_; }

  // Directories in the order in which a name is looked for; a change counts at once.
  const std::vector<std::string>& searchPaths() const { return paths_; }
  void setSearchPaths(std::vector<std::string> paths);
  void putFirst(const std::string& directory);

  // Path of a name (or of a path that a look-up gave); "" when it is missing or refused.
  std::string fullPath(std::string_view name) const;
  bool exists(std::string_view name) const { return !fullPath(name).empty(); }
  std::optional<std::string> read(std::string_view name) const;  // whole file as bytes
  // The writable copy when there is one, else the packaged file: for tables that updates replace.
  std::string newestPath(std::string_view name) const;

  // Replaces the file under the writable directory as a whole: never half a file, even in a crash.
  bool write(std::string_view name, std::string_view bytes) const;

  // Letters, digits, "_" and "-" only: what outsiders may bring into a file name.
  static bool isPlainName(std::string_view name);

  // The same promise as `write`, for any path: for the system's own files.
  static bool replace(const std::string& path, std::string_view bytes);

 private:
  bool isKnownPath(const std::string& path) const;

  std::string packaged_, writable_;
  std::vector<std::string> roots_;  // every directory that a look-up ever went through
  std::vector<std::string> paths_, fonts_, guarded_;
  int claim_ = -1;  // the locked directory
  float density_ = 1;
  std::vector<std::pair<std::string, float>> densities_;  // by the beginning of the name
};

}  // namespace engine
