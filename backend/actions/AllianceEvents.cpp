/*
 * Looks up whether an id belongs to one of the neighbours' accounts, and walks an alliance's
 * members for posts to tell whether a neighbour may act for it.
 */
#include "backend/actions/AllianceEvents.h"

#include "backend/Neighbours.h"

namespace backend {

bool isNeighbour(const World& world, int64_t id) {
  for (size_t i = 1; i <= std::size(kNeighbours); ++i)
    if (toInt(at(world.data, "accounts", neighbourPid(i), "id")) == id) return true;
  return false;
}

Json::Value neighbourInCharge(World& world, int64_t alliance) {
  const Json::Value facts = allianceFacts(world, alliance);
  Json::Value found;
  for (const Json::Value& member : at(facts, "mds")) {
    if (toInt(at(member, "po")) == 0) continue;
    // A single player with a post is enough: the choice is then his, and nobody signs for him.
    if (!isNeighbour(world, toInt(at(member, "id")))) return {};
    found = member;
  }
  return toInt(at(facts, "mn")) >= kFewestForEvents ? found : Json::Value();
}

}  // namespace backend
