// The caches of textures (by file name) and of atlas frames (by plain name).
#pragma once

#include <set>
#include <string>
#include <unordered_map>
#include <vector>

#include "engine/draw/Texture.h"

namespace engine {

// A picture or a part of one: what sprites show.
struct Frame : Object {
  std::string name;  // in its atlas; empty for any other
  RefPtr<Texture> texture;
  Rect rect;            // the kept part in the texture, in points from its top left, upright size
  bool turned = false;  // lies turned by 90 degrees clockwise in the texture
  Point offset;         // lower-left corner of the kept part inside the full size
  Size size;            // full size, as the game sees it

  static Frame* create(Texture* texture, Rect rect);
  static Frame* whole(Texture* texture);
};

class Pictures {
 public:
  static Pictures& shared();

  // Null and one log line when the file is missing or damaged.
  Texture* texture(const std::string& file);
  Frame* picture(const std::string& file);  // a whole file as a frame
  // From the atlases loaded; of several with the same name, the one loaded last.
  Frame* frame(const std::string& name);
  void loadAtlas(const std::string& description);  // "pvr/Main_UI.plist"; twice costs nothing
  void dropAtlas(const std::string& description);

  void removeTexture(const std::string& file);  // whatever its use count
  void removeUnused(const std::string& file);   // only when nobody uses it
  void purgeUnused();                           // atlases without a frame in use, then textures

  void restore();  // every texture from its source, after a lost context

  // What was asked for and is missing; the shell prints it at the end.
  const std::set<std::string>& missing() const { return missing_; }
  void reportMissing(const std::string& name);

 private:
  struct Atlas {
    std::string description;
    std::unordered_map<std::string, RefPtr<Frame>> frames;
  };
  std::unordered_map<std::string, RefPtr<Texture>> textures_;
  std::vector<Atlas> atlases_;
  std::set<std::string> missing_;
};

}  // namespace engine
