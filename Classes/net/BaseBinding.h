// A guest who joins a network takes his base with him: the log-in as the network's user names it. It is named
// by every log-in until one is answered, even if the app has been closed meanwhile.
#pragma once

#include <string>

int baseToBind(const std::string& user);  // its game id; 0 when none waits
void endBinding();
