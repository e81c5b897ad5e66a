/*
 * Replaces emoji in UTF-8 texts by looking them up in one table, built at its first use from two
 * word lists. The first list gives each symbol its code by position alone. The second pairs
 * further emoji with substitutes, whose own symbols are turned into codes while the table is
 * built. A text is then converted by one replacing pass for each entry.
 */
#include "Classes/net/chat/EmojiConv.h"

#include <iterator>
#include <sstream>

namespace {

// The carrier's symbols in the order of its codes: U+E001 and on, U+E101 and on, to U+E501; "-" is a gap.
constexpr const char* kPages[] = {
    "👦 👧 💋 👨 👩 👕 👟 📷 ☎ 📱 📠 💻 👊 👍 ☝ ✊ ✌ ✋ 🎿 ⛳ 🎾 ⚾ 🏄 ⚽ 🐟 🐴 🚗 ⛵ ✈ 🚃 🚅 ❓ "
    "❗ ❤ 💔 🕐 🕑 🕒 🕓 🕔 🕕 🕖 🕗 🕘 🕙 🕚 🕛 🌸 🔱 🌹 🎄 💍 💎 🏠 ⛪ 🏢 🚉 ⛽ 🗻 🎤 🎥 🎵 🔑 "
    "🎷 🎸 🎺 🍴 🍸 ☕ 🍰 🍺 ⛄ ☁ ☀ ☔ 🌙 🌄 👼 🐱 🐯 🐻 🐶 🐭 🐳 🐧 😊 😃 😞 😠 💩",
    "📫 📮 📩 📲 😜 😍 😱 😓 🐵 🐙 🐷 👽 🚀 👑 💡 🍀 💏 🎁 🔫 🔍 🏃 🔨 🎆 🍁 🍂 👿 👻 💀 🔥 💼 💺 "
    "🍔 ⛲ ⛺ ♨ 🎡 🎫 💿 📀 📻 📼 📺 👾 〽 🀄 🆚 💰 🎯 🏆 🏁 🎰 🐎 🚤 🚲 🚧 🚹 🚺 🚼 💉 💤 ⚡ 👠 "
    "🛀 🚽 🔊 📢 🎌 🔒 🔓 🌆 🍳 📖 💱 💹 📡 💪 🏦 🚥 🅿 🚏 🚻 👮 🏣 🏧 🏥 🏪 🏫 🏨 🚌 🚕",
    "🚶 🚢 🈁 💟 ✴ ✳ 🔞 🚭 🔰 ♿ 📶 ♥ ♦ ♠ ♣ #⃣ - 🆕 🆙 🆒 🈶 🈚 🈷 🈸 🔴 🔲 🔳 1⃣ 2⃣ 3⃣ 4⃣ 5⃣ 6⃣ "
    "7⃣ 8⃣ 9⃣ 0⃣ 🉐 🈹 🈂 🆔 🈵 🈳 🈯 🈺 👆 👇 👈 👉 ⬆ ⬇ ➡ ⬅ ↗ ↖ ↘ ↙ ▶ ◀ ⏩ ⏪ 🔯 ♈ ♉ ♊ ♋ ♌ "
    "♍ ♎ ♏ ♐ ♑ ♒ ♓ ⛎ 🔝 🆗 © ® 📳 📴 ⚠ 💁",
    "📝 👔 🌺 🌷 🌻 💐 🌴 🌵 🚾 🎧 🍶 🍻 ㊗ 🚬 💊 🎈 💣 🎉 ✂ 🎀 ㊙ 💽 📣 👒 👗 👡 👢 💄 💅 💆 💇 "
    "💈 👘 👙 👜 🎬 🔔 🎶 💓 💗 💘 💙 💚 💛 💜 ✨ ⭐ 💨 💦 ⭕ ❌ 💢 🌟 ❔ ❕ 🍵 🍞 🍦 🍟 🍡 🍘 🍚 "
    "🍝 🍜 🍛 🍙 🍢 🍣 🍎 🍊 🍓 🍉 🍅 🍆 🎂 🍱 🍲",
    "😥 😏 😔 😁 😉 😣 😖 😪 😝 😌 😨 😷 😳 😒 😰 😲 😭 😂 😢 ☺ 😄 😡 😚 😘 👀 👃 👂 👄 🙏 👋 👏 "
    "👌 👎 👐 🙅 🙆 💑 🙇 🙌 👫 👯 🏀 🏈 🎱 🏊 🚙 🚚 🚒 🚑 🚓 🎢 🚇 🚄 🎍 💝 🎎 🎓 🎒 🎏 🌂 💒 🌊 "
    "🍧 🎇 🐚 🎐 🌀 🌾 🎃 🎑 🍃 🎅 🌅 🌇 🌃 🌈",
    ("🏩 🎨 🎩 🏬 🏯 🏰 🎦 🏭 🗼 - 🇯🇵 🇺🇸 🇫🇷 🇩🇪 🇮🇹 🇬🇧 🇪🇸 🇷🇺 🇨🇳 🇰🇷 👱 👲 👳 👴 👵 👶 👷 👸 🗽 💂 💃 "
     "🐬 🐦 🐠 🐤 🐹 🐛 🐘 🐨 🐒 🐑 🐺 🐮 🐰 🐍 🐔 🐗 🐫 🐸 🅰 🅱 🆎 🅾 👣 ™")};

// What stands for an emoji that the carrier lacks: its closest symbols, or a short text.
constexpr char kClosest[] =
    "‼ ！！ ⁉ ！？ ℹ [i] ↔ ⇔ ↕ ↑↓ ↩ ⬅ ↪ ➡ ⌚ [腕時計] ⌛ [砂時計] ⏫ ▲ ⏬ ▼ ⏰ 🕒 ⏳ [砂時計] "
    "Ⓜ 🚇 ▪ 🔲 ▫ 🔳 ◻ 🔳 ◼ 🔲 ◽ 🔳 ◾ 🔲 ☑ [チェック] ♻ ↑↓ ⚓ [碇] ⚪ 🔴 ⚫ 🔴 ⛅ ☀☁ "
    "⛔ [進入禁止] ✅ [チェック] ✉ 📩 ✏ 📝 ✒ 📝 ✔ [チェック] ✖ ❌ ❄ ⛄ ❇ ✳ ❎ ❌ ➕ [＋] ➖ [－] "
    "➗ [÷] ➰ ～ ⤴ ↗ ⤵ ↘ ⬛ 🔲 ⬜ 🔳 〰 〓 🃏 [ジョーカー] 🆑 [CL] 🆓 [FREE] 🆖 [NG] 🆘 [SOS] "
    "🈲 [禁] 🈴 [合] 🉑 [可] 🌁 [霧] 🌉 🌃 🌋 [火山] 🌌 🌃 🌏 [地球] 🌑 ● 🌓 🌙 🌔 🌙 🌕 ○ 🌛 🌙 "
    "🌠 ☆彡 🌰 [栗] 🌱 🍀 🌼 🌻 🌽 [とうもろこし] 🌿 🍀 🍄 [きのこ] 🍇 [ブドウ] 🍈 [メロン] "
    "🍌 [バナナ] 🍍 [パイナップル] 🍏 🍎 🍑 [桃] 🍒 [さくらんぼ] 🍕 [ピザ] 🍖 [肉] 🍗 [チキン] "
    "🍠 [焼き芋] 🍤 [エビフライ] 🍥 [なると] 🍨 🍦 🍩 [ドーナツ] 🍪 [クッキー] 🍫 [チョコ] "
    "🍬 [アメ] 🍭 [キャンディ] 🍮 [プリン] 🍯 [ハチミツ] 🍷 🍸 🍹 🍸 🎊 🎉 🎋 [七夕] 🎠 〓 🎣 🐟 "
    "🎪 [サーカス] 🎭 [演劇] 🎮 [ゲーム] 🎲 [サイコロ] 🎳 [ボーリング] 🎴 [花札] 🎹 [ピアノ] "
    "🎻 [バイオリン] 🎼 🎵 🎽 〓 🏂 🎿 🏡 🏠 🏮 [居酒屋] 🐌 [カタツムリ] 🐜 [アリ] 🐝 [ハチ] "
    "🐞 [てんとう虫] 🐡 🐟 🐢 [カメ] 🐣 🐤 🐥 🐤 🐩 🐶 🐲 [辰] 🐼 🐻 🐽 🐷 🐾 👣 👅 😝 "
    "👓 [メガネ] 👖 [ジーンズ] 👚 👕 👛 👜 👝 👜 👞 👟 👤 〓 👪 [家族] 👰 [花嫁] 👹 [鬼] "
    "👺 [天狗] 💌 📩💗 💕 💓 💖 💓 💞 💓 💠 〓 💥 [ドンッ] 💧 💦 💫 🌟 💬 [フキダシ] 💮 🌸 "
    "💯 [100点] 💲 💰 💳 [カード] 💴 ￥ 💵 💰 💸 💰 💾 [フロッピー] 📁 [フォルダ] 📂 [フォルダ] "
    "📃 [ページ] 📄 [ページ] 📅 [カレンダー] 📆 [カレンダー] 📇 📖 📈 💹 📉 [グラフ] 📊 📶 "
    "📋 [クリップボード] 📌 [画びょう] 📍 [画びょう] 📎 [クリップ] 📏 [定規] 📐 [三角定規] "
    "📑 [付箋] 📒 📖 📓 📖 📔 📖 📕 📖 📗 📖 📘 📖 📙 📖 📚 📖 📛 [名札] 📜 [巻物] 📞 ☎ "
    "📟 [ポケベル] 📤 [送信BOX] 📥 [受信BOX] 📦 🎁 📧 📩 📨 📩 📪 📫 📰 [新聞] 📹 🎥 🔃 ↑↓ "
    "🔋 [電池] 🔌 [コンセント] 🔎 🔍 🔏 🔒 🔐 🔒 🔖 [しおり] 🔗 [リンク] 🔘 🔴 🔙 [BACK] 🔚 [END] "
    "🔛 [ON] 🔜 [SOON] 🔟 [10] 🔠 [ABCD] 🔡 [abcd] 🔢 [1234] 🔣 [記号] 🔤 [ABC] 🔦 [懐中電灯] "
    "🔧 🔨 🔩 [ネジ] 🔪 [包丁] 🔮 🔯 🔵 🔴 🔶 🔳 🔷 🔳 🔸 🔳 🔹 🔳 🔺 ▲ 🔻 ▼ 🔼 ▲ 🔽 ▼ "
    "🗾 [日本地図] 🗿 [モアイ] 😅 😄💦 😆 😃 😋 😊 😤 😠 😩 😣 😫 😣 😵 😲 😸 😁 😹 😂 😺 😃 "
    "😻 😍 😼 😏 😽 😘 😾 😡 😿 😢 🙀 😱 🙈 (/_＼) 🙉 [聞かざる] 🙊 [言わざる] 🙋 [挙手] "
    "🙍 [しょんぼり] 🙎 [ぷんぷん] 🚨 [パトランプ] 🚩 [旗] 🚪 [ドア] 🚫 [禁止]";

// Fits codes from U+0800 to U+FFFF. U+E001 gives the bytes EE 80 81: the top four bits, the middle
// six and the low six.
std::string utf8(int code) {  // of three bytes
  return {static_cast<char>(0xE0 | code >> 12), static_cast<char>(0x80 | (code >> 6 & 63)),
          static_cast<char>(0x80 | (code & 63))};
}

std::map<std::string, std::string> makeTable() {
  std::map<std::string, std::string> symbols;
  std::string emoji, text;
  for (int page = 0; page < static_cast<int>(std::size(kPages)); ++page) {
    std::istringstream words(kPages[page]);
    // The code advances for a gap too, so a symbol added or removed inside a page would shift all
    // that follow it. On the first page 👦 gets U+E001 and 👧 U+E002.
    for (int code = 0xE001 + page * 0x100; words >> emoji; ++code)
      if (emoji != "-") symbols[emoji] = utf8(code);
  }
  std::map<std::string, std::string> table = symbols;
  // Words are read in pairs split at white space, so a substitute cannot contain a space, and one
  // missing word would shift the pairs behind it.
  for (std::istringstream words(kClosest); words >> emoji >> text;) {
    // Substitutes may be built from the carrier's symbols: the ☀☁ given for ⛅ becomes U+E04A
    // U+E049. Only `symbols` is searched here, as `table` is still growing.
    for (const auto& [symbol, code] : symbols) EmojiConv::ReplaceAll(text, symbol, code);
    table[emoji] = text;
  }
  return table;
}

}  // namespace

const std::map<std::string, std::string>& EmojiConv::table() {
  // Built once, even when several threads come first together. makeTable runs inside this
  // initialisation, so it must not call table() itself.
  static const std::map<std::string, std::string> all = makeTable();
  return all;
}

// Works in place and goes through the whole table for each text, in the byte order of the emoji.
void EmojiConv::emojiToSoftbank(std::string& text) {
  for (const auto& [emoji, replacement] : table()) ReplaceAll(text, emoji, replacement);
}

std::string& EmojiConv::ReplaceAll(std::string& text, const std::string& from, const std::string& to) {
  // Each search starts again at the front, so a match formed by an earlier replacement is found as
  // well: with "ab" replaced by nothing, "aabb" becomes "ab" and then empty. This is also why a
  // `to` that contains `from` would never let the loop end.
  for (size_t at; (at = text.find(from)) != std::string::npos;) text.replace(at, from.size(), to);
  return text;
}
