// The crypt: three waves of the dead, the guards with shields, the warden, a chest for each survivor; then it rests.
#pragma once
#include "game/fight/runs/run.h"
#include "game/hub/posted.h"
#include "game/trials/crypt/fastest.h"

struct s_crypt {
  std::vector<bool> open;               // its gates
  double rests = 0, lasts = 0;          // seconds
  bool runs = false, done = false;
  i64 hall = 0, level = 0;
  std::string goal;
  double took = 0;                      // seconds of a victory
  std::vector<std::string> fastest{};   // lines for people
  i64 chests = 0;                       // that stand open
  s_crypt steady() const {
    s_crypt same = *this;
    same.rests = same.lasts = 0;
    return same;
  }
  static constexpr Wire wire{"s_dun", TO_SCREEN};
  static void fields(auto& m, auto&& f) {
    f("gates", m.open, 3);
    f("rest", m.rests);
    f("t", m.lasts);
    f("run", m.runs);
    f("done", m.done);
    f("hall", m.hall, 0, 2);
    f("lvl", m.level);
    f("goal", m.goal, 200);
    f("secs", m.took);
    f("best", m.fastest, 3, 1000);
    f("chests", m.chests, 0, 1000);
  }
};

/// Server: only on the program that owns the Valley.
class Crypt {
 public:
  static constexpr const char* NAME = "Cripta Străjerului";
  /// Where one of several chests opens, in the cave's frame: a row across the last hall.
  static dvec2 chest(i64 i, i64 all) { return {66, (double(i) - double(all - 1) / 2) * 1.3}; }
  static std::string clock_text(double seconds) { return phrase("%d:%02d", whole(seconds) / 60, whole(seconds) % 60); }

  explicit Crypt(Main& main);
  Main& main;
  Run run;
  Tasks& tasks = run.tasks;
  Fastest fastest;

 private:
  static Task<> stages(Crypt& of);
  Monster* stand(const char* kind, dvec2 at, i64 level, bool hunts, Monster* chief = nullptr);
  void enter(i64 hall, const char* words);  // its gate opens
  void won();
  void pay(Player& p, dvec2 chest);
  void reset();
  std::string talk() const;                 // the keeper's
  s_crypt told() const;

  i64 hall = 0, chests = 0;
  double took = 0;   // seconds, once the warden has fallen
  std::string goal, token;
  Posted<s_crypt> state;
};
