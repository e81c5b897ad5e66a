// The chat's frames and the byte strings, sockets and memory below them.
#include <gtest/gtest.h>
#include <unistd.h>

#include <climits>
#include <vector>

#include "Classes/net/chat/ChatProtocol.h"
#include "Classes/net/chat/CountedMemory.h"
#include "Classes/net/chat/Sockets.h"
#include "backend/Chat.h"

namespace {

// Tests the chat's framing and the layers below it: sds byte strings, counted memory and blocking
// sockets. Frames are encoded with one shared key, compared with those of the test backend, and
// fed back in pieces of various sizes to takeFrame, which takes finished texts out of an sds
// buffer. The string tests pass their results through take(), which copies and frees them.
const std::string kKey = "secret";

std::string take(sds s) {
  // Copies by the stored length, so zero bytes inside survive. The sds is freed here and must not
  // be used by the caller afterwards.
  std::string text(s, sdslen(s));
  sdsfree(s);
  return text;
}

std::string frame(const std::string& text) { return take(encodeFrame(sdsempty(), text, kKey)); }

// Feeds the bytes in pieces and returns the texts taken.
std::vector<std::string> takeAll(const std::string& bytes, size_t piece, std::string* rest = nullptr) {
  std::vector<std::string> texts;
  sds buffer = sdsempty();
  for (size_t at = 0; at < bytes.size(); at += piece) {
    // Appending may move the string, so the returned pointer has to replace the old one.
    buffer = sdscatlen(buffer, bytes.data() + at, std::min(piece, bytes.size() - at));
    // One piece can complete several frames, so they are taken until none is whole.
    for (std::string text; takeFrame(buffer, text, kKey);) texts.push_back(text);
  }
  if (rest) *rest = std::string(buffer, sdslen(buffer));
  sdsfree(buffer);
  return texts;
}

}  // namespace

TEST(ChatFrames, areWhatTheServerReads) {
  const std::string text = R"({"type":"chat","message":"Grüße 中文 🎉"})";
  EXPECT_EQ(frame(text), backend::encodeFrame(kKey, text));
  EXPECT_EQ(frame("").size(), 5u);
  const std::string largest = frame(std::string(kLargestChatText, 'x'));
  ASSERT_EQ(largest.size(), 8197u);
  // After the star comes the length of the whole frame, low byte first: 0x2005 is 8197, the five
  // header bytes and 8192 of text. The explicit 5 keeps the zero byte at the end.
  EXPECT_EQ(largest.substr(0, 5), std::string("*\x05\x20\x03\x00", 5));
}

TEST(ChatFrames, arriveWholeHoweverTheyAreCut) {
  // With its header the long text makes 65535 bytes, the most that the two length bytes can hold.
  const std::vector<std::string> texts = {"one", "", "two", std::string(65530, 'z'), "three"};
  std::string bytes;
  for (const std::string& text : texts) bytes += backend::encodeFrame(kKey, text);
  for (const size_t piece : {1, 2, 4, 5, 7, 512, 1 << 20}) EXPECT_EQ(takeAll(bytes, piece), texts) << piece;
}

TEST(ChatFrames, ofNonsenseHarmNothing) {
  std::string rest;
  // A frame that claims to be shorter than its header: all that is buffered is dropped, later frames are
  // read.
  EXPECT_EQ(takeAll(std::string("*\x04\0\x03\0", 5) + frame("lost"), 1 << 20, &rest).size(), 0u);
  EXPECT_EQ(rest, "");
  // Here the pieces are as long as the broken header, so it is alone in the buffer when it is
  // dropped and the next frame is not lost.
  EXPECT_EQ(takeAll(std::string("*\x00\0\x03\0", 5) + frame("next"), 5), std::vector<std::string>{"next"});
  // A text ends at its zero byte; an unfinished frame waits.
  EXPECT_EQ(takeAll(frame(std::string("ab\0cd", 5)) + "*\xff", 3, &rest), std::vector<std::string>{"ab"});
  EXPECT_EQ(rest, "*\xff");
}

TEST(ByteStrings, growAndAreCut) {
  sds s = sdsMakeRoomFor(sdsempty(), 512);
  EXPECT_EQ(sdslengths(s).len, 0);
  // Growing reserves twice what is needed, 1024 for 512. The allocation adds 8 bytes of header and
  // a closing zero.
  EXPECT_EQ(sdslengths(s).free, 1024);
  EXPECT_EQ(sdsAllocSize(s), 8u + 1024 + 1);
  sdsfree(s);
  // From 1 MiB on, growing adds 1 MiB instead of doubling. The first length reaches exactly that
  // size with the added byte, where both rules agree; the second lies just above it.
  for (const size_t length : {1048575, 1048576}) {
    s = sdscatlen(sdsnewlen(nullptr, length), "x", 1);
    EXPECT_EQ(sdslen(s) + sdslengths(s).free, length + 1 + 1048576);
    sdsfree(s);
  }

  const struct {
    int start, end;
    const char* kept;
  } ranges[] = {{3, -1, "def"}, {-2, -1, "ef"},    {6, -1, ""},    {4, 2, ""},
                {1, 1, "b"},    {0, 99, "abcdef"}, {-99, 1, "ab"}, {INT_MIN, INT_MAX, "abcdef"}};
  // Both ends are included, negative ones count from the end, and those outside are clamped: -2 to
  // -1 keeps "ef". The bytes cut off become free room.
  for (const auto& range : ranges) {
    s = sdsnew("abcdef");
    sdsrange(s, range.start, range.end);
    EXPECT_EQ(sdslengths(s).free, 6 - sdslengths(s).len);
    EXPECT_EQ(take(s), range.kept) << range.start << " " << range.end;
  }
}

TEST(ByteStrings, areFormedAndRead) {
  // The smallest number has no positive counterpart, so it cannot simply be negated and printed.
  EXPECT_EQ(take(sdsfromlonglong(LLONG_MIN)), "-9223372036854775808");
  EXPECT_EQ(take(sdscatprintf(sdsnew("a"), "%s-%d", std::string(100, 'b').c_str(), 7)),
            "a" + std::string(100, 'b') + "-7");
  EXPECT_EQ(take(sdscatrepr(sdsempty(), "a\n\x01", 3)), R"("a\n\x01")");
  EXPECT_EQ(take(sdscatrepr(sdsempty(), "\"\\\xff", 3)), R"("\"\\\xff")");
  EXPECT_EQ(take(sdstrim(sdsnew(" .a b. "), " .")), "a b");
  EXPECT_EQ(take(sdstrim(sdsnew("..."), ".")), "");
  EXPECT_EQ(take(sdsgrowzero(sdsnew("ab"), 4)), std::string("ab\0\0", 4));
  EXPECT_EQ(take(sdsmapchars(sdsnew("hello"), "ho", "01", 2)), "0ell1");
  sds a = sdsnew("ab"), b = sdsnew("abc");
  EXPECT_LT(sdscmp(a, b), 0);
  EXPECT_EQ(sdscmp(a, a), 0);
  sdsfree(a);
  sdsfree(b);
}

TEST(ByteStrings, areSplit) {
  // The count is taken by reference because the order in which arguments are evaluated is not
  // fixed; a copy could be made before the split has set it.
  const auto words = [](sds* array, const int& count) {  // the call before it sets the count
    std::vector<std::string> all(array, array + count);
    // Frees the array and its strings, so they have been copied before.
    sdsfreesplitres(array, count);
    return all;
  };
  using Words = std::vector<std::string>;
  int count = -1;
  // Empty pieces between and behind separators are kept, but an empty text yields no piece at all,
  // and an empty separator is an error.
  EXPECT_EQ(words(sdssplitlen("a--b----", 8, "--", 2, &count), count), (Words{"a", "b", "", ""}));
  EXPECT_EQ(words(sdssplitlen("", 0, ",", 1, &count), count), Words{});
  EXPECT_EQ(sdssplitlen("a", 1, "", 0, &count), nullptr);

  EXPECT_EQ(words(sdssplitargs(R"( set key "a b" )", &count), count), (Words{"set", "key", "a b"}));
  // Double quotes resolve escapes, and an unknown one such as \q gives the letter itself. In
  // single quotes only \' is resolved, so \n stays two characters.
  EXPECT_EQ(words(sdssplitargs(R"("\x41\n\q" 'it\'s \n' "")", &count), count),
            (Words{"A\nq", "it's \\n", ""}));
  EXPECT_EQ(words(sdssplitargs("  ", &count), count), Words{});
  // Text directly behind a closing quote and quotes that are never closed are errors: no array is
  // returned and the count is reset to zero.
  for (const char* wrong : {R"("abc"def)", R"(one "two)", "'", R"("\)"}) {
    EXPECT_EQ(sdssplitargs(wrong, &count), nullptr) << wrong;
    EXPECT_EQ(count, 0);
  }
}

TEST(CountedMemory, countsAndAligns) {
  const size_t before = zmalloc_used_memory();
  void* block = zmalloc(5);
  // The count is the size rounded up to a multiple of four plus four more: 5 makes 12, and 100
  // below makes 104.
  EXPECT_EQ(zmalloc_size(block), 12u);
  EXPECT_EQ(zmalloc_used_memory(), before + 12);
  EXPECT_EQ(reinterpret_cast<uintptr_t>(block) % alignof(std::max_align_t), 0u);
  block = zrealloc(block, 100);
  EXPECT_EQ(zmalloc_used_memory(), before + 104);
  zfree(block);
  EXPECT_EQ(zmalloc_used_memory(), before);
}

TEST(Sockets, talkAndTellWhatWentWrong) {
  char error[kSocketErrorSize] = "", address[kAddressSize];
  int port = 0, peerPort = 0;
  // Port 0 lets the system choose a free one, which anetSockName then tells.
  const int server = anetTcpServer(error, 0, "127.0.0.1");
  ASSERT_GE(server, 0) << error;
  ASSERT_EQ(anetSockName(server, address, &port), 0);
  // The system completes the connection for a listening socket before it is accepted, so one
  // thread can do both ends in turn.
  const int client = anetTcpConnect(error, "localhost", port);
  ASSERT_GE(client, 0) << error;
  const int peer = anetTcpAccept(error, server, address, &peerPort);
  EXPECT_STREQ(address, "127.0.0.1");
  EXPECT_EQ(anetKeepAlive(error, client, 2), 0);

  char bytes[8] = "";
  EXPECT_EQ(anetWrite(client, "hello", 5), 5);
  EXPECT_EQ(anetWrite(client, "", 0), 0);
  // Without this the read would go on waiting for the three bytes missing from its eight.
  close(client);
  EXPECT_EQ(anetRead(peer, bytes, 8), 5);  // until the stream ends
  // Writing to a closed stream fails as soon as the other end has refused a first byte, and raises no signal.
  while (anetWrite(peer, "x", 1) == 1) usleep(1000);
  close(peer);
  close(server);

  // The listener on this port has been closed, so the connection is refused at once.
  EXPECT_EQ(anetTcpConnect(error, "127.0.0.1", port), -1);
  EXPECT_STREQ(error, "connect: Connection refused");
  EXPECT_EQ(anetTcpConnect(error, "no such host", port), -1);
  EXPECT_STREQ(error, "can't resolve: no such host");
  EXPECT_EQ(anetTcpServer(error, 0, "here"), -1);
  EXPECT_STREQ(error, "invalid bind address");
}
