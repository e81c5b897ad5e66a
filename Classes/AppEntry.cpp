// Where the phone enters the library: once when it is loaded, and each time a drawing surface has been made.
#include <jni.h>

#include "Classes/DovraneApp.h"
#include "engine/scene/Surface.h"
#include "engine/system/Java.h"

extern "C" {

JNIEXPORT jint JNICALL JNI_OnLoad(JavaVM* machine, void*) {
  engine::Java::setMachine(machine);
  return JNI_VERSION_1_4;
}

JNIEXPORT void JNICALL Java_com_pexal_engine_Surface_created(JNIEnv*, jclass, jint width, jint height) {
  engine::Surface::created(width, height, [] { return new DovraneApp; });
}

}  // extern "C"
