// The server's clock, in seconds, for those who need nothing else of the link.
#pragma once

int serverTime();
int secondsUntil(int time);  // below 0 once it has passed
