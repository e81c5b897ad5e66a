// Keeps parsed building descriptions by their full path: each file is parsed once, however many bases are
// built.
#pragma once

#include <map>
#include <string>

#include "Classes/buildings/DVBuildingCache.h"
#include "Classes/core/Prelude.h"
#include "engine/base/Singleton.h"

class DataPool : public Object {
 public:
  using Cache = std::map<std::string, RefPtr<DVBuildingCacheObject>>;
  static DataPool* shared() { return Singleton<DataPool>::get(); }

  virtual Cache& getBuildingCache() { return cache_; }
  virtual void setBuildingCache(Cache cache) { cache_ = std::move(cache); }

 private:
  Cache cache_;
};
