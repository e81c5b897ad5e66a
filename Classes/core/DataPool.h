// Keeps parsed building descriptions by their full path: each file is parsed once, however many bases are
// built.
#pragma once

#include <map>
#include <string>

#include "Classes/core/Prelude.h"
#include "engine/base/Object.h"

class DVBuildingCacheObject;

class DataPool : public Object {
 public:
  using Cache = std::map<std::string, RefPtr<DVBuildingCacheObject>>;
  static DataPool* shared();
  DataPool();
  ~DataPool() override;

  virtual Cache& getBuildingCache() { return cache_; }
  virtual void setBuildingCache(Cache cache);

 private:
  Cache cache_;
};
