// Server: what solving challenges gives in the game. At a terminal a player puts powers into a few slots; whoever has a rule that one of
// them changes asks `has_perk(p, "net1")`. Some that belong to nothing else act here.
#pragma once
#include "game/academy/powers/rules.h"
#include "game/academy/standing/standing.h"
#include "game/hub/realm/realm.h"
#include "game/people/player/player.h"

class Powers {
 public:
  explicit Powers(Main& main);
  /// With "crypto2" the first hint of each day costs nothing. True: this is the one, and he has had it now.
  bool free_hint(Player& p);
  /// He has opened his graph: a good moment for fresh figures.
  Joined<std::function<void(Player&)>> looks;
  Main& main;

 private:
  struct Own {  // of somebody who plays here
    bool read = false;
    PowerChoice choice;
    graph::Levels levels;
    std::vector<std::string> active;
  };
  struct Kept {  // of somebody who may be away
    PowerChoice choice;
    Standing standing;
    i64 reckoned = 0;  // unix time
    std::vector<std::string> active;
  };

  static Task<> follow(Powers& of, Ref<Player> p);
  void reckon(Player& p, bool tells);   // which ones work now; `tells` him which have stopped
  Later<PowerChoice> choice_of(const std::string& account) const;
  static Task<> keep(Powers& of, std::string account, PowerChoice choice);
  static Task<> learn(Powers& of, std::string account);
  static Task<> learn_all(Powers& of);
  bool works(std::string_view account, std::string_view power);

  std::string answer(Player& p, const c_power& asks);
  std::string choose(Player& p, const c_power& asks);
  std::string jump(Player& p);
  void share_pin(const Player& p, std::string_view at);
  void show_group(const Player& p) const;
  void fell(Player& p, const Fighter* by);
  static Task<> open_graph(Powers& of, Ref<Player> p);
  void show_graph(const Player& p) const;

  Standings& standings;
  Realm& realm;
  std::map<std::string, Kept, std::less<>> chosen;  // on the leading program: by accounts, also of those who are away

 public:
  Tasks tasks;
};
