// Server: what an attacker did to somebody's camp, and what he gets there. It waits in his own file until the camp's has it: however
// programs end meanwhile, it counts there once and he is given once what it brings.
//
//   reports.on("raid", {.write = [](Camp& c, const Report& r) { return loot_of(c, r.what); },   // a worker does it; gives kreds or the like
//                       .done = [](Player& raider, const Report& r, i64 loot) { raider.kreds += loot; }});
//   reports.send(raider, "dan#0", "raid", {{"won", true}});       // once all that is his own has changed: it saves him
#pragma once
#include "engine/base/clock.h"
#include "game/camps/camp/camp.h"
#include "game/hub/realm/cabinet.h"

struct Report {
  i64 n = 0, t = 0;               // its number among his; Unix seconds
  std::string from, to, kind;     // characters by their keys
  Map what;
  static void fields(auto& r, auto&& f) { f("n", r.n); f("t", r.t); f("from", r.from, 40); f("to", r.to, 40); f("kind", r.kind, 20); f("what", r.what, 100); }
};
struct ReportsDue {               // in the attacker's pockets
  i64 sent = 0;
  std::vector<Report> all;
  static void fields(auto& r, auto&& f) { f("sent", r.sent); f("due", r.all, 1000); }
};

class Reports {
 public:
  struct Kind {
    std::function<i64(Camp&, const Report&)> write;
    std::function<void(Player&, const Report&, i64 got)> done{};
  };
  Reports(Main& main, const Cabinet<Camp>& camps);
  void on(std::string kind, Kind how) { kinds[std::move(kind)] = std::move(how); }
  void send(Player& from, std::string to, std::string kind, Map what);
  Tasks tasks;
  std::function<i64()> now = unix_seconds;

 private:
  static Task<> deliver(Reports& of, Ref<Player> p);
  static i64 take(Camp& c, const Report& r, const std::function<i64(Camp&, const Report&)>& write);
  Main& main;
  const Cabinet<Camp>& camps;
  std::map<std::string, Kind> kinds;
};
