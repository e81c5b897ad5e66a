// Whether one draw call may draw from several textures, as it does at first.
#pragma once

namespace engine {

// Where OpenGL is only imitated by the processor, calls cost little, but each pixel pays for all textures of
// its call (2.6 times the time for a full base). Needs the context; on a graphics card it changes nothing.
void batchLessWithoutGraphicsCard();

}  // namespace engine
