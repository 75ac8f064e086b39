#include "engine/base/crypto.h"
#include <openssl/crypto.h>
#include <openssl/evp.h>
#include <openssl/hmac.h>
#include <fstream>
#include <memory>
#include <stdexcept>
#include <vector>
#include "engine/base/text.h"

namespace {
class Sha256 {
 public:
  Sha256() : state(EVP_MD_CTX_new(), EVP_MD_CTX_free), kind(EVP_MD_fetch(nullptr, "SHA256", nullptr), EVP_MD_free) {}
  Sha256& add(std::string_view part) {
    if (!begun) check(EVP_DigestInit_ex2(state.get(), kind.get(), nullptr));
    begun = true;
    check(EVP_DigestUpdate(state.get(), part.data(), part.size()));
    return *this;
  }
  void end(char (&to)[32]) {
    add("");
    check(EVP_DigestFinal_ex(state.get(), reinterpret_cast<u8*>(to), nullptr));
    begun = false;
  }

 private:
  static void check(int good) { if (good != 1) throw std::runtime_error("SHA-256 is not to be had"); }
  std::unique_ptr<EVP_MD_CTX, void (*)(EVP_MD_CTX*)> state;
  std::unique_ptr<EVP_MD, void (*)(EVP_MD*)> kind;
  bool begun = false;
};
}  // namespace

std::string sha256(std::string_view data) {
  char out[32];
  Sha256().add(data).end(out);
  return {out, 32};
}
std::string sha256_of(const std::filesystem::path& file) {
  std::ifstream in(file, std::ios::binary);
  if (!in) return {};
  Sha256 sum;
  sum.add("");
  std::vector<char> part(1 << 20);
  while (in.read(part.data(), std::streamsize(part.size())), in.gcount()) sum.add({part.data(), size_t(in.gcount())});
  if (in.bad()) return {};
  char out[32];
  sum.end(out);
  return {out, 32};
}
std::string hmac_sha256(std::string_view key, std::string_view data) {
  u8 out[32];
  unsigned size = 0;
  const u8* bytes = reinterpret_cast<const u8*>(data.data());
  if (!HMAC(EVP_sha256(), key.data(), int(key.size()), bytes, data.size(), out, &size)) throw std::runtime_error("HMAC is not to be had");
  return {reinterpret_cast<char*>(out), size};
}
bool same_secret(std::string_view a, std::string_view b) { return a.size() == b.size() && CRYPTO_memcmp(a.data(), b.data(), a.size()) == 0; }

std::string slow_hash(std::string_view password, std::string_view salt, int rounds) {
  Sha256 sum;
  std::string value = std::string(salt) + std::string(password);
  char out[32];
  for (int i = 0; i < rounds; ++i) {
    sum.add(value).add(salt).end(out);
    value.assign(out, 32);
  }
  return value;
}
std::string from_hex(std::string_view text) {
  if (text.size() % 2 || !is_hex(text)) return {};
  auto digit = [](char c) { return c <= '9' ? c - '0' : (c | 32) - 'a' + 10; };
  std::string out;
  for (size_t i = 0; i < text.size(); i += 2) out += char(digit(text[i]) << 4 | digit(text[i + 1]));
  return out;
}
