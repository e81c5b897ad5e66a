// The digest that signs requests: 32 lower-case hexadecimal characters.
#pragma once

#include <string>

std::string md5(const std::string& text);
