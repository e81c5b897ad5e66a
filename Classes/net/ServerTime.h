// The server's clock, in seconds, for those who need nothing else of the link.
#pragma once

int serverTime();
