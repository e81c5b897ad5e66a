/*
 * Reads textures and atlases of named frames from the resource files and keeps them for later
 * requests. texture() reads a file when it is first asked for; loadAtlas() parses a property list,
 * gets its sheet through texture() and adds the frames that frame() then finds. Files count in
 * pixels, which the density turns into points. The purging methods drop what only the maps still
 * hold, and restore() refills textures that have lost their handle.
 */
#include "engine/draw/Pictures.h"

#include <algorithm>
#include <cstring>
#include <fstream>
#include <pugixml.hpp>

#include "engine/base/Log.h"
#include "engine/base/Singleton.h"
#include "engine/draw/SizesOnly.h"
#include "engine/system/Files.h"

namespace engine {

namespace {

bool sizesOnly = false;

// The value that follows <key>name</key> in a property list's dictionary.
pugi::xml_node valueOf(pugi::xml_node dictionary, const char* name) {
  for (const pugi::xml_node key : dictionary.children("key"))
    if (std::strcmp(key.child_value(), name) == 0) return key.next_sibling();
  // A null node: pugixml answers for it with empty text or 0, so callers can go on without a
  // check.
  return {};
}

std::optional<Image> readImage(const std::string& file) {
  const auto bytes = Files::shared().read(file);
  return bytes ? Image::decode(*bytes) : std::nullopt;
}

// The size stands near the beginning, and a sheet has megabytes.
std::optional<Image> readSize(const std::string& file) {
  std::string head(8192, '\0');
  std::ifstream(Files::shared().fullPath(file), std::ios::binary).read(head.data(), std::ssize(head));
  if (auto image = decodeSize(head)) return image;
  // The beginning isn't enough when long metadata precede the size, or for packed pictures, whose
  // check spans the whole file. A missing file becomes empty bytes, which no decoder takes.
  return decodeSize(Files::shared().read(file).value_or(""));
}

Texture* readTexture(const std::string& file) {
  const float density = Files::shared().density(file);
  if (!sizesOnly) {
    const auto image = readImage(file);
    return image ? Texture::trimmed(*image, density) : nullptr;
  }
  const auto image = readSize(file);
  if (!image) return nullptr;
  // A single pixel with the real picture's size in points, so layouts come out the same: 200
  // pixels at density 2 give 100.
  return Texture::blank(
      1, 1, {static_cast<float>(image->width) / density, static_cast<float>(image->height) / density});
}

// Null when the numbers don't describe a part of the sheet.
RefPtr<Frame> readFrame(pugi::xml_node row, Texture* texture, float density) {
  const auto number = [&](const char* name) {
    return static_cast<float>(valueOf(row, name).text().as_int());
  };
  RefPtr<Frame> frame = RefPtr<Frame>::adopt(new Frame);
  frame->texture = texture;
  // The value is an empty element, so its name tells and not its text.
  frame->turned = std::strcmp(valueOf(row, "turned").name(), "true") == 0;
  const Rect rect{number("x"), number("y"), number("w"), number("h")};
  const Size full{number("fullW"), number("fullH")}, sheet = texture->size() * density;
  const float left = number("left"), top = number("top");
  // w and h describe the upright picture: a turned one of 30 by 50 covers 50 by 30 on the sheet.
  const Size covered = frame->turned ? Size{rect.height, rect.width} : rect.size();
  // Half a pixel takes up the rounding from points back to pixels. Numbers that are missing read
  // as 0.
  if (rect.empty() || rect.x < 0 || rect.y < 0 || rect.x + covered.width > sheet.width + 0.5f ||
      rect.y + covered.height > sheet.height + 0.5f || left < 0 || top < 0 ||
      left + rect.width > full.width || top + rect.height > full.height)
    return nullptr;
  const float point = 1 / density;
  frame->rect = {rect.x * point, rect.y * point, rect.width * point, rect.height * point};
  // The file measures from the top, the offset from the lower edge: full height 100, top 10 and
  // height 60 leave 30 pixels, or 15 points at density 2.
  frame->offset = Point{left, full.height - top - rect.height} * point;
  frame->size = full * point;
  return frame;
}

}  // namespace

// Matters when a file is read; textures that are already kept stay as they are.
void readSizesOnly(bool on) { sizesOnly = on; }

Frame* Frame::create(Texture* texture, Rect rect) {
  if (!texture) return nullptr;
  Frame* frame = ReleasePool::add(new Frame);
  frame->texture = texture;
  // The rect shrinks to what the texture kept, while size stays as asked, so trimming doesn't
  // shift a layout. Where the kept part begins 12 to the right, the offset is 12.
  frame->rect = rect.intersection(texture->kept());
  frame->offset = {frame->rect.x - rect.x, rect.top() - frame->rect.top()};
  frame->size = rect.size();
  return frame;
}

Frame* Frame::whole(Texture* texture) {
  return texture ? create(texture, {0, 0, texture->size().width, texture->size().height}) : nullptr;
}

Pictures& Pictures::shared() { return *Singleton<Pictures>::get(); }

void Pictures::reportMissing(const std::string& name) {
  // insert tells whether the name is new, so each is warned about once.
  if (missing_.insert(name).second) warn("picture missing: %s", name.c_str());
}

Texture* Pictures::texture(const std::string& file) {
  if (const auto known = textures_.find(file); known != textures_.end()) return known->second;
  Texture* texture = readTexture(file);
  if (!texture) {
    // The failure isn't kept, so the next request tries the file again.
    reportMissing(file);
    return nullptr;
  }
  // restore() needs the name to read the pixels again.
  texture->file_ = file;
  textures_.emplace(file, texture);
  return texture;
}

Frame* Pictures::picture(const std::string& file) { return Frame::whole(texture(file)); }

Frame* Pictures::frame(const std::string& name) {
  // From the newest atlas back, so that a later one overrides frames of the same name.
  for (auto atlas = atlases_.rbegin(); atlas != atlases_.rend(); ++atlas)
    if (const auto found = atlas->frames.find(name); found != atlas->frames.end()) return found->second;
  reportMissing(name);
  return nullptr;
}

void Pictures::loadAtlas(const std::string& description) {
  if (std::any_of(atlases_.begin(), atlases_.end(),
                  [&](const Atlas& a) { return a.description == description; }))
    return;
  const auto bytes = Files::shared().read(description);
  pugi::xml_document document;
  if (!bytes || !document.load_buffer(bytes->data(), bytes->size())) return reportMissing(description);
  const pugi::xml_node top = document.child("plist").child("dict");
  const std::string name = valueOf(top, "picture").child_value();
  if (name.empty()) return reportMissing(description);
  // The sheet lies beside its description: for ui/main.plist the folder is ui/. Without a slash
  // npos + 1 wraps to 0 and the folder is empty.
  const std::string sheet = description.substr(0, description.rfind('/') + 1) + name;
  Texture* texture = this->texture(sheet);
  if (!texture) return;

  Atlas atlas{description, {}};
  for (const pugi::xml_node key : valueOf(top, "frames").children("key")) {
    // A bad frame is left out and the others still load. Of two with the same name the first
    // stays.
    if (RefPtr<Frame> frame = readFrame(key.next_sibling(), texture, Files::shared().density(sheet))) {
      frame->name = key.child_value();
      atlas.frames.emplace(frame->name, frame);
    } else {
      warn("%s: frame %s lies outside its sheet", description.c_str(), key.child_value());
    }
  }
  atlases_.push_back(std::move(atlas));
}

void Pictures::dropAtlas(const std::string& description) {
  std::erase_if(atlases_, [&](const Atlas& atlas) { return atlas.description == description; });
}

void Pictures::removeTexture(const std::string& file) { textures_.erase(file); }

void Pictures::removeUnused(const std::string& file) {
  // A count of 1 is the map's own reference, so nobody else holds the texture.
  if (const auto known = textures_.find(file); known != textures_.end() && known->second->refCount() == 1)
    textures_.erase(known);
}

void Pictures::purgeUnused() {
  // One frame in use keeps its whole atlas; an atlas without frames goes. Textures come second, so
  // that sheets are counted after these frames have gone.
  std::erase_if(atlases_, [](const Atlas& atlas) {
    return std::all_of(atlas.frames.begin(), atlas.frames.end(),
                       [](const auto& named) { return named.second->refCount() == 1; });
  });
  std::erase_if(textures_, [](const auto& named) { return named.second->refCount() == 1; });
}

void Pictures::restore() {
  for (Texture* texture : Texture::all()) {
    if (texture->handle()) continue;
    // A texture without a file name has nothing to be read from; it is cleared below without a
    // report.
    const auto image = texture->file_.empty() ? std::nullopt : readImage(texture->file_);
    if (image) {
      texture->upload(*image);
    } else {
      texture->clear();
      if (!texture->file_.empty()) reportMissing(texture->file_);
    }
  }
}

}  // namespace engine
