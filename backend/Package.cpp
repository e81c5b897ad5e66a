/*
 * Makes the update package in memory and signs it. standardPackage() puts the settings of each
 * page in front of a shared Lua script and scrambles the result, zipped() packs such files into
 * the bytes of an archive, and Signer signs bytes with a key made when it is constructed. A
 * signature can be checked only with the public key of the same Signer.
 */
#include "backend/Package.h"

#include <openssl/ec.h>
#include <openssl/evp.h>
#include <openssl/pem.h>
#include <zip.h>

#include "backend/Codec.h"
#include "backend/Json.h"

namespace backend {

namespace {

// Runs whenever the message centre has opened during an event: adds a tab with a picture of gold and a text.
constexpr char kPage[] = R"lua(
local CENTRE = 129
local hud, texts = MainUICtrl:shareMainUICtrl(), I18N:getInstance()
local centre = hud:child(CENTRE)

local page = Node:create()
page:setVisible(false)
local gold = getSpriteFromKey("user.gold")
gold:setPosition(480, 400)
gold:setScale(2)
page:add(gold)
local text = Label:create(texts:localForKey(TEXT), 26)
text:setBox(760, 0)
text:setPosition(480, 250)
page:add(text)
centre:addChild(page, 1, TAB + 100)

local tab = DVAttentionMenuItem:createWithTitle(texts:localForKey(TITLE))
tab:setTag(TAB)
tab:setAction(function(sender) centre:doButtonAction(sender) end)
centre:addTab(tab)
)lua";

// The HUD's button for the first purchase opens the tab 201.
constexpr struct {
  // The event names the script's file. The tab is pasted in as a Lua number and the other two
  // between single quotes, so they must not contain one.
  const char *event, *tab, *title, *text;
} kPages[] = {{.event = "a5", .tab = "201", .title = "first_pay", .text = "buyMoreGoldTip"},
              {.event = "a7", .tab = "7007", .title = "harbourTips", .text = "harbourTips_text"}};

}  // namespace

PackageFiles standardPackage(const Tables& tables) {
  PackageFiles files;
  for (const auto& [event, tab, title, text] : kPages) {
    // The first script starts with local TAB, TITLE, TEXT = 201, 'first_pay', 'buyMoreGoldTip'.
    // The line break at the start of kPage ends that statement.
    const std::string script =
        std::string("local TAB, TITLE, TEXT = ") + tab + ", '" + title + "', '" + text + "'" + kPage;
    files[std::string("luaScript/") + event + ".aul"] = scramble(script, tables.settings, Scramble::Apply);
  }
  return files;
}

std::string zipped(const PackageFiles& files) {
  zip_source_t* target = zip_source_buffer_create(nullptr, 0, 0, nullptr);
  // The archive takes over one reference and gives it up on closing; this second one keeps the
  // written bytes readable afterwards.
  zip_source_keep(target);
  zip_t* archive = zip_open_from_source(target, ZIP_TRUNCATE, nullptr);
  for (const auto& [name, content] : files) {
    // The content is not copied and is read only by zip_close(), so files must stay unchanged
    // until then. The archive owns the source once it is added; after a failure it is still ours
    // to free.
    zip_source_t* source = zip_source_buffer(archive, content.data(), content.size(), 0);
    if (zip_file_add(archive, name.c_str(), source, ZIP_FL_ENC_UTF_8) < 0) zip_source_free(source);
  }
  std::string bytes;
  // The archive is written on closing, so the bytes can be fetched only now. If that fails, the
  // result is empty.
  if (zip_close(archive) == 0 && zip_source_open(target) == 0) {
    zip_stat_t stat;
    zip_source_stat(target, &stat);
    bytes.resize(stat.size);
    zip_source_read(target, bytes.data(), bytes.size());
    zip_source_close(target);
  }
  zip_source_free(target);
  return bytes;
}

Signer::Signer() : key_(EVP_PKEY_Q_keygen(nullptr, nullptr, "EC", "P-256"), EVP_PKEY_free) {}

std::string Signer::publicKey() const {
  const std::unique_ptr<BIO, decltype(&BIO_free_all)> text(BIO_new(BIO_s_mem()), BIO_free_all);
  PEM_write_bio_PUBKEY(text.get(), key_.get());
  std::string pem(BIO_ctrl_pending(text.get()), '\0');
  BIO_read(text.get(), pem.data(), static_cast<int>(pem.size()));
  return pem;
}

std::string Signer::sign(const std::string& bytes) const {
  const std::unique_ptr<EVP_MD_CTX, decltype(&EVP_MD_CTX_free)> context(EVP_MD_CTX_new(), EVP_MD_CTX_free);
  // This is the largest size possible. An ECDSA signature varies in length, so the text is cut to
  // the real one below, or to nothing on failure.
  std::string signature(static_cast<size_t>(EVP_PKEY_get_size(key_.get())), '\0');
  size_t length = signature.size();
  const bool done = EVP_DigestSignInit(context.get(), nullptr, EVP_sha256(), nullptr, key_.get()) == 1 &&
                    EVP_DigestSign(context.get(), reinterpret_cast<unsigned char*>(signature.data()), &length,
                                   reinterpret_cast<const unsigned char*>(bytes.data()), bytes.size()) == 1;
  signature.resize(done ? length : 0);
  return signature;
}

}  // namespace backend
