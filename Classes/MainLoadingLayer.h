// The first scene of the game, and the scene of every reload: checks for an update, then loads the own base
// behind a picture, with a bar that the base's body drives to 100 per cent.
#pragma once

#include <string>

#include "Classes/core/Prelude.h"
#include "engine/nodes/ProgressBar.h"
#include "engine/scene/Node.h"
#include "engine/system/UpdateManager.h"

class DVLabel;

class MainLoadingLayer : public Layer {
 public:
  static Scene* scene();
  static Scene* scene(const std::string& pid, const std::string& mid, bool chooseServer = false);
  static MainLoadingLayer* instance();  // null while nothing is loading
  static void setLoadingProgress(float percent);
  static void removeLoadingTexture();

  CREATE(MainLoadingLayer)
  ~MainLoadingLayer() override;
  using Layer::init;
  bool init(const std::string& pid, const std::string& mid, bool chooseServer);

  void startDowloadingNewContent();  // the update check; loading follows whatever comes of it
  bool touchBegan(Touch* touch) override;

 private:
  void checkForUpdate();
  void showDownload(int percent);
  void showStatus(const std::string& text);
  void updateFailed(UpdateManager::Error error);
  void startLoading();
  void addBar();
  void addTip();
  void initGame();
  void clearOldGame();
  void progressStep();
  void abandon();
  void buildPlayerScene();
  void finish();
  void setProgress(float percent, float ahead = 0);

  std::string pid_, mid_;
  RefPtr<UpdateManager> updates_;
  RefPtr<DVLabel> status_, statusShadow_;  // the shadow keeps the text readable on the bright bar
  RefPtr<ProgressBar> bar_;
  RefPtr<Sprite> marker_;
  Point barStart_;
  float barWidth_ = 0;
  RefPtr<Scene> playerScene_;  // built at 5 per cent, shown at 100
};
