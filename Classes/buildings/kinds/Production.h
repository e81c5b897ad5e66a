// The rules of a producer: what it holds, and what a collection brings.
#pragma once

// `origin` is the second from which the output is counted; while the work rests it is minus the amount held.
struct Output {
  int origin = 0;
  float perSecond = 0;
  int cap = 0;

  int amount(int now) const;
  bool worthCollecting(int amount) const;
  int originHolding(int amount, int now) const;  // from which just that much has been made by now
};

enum CollectResult { kCollectedAll = 0, kCollectedToLimit = 1, kCollectedNothing = 2 };

struct Collection {
  CollectResult result = kCollectedNothing;
  int stock = 0;      // the account's afterwards
  int collected = 0;  // as it is reported
  int remainder = 0;  // stays in the producer
};
Collection collectInto(int stock, int limit, int amount, int bonus, float buff);
