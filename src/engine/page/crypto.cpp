// The part of crypto.h that screens use: OpenSSL would make the page's program half as large again.
#include "engine/base/crypto.h"
#include <mbedtls/sha256.h>

std::string sha256(std::string_view data) {
  std::string sum(32, '\0');
  mbedtls_sha256(reinterpret_cast<const u8*>(data.data()), data.size(), reinterpret_cast<u8*>(sum.data()), false);
  return sum;
}
