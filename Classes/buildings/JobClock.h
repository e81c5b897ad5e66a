// How far a timed job has come at one second of the server's clock.
#pragma once

struct JobClock {
  int elapsed = 0, duration = 0;

  // `pastTime` is what the server keeps of an interrupted job: minus the seconds that were left; 0 for none.
  static JobClock at(int now, int start, int end, int pastTime = 0);

  bool done() const { return elapsed >= duration; }
  int left() const;
  float percent() const;  // 0 to 100
};
