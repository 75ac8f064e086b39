// Server: raids. Whoever stands by the Hotarnic attacks a camp or fortress of his list, or tries his own, which opens it to others. What
// that does to a camp goes by Reports: first its file has it, then the raider is paid and told.
#pragma once
#include <deque>
#include <mutex>
#include "game/camps/bands/replay_files.h"
#include "game/camps/herd/herds.h"
#include "game/camps/raid/plot.h"

class Raids {
 public:
  explicit Raids(Main& main);
  std::string ask(Player& p, i64 n);     // the word "hotar"
  RaidPlot* of(const Player& p);         // in which he fights; null: none

 private:
  /// Fights that were recorded wait here for the worker that gives them their numbers. If the program ends before, the camp's log has
  /// no replay of them.
  struct Recorded {
    std::mutex lock;
    std::map<i64, std::vector<Replay>> all;
    i64 last = 0;
    i64 put(std::vector<Replay> fights);
    std::vector<Replay> take(i64 number);
  };
  static Task<> start(Raids& of, Ref<Player> p, i64 n);
  static Task<> begin(Raids& of, Ref<Player> p, i64 n);
  static Task<std::optional<RaidTarget>> find(Raids& of, Ref<Player> p, i64 n);  // none: he has been told why
  static Task<> publish(Raids& of, Ref<Player> p, bool fort);
  static Task<> be_patient(Raids& of, Ref<Player> p);
  static Task<> watch(Raids& of, Ref<Player> p, i64 n);
  i64 over(Player* p, const RaidTarget& t, RaidPlot::Ended how);
  void pay(Player& p, const RaidReport& r, i64 loot, s_raid end);
  void tell_end(const Player& p, s_raid end) const { if (!p.is_bot()) main.calls.send(p.id, end); }
  static i64 write(Camp& c, const Report& r, Recorded& recorded, const ReplayFiles& files);

  Main& main;
  Herds& herds;
  const ReplayFiles& files;
  const std::shared_ptr<Recorded> recorded = std::make_shared<Recorded>();
  std::deque<RaidPlot> plots;            // none where another program has the Valley

 public:
  Tasks tasks;
};
