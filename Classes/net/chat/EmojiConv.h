// Turns the emoji of a text into the private codes that older phones of one Japanese carrier know, or into a
// short text where it has none.
#pragma once

#include <map>
#include <string>

class EmojiConv {
 public:
  static void emojiToSoftbank(std::string& text);
  // `from` must not be empty, nor occur in `to`.
  static std::string& ReplaceAll(std::string& text, const std::string& from, const std::string& to);

  static const std::map<std::string, std::string>& table();  // emoji to replacement
};
