// For runs that never draw: pictures are read for their sizes alone, which takes no time.
#pragma once

#include "engine/draw/Image.h"

namespace engine {

void readSizesOnly(bool on);  // of the textures that Pictures makes from now on; they are transparent

std::optional<Image> decodeSize(std::string_view bytes);  // an image without pixels

}  // namespace engine
