// What the effects of a battle share: their pace, their places in depth, and the pieces that fly from a
// wreck.
#pragma once

#include <climits>

#include "Classes/core/Prelude.h"
#include "engine/nodes/Animation.h"

inline constexpr float kEffectFrameTime = 0.08f;
inline constexpr int kGroundMarkZ = 3, kTopmostZ = INT_MAX;  // on the map

float paced(float seconds);  // at the play speed

// An atlas of shots, fire or smoke. They are gone in a moment, so half the colours will do.
void loadEffectSheet(const std::string& description);

// Never null: without its frame the sprite shows nothing.
Sprite* addEffect(Node* parent, Frame* frame, Point place, int z, float scale = 1);
Sprite* addEffect(Node* parent, const std::string& frame, Point place, int z, float scale = 1);
Sprite* addEffect(Node* parent, const Animation* animation, Point place, int z,
                  float scale = 1);  // not yet playing

// Tracks, scorches and shell cases lie together on the ground, under all that stands.
Node* groundMarks(Node* map);

// Moves a node by `way` along a curve, whose control point lies `rise` above the middle of the way.
Action* hop(float seconds, Point way, float rise);
void throwFragment(Node* map, Point from, Point way);
