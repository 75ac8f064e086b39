// Who a server is: its key and its certificate.
#pragma once
#include <filesystem>
#include <string>

struct Identity {  // PEM texts
  std::string key, certificate;  // behind the certificate may stand those that vouch for it
  explicit operator bool() const { return !key.empty() && !certificate.empty(); }
};
struct Subject {
  std::string name, organisation, country;  // the country in two letters
  std::string from, until;                  // "20260101000000"
};

/// Self-signed, for a new RSA key of 2048 bits.
Identity make_identity(const Subject& subject);
/// <name>.key and <name>.crt of a folder; empty when one is missing or holds no such thing. One that is there but can't be read
/// is logged, and `closed` becomes true: nobody makes another in its place.
Identity read_identity(const std::filesystem::path& folder, const std::string& name, bool* closed = nullptr);
/// A new one, written down for its owner's eyes only; empty, and all as it was, when it can't be written. What is there already
/// stays beside it under a dated name.
Identity new_identity(const std::filesystem::path& folder, const std::string& name, const Subject& subject);

// OpenSSL's side of it.
struct ssl_ctx_st;
struct x509_st;
/// Shows this identity to whoever links; false when key and certificate don't belong together.
bool show_identity(ssl_ctx_st* tls, const Identity& identity);
x509_st* read_certificate(const std::string& pem);  // null when it is none
