// Server: what players do at the Academy: see the platform's challenges, send flags, start targets, link an account there. Nothing here
// waits for the platform; who has left when its answer comes misses it.
#pragma once
#include "game/academy/link/challenges.h"
#include "game/academy/link/messages.h"
#include "game/academy/link/platform.h"
#include "game/academy/standing/standing.h"

/// The Academy's day in the village, told by whoever holds it: `main.services.need<Academy>().open_day = this;`
class OpenDay {
 public:
  virtual ~OpenDay() = default;
  virtual bool at_holo(const vec3& place) const = 0;     // near its hologram, while the day lasts
  struct Spot { std::string slug; i64 solvers = 0; };
  virtual Spot spot() const = 0;                         // the challenge of the week; empty before it is picked and when the day is over
  virtual void pick(const std::vector<Challenge>& from) = 0;
  virtual void solved(Player& by) = 0;                   // that challenge
};

class Academy {
 public:
  explicit Academy(Main& main);
  OpenDay* open_day = nullptr;                           // it sets this itself

  // ---- the rules, for trials too
  static constexpr double GAP = 1.5;                     // seconds between two requests of one player
  struct Tries { i64 minute = -1, count = 0; };
  struct Visit {                                         // in his pockets
    bool away = false;                                   // he asked from farther than 9 m from every terminal
    academy::Reach reach{};                              // what the last list held
    double asked_at = -1e9;                              // on the hub's clock
    double listed_at = -580;                             // so that his first list comes soon
    double graph_at = -1e9;                              // he opened his graph, and a list was asked for
    Tries tries{};
    bool reaches(const std::string& slug, i64 signal) const;
  };
  /// Whether a try may go to the platform; else why not.
  static std::string refusal(Visit& visit, const academy::Try& of, double clock, i64 signal);

 private:
  void hear(Player& p, const c_ctf& m);
  void solve(Player& p, const std::string& arg);
  std::string place_of(const Player& p) const;
  i64 signal_at(const Player& p) const;
  bool at_holo(const Player& p) const;
  void recheck();
  void refresh(Player& p);                               // his challenges and his standing, as the platform has them now
  Task<Platform::Answer> ask(Platform::Operation operation, Map what);
  Task<> bring_catalogue(Ref<Player> who, std::string branch);
  Task<> try_flag(Ref<Player> who, academy::Try of);
  Task<> link(Ref<Player> who, std::string code);
  Task<> unlink(Ref<Player> who);
  Task<> start(Ref<Player> who, std::string slug);

  Main& main;
  Standings& standings;
  Platform platform;

 public:
  Tasks tasks;
};
