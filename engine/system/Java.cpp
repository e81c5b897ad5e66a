#include "engine/system/Java.h"

#include <jni.h>

#include <atomic>
#include <mutex>
#include <set>

#include "engine/base/Log.h"

namespace engine {
namespace {

std::atomic<JavaVM*> machine = nullptr;

Java::StandIn& standIn() {
  static Java::StandIn function;
  return function;
}

// A thread that was attached here must leave before it ends, or the machine never shuts down.
struct Attachment {
  bool ours = false;
  ~Attachment() {
    // A thread that was already attached when it came to environment() keeps ours false and is
    // left alone.
    if (JavaVM* vm = machine; ours && vm) vm->DetachCurrentThread();
  }
};
thread_local Attachment attachment;

void logOnce(const std::string& line) {
  static std::mutex mutex;
  static std::set<std::string> told;
  std::lock_guard lock(mutex);
  if (told.insert(line).second) warn("%s", line.c_str());
}

std::string asText(const TextValue& value) {
  if (const auto* number = std::get_if<long long>(&value.value())) return std::to_string(*number);
  if (const auto* text = std::get_if<std::string>(&value.value())) return *text;
  return value.shown('f', 6);
}

// Clears a pending exception and tells whether there was one.
bool failed(JNIEnv* env, const std::string& name) {
  jthrowable thrown = env->ExceptionOccurred();
  if (!thrown) return false;
  // Must come before the calls below, as JNI allows hardly any while an exception is pending. The
  // reference in thrown stays valid.
  env->ExceptionClear();
  jclass kind = env->GetObjectClass(thrown);
  jmethodID toString = env->GetMethodID(kind, "toString", "()Ljava/lang/String;");
  auto text = toString ? static_cast<jstring>(env->CallObjectMethod(thrown, toString)) : nullptr;
  // toString() may throw as well; its exception must not stay pending either, and a null text is
  // logged as an empty one.
  if (env->ExceptionCheck()) {
    env->ExceptionClear();
    text = nullptr;
  }
  warn("Java: %s failed: %s", name.c_str(), Java::fromJava(env, text).c_str());
  return true;
}

}  // namespace

void Java::setMachine(JavaVM* vm) { machine = vm; }

JNIEnv* Java::environment() {
  JavaVM* vm = machine;
  if (!vm) return nullptr;
  void* env = nullptr;
  if (vm->GetEnv(&env, JNI_VERSION_1_4) == JNI_OK) return static_cast<JNIEnv*>(env);
  if (vm->AttachCurrentThread(&env, nullptr) != JNI_OK) {
    warn("Java: cannot attach a thread");
    return nullptr;
  }
  attachment.ours = true;
  return static_cast<JNIEnv*>(env);
}

std::string Java::text(const char* className, const char* method, const std::vector<TextValue>& args) {
  return invoke(className, method, args, true);
}

void Java::run(const char* className, const char* method, const std::vector<TextValue>& args) {
  invoke(className, method, args, false);
}

std::string Java::invoke(const char* className, const char* method, const std::vector<TextValue>& args,
                         bool wantsText) {
  const std::string path = className;
  // "a/b/C" and "go" give "C.go". Without a slash, rfind gives npos, and adding 1 wraps it to 0,
  // so the whole name stays.
  const std::string name = path.substr(path.rfind('/') + 1) + "." + method;
  if (const StandIn answer = standIn()) {
    std::vector<std::string> texts;
    for (const TextValue& arg : args) texts.push_back(asText(arg));
    return answer(name, texts);
  }
  JNIEnv* env = environment();
  if (!env) {
    logOnce("Java: none here to run " + name);
    return "";
  }
  // The frame collects the local references made below, and PopLocalFrame frees them together; a
  // native thread that does not return to Java would otherwise pile them up. The 8 leave room for
  // the class, the answer and what failed() needs.
  if (env->PushLocalFrame(static_cast<jint>(args.size()) + 8) != 0) {
    failed(env, name);
    return "";
  }

  std::string signature = "(";
  std::vector<jvalue> values(args.size());
  for (size_t i = 0; i < args.size(); ++i) {
    if (const auto* number = std::get_if<long long>(&args[i].value())) {
      signature += "I";
      values[i].i = static_cast<jint>(*number);
    } else {
      signature += "Ljava/lang/String;";
      values[i].l = toJava(env, asText(args[i]));
    }
  }
  // A number and a text give "(ILjava/lang/String;)V" for run(), and the same with
  // "Ljava/lang/String;" at the end for text().
  signature += wantsText ? ")Ljava/lang/String;" : ")V";

  std::string result;
  // A missing class or method gives null and leaves an exception pending. No call is then made,
  // and failed() below logs and clears it, just as it does for an exception from the method
  // itself.
  jclass owner = env->FindClass(className);
  jmethodID id = owner ? env->GetStaticMethodID(owner, method, signature.c_str()) : nullptr;
  if (id && wantsText) {
    auto answer = static_cast<jstring>(env->CallStaticObjectMethodA(owner, id, values.data()));
    if (!env->ExceptionCheck()) result = fromJava(env, answer);
  } else if (id) {
    env->CallStaticVoidMethodA(owner, id, values.data());
  }
  failed(env, name + signature);
  env->PopLocalFrame(nullptr);
  return result;
}

// Java's own conversion writes characters beyond the basic plane and the zero in a form of its own, so texts
// cross as UTF-16.
std::string Java::fromJava(JNIEnv* env, jstring text) {
  if (!env || !text) return "";
  const jsize length = env->GetStringLength(text);
  std::vector<jchar> units(static_cast<size_t>(length));
  env->GetStringRegion(text, 0, length, units.data());
  std::u32string characters;
  for (size_t i = 0; i < units.size(); ++i) {
    const char32_t unit = units[i];
    if (unit < 0xD800 || unit > 0xDFFF) {
      characters += unit;
    } else if (unit < 0xDC00 && i + 1 < units.size() && units[i + 1] >= 0xDC00 && units[i + 1] <= 0xDFFF) {
      // Joins a surrogate pair and steps over its second half: D83D DE00 gives 0x10000 + 0xF400 +
      // 0x200 = 0x1F600.
      characters += 0x10000 + ((unit - 0xD800) << 10) + (units[++i] - 0xDC00);
    } else {
      // Half a pair on its own is no character and has no UTF-8 form, so the replacement character
      // takes its place.
      characters += U'\uFFFD';
    }
  }
  return encodeUtf8(characters);
}

jstring Java::toJava(JNIEnv* env, const std::string& text) {
  if (!env) return nullptr;
  std::vector<jchar> units;
  for (char32_t character : decodeUtf8(text)) {
    if (character >= 0x10000) {
      // Splits what fromJava() joins: 0x1F600 less 0x10000 is 0xF600, whose upper bits 0x3D give
      // D83D and whose lower ten, 0x200, give DE00.
      units.push_back(static_cast<jchar>(0xD800 + ((character - 0x10000) >> 10)));
      character = 0xDC00 + (character & 0x3FF);
    }
    units.push_back(static_cast<jchar>(character));
  }
  // The result is a local reference: in invoke() it lives until the frame is popped, after the
  // call.
  return env->NewString(units.data(), static_cast<jsize>(units.size()));
}

void Java::setStandIn(StandIn function) { standIn() = std::move(function); }

}  // namespace engine
