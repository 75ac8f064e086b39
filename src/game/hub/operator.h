// What an operator sets, the same in his server and in the screens that he gives out: the file servers.json.
#pragma once
#include "engine/files/program.h"

struct Operator {
  std::string host = "127.0.0.1";        // where a screen looks when nothing else names a server
  std::vector<std::string> fallbacks{};  // tried in turn after it
  std::string name = "ulmaro";           // what the server makes its certificate out to
  std::string site{};                    // the game's website, where his players find help
  static void fields(auto& r, auto&& f) { f("site", r.site, 255); f("host", r.host, 255); f("fallbacks", r.fallbacks, 8, 255); f("name", r.name, 64); }
};
Operator read_operator(const ProgramFiles& files);
