// Leads the game to its servers.
#pragma once

#include <string>

namespace backend {
class Backend;
}

namespace host {

void useServers(std::string address);  // "http://HOST:PORT" or "HOST:PORT"
void useServers(const backend::Backend& servers);

// Until all that was asked of them has been answered, however long it takes; the answers wait for a frame.
void waitForServers();

}  // namespace host
