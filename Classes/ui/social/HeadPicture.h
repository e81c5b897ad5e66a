// A friend's photo in its frame. It comes from the writable directory, or is first fetched into it on a
// thread of its own; until then, and when that fails, the frame is empty.
#pragma once

#include <future>
#include <string>

#include "Classes/core/Prelude.h"
#include "engine/scene/Node.h"
#include "engine/system/HttpTransfer.h"

class HeadPicture : public Node {
 public:
  CREATE(HeadPicture)
  ~HeadPicture() override;
  using Node::init;
  // It is kept under the friend's id and `ending`, a piece of the address.
  bool init(const std::string& id, const std::string& ending, const std::string& address);

 private:
  bool downloadHeadPicture(const std::string& path, const std::string& address);  // blocks
  void startDownload();  // unless too many are under way: awaitDownload tries again
  void awaitDownload();
  bool show();

  std::string path_, address_;
  HttpTransfer transfer_;
  std::future<bool> download_;  // uses the transfer, so it ends first
};
