// What the update manager does with a package once it lies on the device: checks who made it, and unpacks it.
#pragma once

#include <atomic>
#include <string>
#include <vector>

namespace engine {

// `signature` as `openssl dgst -sha256 -sign KEY PACKAGE` writes it; `publicKey` in PEM form.
bool isSigned(const std::string& package, const std::string& signature, const std::string& publicKey);

// Unpacks all of a zip package into the directory, or leaves the directory as it is: a damaged package, or
// one with an entry that leads elsewhere, stands twice, is hidden or would replace a `guarded` file, or one
// that swells beyond all measure, is refused as a whole.
bool unpack(const std::string& package, const std::string& directory, const std::vector<std::string>& guarded,
            const std::atomic<bool>& cancelled);

}  // namespace engine
