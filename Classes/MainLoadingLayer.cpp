#include "Classes/MainLoadingLayer.h"

#include "engine/base/Log.h"

Scene* MainLoadingLayer::scene() { return scene("", ""); }
Scene* MainLoadingLayer::scene(const std::string& pid, const std::string& mid, bool chooseServer) {
  NOT_BUILT();
  return Scene::create();
}
MainLoadingLayer* MainLoadingLayer::instance() { return nullptr; }
void MainLoadingLayer::setLoadingProgress(float percent) { NOT_BUILT(); }
void MainLoadingLayer::startDowloadingNewContent() { NOT_BUILT(); }
