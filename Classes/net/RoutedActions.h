// The actions whose replies have a handler: the rows of the table in NetAPI.cpp.
#pragma once

#include <string>
#include <vector>

std::vector<std::string> routedActions();
