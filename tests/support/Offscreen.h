// An OpenGL context without a display, current on the calling thread. One serves the whole process.
#pragma once

namespace support {

bool openOffscreen(int width, int height);

}  // namespace support
