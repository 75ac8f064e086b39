// Our own generator with our own ranges: the same numbers on every machine and from every compiler.
#pragma once
#include <string>
#include "engine/base/numbers.h"

/// PCG32. Each call of whole() and real() draws once. Give every result a variable of its own: the order in which
/// a compiler works out the arguments of a call is free.
class Random {
 public:
  explicit constexpr Random(u64 seed) : state((seed + STEP) * MULTIPLIER + STEP) {}

  constexpr u32 draw() {
    const u64 s = state;
    state = s * MULTIPLIER + STEP;
    const u32 x = u32(((s >> 18) ^ s) >> 27), turn = u32(s >> 59);
    return (x >> turn) | (x << ((32 - turn) & 31));
  }
  /// Both ends included; for ranges below 2^32.
  constexpr i64 whole(i64 a, i64 b) { return a + i64((u64(draw()) * u64(b - a + 1)) >> 32); }
  constexpr double real() { return draw() / 4294967296.0; }  // 0 included, 1 not
  constexpr double real(double a, double b) { return a + (b - a) * real(); }

 private:
  static constexpr u64 MULTIPLIER = 6364136223846793005ull, STEP = 1442695040888963407ull;
  u64 state;
};

/// A seed from the system, for what need not be the same twice.
u64 fresh_seed();
/// Bytes that nobody can guess, for tokens and keys; in hexadecimal, two letters a byte.
std::string secret_hex(size_t bytes);
