// The update package: what it brings, and the signature without which the game refuses it.
#pragma once

#include <map>
#include <memory>
#include <string>

#include "backend/Tables.h"

struct evp_pkey_st;

namespace backend {

using PackageFiles = std::map<std::string, std::string>;  // name to content

inline constexpr char kPackageVersion[] = "3";
PackageFiles standardPackage(const Tables& tables);
std::string zipped(const PackageFiles& files);

// A key that lives as long as the servers do.
class Signer {
 public:
  Signer();
  std::string publicKey() const;  // PEM
  std::string sign(const std::string& bytes) const;

 private:
  std::shared_ptr<evp_pkey_st> key_;
};

}  // namespace backend
