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

// Waits until the servers have answered all that was asked; the game hears the answers in its next frames.
void waitForServers(double mostSeconds = std::numeric_limits<double>::infinity());

}  // namespace host
