// Calls into a real Java machine, by classes that every one has.
#include "engine/system/Java.h"

#include <dlfcn.h>
#include <gtest/gtest.h>
#include <jni.h>

#include <filesystem>
#include <thread>

#include "engine/base/Log.h"

using namespace engine;

// Turns the search for leaks off: the Java machine keeps its memory until the process ends.
extern "C" int __lsan_is_turned_off() { return Java::environment() != nullptr; }

namespace {

// Gives nullptr when the library, its entry point or the start of the machine fails. The library
// is never closed, since the machine runs from it until the process ends.
JavaVM* startMachine() {
  std::error_code error;
  // Following the links leads to bin/java inside the installation, and two steps up is its home.
  // Without Java the path is empty and the error is not thrown; `dlopen` then fails below.
  const auto home = std::filesystem::canonical("/usr/bin/java", error).parent_path().parent_path();
  void* library = dlopen((home / "lib/server/libjvm.so").c_str(), RTLD_NOW);
  if (!library) return nullptr;
  using Create = jint (*)(JavaVM**, void**, void*);
  const auto create = reinterpret_cast<Create>(dlsym(library, "JNI_CreateJavaVM"));
  // An array and not a literal, because the option takes a `char*`. The option itself makes the
  // machine leave most signals of the process alone.
  char quiet[] = "-Xrs";
  JavaVMOption options[] = {{quiet, nullptr}};
  JavaVMInitArgs arguments{JNI_VERSION_1_8, 1, options, JNI_FALSE};
  JavaVM* machine = nullptr;
  void* environment = nullptr;
  return create && create(&machine, &environment, &arguments) == JNI_OK ? machine : nullptr;
}

}  // namespace

TEST(Java, TextsNumbersAndFaults) {
  EXPECT_EQ(Java::text("java/lang/System", "lineSeparator"), "") << "no machine: nothing";
  JavaVM* machine = startMachine();
  ASSERT_TRUE(machine);
  Java::setMachine(machine);

  EXPECT_EQ(Java::text("java/lang/System", "lineSeparator"), "\n");
  EXPECT_EQ(Java::text("java/lang/Integer", "toHexString", {-1}), "ffffffff");
  // Real UTF-8 on the way in, also beyond the basic plane, and on the way out.
  EXPECT_EQ(Java::text("java/net/URLEncoder", "encode", {"é😀", "UTF-8"}), "%C3%A9%F0%9F%98%80");
  // The result has eight bytes: two for é, four for the emoji, a zero and the x. The length is
  // spelled out because a plain literal would end at the zero.
  EXPECT_EQ(Java::text("java/net/URLDecoder", "decode", {"%C3%A9%F0%9F%98%80%00x", "UTF-8"}),
            std::string("é😀\0x", 8));

  int complaints = 0;
  watchLog([&](const std::string&) { ++complaints; });
  EXPECT_EQ(Java::text("java/lang/System", "getProperty", {""}), "") << "throws";
  EXPECT_EQ(Java::text("java/lang/System", "noSuchMethod"), "");
  EXPECT_EQ(Java::text("no/such/Class", "method"), "");
  // `getProperty` returns a text, so no void method of that name and argument is found. With the
  // exception, the missing method and the missing class that makes four complaints, one for each
  // call.
  Java::run("java/lang/System", "getProperty", {"result is no void"});
  EXPECT_EQ(complaints, 4);
  Java::run("java/lang/System", "gc");
  // A thread that the machine has not seen before must get its answer too, without a fifth
  // complaint.
  std::thread([] { EXPECT_EQ(Java::text("java/lang/System", "lineSeparator"), "\n"); }).join();
  EXPECT_EQ(complaints, 4);
  watchLog(nullptr);

  Java::setStandIn([](const std::string& method, const std::vector<std::string>& args) {
    return method + ":" + args.at(0) + "," + args.at(1);
  });
  EXPECT_EQ(Java::text("com/pexal/dovrane/Dovrane", "ask", {7, "x"}), "Dovrane.ask:7,x");
  Java::setStandIn(nullptr);
}
