// Server: nothing that somebody of the village hands out begins by itself. It is offered first, and only who accepts is changed by it.
// A talk asks in its middle, and is run again once he has said yes:
//
//   if (!missions.confirm(p, phrase("captain:%d", work.task), "Sarcina Căpitanului Radu", text)) return {};
//   work.accepted = true;
//
// Or it lets him choose one of several:
//
//   const OfferBoard board{.key = "huntpick:vale", .serial = hunts.done, .title = "Vânători repetabile", .about = "Alege unul dintre..."};
//   missions.put_up(p, board, rows);
//   if (const auto n = missions.taken(p, board, rows)) begin(p, *n);   // in the talk that runs once he has chosen
#pragma once
#include <functional>
#include <map>
#include <optional>
#include "engine/net/calls.h"

class Main;
class Player;

struct Offer {
  i64 id = 0;            // the screen answers with it
  std::string key;       // what is offered: "captain:3"
  std::string title, body;
  std::string npc;       // by whom
  double expires = 0;    // on the hub's clock
  i64 board = 0;         // which one: those that stand on one board are shown together; 0: it stands alone
  std::string heading{}, about{};  // of its board
  static void fields(auto& r, auto&& f) {
    f("id", r.id);
    f("key", r.key, 200);
    f("title", r.title, 200);
    f("body", r.body, 2000);
    f("npc", r.npc, 40);
    f("expires", r.expires);
    f("board", r.board);
    f("heading", r.heading, 200);
    f("about", r.about, 1000);
  }
  /// The board's own key, "huntpick:vale", before its serial and the row's key.
  std::string_view of() const { return std::string_view(key).substr(0, key.rfind(':', key.rfind(':') - 1)); }
};
/// Several offers of which he takes one.
struct OfferBoard {
  std::string key;       // its first part, before a colon, tells which talk runs again
  i64 serial = 0;        // another one once something was taken or ended: who still sees the old board can't take from it
  std::string title, about;
  struct Row { std::string key, title, body; };  // no colon in the key
  std::string of(const Row& row) const { return phrase("%s:%d:%s", key, serial, row.key); }

  // One that always holds the last few for which he is strong enough.
  static constexpr i64 LATEST = 3;
  static constexpr const char* ABOUT_LATEST =
      "Alege unul dintre ultimele trei contracte deblocate. Le poți repeta; când apare unul nou, cel mai vechi iese din ofertă. Contractul acceptat rămâne activ.";
};
struct s_mission_offer {
  Offer offer;
  static constexpr Wire wire{"s_mission_offer", TO_SCREEN};
  static void fields(auto& m, auto&& f) { f("offer", m.offer); }
};

class Missions {
 public:
  static constexpr double LIFE = 180;  // seconds in which an offer may be accepted

  explicit Missions(Main& main);
  /// What runs again when an offer is accepted whose key begins so, before the first colon.
  void on(std::string kind, std::function<std::string(Player&)> talk) { talks[std::move(kind)] = std::move(talk); }
  /// True: he has just accepted exactly this. False: it was offered, and the talk ends here.
  bool confirm(Player& p, const std::string& key, std::string title, std::string body);
  /// Such an offer lies before him, unanswered.
  bool waits(Player& p, std::string_view key) const;
  /// In place of an older one.
  void put_up(Player& p, const OfferBoard& board, const std::vector<OfferBoard::Row>& rows);
  /// The row that he has just taken; none: it isn't on the board any more, and he hears `EXPIRED`.
  std::optional<size_t> taken(Player& p, const OfferBoard& board, const std::vector<OfferBoard::Row>& rows);
  static constexpr const char* EXPIRED = "Oferta a expirat. Vorbește din nou cu personajul.";

 private:
  void offer(Player& p, Offer what);
  std::string reply(Player& p, i64 token, bool accepts);
  Main& main;
  std::map<std::string, std::function<std::string(Player&)>> talks;
};
