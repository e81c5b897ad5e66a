// What all buildings of a kind share, read once: the description file and the level table. DataPool keeps
// these by file name; DVBuildingCache is a second such store that the buildings themselves leave empty.
#pragma once

#include <json/value.h>

#include <map>
#include <string>

#include "Classes/core/Prelude.h"
#include "engine/base/Object.h"

class DVBuildingCacheObject : public Object {
 public:
  const Json::Value& getJsonObj() const { return description_; }
  void setJsonObj(Json::Value description) { description_ = std::move(description); }
  const Json::Value& getBuildJson() const { return levels_; }
  void setBuildJson(Json::Value levels) { levels_ = std::move(levels); }

 private:
  Json::Value description_, levels_;
};

class DVBuildingCache : public Object {
 public:
  static DVBuildingCache* getInstance();
  static void destroyInstance();
  void addCache(const std::string& key, Object* object) { objects_[key] = object; }
  void removeCache(const std::string& key) { objects_.erase(key); }
  Object* getCache(const std::string& key) const;

 private:
  std::map<std::string, RefPtr<Object>> objects_;
};
