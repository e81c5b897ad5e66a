// The only source of time. A test or a script holds it and moves it on; otherwise it follows the machine.
#pragma once

#include <cstdint>

namespace engine {

class Clock {
 public:
  static int64_t seconds() { return microseconds() / 1'000'000; }  // wall clock, since 1970
  static int64_t milliseconds() { return microseconds() / 1000; }
  static int64_t microseconds();
  static double steady();  // seconds that only ever grow, for frame times; the machine's sleep is left out
  static int64_t sinceStart();  // microseconds with that sleep, which nobody can set: for times away
  static double worked();       // seconds that this thread has kept a processor busy; nobody can hold them

  static void hold(int64_t microseconds);                    // stands still from now on
  static void advance(double seconds, bool asleep = false);  // moves a held clock; the machine may sleep
  static void follow();                                      // the machine's clock again
  static bool held();
};

}  // namespace engine
