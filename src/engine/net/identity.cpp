#include "engine/net/identity.h"
#include <openssl/err.h>
#include <openssl/pem.h>
#include <openssl/rsa.h>
#include <openssl/ssl.h>
#include "engine/base/clock.h"
#include "engine/base/log.h"
#include "engine/files/store.h"

namespace fs = std::filesystem;

namespace {
template <auto free> struct Freed { void operator()(auto* x) const { free(x); } };
using Key = std::unique_ptr<EVP_PKEY, Freed<EVP_PKEY_free>>;
using Certificate = std::unique_ptr<X509, Freed<X509_free>>;
using Memory = std::unique_ptr<BIO, Freed<BIO_free_all>>;

Memory reading(const std::string& text) { return Memory(BIO_new_mem_buf(text.data(), int(text.size()))); }
Key read_key(const std::string& pem) { return Key(PEM_read_bio_PrivateKey(reading(pem).get(), nullptr, nullptr, nullptr)); }
std::string text_of(const Memory& m) {
  char* at = nullptr;
  const long size = BIO_get_mem_data(m.get(), &at);
  return {at, size_t(size)};
}
}  // namespace

X509* read_certificate(const std::string& pem) { return PEM_read_bio_X509(reading(pem).get(), nullptr, nullptr, nullptr); }

Identity make_identity(const Subject& who) {
  const Key key(EVP_RSA_gen(2048));
  const Certificate c(X509_new());
  X509_set_version(c.get(), X509_VERSION_3);
  ASN1_INTEGER_set_uint64(X509_get_serialNumber(c.get()), u64(unix_seconds()));
  ASN1_TIME_set_string_X509(X509_getm_notBefore(c.get()), (who.from + "Z").c_str());
  ASN1_TIME_set_string_X509(X509_getm_notAfter(c.get()), (who.until + "Z").c_str());
  X509_NAME* name = X509_get_subject_name(c.get());
  for (const auto& [field, text] : {std::pair{"C", &who.country}, {"O", &who.organisation}, {"CN", &who.name}})
    X509_NAME_add_entry_by_txt(name, field, MBSTRING_UTF8, reinterpret_cast<const u8*>(text->data()), int(text->size()), -1, 0);
  X509_set_issuer_name(c.get(), name);
  X509_set_pubkey(c.get(), key.get());
  const Memory key_text(BIO_new(BIO_s_mem())), text(BIO_new(BIO_s_mem()));
  const bool good = key && X509_sign(c.get(), key.get(), EVP_sha256()) &&
                    PEM_write_bio_PrivateKey(key_text.get(), key.get(), nullptr, nullptr, 0, nullptr, nullptr) &&
                    PEM_write_bio_X509(text.get(), c.get());
  if (!good) return {};
  return {text_of(key_text), text_of(text)};
}

Identity read_identity(const fs::path& folder, const std::string& name, bool* closed) {
  Identity i;
  for (const auto& [end, text] : {std::pair{".key", &i.key}, {".crt", &i.certificate}}) {
    const fs::path path = folder / (name + end);
    const Content c = read_file(path);
    *text = c.text;
    if (c.state != Content::UNREADABLE) continue;
    say_error("%s can't be read: may this program's user open it?", path.string());
    if (closed) *closed = true;
    return {};
  }
  const bool good = read_key(i.key) && Certificate(read_certificate(i.certificate));
  ERR_clear_error();
  return good ? i : Identity();
}

Identity new_identity(const fs::path& folder, const std::string& name, const Subject& subject) {
  const Identity i = make_identity(subject);
  const std::string now = date_for_file(local_date(unix_seconds()));
  const struct { fs::path path; const std::string& text; } files[] = {{folder / (name + ".key"), i.key}, {folder / (name + ".crt"), i.certificate}};
  const auto fresh = [](const fs::path& path) { return path.string() + ".fresh"; };
  std::error_code e;
  for (const auto& f : files) {
    if (write_whole(fresh(f.path), f.text)) continue;
    say_error("%s could not be written", f.path.string());
    for (const auto& made : files) fs::remove(fresh(made.path), e);
    return {};
  }
  for (const auto& f : files) {
    if (fs::exists(f.path, e)) fs::rename(f.path, f.path.string() + ".old-" + now, e);
    fs::rename(fresh(f.path), f.path, e);
  }
  return i;
}

bool show_identity(SSL_CTX* tls, const Identity& identity) {
  const Key key = read_key(identity.key);
  const Memory certificates = reading(identity.certificate);
  const Certificate own(PEM_read_bio_X509(certificates.get(), nullptr, nullptr, nullptr));
  if (!key || !own || SSL_CTX_use_certificate(tls, own.get()) != 1 || SSL_CTX_use_PrivateKey(tls, key.get()) != 1) return false;
  while (X509* above = PEM_read_bio_X509(certificates.get(), nullptr, nullptr, nullptr))
    if (SSL_CTX_add_extra_chain_cert(tls, above) != 1) { X509_free(above); return false; }
  ERR_clear_error();  // the end of the text
  return true;
}
