// What the Java class com.pexal.engine.Surface calls, on the renderer's thread. The game exports `created`.
#include <jni.h>

#include "engine/nodes/EditBox.h"
#include "engine/scene/Director.h"
#include "engine/scene/Surface.h"
#include "engine/system/Java.h"

using engine::EditBox;
using engine::Java;
using engine::Surface;

extern "C" {

// The JVM finds these functions by name: Java_, then package, class and method joined by
// underscores. Renaming either side alone breaks the link, and C linkage keeps the names
// unmangled. The jclass argument means that the Java methods are static.
JNIEXPORT void JNICALL Java_com_pexal_engine_Surface_resized(JNIEnv*, jclass, jint width, jint height) {
  Surface::resized(width, height);
}

// False when the game has ended.
JNIEXPORT jboolean JNICALL Java_com_pexal_engine_Surface_frame(JNIEnv*, jclass) {
  // The frame runs first, so the one in which the game ends already returns false.
  Surface::frame();
  return !engine::Director::shared().ended();
}

// Down, moved and up share one path and differ in the Finger value; number and coordinates pass
// through unchanged.
JNIEXPORT void JNICALL Java_com_pexal_engine_Surface_fingerDown(JNIEnv*, jclass, jint finger, jfloat x,
                                                                jfloat y) {
  Surface::touch(Surface::Finger::Down, finger, {x, y});
}

JNIEXPORT void JNICALL Java_com_pexal_engine_Surface_fingerMoved(JNIEnv*, jclass, jint finger, jfloat x,
                                                                 jfloat y) {
  Surface::touch(Surface::Finger::Moved, finger, {x, y});
}

JNIEXPORT void JNICALL Java_com_pexal_engine_Surface_fingerUp(JNIEnv*, jclass, jint finger, jfloat x,
                                                              jfloat y) {
  Surface::touch(Surface::Finger::Up, finger, {x, y});
}

// Takes no finger number, unlike the three calls above.
JNIEXPORT void JNICALL Java_com_pexal_engine_Surface_cancelFingers(JNIEnv*, jclass) {
  Surface::cancelTouches();
}
JNIEXPORT void JNICALL Java_com_pexal_engine_Surface_paused(JNIEnv*, jclass) { Surface::paused(); }
JNIEXPORT void JNICALL Java_com_pexal_engine_Surface_resumed(JNIEnv*, jclass) { Surface::resumed(); }

// A jstring is a local reference that ends with this call, so EditBox gets converted text instead.
JNIEXPORT void JNICALL Java_com_pexal_engine_Surface_typed(JNIEnv* env, jclass, jstring text) {
  EditBox::typed(Java::fromJava(env, text));
}

// Kept apart from typed, so that EditBox can tell the two kinds of text from each other.
JNIEXPORT void JNICALL Java_com_pexal_engine_Surface_composing(JNIEnv* env, jclass, jstring text) {
  EditBox::composing(Java::fromJava(env, text));
}

JNIEXPORT void JNICALL Java_com_pexal_engine_Surface_erase(JNIEnv*, jclass) { EditBox::erase(); }
JNIEXPORT void JNICALL Java_com_pexal_engine_Surface_returnPressed(JNIEnv*, jclass) {
  EditBox::returnPressed();
}

}  // extern "C"
