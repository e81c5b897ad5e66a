// Leads the game to its servers.
#pragma once

#include <limits>
#include <string>

namespace backend {
class Backend;
}

namespace host {

void useServers(const std::string& address);  // "HOST:PORT"
void useServers(const backend::Backend& servers);

// Until all that was asked of them has been answered; the answers wait for a frame.
void waitForServers(double mostSeconds = std::numeric_limits<double>::infinity());

}  // namespace host
