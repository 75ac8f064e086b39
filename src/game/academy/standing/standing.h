// What the Academy knows of an account: its points and solved challenges, as the platform last told them, and what it has won by them.
// All characters of an account share it, and every program reads it: data/ctf/<account>.json.
//
//   Standings& standings = main.services.need<Standings>();                             // server
//   const Standing& s = standings.of(player);                                            // at once, in any tick
//   co_await standings.change(player.account, [](Standing& s) { s.guest_until = ...; }); // on a worker: values only
//   standings.known.add([this](Player& p) { ... });                                   // his has been read or has changed
#pragma once
#include <array>
#include <functional>
#include "engine/base/joined.h"
#include "engine/base/tasks.h"
#include "game/academy/branches.h"
#include "game/hub/realm/cabinet.h"

class Player;

struct Standing {
  struct Solve {
    std::string category;
    i64 tier = 1, points = 0;
    std::optional<i64> solvers{};  // how many have solved it; none: the platform didn't say
    i64 at = 0;                    // Unix seconds; 0: nobody knows
    static void fields(auto& r, auto&& f) {
      f("c", r.category, 24); f("t", r.tier, 0, 5); f("p", r.points, 0, INT64_MAX); f("n", r.solvers, 0, INT64_MAX);
      f("at", r.at, 0, INT64_MAX);
    }
  };
  static constexpr size_t MOST = 100'000;  // challenges: more than an answer of the platform has room for
  i64 points = 0;
  std::vector<std::string> solved{};       // by their slugs, as the platform lists them now
  bool claimed = false;                    // the account is linked with one of the platform
  std::string display_name{};              // that one's name
  std::map<std::string, Solve> detail{};   // of each solved one, by its slug
  std::vector<std::string> first{};        // solved by him before anybody else
  std::vector<std::string> nodes{};        // of the graph: once earned, never lost
  i64 version = 0;                         // 1: the platform has told it at least once
  std::array<i64, academy::BRANCH_COUNT> totals{};  // challenges that the platform lists now, by branch
  i64 guest_until = 0;                     // Unix seconds: until then he bears the guest's title
  static void fields(auto& r, auto&& f) {
    f("pts", r.points, 0, INT64_MAX); f("solved", r.solved, MOST, 80); f("claimed", r.claimed);
    f("display_name", r.display_name, 80); f("detail", r.detail, MOST); f("fb", r.first, MOST, 80);
    f("graph_done", r.nodes, 200, 40); f("at_v", r.version, 0, 1); f("tot", r.totals, 0, 1'000'000);
    f("guest_until", r.guest_until, 0, INT64_MAX);
  }
};

namespace academy {
struct Rank {
  int index = -1;          // -1: none yet
  const char* name = "";
  i64 from = 0, next = -1; // points; -1: it is the highest
};
Rank rank_of(i64 points, i64 solved);
inline Rank rank_of(const Standing& s) { return rank_of(s.points, std::ssize(s.solved)); }
/// What stands over his head: the rank, and after a bar the guest's title. Empty without a rank.
std::string label_of(const Standing& s, i64 now);
}  // namespace academy

class Standings {
 public:
  explicit Standings(Main& main);
  /// As its file said when he came here, or as it has changed since; an empty one for bots, and for the moment until it is read.
  const Standing& of(const Player& p) const;
  /// Of anybody, also while he is away; none: there is none, or it can't be read.
  Later<std::optional<Standing>> read(std::string_view account) const { return files.read(account); }
  /// Whether it is on the disk. Whoever plays with this account hears of it, too.
  Task<bool> change(std::string account, std::function<void(Standing&)> how);

  Joined<std::function<void(Player&)>> known;  // his has been read, or has changed
  /// All nodes of the graph that this one earns by itself, in the graph's order. A worker asks: it may touch nothing else.
  std::function<std::vector<std::string>(const Standing&)> earns;
  Joined<std::function<void(Player&, const std::string& node)>> earned;  // a new one, to be told to him

 private:
  struct Here { Standing now; i64 turn = 0; };  // in his pockets; which change it was
  Task<> take_in(Ref<Player> who);
  void learn(Player& p, const Standing& now, i64 turn);  // unless a later one is known: workers answer in any order
  Main& main;
  Cabinet<Standing> files;
  std::shared_ptr<std::atomic<i64>> turns = std::make_shared<std::atomic<i64>>(0);

 public:
  Tasks tasks;
};
