// The crypt: three waves of the dead, the guards with shields, the warden; then it rests.
#pragma once
#include "game/fight/runs/run.h"
#include "game/hub/posted.h"

struct s_crypt {
  std::vector<bool> open;        // its gates
  double rests = 0, lasts = 0;   // seconds
  bool runs = false, done = false;
  i64 hall = 0, level = 0;
  std::string goal;
  static constexpr Wire wire{"s_dun", TO_SCREEN};
  static void fields(auto& m, auto&& f) {
    f("gates", m.open, 3); f("rest", m.rests); f("t", m.lasts); f("run", m.runs); f("done", m.done); f("hall", m.hall, 0, 2); f("lvl", m.level); f("goal", m.goal, 200);
  }
};

/// Server: only on the program that owns the Valley.
class Crypt {
 public:
  explicit Crypt(Main& main);
  Main& main;
  Run run;
  Tasks& tasks = run.tasks;

 private:
  static Task<> stages(Crypt& of);
  Monster* stand(const char* kind, dvec2 at, i64 level, bool hunts, Monster* chief = nullptr);
  void enter(i64 hall, const char* words);  // its gate opens
  void pay();
  s_crypt told() const;

  i64 hall = 0;
  double took = 0;   // seconds, once the warden has fallen
  std::string goal;
  Posted<s_crypt> state;
};
