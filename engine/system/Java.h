// Calls into the app's Java side by class, name and signature; texts both ways as real UTF-8. A missing
// method, an exception or no Java at all is logged and answers with nothing.
#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/base/Text.h"

struct JNIEnv_;
struct JavaVM_;
class _jstring;

namespace engine {

class Java {
 public:
  static void setMachine(JavaVM_* machine);
  static JNIEnv_* environment();  // attaches the calling thread; null without a machine

  // Java::text("com/pexal/dovrane/Dovrane", "getUserid"): the signature follows from the arguments (numbers
  // "I", texts "Ljava/lang/String;") and from the kind of result.
  static std::string text(const char* className, const char* method, const std::vector<TextValue>& args = {});
  static void run(const char* className, const char* method, const std::vector<TextValue>& args = {});

  static std::string fromJava(JNIEnv_* env, _jstring* text);
  static _jstring* toJava(JNIEnv_* env, const std::string& text);

  // Answers in place of Java in tests: gets "Dovrane.getUserid", without the package, and the arguments as
  // text.
  using StandIn = std::function<std::string(const std::string& method, const std::vector<std::string>& args)>;
  static void setStandIn(StandIn standIn);

 private:
  static std::string invoke(const char* className, const char* method, const std::vector<TextValue>& args,
                            bool wantsText);
};

}  // namespace engine
