// Metal, oil and uranium: one loop over kResources in place of three copies of the same lines.
#pragma once

#include <json/value.h>

#include <optional>
#include <string>

class NetAccount;

enum class Resource { ra, rb, rc };
inline constexpr Resource kResources[] = {Resource::ra, Resource::rb, Resource::rc};

// What the headquarters hold of metal, and as much of oil, without any storage. Attackers can take all of it.
inline constexpr int kHeadquartersStore = 2000;

const char* keyOf(Resource resource);  // "ra": in replies and tables, and of its name's text
std::optional<Resource> resourceNamed(const std::string& key);
const char* iconOf(Resource resource);  // a frame of the HUD's sheet

// Without an account the stock and the capacity are 0, and nothing changes.
int stockOf(const NetAccount* account, Resource resource);
int capacityOf(const NetAccount* account, Resource resource);
void setStock(NetAccount* account, Resource resource, int amount);
void addStock(NetAccount* account, Resource resource, int amount);
void setCapacity(NetAccount* account, Resource resource, int amount);

// An amount of each resource. Sums end at the limits of an int.
struct Resources {
  int ra = 0, rb = 0, rc = 0;

  static Resources from(const Json::Value& amounts);  // {"ra": …, "rb": …, "rc": …}
  Json::Value toJson() const;
  Json::Value toJsonTexts() const;

  int& operator[](Resource which) { return which == Resource::ra ? ra : which == Resource::rb ? rb : rc; }
  int operator[](Resource which) const {
    return which == Resource::ra ? ra : which == Resource::rb ? rb : rc;
  }
  Resources& operator+=(const Resources& other);
  Resources& operator-=(const Resources& other);
  friend Resources operator+(Resources a, const Resources& b) { return a += b; }
  friend Resources operator-(Resources a, const Resources& b) { return a -= b; }
  bool operator==(const Resources&) const = default;
};
