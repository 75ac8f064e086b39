// Server: guilds as every room may know them, on each program: who belongs to which, its name, tag and colour. Tags over heads, outposts,
// wars and duels ask here. How a guild is founded, led and left is company's, which alone writes in the book, on the leading program:
//
//   Guilds& guilds = main.services.need<Guilds>();
//   if (const Guild* g = guilds.find(guilds.of(p))) g->tag;
//   guilds.pay(id, due);                          // into its bank, from any program
//   guilds.tell(id, text);                        // all of its members, wherever they play
#pragma once
#include <unordered_map>
#include "game/hub/realm/book.h"

struct Guild {
  struct Member {
    std::string name, klass;
    i64 rank = 0, level = 1;
    static void fields(auto& r, auto&& f) { f("name", r.name, 40); f("rank", r.rank, 0, 2); f("lvl", r.level, 1, 1000); f("klass", r.klass, 40); }
  };
  std::string name, tag;
  vec3 rgb{0.8f};
  Color color() const { return {rgb.x, rgb.y, rgb.z}; }
  i64 bank = 0;
  std::map<std::string, Member> members;         // by the characters' keys
  static void fields(auto& r, auto&& f) { f("name", r.name, 40); f("tag", r.tag, 12); f("color", r.rgb); f("bank", r.bank); f("members", r.members, 200); }
};

class Guilds {
 public:
  struct War {
    i64 a = 0, b = 0, a_kills = 0, b_kills = 0, until = 0;  // until: in unix time
    static void fields(auto& r, auto&& f) { f("a", r.a); f("b", r.b); f("as", r.a_kills); f("bs", r.b_kills); f("until", r.until); }
  };
  explicit Guilds(Main& main);
  const Guild* find(i64 id) const;               // null: there is none, or none any more
  i64 of(const Player& p) const;                 // 0: none
  i64 of(const std::string& key) const;          // of a character, also of one who isn't here
  void tell(i64 id, const std::string& text) const;
  void mention(i64 id, const std::string& text) const;  // it waits until their fights are over
  void pay(i64 id, i64 kreds);
  const War* war_of(i64 id) const;               // null: it is at peace
  bool at_war(i64 a, i64 b) const;
  Joined<std::function<void()>> heard;           // somebody joined or left, a guild began or ended; on every program

  // ---- what it holds in the land, for its window; whoever runs that joins
  Joined<std::function<std::vector<i64>()>> forts;  // who holds each; 0: nobody
  Joined<std::function<std::string(Player&, i64 fort)>> travel;  // the answer for him

  // ---- on the leading program
  struct Table {
    i64 next = 1;
    std::map<i64, Guild> guilds;
    std::vector<War> wars;
    std::map<std::string, i64> shares;           // by characters: all that banks ever shared out to each; he knows how much of it he has had
    static void fields(auto& r, auto&& f) { f("next", r.next); f("guilds", r.guilds, 100'000); f("wars", r.wars, 100'000); f("shares", r.shares, 1'000'000'000); }
  };
  Book<Table> book;
  void changed();                                // says who has written in it

 private:
  void learn();
  Realm& realm;
  std::unordered_map<std::string, i64> whose;    // by the characters' keys
};
