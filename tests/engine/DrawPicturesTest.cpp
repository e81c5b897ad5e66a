/*
 * Pictures are made in memory, encoded as PNG, JPEG or the packed format, and read back, and most
 * are then drawn and judged by single pixels of the frame. The fixture's tests usually write files
 * into a folder, point the engine to it with `useFolder`, whose number is the pixels in a point,
 * and load an atlas before asking for its frames. The picture cache, the pack key and the log
 * watcher are shared between tests, so a watcher is taken away again and memory is measured as a
 * difference. A lost context is always followed by `start` before anything is drawn.
 */
#include <openssl/evp.h>
#include <openssl/hmac.h>
#include <zlib.h>

// clang-format off
#include <cstdio>
#include <jpeglib.h>
// clang-format on

#include "engine/base/Log.h"
#include "engine/draw/Pictures.h"
#include "tests/engine/DrawStage.h"

using namespace engine;

namespace {

// Colours are written as red, green, blue and alpha from the highest byte down, so `>> 24` gives
// the red part.
constexpr uint32_t kR = 0xFF0000FF, kG = 0x00FF00FF, kB = 0x0000FFFF, kW = 0xFFFFFFFF, kNone = 0;
// Each word holds four key bytes with the lowest first: 0x04030201 stands for the bytes 1, 2, 3,
// 4.
const std::array<uint32_t, 4> kKey{0x04030201, 0x08070605, 0x0C0B0A09, 0x100F0E0D};

// Lowest byte first on any machine: 1 becomes 01 00 00 00.
void appendWord(std::string& bytes, uint32_t value) {
  for (int i = 0; i < 4; ++i) bytes += static_cast<char>(value >> (8 * i));
}

// Packs a picture with kKey, whose 16 bytes are written out here.
std::string packed(const Image& image) {
  // The escapes are octal, so \10 is 8 and \20 is 16.
  const std::string key = "\1\2\3\4\5\6\7\10\11\12\13\14\15\16\17\20", counter = "0123456789abcdef";
  std::string stream(compressBound(image.rgba.size()), '\0');
  // `compress` replaces the worst-case size with the real one. The stream itself isn't shortened,
  // so the code below has to go by `size`.
  uLongf size = stream.size();
  compress(reinterpret_cast<Bytef*>(stream.data()), &size, image.rgba.data(), image.rgba.size());
  std::string bytes = "DVPK";
  appendWord(bytes, 1);
  appendWord(bytes, static_cast<uint32_t>(image.width));
  appendWord(bytes, static_cast<uint32_t>(image.height));
  bytes += counter;
  const auto raw = [](std::string& s) { return reinterpret_cast<unsigned char*>(s.data()); };
  std::string text = key, start = counter, hidden(size, '\0');
  int written = 0;
  EVP_CIPHER_CTX* cipher = EVP_CIPHER_CTX_new();
  // In counter mode the output is as long as the input, so one update writes everything and no
  // final block follows.
  EVP_EncryptInit_ex(cipher, EVP_aes_128_ctr(), nullptr, raw(text), raw(start));
  EVP_EncryptUpdate(cipher, raw(hidden), &written, raw(stream), static_cast<int>(size));
  EVP_CIPHER_CTX_free(cipher);
  bytes += hidden;
  std::string mac(32, '\0');
  unsigned macSize = 0;
  // The code covers header, counter and hidden bytes, so it can be computed only when these are
  // complete. Its 32 bytes close the file.
  HMAC(EVP_sha256(), key.data(), 16, raw(bytes), bytes.size(), raw(mac), &macSize);
  return bytes + mac;
}

// The image is taken by value because the library wants rows it could write to. JPEG stores no
// transparency, so alpha is lost here.
std::string jpeg(Image image, bool inPasses = false) {
  jpeg_compress_struct info{};
  jpeg_error_mgr errors;
  info.err = jpeg_std_error(&errors);
  jpeg_create_compress(&info);
  unsigned char* data = nullptr;
  unsigned long size = 0;
  jpeg_mem_dest(&info, &data, &size);
  info.image_width = static_cast<JDIMENSION>(image.width);
  info.image_height = static_cast<JDIMENSION>(image.height);
  info.input_components = 4;
  info.in_color_space = JCS_EXT_RGBA;
  jpeg_set_defaults(&info);
  // Must follow `jpeg_set_defaults`, which would undo the choice of several passes.
  if (inPasses) jpeg_simple_progression(&info);
  jpeg_start_compress(&info, TRUE);
  while (info.next_scanline < info.image_height) {
    JSAMPROW row = &image.rgba[size_t{info.next_scanline} * info.image_width * 4];
    jpeg_write_scanlines(&info, &row, 1);
  }
  jpeg_finish_compress(&info);
  jpeg_destroy_compress(&info);
  std::string bytes(reinterpret_cast<char*>(data), size);
  // The library allocated this buffer with malloc; it is freed after its bytes have been copied.
  std::free(data);
  return bytes;
}

}  // namespace

TEST(DrawImage, ReadsEveryKindByItsContentAndRefusesDamage) {
  const Image image = fields(2, 8, {kR, 0x00FF0080, kB, kW});
  // This has to stay ahead of `setPackKey`: the key is shared and remains set afterwards.
  EXPECT_FALSE(Image::decode(packed(image)));  // no key yet
  Image::setPackKey(kKey);
  const std::string png = image.encodePng(), pack = packed(image), photo = jpeg(image);
  // Both formats are lossless and must return the same bytes, the half transparent field included.
  // The JPEG below is only compared roughly.
  for (const std::string& bytes : {png, pack}) {
    const auto back = Image::decode(bytes);
    ASSERT_TRUE(back);
    EXPECT_EQ(back->width, 16);
    EXPECT_EQ(back->rgba, image.rgba);
  }
  const auto read = Image::decode(photo);
  ASSERT_TRUE(read);
  EXPECT_GT(read->rgba[0], 240);
  EXPECT_EQ(read->rgba[3], 255);

  // One column more than 4096 x 4096. Being all zero it makes a small file, yet it would unpack to
  // about 67 MB, so the file's size can't be what decides.
  EXPECT_FALSE(Image::decode(Image{4097, 4096, std::vector<uint8_t>(4097 * 4096 * 4)}.encodePng()));

  // Passes over the picture take time, but hardly any bytes.
  std::string passes = jpeg(image, true);
  EXPECT_TRUE(Image::decode(passes));
  // Finds the start of the last pass; the two bytes left out at the end are the mark that closes
  // the file. Copies are put in before that mark, so the file keeps its proper form and is refused
  // for its thousand passes.
  const size_t last = passes.rfind("\xFF\xDA"), end = passes.size() - 2;
  const std::string pass = passes.substr(last, end - last);
  for (int i = 0; i < 1000; ++i) passes.insert(end, pass);
  EXPECT_FALSE(Image::decode(passes));

  // Cut before the last pixels (a PNG may lack its end mark alone).
  for (const std::string& bytes : {png, pack, photo}) {
    // Tries about 40 lengths. A PNG's end mark takes 12 bytes, so stopping at least 20 short
    // always cuts into something before it.
    for (size_t length = 0; length + 20 < bytes.size(); length += 1 + bytes.size() / 40)
      EXPECT_FALSE(Image::decode(std::string_view(bytes).substr(0, length))) << bytes.substr(0, 4) << length;
    // Formats without a checksum may take a damaged byte for a pixel, but the decoder never crashes.
    for (size_t at = 0; at < bytes.size(); ++at) {
      std::string damaged = bytes;
      // Flips four bits, so the byte is sure to change.
      damaged[at] = static_cast<char>(damaged[at] ^ 0x55);
      const auto result = Image::decode(damaged);
      // A packed file must be refused whichever byte is damaged, as its code covers them all. For
      // the others it is enough that `decode` returns.
      EXPECT_FALSE(result && bytes.starts_with("DVPK")) << at;
    }
  }
}

class DrawPictures : public DrawStage {
 protected:
  // A sheet at two pixels a point: "upright" is 4 x 2 points of red and green side by side, trimmed out of
  // 8 x 6; "turned" is the same picture lying clockwise.
  void writeAtlas() const {
    // Fields of 4 pixels make a sheet of 32 x 8. Red and green lie side by side at its left; in
    // the fourth column red stands above green, which is the same picture after a quarter turn.
    Image sheet = fields(8, 4,
                         {kR, kG, kNone, kR, kNone, kNone, kNone, kNone,  //
                          kNone, kNone, kNone, kG, kNone, kNone, kNone, kNone});
    folder_.put("pvr/ui.png", sheet.encodePng());
    // In pixels: 4 are cut at the left and 2 at the top of a full 16 x 12, which is 2 and 1 of 8 x
    // 6 points.
    const std::string trim =
        "<key>left</key><integer>4</integer><key>top</key><integer>2</integer>"
        "<key>fullW</key><integer>16</integer><key>fullH</key><integer>12</integer>";
    // Width and height are those of the upright picture even for the turned entry, which takes 4 x
    // 8 pixels of the sheet.
    const auto place = [](int x, int y) {
      return "<key>x</key><integer>" + std::to_string(x) + "</integer><key>y</key><integer>" +
             std::to_string(y) + "</integer><key>w</key><integer>8</integer><key>h</key><integer>4</integer>";
    };
    // "outside" starts at 30 and is 8 wide, so it runs past the sheet's 32 pixels.
    folder_.put("pvr/ui.plist",
                "<?xml version=\"1.0\"?><plist version=\"1.0\"><dict><key>picture</key>"
                "<string>ui.png</string><key>frames</key><dict>"
                "<key>upright</key><dict>" +
                    place(0, 0) + trim +
                    "</dict>"
                    "<key>turned</key><dict>" +
                    place(12, 0) + trim +
                    "<key>turned</key><true/></dict>"
                    "<key>outside</key><dict>" +
                    place(30, 0) + trim + "</dict></dict></dict></plist>");
    // Two pixels a point, to match the sheet.
    useFolder(2);
  }
};

TEST_F(DrawPictures, TrimmedAndTurnedFramesLookAlike) {
  writeAtlas();
  Pictures::shared().loadAtlas("pvr/ui.plist");
  for (const char* name : {"upright", "turned"}) {
    SCOPED_TRACE(name);
    Frame* shown = Pictures::shared().frame(name);
    ASSERT_TRUE(shown);
    EXPECT_EQ(shown->size, (Size{8, 6}));
    // Ten times as large, so that the kept part covers 20..60 x 30..50.
    const Transform large{10, 0, 0, 10, 0, 0};
    const Image plain = frame([&] { renderer().drawFrame(*shown, large, {}); });
    EXPECT_EQ(pixel(plain, 26, 40), kR);
    EXPECT_EQ(pixel(plain, 54, 40), kG);
    // This and the next two points lie left of, below and above the kept part, where the trimmed
    // margin must stay empty.
    EXPECT_EQ(pixel(plain, 10, 40), 0x000000FFu);
    EXPECT_EQ(pixel(plain, 26, 20), 0x000000FFu);
    EXPECT_EQ(pixel(plain, 26, 52), 0x000000FFu);
    const Image flipped =
        frame([&] { renderer().drawFrame(*shown, large, {}, Blend::Normal, Shader::Plain, true, true); });
    // Flipping mirrors the full 80 x 60, not just the kept part: 30 to 50 becomes 10 to 30 in
    // height, and red and green change sides.
    EXPECT_EQ(pixel(flipped, 26, 20), kG);
    EXPECT_EQ(pixel(flipped, 54, 20), kR);
    EXPECT_EQ(pixel(flipped, 54, 40), 0x000000FFu);
    // The right half of the full size, stretched over the whole surface: green in its left half, below the
    // top.
    const Image part = frame([&] { renderer().drawPart(*shown, {4, 0, 4, 6}, {0, 0, 200, 100}, {}, {}); });
    // The part is 4 points wide and drawn 200 wide, so its 2 points of green cover 0 to 100. The
    // kept rows, 3 to 5 of 6, lie between 50 and 83.
    EXPECT_EQ(pixel(part, 40, 70), kG);
    EXPECT_EQ(pixel(part, 140, 70), 0x000000FFu);
    EXPECT_EQ(pixel(part, 40, 40), 0x000000FFu);
  }
}

TEST_F(DrawPictures, MissingAndDamagedOnesAreNullLoggedOnceAndRemembered) {
  writeAtlas();
  folder_.put("damaged.png", fields(1, 8, {kR}).encodePng().substr(0, 40));
  // Wrong twice over: the file breaks off, and its picture path leads out of the folder.
  folder_.put("broken.plist", "<plist><dict><key>picture</key><string>../../etc/x.png</string>");
  // This list is well formed but its sheet doesn't exist, so the sheet's name is what gets
  // reported.
  folder_.put("lost.plist", "<plist><dict><key>picture</key><string>nowhere.png</string></dict></plist>");
  int lines = 0;
  watchLog([&](const std::string&) { ++lines; });
  Pictures& pictures = Pictures::shared();
  for (int twice = 0; twice < 2; ++twice) {
    EXPECT_EQ(pictures.texture("nothing.png"), nullptr);
    EXPECT_EQ(pictures.picture("damaged.png"), nullptr);
    EXPECT_EQ(pictures.frame("upright"), nullptr);  // its atlas is not loaded
    pictures.loadAtlas("broken.plist");
    pictures.loadAtlas("lost.plist");
  }
  // Five different names fail twice each, and each is logged the first time only.
  EXPECT_EQ(lines, 5);
  EXPECT_EQ(pictures.missing(),
            (std::set<std::string>{"broken.plist", "damaged.png", "nothing.png", "nowhere.png", "upright"}));
  pictures.loadAtlas("pvr/ui.plist");
  // The atlas itself loads; just the frame that reaches beyond the sheet is left out.
  EXPECT_EQ(pictures.frame("outside"), nullptr);
  watchLog(nullptr);

  // The name failed before, but the file is found as soon as it is there.
  folder_.put("nothing.png", fields(1, 8, {kR}).encodePng());  // an update brought it
  EXPECT_TRUE(pictures.texture("nothing.png"));
}

TEST_F(DrawPictures, ClearMarginsTakeNoMemoryAndMoveNothing) {
  // The picture is 80 x 60 pixels, but only 20 x 40 are coloured, and these touch the lower edge.
  const Image image =
      fields(4, 20, {kNone, kNone, kNone, kNone, kNone, kNone, kR, kNone, kNone, kNone, kG, kNone});
  folder_.put("tower.png", image.encodePng());
  useFolder(2);
  const size_t before = Texture::totalBytes();
  const RefPtr<Frame> trimmed = Pictures::shared().picture("tower.png");
  // One clear pixel stays around the coloured part where there was a margin: 20 + 2 across, but 40
  // + 1 in height. Four bytes a pixel and a third more for the copies give 4810.
  EXPECT_EQ(Texture::totalBytes() - before, 22u * 41 * 4 * 4 / 3) << "with its smaller copies";
  EXPECT_EQ(trimmed->size, (Size{40, 30}));
  const auto drawn = [](const Frame& picture) {
    return frame([&] {
             // Drawn plain, flipped both ways and as a cut-out given in points of the full
             // picture; all three must come out as if nothing had been trimmed.
             renderer().drawFrame(picture, {2, 0, 0, 2, 0, 0}, {});
             renderer().drawFrame(picture, {2, 0, 0, 2, 60, 0}, {}, Blend::Normal, Shader::Plain, true, true);
             renderer().drawFrame(*Frame::create(picture.texture, {10, 5, 15, 20}), {2, 0, 0, 2, 150, 0}, {});
           })
        .rgba;
  };
  const auto whole = drawn(*Frame::whole(Texture::create(image, 2)));
  // A plain comparison under EXPECT_TRUE keeps a failure from printing every pixel.
  EXPECT_TRUE(drawn(*trimmed) == whole);
  loseContext();
  renderer().start(kWidth, kHeight);
  // The texture has to be filled again after the loss, with the same trimming as before.
  EXPECT_TRUE(drawn(*trimmed) == whole);
}

TEST_F(DrawPictures, ThinLinesAreStillSeenWhenALargePictureIsShrunk) {
  constexpr int kSide = 256;
  std::vector<uint32_t> columns;
  for (int i = 0; i < kSide * kSide; ++i) columns.push_back(i % 4 == 0 ? kW : 0x000000FF);
  folder_.put("fence.png", fields(kSide, 1, columns).encodePng());
  useFolder(1);
  const RefPtr<Frame> fence = Pictures::shared().picture("fence.png");
  const auto brightness = [&] {
    const Image shown = frame([&] { renderer().drawFrame(*fence, {0.25f, 0, 0, 0.25f, 0, 0}, {}); });
    return static_cast<int>(pixel(shown, 30, 30) >> 24);
  };
  const size_t before = Texture::totalBytes();
  // At a quarter of the size each pixel looks at the border between the second and third of four
  // columns, and both are black.
  EXPECT_EQ(brightness(), 0) << "the lines fall between the pixels";
  fence->texture->keepSmallerCopies();
  // One white column in four averages to 255 / 4, about 64.
  EXPECT_NEAR(brightness(), 64, 4);
  // Each copy has a quarter of the pixels of the one before it, and 1/4 + 1/16 + ... comes to a
  // third.
  EXPECT_EQ(Texture::totalBytes() - before, kSide * kSide * 4u / 3);
  loseContext();
  renderer().start(kWidth, kHeight);
  EXPECT_NEAR(brightness(), 64, 4);
}

TEST_F(DrawPictures, CacheKeepsWhatIsUsed) {
  writeAtlas();
  Pictures& pictures = Pictures::shared();
  Texture* sheet = nullptr;
  RefPtr<Frame> kept;
  pictures.loadAtlas("pvr/ui.plist");
  kept = pictures.frame("upright");
  sheet = kept->texture;
  pictures.loadAtlas("pvr/ui.plist");
  // Loading an atlas again keeps its existing frames, so pointers to them stay valid.
  EXPECT_EQ(pictures.frame("upright"), kept.get());
  // The pool's references would count as use, so they go before the purge.
  ReleasePool::drain();
  pictures.purgeUnused();
  // A frame held outside keeps its whole sheet in the cache.
  EXPECT_EQ(pictures.texture("pvr/ui.png"), sheet);
  EXPECT_EQ(pictures.frame("upright"), kept.get());

  WeakPtr<Texture> watched = sheet;
  kept = nullptr;
  pictures.purgeUnused();
  EXPECT_FALSE(watched);
  // The frames went with their sheet, so the atlas has to be loaded anew before they can be asked
  // for.
  EXPECT_EQ(pictures.frame("upright"), nullptr);
  pictures.loadAtlas("pvr/ui.plist");
  EXPECT_TRUE(pictures.frame("turned"));

  Texture* old = pictures.texture("pvr/ui.png");
  // Takes the texture out of the cache even though it may be in use; the next request loads a new
  // object.
  pictures.removeTexture("pvr/ui.png");
  EXPECT_NE(pictures.texture("pvr/ui.png"), old);
  pictures.dropAtlas("pvr/ui.plist");
  EXPECT_EQ(pictures.frame("turned"), nullptr);
}

TEST_F(DrawPictures, FormatsKeepColoursAndTransparency) {
  // Half transparent grey over white: premultiplied, so no dark or bright seam.
  const Image image = fields(2, 8, {kR, 0x80808080});
  for (const auto& [format, tolerance] : {std::pair{PixelFormat::Rgba8888, 1}, {PixelFormat::Rgba4444, 18}}) {
    // Textures take the format that is in force when they are created.
    const PixelFormatScope scope(format);
    Frame* whole = Frame::whole(Texture::create(image, 1));
    const Image shown = frame([&] {
      renderer().drawRect({0, 0, 200, 100}, {}, {});
      renderer().drawFrame(*whole, {10, 0, 0, 10, 0, 0}, {});
    });
    EXPECT_EQ(pixel(shown, 20, 40), kR);
    // Half of grey 0x80 over half of white is about 64 + 127 = 191, or 0xBF. With 4 bits a channel
    // the levels lie 17 apart, hence the wider tolerance.
    EXPECT_NEAR(static_cast<int>(pixel(shown, 140, 40) >> 24), 0xBF, tolerance);
  }
  // The scopes in the loop have put the earlier format back.
  EXPECT_EQ(pixelFormat(), PixelFormat::Rgba8888);
  const PixelFormatScope scope(PixelFormat::Rgb565);
  Frame* opaque = Frame::whole(Texture::create(fields(1, 8, {kG}), 1));
  EXPECT_EQ(pixel(frame([&] { renderer().drawFrame(*opaque, {10, 0, 0, 10, 0, 0}, {}); }), 40, 40), kG);
}

TEST_F(DrawPictures, TooLargeOnesAreScaledDownAndKeepTheirSizeInPoints) {
  std::vector<uint32_t> colors(2000, kR);
  std::fill(colors.begin() + 1000, colors.end(), kG);
  Texture* texture = Texture::create(fields(2000, 10, colors), 2);
  // 20000 x 10 pixels at two a point. The texture holds fewer pixels, but its size in points must
  // not show that.
  EXPECT_EQ(texture->size(), (Size{10000, 5}));
  EXPECT_LE(texture->pixelWidth(), 16384);
  const Image shown = frame([&] {
    renderer().drawFrame(*Frame::whole(texture), {0.02f, 0, 0, 20, 0, 0}, {});
  });
  // Scaled by 0.02, the 10000 points fill 200 across and the colours meet at 100; the samples lie
  // close on either side.
  EXPECT_EQ(pixel(shown, 90, 50), kR);
  EXPECT_EQ(pixel(shown, 110, 50), kG);
}

TEST_F(DrawPictures, FineLinesBlendInsteadOfBreakingWhenSmall) {
  // Every fourth column is white: at a quarter of its size one that is left out would leave nothing.
  std::vector<uint32_t> stripes;
  for (int i = 0; i < 200 * 100; ++i) stripes.push_back(i % 4 == 0 ? kW : 0x000000FF);
  const Frame* whole = Frame::whole(Texture::create(fields(200, 1, stripes), 1));
  const Image shown = frame([&] { renderer().drawFrame(*whole, {0.25f, 0, 0, 0.25f, 0, 0}, {}); });
  // A quarter of white is 0x40. Both points lie inside the 50 x 25 that are covered.
  for (const int x : {20, 33}) EXPECT_NEAR(pixel(shown, x, 12) >> 24, 0x40, 2);
}

TEST_F(DrawPictures, ComeBackAfterALostContext) {
  writeAtlas();
  Pictures::shared().loadAtlas("pvr/ui.plist");
  RefPtr<Frame> shown = Pictures::shared().frame("upright");
  RefPtr<Texture> removed = Pictures::shared().texture("pvr/ui.png");  // still shown by somebody
  // The cache no longer knows this texture, so its return can't depend on being listed there.
  Pictures::shared().removeTexture("pvr/ui.png");
  const auto paint = [&] {
    renderer().drawRect({0, 0, 200, 10}, {}, {0, 0, 255, 255});
    renderer().drawFrame(*shown, {10, 0, 0, 10, 0, 0}, {});
  };
  const Image before = frame(paint);
  loseContext();
  renderer().start(kWidth, kHeight);
  // Comparing the whole frame covers the plain rectangle as well as the picture.
  EXPECT_EQ(frame(paint).rgba, before.rgba);
  // Shows that the first frame had the picture in it; two black frames would be equal too.
  EXPECT_EQ(pixel(before, 26, 40), kR);
}
