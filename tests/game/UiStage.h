// The stage of the toolkit's tests: the loaded atlases and a language.
#pragma once

#include <string>

#include "Classes/STL/Widgets.h"
#include "Classes/core/I18N.h"
#include "Classes/core/ServerSettings.h"
#include "engine/draw/Pictures.h"
#include "engine/system/Settings.h"
#include "tests/support/Stage.h"

class UiStage : public support::DrawnStage {
 protected:
  void SetUp() override {
    DrawnStage::SetUp();
    // The key must be set before the atlas is loaded, because the packed picture is read with it.
    Image::setPackKey(ServerSettings::shared().textureKey);
    Pictures::shared().loadAtlas("pvr/Main_UI.plist");
    speak("English");
  }

  // The setting is stored first and the texts are loaded again after it. Labels that already exist
  // keep their old text.
  static void speak(const std::string& language) {
    Settings::shared().setText("language", language);
    I18N::getInstance()->reloadData();
  }
};
