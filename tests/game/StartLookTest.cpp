// How the loading scene and the door look: in every language, on a tablet's and on a long phone's screen.
// With GALLERY set to a folder the pictures are written there.
#include <gmock/gmock.h>

#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <thread>

#include "Classes/ChooseServerUICtrl.h"
#include "Classes/Custom/LoadingDoor/DVLoadingDoor.h"
#include "Classes/MainLoadingLayer.h"
#include "Classes/STL/DVLabel.h"
#include "backend/Backend.h"
#include "engine/draw/Renderer.h"
#include "engine/system/UpdateManager.h"
#include "tests/game/UiStage.h"
#include "tests/support/Offscreen.h"

namespace {

// Draws the start scenes into an offscreen surface and searches them for texts that run off the
// window. Each test switches the language, shows a scene, saves its picture if asked to, and
// expects cutTexts() to find nothing. The languages and screen widths are gone through together
// where the layout depends on both.
class StartLook : public UiStage {
 protected:
  void SetUp() override {
    ASSERT_TRUE(support::openOffscreen(2400, 1080));  // the largest comes first: it serves them all
    UiStage::SetUp();
    // Server list, log-in and content all come from the local backend. It is a member, so it
    // exists before SetUp() asks for its address.
    ServerSettings::shared().apiHost = ServerSettings::shared().serverListHost = server.apiHost();
    ServerSettings::shared().contentServer = "http://" + server.apiHost();
  }

  static void useScreen(int width, int height) {
    // With the height fixed at 640 units the width follows the screen: 2400x1080 gives about 1422
    // units, 1280x720 about 1138, and 960x640 exactly 960.
    Director::shared().resize(width, height);
    Director::shared().setDesign({960, 640}, Director::Policy::FixedHeight);
  }

  static void save(const std::string& name) {
    const char* folder = std::getenv("GALLERY");
    // Without the variable no picture is even taken, and the tests only check.
    if (!folder) return;
    std::filesystem::create_directories(folder);
    std::ofstream(std::string(folder) + "/" + name + ".png", std::ios::binary) << shot().encodePng();
  }

  // Texts beyond the window's edges, with a little air.
  static std::string cutTexts(const Node* node) {
    std::string cut;
    if (const auto* label = dynamic_cast<const Label*>(node); label && label->visible()) {
      // The label's box is carried into window coordinates, so the scaling and position of all its
      // parents count. In a window 960 wide it must lie between 10 and 950; top and bottom are not
      // looked at.
      const Rect place = label->toWorldTransform().apply(Rect{0, 0, label->width(), label->height()});
      if (place.x < 10 || place.right() > Director::shared().windowSize().width - 10)
        cut += label->text() + "\n";
    }
    // Children are searched even if the node is no label or is hidden, and every text found is
    // listed, not just the first.
    for (const auto& child : node->children()) cut += cutTexts(child);
    return cut;
  }

  backend::Backend server;
};

constexpr Size kScreens[] = {{960, 640}, {1280, 720}, {2400, 1080}};

}  // namespace

TEST_F(StartLook, LoadingAndDoorInEveryLanguage) {
  for (const Size& screen : kScreens) {
    const std::string size = std::to_string(static_cast<int>(screen.width)) + "_";
    useScreen(static_cast<int>(screen.width), static_cast<int>(screen.height));
    for (const std::string language : support::kLanguages) {
      speak(language);
      Director::shared().replace(MainLoadingLayer::scene());
      // Two frames are enough to show the scene while the update check is still to be seen.
      frames(2);
      save(size + "download_" + language);
      EXPECT_EQ(cutTexts(scene()), "") << language;
      // The check works on a thread of its own, in real time, so frames alone can't finish it. The
      // frames after the wait let the layer take up the result.
      frames(13);
      while (UpdateManager::busy()) std::this_thread::sleep_for(std::chrono::milliseconds(1));
      frames(2);
      // All values stay below 100, which would end the loading scene.
      for (const int percent : {12, 50, 99}) {
        MainLoadingLayer::setLoadingProgress(static_cast<float>(percent));
        // A frame in which no time passes, so the bar shows the value just set and doesn't move
        // on.
        frame(0);
        if (language == "English" || percent == 50) save(size + std::to_string(percent) + "_" + language);
      }
      EXPECT_EQ(cutTexts(scene()), "") << language;

      DVLoadingDoor* door = DVLoadingDoor::creatDoor();
      scene()->add(door, 9999);
      door->homeDoor();
      frame();
      save(size + "door_" + language);
      EXPECT_EQ(cutTexts(door), "") << language;
      if (language != "English") continue;
      door->openDoor();
      // Five pictures, 8 frames apart, cover the first 40 frames of the opening.
      for (int i = 0; i < 5; ++i) {
        frames(8);
        save(size + "door_opens" + std::to_string(i));
      }
    }
  }
  // Lists pictures that were asked for but not found, over all languages and screens.
  EXPECT_THAT(Pictures::shared().missing(), testing::IsEmpty());
}

TEST_F(StartLook, EveryTipFitsTheNarrowestScreen) {
  for (const char* language : support::kLanguages) {
    speak(language);
    // The tips are numbered from 1 and the first empty text ends the loop, so a gap in the numbers
    // would leave the later ones unchecked.
    for (int i = 1; !tr("loadingTip" + std::to_string(i)).empty(); ++i) {
      const std::string tip = tr("loadingTip" + std::to_string(i));
      // Tips are measured at five sixths of the label's size. A width of 1128 gives exactly 940
      // and fails, 1120 gives about 933 and passes; that leaves at least 10 units on either side
      // of 960.
      EXPECT_LT(DVLabel::create(tip)->width() * 5 / 6, 940) << language << ": " << tip;
    }
  }
}

TEST_F(StartLook, ServerChoice) {
  for (const std::string language : support::kLanguages) {
    speak(language);
    show(ChooseServerUICtrl::createCS("ada", nullptr));
    save("servers_" + language);
    // Server names and captions differ in length from language to language, so the edges are
    // checked for each one.
    EXPECT_EQ(cutTexts(scene()), "") << language;
  }
  EXPECT_THAT(Pictures::shared().missing(), testing::IsEmpty());
}
