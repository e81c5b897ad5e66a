// The caches of textures (by file name) and of atlas frames (by plain name).
#pragma once

#include <map>
#include <set>
#include <string>
#include <unordered_map>
#include <vector>

#include "engine/draw/Texture.h"

namespace engine {

// A picture or a part of one: what sprites show.
struct Frame : Object {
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
  Frame* picture(const std::string& file);         // a whole file as a frame
  Frame* frame(const std::string& name);           // from the atlases loaded
  void loadAtlas(const std::string& description);  // "pvr/Main_UI.plist"; twice costs nothing
  void dropAtlas(const std::string& description);

  void removeTexture(const std::string& file);  // whatever its use count
  void purgeUnused();                           // frames, then textures

  void restore();  // every texture from its source, after a lost context

  // What was asked for and is missing; the shell prints it at the end.
  const std::set<std::string>& missing() const { return missing_; }
  void reportMissing(const std::string& name);

 private:
  struct Cached {
    RefPtr<Texture> texture;
    PixelFormat format;
  };
  std::unordered_map<std::string, Cached> textures_;
  std::unordered_map<std::string, RefPtr<Frame>> frames_;
  std::map<std::string, std::vector<std::string>> atlases_;  // description → its frames
  std::set<std::string> missing_;
};

}  // namespace engine
