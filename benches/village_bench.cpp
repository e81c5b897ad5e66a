// The base of a rich player: the longest of the five frames in which it is built from the reply, once its
// pictures are loaded; and a frame of that base at rest, up to the hand-over to the graphics card.
#include <filesystem>
#include <thread>

#include "Classes/core/DvGM.h"
#include "Classes/core/ServerSettings.h"
#include "Classes/map/GameBackground.h"
#include "Classes/map/PlayerBody.h"
#include "Classes/net/NetAPI.h"
#include "Classes/net/chat/SocketHandler.h"
#include "backend/Backend.h"
#include "benches/Bench.h"
#include "engine/draw/Renderer.h"
#include "engine/scene/Director.h"
#include "engine/system/Files.h"
#include "engine/system/HttpClient.h"

namespace {

constexpr float kFrame = 1.0f / 60;
constexpr int kLogIns = 5, kBuildFrames = 5;

void frame() {
  Director::shared().frame(kFrame);
  Renderer::shared().beginFrame();
  Director::shared().running()->visit(Renderer::shared(), Transform{});
  Renderer::shared().endFrame();
}

double longestFrameOfALogIn() {
  HttpClient::shared().dropAll();
  Scene* scene = Scene::create();
  scene->add(GameBackground::create());
  Director::shared().replace(scene);
  DvGM::shared()->setPlayer(nullptr);
  frame();  // frees the base of the run before
  PlayerBody::create();
  while (HttpClient::busy()) std::this_thread::sleep_for(std::chrono::milliseconds(1));
  double longest = 0;
  for (int i = 0; i < kBuildFrames; ++i) longest = std::max(longest, bench::fastest(frame, 1));
  return longest;
}

}  // namespace

int main() {
  SocketHandler::second = 0;  // the wait for the chat server is no work
  const std::string content = std::filesystem::absolute("build/content").string() + "/";
  Files::shared().setPackagedDirectory(content);
  Image::setPackKey(ServerSettings::shared().textureKey);
  backend::Options options;
  options.settingsPath = content + "settings.json";
  options.account = "rich";
  const backend::Backend server(options);
  ServerSettings::shared().apiHost = server.apiHost();
  NetAPI::create("ada", ServerSettings::shared().accessWord);
  Director::shared().setDrawing(false);
  Director::shared().start(nullptr, 960, 640);

  double longest = longestFrameOfALogIn();
  for (int i = 1; i < kLogIns; ++i) longest = std::min(longest, longestFrameOfALogIn());
  bench::row("village built, a frame", longest, "ms");

  constexpr int kSecond = 60;  // timers of a second count too
  const auto second = [] {
    for (int i = 0; i < kSecond; ++i) frame();
  };
  second();  // the door opens
  bench::row("village at rest", bench::fastest(second, 10) / kSecond, "ms");
  HttpClient::shared().dropAll();
}
