// Leads the player over the land, by arrows on the ground, to whatever he is after. It knows none of it: who gives him something to
// do tells where that is.
//
//   screen.guide->goals.add(Guide::CONTRACT, [this](Guide::Goals& goals) {
//     if (contract) goals.push_back({.id = "contract", .name = phrase("Contract: %s", kind.name), .kind = kind.key});
//   });
//
// He chooses among them with N. `follow("contract")` does that for him; `lead(...)` shows him something else for now.
#pragma once
#include <memory>
#include <optional>
#include "engine/base/joined.h"
#include "engine/base/tasks.h"
#include "engine/base/workers.h"
#include "game/ui/guide/screen/arrows.h"

class Player;
struct Room;
class Screen;
class WayFinder;

class Guide {
 public:
  explicit Guide(Screen& screen);
  ~Guide();

  struct Goal {
    std::string id{};              // keeps the player's choice, whatever the name says
    std::string name;              // Romanian, like all texts here
    std::string kind{};            // of monsters: the way to the nearest one,
    std::optional<dvec2> at{};     // or to this place, x and z; with both, to those that live about there
    double arrived = 0;            // within so many metres of it there are no arrows
    // how the list tells of it, a line for each
    std::string title{};           // if not its name
    std::string state{}, giver{};  // one of the three below, or other words; and whose task it is
    std::string where{}, about{};
    bool later = false;            // he isn't old enough for it: the last of the list
  };
  static constexpr const char *OFFERED = "De acceptat", *UNDER_WAY = "În desfășurare", *TO_HAND_IN = "De predat";
  using Goals = std::vector<Goal>;
  /// The order of the list.
  enum Turn { PIN, VICTORIA, HUNT, CHRONICLE, PROLOGUE, SAGA, TITAN, TASK, CONTRACT, WANTED, EVENTS, PLACES, GROUP };
  Joined<std::function<void(Goals&)>> goals;

  void follow(std::string_view id);             // empty: no arrows any more
  /// Something else for now, in place of what he follows.
  void lead(Goal goal);
  void lead_to_first(std::string_view kind);    // a newcomer's first monster; he is led elsewhere already: nothing changes
  bool lead_to_material(std::string_view key);  // to the nearest monster that may leave it; false: none does
  void lead_back();                             // to what he followed before
  std::string leads_to() const { return goal ? goal->name : std::string(); }  // empty: nowhere
  const std::string& follows() const { return chosen; }
  /// Straight from corner to corner, beginning where he stood when it was found; empty until then.
  const std::vector<dvec2>& way() const { return found; }
  std::optional<dvec2> destination() const;     // where what he follows is now

 private:
  void step(double dt);
  void look();                                  // what he follows, as it is now
  void forget_way();
  bool has_arrived() const;
  std::optional<dvec2> nearest_of(const Goal& g) const;
  void set_out();
  static Task<> search(Guide& guide, dvec2 from, dvec2 to, i64 order);
  void draw(Room& room);
  void row(Room& room, const Goal& g);

  Screen& screen;
  Arrows arrows;
  std::string chosen;                           // a goal's id
  std::optional<Goal> aside, goal;              // where he is led for now; what he is led to in this frame
  std::vector<dvec2> found;
  std::optional<dvec2> sought;                  // the place to which that way leads
  i64 order = 0;                                // a way that was sought under an older one is of no use
  bool searching = false;
  double look_in = 0, choose_in = 0, search_in = 0;  // seconds

 public:
  Tasks tasks;

 private:
  std::shared_ptr<WayFinder> finder;            // the search alone touches it
  Workers workers{1};                           // the last member: the search ends before what it reads
};

/// The way on both maps, and the tracker's line.
void add_way_marks(Screen& screen);
/// --guide and --guidewalk=
void add_guide_trials(Screen& screen);
