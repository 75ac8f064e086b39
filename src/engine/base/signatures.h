// Signatures by a pair of keys: who publishes signs with the private one, and everybody can check it with the public one.
#pragma once
#include <memory>
#include <optional>
#include <string>
#include <string_view>

/// RSA, over the SHA-256 of a message (PKCS #1 v1.5).
class PublicKey {
 public:
  /// From the text of a key file; none when it holds no such key.
  static std::optional<PublicKey> read(const std::string& text);
  bool verify(std::string_view message, std::string_view signature) const;

 private:
  std::shared_ptr<void> key;
};

struct KeyPair { std::string secret, open; };  // texts of two key files
KeyPair make_keys();
/// Empty when that text holds no private key.
std::string sign(const std::string& secret, std::string_view message);
