/*
 * Sends through its own HttpClient and delivers from a frame callback, which init schedules
 * paused, send wakes, and an empty queue pauses again. Without init nothing would be delivered.
 */
#include "Classes/net/HttpClient2.h"

#include "Classes/map/CurrentBody.h"
#include "engine/base/Singleton.h"
#include "engine/scene/Scheduler.h"

HttpClient2* HttpClient2::getInstance() { return Singleton<HttpClient2>::get(); }

void HttpClient2::destroyInstance2() {
  // Holds the object until the end of the function: it is still needed for unscheduling after the
  // singleton is cleared.
  const auto instance = RefPtr<HttpClient2>::adopt(Singleton<HttpClient2>::existing());
  Singleton<HttpClient2>::set(nullptr);
  if (instance) Scheduler::shared().unscheduleAll(instance.get());
}

void HttpClient2::init() {
  Scheduler::shared().schedule(call(this, &HttpClient2::dispatchResponseCallbacks));
  Scheduler::shared().pause(this);
}

void HttpClient2::send(HttpRequest request, Callback<const HttpResponse&> done) {
  client_.send(std::move(request), std::move(done));
  Scheduler::shared().resume(this);
}

void HttpClient2::dispatchResponseCallbacks() {
  if (ownBaseIsShown()) client_.deliver();
  if (!client_.awaited()) Scheduler::shared().pause(this);
}
