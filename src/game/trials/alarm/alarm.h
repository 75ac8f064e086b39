// District 77's alarm: each program that players fell raises that of its quarter. When it is full the quarter's Warden comes out, and
// whoever struck him is paid once he falls. Every program that runs the District has its own.
#pragma once
#include "game/fight/monster/troop.h"
#include "game/hub/posted.h"
#include "game/land/district/place.h"

struct s_d77alert {
  std::array<i64, std::size(district::SECTORS)> alarm{};  // of each quarter, 0 to 100
  std::map<i64, double> wardens;                          // by quarter: for how many seconds he still stays out
  static constexpr Wire wire{"s_d77alert", TO_SCREEN};
  static void fields(auto& m, auto&& f) { f("l", m.alarm, 0, 100); f("w", m.wardens, std::size(district::SECTORS), 0, 1e6); }
};

/// Server.
class DistrictAlarm {
 public:
  explicit DistrictAlarm(Main& main);
  /// Where a quarter's Warden comes out: the free spot nearest to its middle.
  static dvec2 way_out(int quarter);

 private:
  struct Quarter {
    double alarm = 0;                    // 0 to 100
    double stirred = -1000;              // the last kill that counted, on the hub's clock
    double until = 0;                    // its Warden goes back then; 0: he isn't out
    std::unique_ptr<Troop> warden{};     // him alone
  };
  void begin_trial();
  void step(double dt);                  // every tick
  void felled(const Monster& m, const Player* by);
  void wake(size_t i);
  void withdraw(size_t i);
  void pay(size_t i, const Monster& fallen, const Fighter* by);
  void calm(Quarter& q, double to);
  s_d77alert told() const;

  Main& main;
  std::array<Quarter, std::size(district::SECTORS)> quarters;
  double stays;                          // seconds for which a Warden is out
  bool news = false;
  double tell_at = 0;                    // not before, on the hub's clock
  Posted<s_d77alert> posted;
};
