// What the desktop's Java program calls, in com.pexal.dovrane.Host.
#include <jni.h>

#include "engine/system/Java.h"
#include "host/Shell.h"

using engine::Java;

namespace {

// The shell lives until the process ends.
host::Shell& shell() {
  static auto* const shell = new host::Shell;
  return *shell;
}

}  // namespace

extern "C" {

// Returns the player's folder, or null when the shell can't open, for instance on a wrong
// argument.
JNIEXPORT jstring JNICALL Java_com_pexal_dovrane_Host_open(JNIEnv* env, jclass, jobjectArray arguments) {
  std::vector<std::string> texts;
  for (jsize i = 0; i < env->GetArrayLength(arguments); ++i)
    texts.push_back(Java::fromJava(env, static_cast<jstring>(env->GetObjectArrayElement(arguments, i))));
  return shell().open(texts) ? static_cast<jstring>(Java::toJava(env, shell().folder())) : nullptr;
}

JNIEXPORT jstring JNICALL Java_com_pexal_dovrane_Host_answer(JNIEnv* env, jclass, jstring method) {
  return static_cast<jstring>(Java::toJava(env, shell().javaAnswer(Java::fromJava(env, method))));
}

JNIEXPORT jobject JNICALL Java_com_pexal_dovrane_Host_bookPurchase(JNIEnv* env, jclass, jstring user,
                                                                   jstring product) {
  // Null when --backend names the servers, since the shell starts its own only without it; the
  // receipt is then the default one.
  backend::Backend* servers = shell().servers();
  const backend::Receipt receipt =
      servers ? servers->bookPurchase(Java::fromJava(env, user), Java::fromJava(env, product))
              : backend::Receipt();
  // The `$` marks a nested class. "(IZ)V" is a constructor that takes an int and a boolean in this
  // order, so the Java class has to change along with it.
  const jclass type = env->FindClass("com/pexal/dovrane/Host$Receipt");
  return env->NewObject(type, env->GetMethodID(type, "<init>", "(IZ)V"), static_cast<jint>(receipt.gold),
                        static_cast<jboolean>(receipt.changedMore));
}

JNIEXPORT jint JNICALL Java_com_pexal_dovrane_Host_width(JNIEnv*, jclass) {
  return static_cast<jint>(shell().window().pixels().x);
}

JNIEXPORT jint JNICALL Java_com_pexal_dovrane_Host_height(JNIEnv*, jclass) {
  return static_cast<jint>(shell().window().pixels().y);
}

// With a script, one call runs all of it and returns false; without one, the result says whether
// the game goes on.
JNIEXPORT jboolean JNICALL Java_com_pexal_dovrane_Host_next(JNIEnv*, jclass) { return shell().next(); }
// Does not return to Java: `Shell::close` ends the process with its exit code.
JNIEXPORT void JNICALL Java_com_pexal_dovrane_Host_close(JNIEnv*, jclass) { shell().close(); }

}  // extern "C"
