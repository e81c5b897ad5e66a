/*
 * Draws a frame as a grid of three by three parts. The edges of middle_ cut both the frame's size
 * and the node's size, so corners keep their size and the parts between them stretch. init settles
 * the frame and the middle; draw works out both grids anew each time, so it follows whatever size
 * the node has by then.
 */
#include "engine/nodes/NineSlice.h"

#include <array>

#include "engine/draw/PixelFormat.h"

namespace engine {
namespace {

// Lengths of the two caps and of the middle between them; caps that don't fit shrink alike.
std::array<float, 3> divide(float length, float first, float last) {
  // Caps of 20 and 40 in a length of 30 become 10 and 20, with 0 between them.
  const float caps = first + last;
  if (caps > length) return {first * length / caps, 0, last * length / caps};
  return {first, length - caps, last};
}

}  // namespace

bool NineSlice::init(const std::string& file, Rect source, Rect middle) {
  const PixelFormatScope format(PixelFormat::Rgba8888);  // the grain of 16 bits would be stretched into waves
  Frame* picture = Pictures::shared().picture(file);
  // A missing picture goes on as null and fails in the other init.
  if (picture && !source.empty()) picture = Frame::create(picture->texture, source);
  return init(picture, middle);
}

bool NineSlice::init(Frame* frame, Rect middle) {
  if (!frame || !Node::init()) return false;
  frame_ = frame;
  const Size size = frame->size;
  // Kept inside the frame, so that no cap in draw comes out negative.
  middle_ = middle.intersection({0, 0, size.width, size.height});
  if (middle_.empty()) middle_ = {size.width / 3, size.height / 3, size.width / 3, size.height / 3};
  setContentSize(size);
  return true;
}

NineSlice* NineSlice::fromFrame(const std::string& name, Rect middle) {
  return create(Pictures::shared().frame(name), middle);
}

void NineSlice::draw(Renderer& renderer, const Transform& world) {
  if (!frame_) return;
  const Size size = frame_->size;
  // middle_ counts y down from the picture's top, so top(), its larger y, is the lower edge there.
  const float left = middle_.x, right = size.width - middle_.right();
  const float top = middle_.y, bottom = size.height - middle_.top();
  const auto sourceWidths = divide(size.width, left, right), widths = divide(width(), left, right);
  // Rows are drawn from the bottom up, hence bottom comes first.
  const auto sourceHeights = divide(size.height, bottom, top), heights = divide(height(), bottom, top);

  const Color4 color = shownColor();
  float sourceY = 0, y = 0;
  for (int row = 0; row < 3; ++row) {
    float sourceX = 0, x = 0;
    for (int column = 0; column < 3; ++column) {
      const Rect part{sourceX, sourceY, sourceWidths[column], sourceHeights[row]};
      const Rect target{x, y, widths[column], heights[row]};
      if (!target.empty()) renderer.drawPart(*frame_, part, target, world, color);
      sourceX += part.width;
      x += target.width;
    }
    sourceY += sourceHeights[row];
    y += heights[row];
  }
}

}  // namespace engine
