/*
 * Finds shared objects by key in a single store.
 */
#include "Classes/buildings/DVBuildingCache.h"

#include "engine/base/Singleton.h"

DVBuildingCache* DVBuildingCache::getInstance() { return Singleton<DVBuildingCache>::get(); }

void DVBuildingCache::destroyInstance() {
  // Adopted, so that this reference ends with the function, after the slot has been cleared.
  const auto last = RefPtr<DVBuildingCache>::adopt(Singleton<DVBuildingCache>::existing());
  Singleton<DVBuildingCache>::set(nullptr);
}

Object* DVBuildingCache::getCache(const std::string& key) const {
  const auto found = objects_.find(key);
  return found == objects_.end() ? nullptr : found->second.get();
}
