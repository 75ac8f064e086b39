// Server: fights between players. One judge tells who may strike whom: in duels, in the arena, and in the open, where guilds are at war or
// in the Rift. Nobody loses anything by a duel or in the arena: whoever is beaten stands up again as he came.
#pragma once
#include "game/company/duels/row.h"
#include "game/company/duels/messages.h"
#include "game/hub/realm/book.h"
#include "game/people/player/player.h"

class Factions;
class Guilds;

class Duels {
 public:
  explicit Duels(Main& main);
  bool hostile(const Player& a, const Player& b) const;    // whether one may strike the other now
  bool same_side(const Player& a, const Player& b) const;  // they fight together in the arena

  /// Somebody fell in the open by another player's hand. What that brought to his guild or faction, for people; empty: nothing.
  Joined<std::function<std::string(Player& killer, Player& fallen)>> brings;

 private:
  struct One {
    Ref<Player> who;
    Peer id = NOBODY;
    std::string name;
    int side = 0;
    i64 hp = 0, rating = 0;      // that he came with
    double hurt_at = -100;       // the last blow that he had from anybody else, on the hub's clock
    vec3 from{0};                // where he stood
    bool out = false;            // he left, fell or fled
    bool stands() const { return !out && who && who->alive(); }
  };
  struct Fight {
    std::vector<One> all;
    bool arena = false;
    vec3 at{0};                  // round which it is fought
    double begins = 0, until = 0;  // on the hub's clock; blows count once it has begun
    i64 told = 4;                // of the count
    bool stands(int side) const { return std::any_of(all.begin(), all.end(), [&](const One& one) { return one.side == side && one.stands(); }); }
  };
  struct Challenge { Ref<Player> by, whom; double until; };

  // ---- who may strike whom
  const Fight* fight_of(const Player& p) const;
  static int side_of(const Fight& f, const Player& p);
  One* part_of(const Player& p);
  bool by_other_side(const Player& p, const Fighter* by) const;
  bool in_open(const Player& p) const;           // whether he can meet a foe where he stands, without being asked
  void enemies(const Player& p, std::vector<Player*>& all) const;
  bool beat(Player& whom, Player& by);
  void fell(Player& fallen, Fighter* by);
  s_pvp_sides sides(const Player& p) const;
  void tell_sides(Player& p) const;

  // ---- duels
  std::string challenge(Player& p, std::string_view name);
  std::string answer(Player& p, bool yes);
  bool free(const Player& p) const;              // for a fight of this kind
  std::string busy(const Player& p) const;       // with what he will soon be done; empty: nothing of that kind

  // ---- the arena
  std::string arena_word(Player& p, std::string_view word);
  void enter_ring(const ArenaRow::Sides& sides);
  void rate(const Fight& f, const One& one, double result);
  std::string first_ranks() const;               // who stands highest, in a line

  // ---- fights
  void begin(Fight f);
  void watch();
  bool go_on(Fight& f);                          // false: it is over
  void end(Fight& f);
  static void free_of(Player& p, const Player& foe);
  static void put_back(const Fight& f, const One& one);
  void leave(Player& p);

  struct Ranked : arena::Record {
    std::string name;
    static void fields(auto& r, auto&& f) { f("name", r.name, 40); Record::fields(r, f); }
  };
  void board(const Fellow& who, const std::string& what, const std::string& arg);

  Main& main;
  Realm& realm;
  Guilds& guilds;
  std::vector<Fight> fights;
  std::vector<Challenge> asked;
  Book<std::map<std::string, Ranked>> ranks;     // by the characters' keys
  Excerpt<std::string> best;
  ArenaRow row;
};
