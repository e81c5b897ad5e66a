// For runs that never draw: pictures are read for their sizes alone, which takes no time.
#pragma once

#include "engine/draw/Image.h"

namespace engine {

void readSizesOnly(bool on);  // from now on the textures that Pictures makes are transparent

std::optional<Image> decodeSize(std::string_view bytes);  // an image without pixels

}  // namespace engine
