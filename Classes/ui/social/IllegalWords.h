// Checks what a player typed before it goes to a server. A check answers 1 when the text passes, and 0 after
// it has told the player why not:
//
//   if (!IllegalWords::checkWords(name)) return;
#pragma once

#include <string>

class IllegalWords {
 public:
  static std::string getShileldWord();  // the list, read anew each time: an update may have replaced it
  static int unicodeLengthOfString(const std::string& text);  // ASCII counts 1, three other bytes count 2
  static int hasIllegalWords(const std::string& text);        // without a word to the player

  static int checkWords(const std::string& text);             // a player's name
  static int checkWordsWithNoSpace(const std::string& text);  // a name of any length
  static int checkWordsWithAndSymbol(const std::string& text);
  static int checkWordsWithIllegalWorlds(const std::string& text);  // free text
};
