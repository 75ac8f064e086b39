// What a character has that others lack: a trade, the Patron's status, a power of the Academy. Who grants one joins with an answer, on
// both roles; who asks knows nobody.
//
//   main.services.need<Perks>().granted.add([](const Player& p, std::string_view perk) { return trade_of(p) == perk; });
//   if (has_perk(p, "alchimist")) ...
//   if (has_perk(main, account, "web3")) ...   // server: what an account has serves all its characters, and counts while nobody plays
#pragma once
#include <functional>
#include <string_view>
#include "engine/base/joined.h"

class Main;
class Player;

/// One that there is, checked while compiling.
struct Perk {
  static constexpr std::string_view ALL[] = {
      "fierar", "alchimist", "negustor", "explorator", "vanator",  // trades
      "runa", "neon",                                              // his faction
      "patron",                                                    // his account's
      "admin",                                                     // he looks after the players; server
      "web1", "web2", "web3", "crypto1", "crypto2", "crypto3", "net1", "net2", "net3", "for1", "for2", "for3", "osint1", "osint2", "osint3", "rev1", "rev2", "rev3",
  };
  std::string_view key;
  consteval Perk(const char* k) : key(k) {
    for (const std::string_view known : ALL) if (known == key) return;
    throw "nobody can have this perk";
  }
};

struct Perks {
  Joined<std::function<bool(const Player&, std::string_view perk)>> granted;
  Joined<std::function<bool(std::string_view account, std::string_view perk)>> to_accounts;
};
bool has_perk(const Player& p, Perk perk);
bool has_perk(const Main& main, std::string_view account, Perk perk);
