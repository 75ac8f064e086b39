// Sums, signatures and secrets. Results are raw bytes in a text; hex() in text.h shows them.
#pragma once
#include <filesystem>
#include <string>
#include <string_view>
#include "engine/base/numbers.h"

std::string sha256(std::string_view data);
/// Of a whole file, read piece by piece; empty when it can't be read.
std::string sha256_of(const std::filesystem::path& file);
std::string hmac_sha256(std::string_view key, std::string_view data);
/// Takes as long for a wrong secret as for the right one.
bool same_secret(std::string_view a, std::string_view b);
/// A salted password, hashed again and again so that guessing is slow: each round hashes the last value and the salt.
/// Takes milliseconds: for a worker, not for the tick.
std::string slow_hash(std::string_view password, std::string_view salt, int rounds);
std::string from_hex(std::string_view text);  // empty when it is no hexadecimal text
