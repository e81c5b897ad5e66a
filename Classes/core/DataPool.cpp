/*
 * Creates the one pool and replaces its building cache wholesale, never merging into the old map.
 */
#include "Classes/core/DataPool.h"

#include "Classes/buildings/DVBuildingCache.h"
#include "engine/base/Singleton.h"

DataPool* DataPool::shared() { return Singleton<DataPool>::get(); }
DataPool::DataPool() = default;
DataPool::~DataPool() = default;

void DataPool::setBuildingCache(Cache cache) { cache_ = std::move(cache); }
