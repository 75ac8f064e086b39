// What a character has done is counted; goals pay once and at once when a count reaches their number. Some bring a companion or a
// mount: whoever has reached the goal owns it. A trade gives a lasting advantage.
#pragma once
#include <array>
#include <map>
#include <string>
#include "engine/base/value.h"
#include "game/people/player/reached.h"

class Main;
class Player;

struct Goal {
  const char *key, *name, *about;
  const char* count;         // which count it looks at
  i64 number;
  i64 kreds = 0;
  struct { const char* key = ""; i64 count = 0; } mats[2]{};
  const char *pet = "", *mount = "";
};
extern const std::array<Goal, 17> GOALS;

struct Trade {
  const char *key, *name, *about;
};
constexpr Trade TRADES[] = {
    {"fierar", "Fierar", "rafinare cu 10% mai sigură și cu 20% mai ieftină"},
    {"alchimist", "Alchimist", "poțiunile vindecă cu 50% mai mult; la 15 monștri doborâți fierbe o poțiune"},
    {"negustor", "Negustor", "fără taxă la piață; negustorul îi plătește cu 30% mai mult"},
    {"explorator", "Explorator", "materiale de farm de 1,5 ori mai des; +6% viteză de mers"},
    {"vanator", "Vânător de recompense", "+12% daune contra căpeteniilor; căpeteniile îi dau de 2 ori kreds"},
};
constexpr i64 TRADE_CHANGE = 3000;  // kreds for each of his levels

struct Counted {  // by the names that deeds have
  std::map<std::string, i64> all;
  static Counted clean(const Value& from);
  Value written() const;
  i64 of(std::string_view what) const;
};
struct Job {
  std::string key;
  static Job clean(const Value& from);
  Value written() const { return key; }
};

namespace goals {
std::string pays(const Goal& g, const char* pet, const char* mount);  // its reward in words; the patterns name what he owns from then on
void join(Main& main);   // both roles: what a trade and a companion give
void serve(Main& main);  // server: counts and pays
}  // namespace goals
