// An HTTP client for what the own base can wait for: requests run one after the other, and answers are handed
// out one a frame, only while the own base is on screen.
#pragma once

#include "Classes/core/Prelude.h"
#include "engine/system/HttpClient.h"

class HttpClient2 : public Object {
 public:
  static HttpClient2* getInstance();
  static void destroyInstance2();  // requests that are still under way get no answer

  void init();
  void send(HttpRequest request, Callback<const HttpResponse&> done);
  void dispatchResponseCallbacks();  // each frame while an answer is awaited

 private:
  HttpClient client_;
};
