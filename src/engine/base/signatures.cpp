#include "engine/base/signatures.h"
#include <openssl/evp.h>
#include <openssl/pem.h>
#include <openssl/rsa.h>

namespace {
constexpr int BITS = 3072;
using Bio = std::unique_ptr<BIO, int (*)(BIO*)>;
using Key = std::unique_ptr<EVP_PKEY, void (*)(EVP_PKEY*)>;
using Sum = std::unique_ptr<EVP_MD_CTX, void (*)(EVP_MD_CTX*)>;

const u_char* bytes(std::string_view text) { return reinterpret_cast<const u_char*>(text.data()); }
Bio reader(const std::string& text) { return {BIO_new_mem_buf(text.data(), int(text.size())), BIO_free}; }
std::string written(const Bio& bio) {
  char* data = nullptr;
  const long size = BIO_get_mem_data(bio.get(), &data);
  return {data, size_t(size)};
}
}  // namespace

std::optional<PublicKey> PublicKey::read(const std::string& text) {
  PublicKey p;
  if (EVP_PKEY* key = PEM_read_bio_PUBKEY(reader(text).get(), nullptr, nullptr, nullptr))
    p.key = std::shared_ptr<void>(key, [](void* k) { EVP_PKEY_free(static_cast<EVP_PKEY*>(k)); });
  if (!p.key || !EVP_PKEY_is_a(static_cast<EVP_PKEY*>(p.key.get()), "RSA")) return std::nullopt;
  return p;
}
bool PublicKey::verify(std::string_view message, std::string_view signature) const {
  const Sum sum(EVP_MD_CTX_new(), EVP_MD_CTX_free);
  return EVP_DigestVerifyInit(sum.get(), nullptr, EVP_sha256(), nullptr, static_cast<EVP_PKEY*>(key.get())) == 1 &&
         EVP_DigestVerify(sum.get(), bytes(signature), signature.size(), bytes(message), message.size()) == 1;
}

KeyPair make_keys() {
  const Key key(EVP_RSA_gen(BITS), EVP_PKEY_free);
  const Bio secret(BIO_new(BIO_s_mem()), BIO_free), open(BIO_new(BIO_s_mem()), BIO_free);
  PEM_write_bio_PrivateKey(secret.get(), key.get(), nullptr, nullptr, 0, nullptr, nullptr);
  PEM_write_bio_PUBKEY(open.get(), key.get());
  return {written(secret), written(open)};
}
std::string sign(const std::string& secret, std::string_view message) {
  const Key key(PEM_read_bio_PrivateKey(reader(secret).get(), nullptr, nullptr, nullptr), EVP_PKEY_free);
  const Sum sum(EVP_MD_CTX_new(), EVP_MD_CTX_free);
  size_t size = 0;
  if (!key || EVP_DigestSignInit(sum.get(), nullptr, EVP_sha256(), nullptr, key.get()) != 1 ||
      EVP_DigestSign(sum.get(), nullptr, &size, bytes(message), message.size()) != 1)
    return {};
  std::string signature(size, '\0');
  if (EVP_DigestSign(sum.get(), reinterpret_cast<u_char*>(signature.data()), &size, bytes(message), message.size()) != 1) return {};
  signature.resize(size);
  return signature;
}
