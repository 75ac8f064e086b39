// The guilds' seven forts: who stands alone in a fort's ring takes it for his guild. Its holders learn more from what they fell around it,
// and everybody else pays them a due.
#pragma once
#include "game/fight/monster/troop.h"
#include "game/hub/posted.h"
#include "game/hub/realm/book.h"
#include "game/land/places/outposts/sites.h"

class Guilds;

/// How one of them stands, on all programs.
struct Fort {
  i64 guild = 0, shield = 0;             // 0: free; in unix time: until then nobody can take it
  double progress = 0;                   // seconds
  i64 by = 0;                            // whose that is
  bool contested = false;

  enum class Event : u8 { NOTHING, SHIELDED, ALARM, GUARDS, TAKEN };
  /// `ring`: who stands in it, by guild.
  Event step(const std::map<i64, i64>& ring, bool guards_up, double dt, i64 now);
  double takes() const { return guild ? 90 : 60; }
  bool operator==(const Fort&) const = default;
  static void fields(auto& r, auto&& f) {
    f("guild", r.guild);
    f("shield", r.shield);
    f("prog", r.progress, 0, 90);
    f("by", r.by);
    f("contested", r.contested);
  }
};

struct s_outposts {
  struct View {
    i64 guild = 0;
    std::string tag, by;                 // of the holders, and of those who are taking it
    Color color{0.8, 0.8, 0.8};
    double shield = 0, progress = 0;     // seconds left; 0 to 1
    bool contested = false;
    static void fields(auto& r, auto&& f) {
      f("guild", r.guild);
      f("tag", r.tag, 12);
      f("color", r.color);
      f("shield", r.shield, 0, 1e6);
      f("prog", r.progress, 0, 1);
      f("by", r.by, 12);
      f("contested", r.contested);
    }
  };
  std::vector<View> forts;
  s_outposts steady() const {
    s_outposts m = *this;
    for (View& v : m.forts) v.shield = 0;
    return m;
  }
  static constexpr Wire wire{"s_outposts", TO_SCREEN};
  static void fields(auto& m, auto&& f) { f("forts", m.forts, std::size(outposts::SITES)); }
};

/// Server.
class Outposts {
 public:
  explicit Outposts(Main& main);

 private:
  struct Own {                           // of one that this program runs
    std::unique_ptr<Troop> guards;
    double alone = 0, told_at = -999, alarmed_at = -999;  // seconds without an attacker; on the hub's clock
    Fort reported{};                     // what the leading program knows of it
  };
  using Forts = std::array<Fort, std::size(outposts::SITES)>;
  void step(size_t i);
  void wake_guards(size_t i, const std::vector<Player*>& against);
  void taken(size_t i, i64 from);
  void report();                         // what has changed here, to the leading program
  void copied();
  void free_ended();                     // those whose guild is no more
  void worth(const Player& killer, const vec3& at, i64& xp, i64& kreds);
  std::string travel(Player& p, i64 i);
  bool runs(size_t i) const { return own[i].guards && ready; }
  s_outposts told() const;

  Main& main;
  Realm& realm;
  Guilds& guilds;
  Book<Forts> book;
  std::array<vec3, std::size(outposts::SITES)> places;
  std::array<Own, std::size(outposts::SITES)> own;
  Forts forts;                           // as this program knows them: it decides on those that it runs
  bool ready = false;                    // it knows who holds them
  Posted<s_outposts> posted{main, [this] { return told(); }};
};
