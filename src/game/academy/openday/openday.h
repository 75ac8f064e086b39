// The Academy's open day. Each Saturday from noon on Ada's hologram stands in the village: whoever is near it sees the challenges as at a
// far terminal. One of the easy ones is the week's, and who solves it is told to all.
#pragma once
#include "game/academy/link/academy.h"
#include "game/hub/posted.h"
#include "game/hub/realm/book.h"
#include "game/land/year/folk.h"

namespace openday {
constexpr dvec2 AT{-1, 24};
constexpr double REACH = 5;              // metres
inline bool near(const vec3& place) { return length(dvec2(place.x, place.z) - AT) <= REACH; }
}  // namespace openday

struct s_openday {
  bool live = false;
  i64 end = 0, next = 0;                 // unix seconds, by the village's clock
  std::string spot, name;                // the week's challenge; empty before it is picked
  i64 solvers = 0;
  static constexpr Wire wire{"s_openday", TO_SCREEN};
  static void fields(auto& m, auto&& f) {
    constexpr i64 LAST = i64(1) << 40;
    f("live", m.live); f("end", m.end, 0, LAST); f("next", m.next, 0, LAST); f("spot", m.spot, 80); f("name", m.name, 80); f("n", m.solvers, 0, 1'000'000);
  }
};

/// Server.
class AcademyInVillage final : public OpenDay {
 public:
  explicit AcademyInVillage(Main& main);
  bool at_holo(const vec3& place) const override { return live() && openday::near(place); }
  Spot spot() const override { return {challenge.slug, count()}; }
  void pick(const std::vector<Challenge>& from) override;
  void solved(Player& by) override;

 private:
  struct Solvers {
    i64 day = 0;                         // when it began, unix seconds
    std::vector<std::string> names;      // as they are shown
    static void fields(auto& r, auto&& f) { f("day", r.day, 0, i64(1) << 40); f("names", r.names, 1'000'000, 40); }
  };
  bool live() const { return hours.start <= folk.now() && folk.now() < hours.end; }
  i64 count() const { return book.now.day == hours.start ? std::ssize(book.now.names) : 0; }
  void watch();
  void record(const Fellow& who);
  static Task<> praise(AcademyInVillage& of, std::string key);
  s_openday told() const;

  Main& main;
  Realm& realm;
  const Folk folk;
  OpenHours hours;
  bool was_live;
  struct { std::string slug, name; } challenge;
  Book<Solvers> book;
  Posted<s_openday> posted;

 public:
  Tasks tasks;
};
