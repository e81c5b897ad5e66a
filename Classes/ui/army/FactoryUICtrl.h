// The page on which a barracks' troops are ordered.
#pragma once

#include "Classes/ui/army/QueuePage.h"

class DVBarrack;

class FactoryUICtrl : public QueuePage {
 public:
  static FactoryUICtrl* sharedController(const DVBarrack* barracks);  // the open page, if it is that one's
  DVBarrack* getTarget() const;
};
