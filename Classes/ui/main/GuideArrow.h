// The arrow over a building that the player shall look at. MainUICtrl::pointAt puts it there.
#pragma once

class DVBuilding;

void stopPointingAt(DVBuilding* building);
