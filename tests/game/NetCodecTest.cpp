// Digest, cipher and Base64 against published values, and JSON in one line.
#include <gtest/gtest.h>

#include <cstring>

#include "Classes/core/Json.h"
#include "Classes/net/Md5.h"
#include "Classes/net/Rc4.h"
#include "Classes/net/ZBase64.h"

namespace {

// Encrypts in place and in two calls on one state. The second call must go on in the key stream
// where the first stopped, so the result may not depend on firstPart.
std::string rc4(const std::string& key, std::string text, size_t firstPart) {
  rc4_state state;
  rc4_init(&state, reinterpret_cast<const unsigned char*>(key.data()), static_cast<int>(key.size()));
  auto* bytes = reinterpret_cast<unsigned char*>(text.data());
  rc4_crypt(&state, bytes, bytes, static_cast<int>(firstPart));
  rc4_crypt(&state, bytes + firstPart, bytes + firstPart, static_cast<int>(text.size() - firstPart));
  return text;
}

std::string encoded(const std::string& text) {
  return ZBase64::Encode(text.data(), static_cast<int>(text.size()));
}

}  // namespace

TEST(NetCodec, Md5) {
  EXPECT_EQ(md5(""), "d41d8cd98f00b204e9800998ecf8427e");
  EXPECT_EQ(md5("abc"), "900150983cd24fb0d6963f7d28e17f72");
}

TEST(NetCodec, Rc4KeepsItsPlaceBetweenCalls) {
  // The length is given because these are raw bytes and not text.
  const std::string secret("\xBB\xF3\x16\xE8\xD9\x40\xAF\x0A\xD3", 9);
  // Parts 0 and 9 leave one of the two calls with nothing to do, which must not disturb the state.
  for (size_t part : {0u, 1u, 5u, 9u}) {
    EXPECT_EQ(rc4("Key", "Plaintext", part), secret);
    EXPECT_EQ(rc4("Key", secret, part), "Plaintext");
  }
  EXPECT_EQ(rc4("", rc4("", "text", 0), 0), "text") << "no key at all";
}

TEST(NetCodec, Base64InLines) {
  // 57 bytes make 76 characters, a full line, and the break follows even when no more text does.
  // 54 bytes make 72 and get none.
  const struct {
    std::string bytes, text;
  } cases[] = {
      {"", ""},
      {"M", "TQ=="},
      {"Ma", "TWE="},
      {"Man", "TWFu"},
      {std::string("\0\xFF\x10", 3), "AP8Q"},
      {std::string(57, 'x'), "eHh4" + encoded(std::string(54, 'x')) + "\r\n"},
  };
  for (const auto& c : cases) {
    EXPECT_EQ(encoded(c.bytes), c.text);
    int length = 0;
    // Decoding skips the line breaks. The length comes back separately, as the bytes may contain
    // zeros.
    EXPECT_EQ(ZBase64::Decode(c.text.data(), static_cast<int>(c.text.size()), length), c.bytes);
    EXPECT_EQ(length, static_cast<int>(c.bytes.size()));
  }
  const std::string longer = encoded(std::string(58, 'x'));
  // The 58th byte starts a second line: 76 characters, the break, and a padded group of four.
  EXPECT_EQ(longer.size(), 76u + 2 + 4);
  EXPECT_EQ(longer.substr(76), "\r\neA==");
}

// Under the address sanitizer: nothing is read behind the end.
TEST(NetCodec, DecodersStopWhereTheTextEnds) {
  // Without padding, three characters still hold two whole bytes and two hold one, but a single
  // one has only six bits and gives nothing. A = ends the text, and whatever follows it is
  // ignored.
  const struct {
    const char *text, *bytes;
  } cases[] = {{"TWFu", "Man"},   {"TWF", "Ma"},          {"TW", "M"}, {"T", ""}, {"", ""},
               {"TQ==TWFu", "M"}, {"TWFu=WFuTWFu", "Man"}};
  for (const auto& c : cases) {
    // A copy of exactly the text's length, without the closing zero of the literal, so that
    // reading one byte too far is noticed.
    const std::vector<unsigned char> exact(c.text, c.text + std::strlen(c.text));
    unsigned char out[16];
    EXPECT_EQ(base64_decode(exact.data(), static_cast<unsigned>(exact.size()), out),
              static_cast<int>(std::strlen(c.bytes)));
    // Comparing as C strings also requires the decoder to put a zero behind its output, which the
    // returned length does not count.
    EXPECT_STREQ(reinterpret_cast<const char*>(out), c.bytes);
  }
  unsigned char out[16];
  EXPECT_EQ(base64_encode(reinterpret_cast<const unsigned char*>("Man!"), 4, out), 8);
  EXPECT_STREQ(reinterpret_cast<const char*>(out), "TWFuIQ==");
}

TEST(NetCodec, JsonInOneLineIsReadAsItWas) {
  // The text comes back unchanged only because its keys are already in the sorted order in which
  // JsonCpp writes them. The long number is the largest unsigned 64-bit value and would lose
  // digits as a double.
  const std::string line =
      R"({"":{},"a\"b":[1,-2,0.5,1e+20,true,null,18446744073709551615],"list":[[],[[""]]],)"
      R"("é\\":"Башня\n\u0001/"})"
      "\n";
  bool ok = false;
  EXPECT_EQ(json::compact(json::parse(line, ok)), line);
  EXPECT_TRUE(ok);
  Json::Value gaps;
  // Setting index 2 of an empty value makes a list and fills the places before it with null.
  gaps[2] = 1;
  EXPECT_EQ(json::compact(gaps), "[null,null,1]\n");
}
