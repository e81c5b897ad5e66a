// A scene to try the shell with, until the game's own first scene is there: its entry points replace these.
#include <jni.h>

#include "engine/nodes/ColorLayer.h"
#include "engine/nodes/EditBox.h"
#include "engine/nodes/Label.h"
#include "engine/nodes/Menu.h"
#include "engine/nodes/Sprite.h"
#include "engine/scene/Action.h"
#include "engine/scene/Director.h"
#include "engine/scene/Surface.h"
#include "engine/system/Java.h"

using namespace engine;

namespace {

// The label and the field are kept as members because they outlive init's own use of them; the
// label is changed again on each tap. Places are given in the 960 by 640 design that launched
// sets, so (480, 320) is its middle.
class TestScene : public Scene {
 public:
  CREATE(TestScene)
  bool init() override {
    if (!Scene::init()) return false;
    add(ColorLayer::create(Color4{30, 60, 90, 255}));
    Sprite* box = Sprite::create("activity/first/TreasureChest3.png");
    box->setPosition(760, 320);
    add(box);
    label_ = Label::create("Dovrane", 40);
    label_->setPosition(480, 500);
    add(label_);
    Button* button =
        Button::create(Label::create("Tap me", 30), nullptr, nullptr, call(this, &TestScene::tapped));
    Menu* menu = Menu::create(button);
    menu->setPosition(480, 320);
    add(menu);
    field_ = EditBox::create(Size{300, 50}, nullptr);
    field_->setPosition(480, 150);
    field_->setPlaceholder("Type here");
    add(field_);
    // The two turns cancel out, so the label is back at its first angle after each round and
    // doesn't drift however long this repeats.
    label_->run(act::forever(act::sequence(act::rotateBy(1, 20), act::rotateBy(1, -20))));
    return true;
  }

 private:
  // Counts before it shows, so the first tap reads "Tapped 1".
  void tapped() { label_->setText("Tapped " + std::to_string(++taps_)); }
  RefPtr<Label> label_;
  RefPtr<EditBox> field_;
  int taps_ = 0;
};

struct TestApplication : Application {
  bool launched() override {
    // The design comes before the scene is created, as the places in init are numbers in that
    // design.
    Director::shared().setDesign({960, 640}, Director::Policy::FixedHeight);
    Director::shared().run(TestScene::create());
    return true;
  }
};

}  // namespace

extern "C" {

// Being weak, this gives way at link time to an ordinary definition of the same name, with no
// clash of two symbols. The returned version tells Java which JNI the library expects.
[[gnu::weak]] JNIEXPORT jint JNICALL JNI_OnLoad(JavaVM* machine, void*) {
  Java::setMachine(machine);
  return JNI_VERSION_1_4;
}

// Java finds this function by its name, which spells out package, class and method, so it can't be
// renamed alone.
[[gnu::weak]] JNIEXPORT void JNICALL Java_com_pexal_engine_Surface_created(JNIEnv*, jclass, jint width,
                                                                           jint height) {
  Surface::created(width, height, [] { return new TestApplication; });
}

}  // extern "C"
