#include "engine/system/Package.h"

#include <fcntl.h>
#include <openssl/evp.h>
#include <openssl/pem.h>
#include <sys/stat.h>
#include <unistd.h>
#include <zip.h>

#include <cstdio>
#include <filesystem>
#include <fstream>
#include <memory>
#include <set>
#include <vector>

#include "engine/base/Log.h"

namespace engine {
namespace {

namespace fs = std::filesystem;

template <auto function>
struct Free {
  template <class T>
  void operator()(T* object) const {
    function(object);
  }
};
using Zip = std::unique_ptr<zip_t, Free<zip_discard>>;
using ZipFile = std::unique_ptr<zip_file_t, Free<zip_fclose>>;

// How much a package may unpack to. Tables shrink to a tenth or so; pictures and sounds hardly at all.
constexpr uintmax_t kAnyPackageBytes = 16 << 20, kMostSwelling = 20;
constexpr zip_int64_t kMostEntries = 20'000;  // some times what the game has; empty files take room too

// The name must be relative, lead nowhere upwards, and not be hidden, as the folder `.update` is.
bool staysInside(const std::string& name) {
  const fs::path path(name);
  if (name.empty() || path.is_absolute() || name.find('\\') != name.npos) return false;
  for (const fs::path& part : path)
    if (part == "..") return false;
  const std::string plain = path.lexically_normal().string();
  return plain == "." || !plain.starts_with('.');
}

bool isFileOrDirectory(zip_t* zip, zip_uint64_t index) {
  zip_uint8_t system = 0;
  zip_uint32_t attributes = 0;
  zip_file_get_external_attributes(zip, index, 0, &system, &attributes);
  const unsigned kind = attributes >> 16 & S_IFMT;  // 0 where the packer left none
  return kind == 0 || kind == S_IFREG || kind == S_IFDIR;
}

bool extract(zip_t* zip, zip_uint64_t index, const fs::path& target, uintmax_t& bytesLeft,
             const std::atomic<bool>& cancelled) {
  const ZipFile entry(zip_fopen_index(zip, index, 0));
  std::ofstream file(target, std::ios::binary | std::ios::trunc);
  if (!entry || !file) return false;
  std::vector<char> part(1 << 16);
  zip_int64_t count = -1;
  // The library compares the checksum when the end of the entry is read.
  while (!cancelled && (count = zip_fread(entry.get(), part.data(), part.size())) > 0) {
    if (static_cast<uintmax_t>(count) > bytesLeft || !file.write(part.data(), count)) return false;
    bytesLeft -= static_cast<uintmax_t>(count);
  }
  file.close();
  return !cancelled && count == 0 && file;
}

// Unpacks every entry into the empty directory `fresh` and adds the names of the files; false, with a line in
// the log, when the package is refused.
bool extractAll(const std::string& package, const fs::path& fresh, std::set<std::string>& files,
                const std::atomic<bool>& cancelled) {
  int error = 0;
  const Zip zip(zip_open(package.c_str(), ZIP_RDONLY, &error));
  if (!zip) {
    warn("update package is no zip file (%d)", error);
    return false;
  }
  std::error_code unknown;
  uintmax_t bytesLeft = kAnyPackageBytes + kMostSwelling * fs::file_size(package, unknown);
  const zip_int64_t count = zip_get_num_entries(zip.get(), 0);
  if (count > kMostEntries) {
    warn("update package with %lld entries is refused", static_cast<long long>(count));
    return false;
  }
  for (zip_int64_t i = 0; i < count; ++i) {
    const auto index = static_cast<zip_uint64_t>(i);
    const char* name = zip_get_name(zip.get(), index, 0);
    if (!name || !staysInside(name) || !isFileOrDirectory(zip.get(), index)) {
      warn("update package refused for its entry \"%s\"", name ? name : "");
      return false;
    }
    const fs::path target = fresh / name;
    const bool isDirectory = !target.has_filename();
    std::error_code failure;
    fs::create_directories(isDirectory ? target : target.parent_path(), failure);
    if (isDirectory && !failure) continue;
    const bool twice = !files.insert(fs::path(name).lexically_normal().string()).second;
    if (failure || twice || !extract(zip.get(), index, target, bytesLeft, cancelled)) {
      if (!cancelled) warn("update package: cannot unpack \"%s\"", name);
      return false;
    }
  }
  return true;
}

// Whether each file can take its place: no directory stands there, no file where it needs a directory, and
// nothing that is guarded on the whole way.
bool haveRoom(const std::set<std::string>& files, const fs::path& directory,
              const std::vector<std::string>& guarded) {
  std::error_code error;
  std::set<fs::path> kept;
  for (const std::string& path : guarded) kept.insert(fs::weakly_canonical(path, error));
  for (const std::string& name : files) {
    bool free = !fs::is_directory(directory / name, error);
    for (fs::path way = name; free && !way.empty(); way = way.parent_path()) {
      const auto status = fs::status(directory / way, error);
      free = !kept.contains(fs::weakly_canonical(directory / way, error)) &&
             (way == name || !fs::exists(status) || fs::is_directory(status));
    }
    if (free) continue;
    warn("update package: no room for \"%s\"", name.c_str());
    return false;
  }
  return true;
}

bool moveAll(const std::set<std::string>& files, const fs::path& from, const fs::path& to) {
  for (const std::string& name : files) {
    std::error_code error;
    fs::create_directories((to / name).parent_path(), error);
    if (!error) fs::rename(from / name, to / name, error);
    if (!error) continue;
    warn("update package: cannot place \"%s\": %s", name.c_str(), error.message().c_str());
    return false;
  }
  return true;
}

// The version is stored right after this; the files must not be younger than it on the disk.
void syncDisk(const std::string& directory) {
  const int handle = open(directory.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
  if (handle < 0) return;
  syncfs(handle);
  close(handle);
}

}  // namespace

bool isSigned(const std::string& package, const std::string& signature, const std::string& publicKey) {
  const std::unique_ptr<BIO, Free<BIO_free_all>> text(
      BIO_new_mem_buf(publicKey.data(), static_cast<int>(publicKey.size())));
  const std::unique_ptr<EVP_PKEY, Free<EVP_PKEY_free>> key(
      PEM_read_bio_PUBKEY(text.get(), nullptr, nullptr, nullptr));
  const std::unique_ptr<EVP_MD_CTX, Free<EVP_MD_CTX_free>> check(EVP_MD_CTX_new());
  if (!key || EVP_DigestVerifyInit(check.get(), nullptr, EVP_sha256(), nullptr, key.get()) != 1) {
    warn("the public key for updates cannot be used");
    return false;
  }
  std::ifstream file(package, std::ios::binary);
  std::vector<char> part(1 << 16);
  while (file) {
    file.read(part.data(), static_cast<std::streamsize>(part.size()));
    EVP_DigestVerifyUpdate(check.get(), part.data(), static_cast<size_t>(file.gcount()));
  }
  return file.eof() &&
         EVP_DigestVerifyFinal(check.get(), reinterpret_cast<const unsigned char*>(signature.data()),
                               signature.size()) == 1;
}

bool unpack(const std::string& package, const std::string& directory, const std::vector<std::string>& guarded,
            const std::atomic<bool>& cancelled) {
  const fs::path fresh = fs::path(directory) / ".update";
  std::error_code error;
  fs::remove_all(fresh, error);
  fs::create_directories(fresh, error);
  std::set<std::string> files;
  const bool done = extractAll(package, fresh, files, cancelled) && haveRoom(files, directory, guarded) &&
                    moveAll(files, fresh, directory);
  fs::remove_all(fresh, error);
  if (done) syncDisk(directory);
  return done;
}

}  // namespace engine
