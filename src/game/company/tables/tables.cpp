#include "game/company/tables/tables.h"
#include "engine/base/log.h"
#include "game/door/accounts/accounts.h"
#include "game/fight/fights.h"
#include "game/hub/rounds.h"
#include "game/people/player/dancing.h"

namespace {
constexpr double TURN = 60, AWAY = 120, SHOWN = 15;  // seconds; SHOWN: how long a finished game stays on the table
constexpr int LATE = 2;                              // turns
constexpr double ON_CHAIR = 0.5;                     // metres within which he sits
constexpr const char* LOST = "Ai pierdut jocul de la han: Hangița ți-a luat locul.";
}  // namespace

Tables::Tables(Main& main) : main(main), realm(main.services.need<Realm>()), scores(main, "tablegames.json"), best(scores, [this] {
  std::vector<s_tg_ranks::Row> rows;
  for (const auto& [name, s] : scores.now) rows.push_back({name, s.table.won + s.remi.won, s.table.games + s.remi.games, s.table.mart + s.remi.mart});
  const auto last = rows.begin() + std::min<i64>(std::ssize(rows), 10);
  std::partial_sort(rows.begin(), last, rows.end(), [](auto& a, auto& b) { return std::tuple(b.won, a.games, a.name) < std::tuple(a.won, b.games, b.name); });
  rows.erase(last, rows.end());
  return rows;
}), seats(main, [this] {
  s_tg_seats m;
  for (const Table& t : tables) {
    m.tables.push_back({t.game});
    for (const Seat& s : t.seats) m.tables.back().names.push_back(s.name);
  }
  return m;
}) {
  main.calls.on<c_tg>([this](Peer from, const c_tg& m) { if (Player* p = this->main.player(from)) hear(*p, m); });
  realm.on("tables", [this](const Fellow& who, const std::string& what, const std::string& arg) {
    Result r;
    if (what == "ranks") {
      s_tg_ranks m{best()};
      standings.each([&](const auto& add) { add(who, m); });
      realm.send(who.key, m);
    } else if (who.key.empty() && from_value(from_json(arg).value_or(Value()), r)) count(r);
  });
  main.characters->entered.add(Characters::LAST, [this](Player& p) { if (const auto [t, seat] = of(p); t) this->main.calls.send(p.id, seen(*t, i64(seat))); });
  main.accounts->forgotten.add([this](const std::string& key) {
    for (Table& t : tables) for (size_t i = 0; i < t.seats.size(); ++i) if (t.seats[i].key == key) return leave(t, i);
  });
  main.accounts->deleted.add([this](const std::string& account) {
    if (!scores.closed() && std::erase_if(scores.now, [&](const auto& s) { return Accounts::key(s.first) == account; })) scores.changed();
  });
  Rounds& rounds = main.services.need<Rounds>();
  rounds.every(10, [this] { for (Table& t : tables) step(t, 1 / 6.0); });
}

std::pair<Tables::Table*, size_t> Tables::of(const Player& p) {
  const std::string key = Realm::key(p);
  for (Table& t : tables) for (size_t i = 0; i < t.seats.size(); ++i) if (t.seats[i].key == key && !t.seats[i].lost) return {&t, i};
  return {nullptr, 0};
}
size_t Tables::nearest(const Player& p) const {
  size_t best = tables.size();
  double reach = REACH;
  for (size_t i = 0; i < tables.size(); ++i)
    if (const double d = level_distance(p.position(), inn::TABLES[i]); d < reach) best = i, reach = d;
  return best;
}

void Tables::hear(Player& p, const c_tg& m) {
  if (m.what == "ranks") return realm.ask("tables", p, "ranks", "");
  const auto [t, seat] = of(p);
  if (m.what == "open") {
    if (t) main.calls.send(p.id, seen(*t, i64(seat)));
    else if (const size_t n = nearest(p); n < tables.size()) main.calls.send(p.id, seen(tables[n], -1));
  } else if (m.what == "sit") sit(p, m.text);
  else if (!t) return;
  else if (m.what == "start" && !t->play) start(*t);
  else if (m.what == "leave") leave(*t, seat);
  else if (t->play && t->play->won < 0 && t->play->turn == i64(seat)) {
    t->seats[seat].late = 0;
    act(*t, m, &p);
  }
}

void Tables::sit(Player& p, const std::string& game) {
  const size_t n = nearest(p);
  if (n == tables.size() || of(p).first || p.dead || (game != "table" && game != "remi")) return;
  if (main.fights->duels.first(p)) return main.tell(p, "Ești în luptă. Așteaptă puțin.");
  Table& t = tables[n];
  if (t.play && t.play->won >= 0) clear(t);
  if (t.play || t.seats.size() >= (t.game == "table" ? 2u : 4u)) return main.tell(p, "Masa e ocupată.");
  if (t.game.empty()) t.game = game;  // the first chooses
  t.seats.push_back({Realm::key(p), p.label});
  p.get_off();
  const dvec2 at = inn::chair(n, t.seats.size() - 1);
  p.put(main.world.ground.on_ground({at.x, 0, at.y}, 0.05));
  if (t.game == "table" && t.seats.size() == 2) start(t);
  else tell(t);
}

void Tables::start(Table& t) {
  if (t.seats.size() == 1) t.seats.push_back({"", HOUSE});
  t.play = t.game == "table" ? TableGame::table(main.chance) : TableGame::remi(main.chance, t.seats.size());
  t.turn_ends = main.clock + TURN, t.house_acts = main.clock + 1;
  tell(t);
}

/// Who leaves a game has lost it, also when nobody stays to win it. `why`: what he is told when he didn't ask for it.
void Tables::leave(Table& t, size_t seat, const char* why) {
  Seat& s = t.seats[seat];
  const bool plays = t.play && t.play->won < 0;
  if (Player* p = realm.here(s.key)) {
    main.calls.send(p->id, s_tg{});
    if (plays && *why) main.tell(*p, why);
  }
  if (plays) s.lost = true;
  else if (t.play) s.key.clear();  // a finished game shows its people in their order
  else t.seats.erase(t.seats.begin() + std::ptrdiff_t(seat));
  if (std::all_of(t.seats.begin(), t.seats.end(), [](const Seat& one) { return one.house(); })) {
    if (plays) t.play->won = i64(seat), end(t);
    t = {};
  }
  tell(t);
}
/// The table is free again, and who still sat there knows it.
void Tables::clear(Table& t) {
  const Table was = std::exchange(t, {});
  for (const Seat& s : was.seats) if (const Player* p = s.house() ? nullptr : realm.here(s.key)) main.calls.send(p->id, s_tg{});
  seats.tell_if_new();
}

void Tables::act(Table& t, const c_tg& wish, Player* p) {
  const i64 before = t.play->turn;
  const std::string why = t.play->act(wish);
  if (p && !why.empty()) main.tell(*p, why);
  if (p && wish.what == "roll" && t.play->turn != before) main.tell(*p, "Cu zarurile acestea nu poți muta nimic.");
  if (t.play->turn != before) t.turn_ends = main.clock + TURN;
  t.house_acts = main.clock + main.chance.real(1, 2);
  if (t.play->won >= 0) end(t);
  tell(t);
}

void Tables::step(Table& t, double dt) {
  if (t.game.empty()) return;
  const size_t n = size_t(&t - tables.data());
  for (size_t i = 0; i < t.seats.size(); ++i) {
    Seat& s = t.seats[i];
    if (s.house()) continue;
    Player* p = realm.here(s.key);
    const bool there = p && !p->dead && level_distance(p->position(), inn::TABLES[n]) < REACH;
    s.away = there ? 0 : s.away + dt;
    if (there) rest(*p, n, i);
    if (there || (t.play && t.play->won < 0 && s.away < AWAY)) continue;
    return leave(t, i, LOST);  // the others' turn comes with the next step
  }
  if (!t.play) return;
  if (t.play->won >= 0) {
    if (main.clock > t.clears) clear(t);
    return;
  }
  Seat& s = t.seats[size_t(t.play->turn)];
  if (s.house() ? main.clock < t.house_acts : main.clock < t.turn_ends) return;
  if (s.house()) return act(t, t.play->house());
  const i64 turn = t.play->turn;  // he was too slow: she plays it for him
  for (int i = 0; i < 30 && t.play->turn == turn && t.play->won < 0; ++i) t.play->act(t.play->house());
  t.turn_ends = main.clock + TURN;
  if (t.play->won >= 0) end(t);
  else if (++s.late >= LATE) return leave(t, size_t(turn), LOST);
  tell(t);
}

/// Who stands before his chair sits, his face to the table.
void Tables::rest(Player& p, size_t table, size_t seat) const {
  const vec3 at = p.position();
  if (length(inn::chair(table, seat) - dvec2(at.x, at.z)) > ON_CHAIR || length(p.in.direction) > 0.01) return;
  p.face({inn::TABLES[table].x, 0, inn::TABLES[table].y});
  p.pockets.of<Sitting>().until = main.clock + 0.5;
}

void Tables::end(Table& t) {
  t.clears = main.clock + SHOWN;
  const auto who = [](const Seat& s) { return s.key.empty() ? Result::Who{HOUSE} : Result::Who{s.name, s.key.substr(0, s.key.find('#'))}; };
  const Seat& first = t.seats[size_t(t.play->won)];
  Result r{first.lost ? Result::Who{HOUSE} : who(first), t.game, t.play->mart};  // who left has lost, and the house won in his place
  for (const Seat& s : t.seats) if (&s != &first || s.lost) r.others.push_back(who(s));
  say("SERVER t=%.0f %s won at %s%s", main.clock, r.winner.name, r.game, r.mart ? " (mart)" : "");
  realm.report("tables", "result", to_json(to_value(r)));
}

void Tables::count(const Result& r) {
  if (scores.closed()) return;
  const auto played = [&](const Result::Who& who, bool won) {
    if (who.account.empty()) return;
    Scores& his = scores.now[who.name];
    Score& s = r.game == "table" ? his.table : his.remi;
    ++s.games, s.won += won, s.mart += won && r.mart;
  };
  played(r.winner, true);
  for (const Result::Who& who : r.others) played(who, false);
  scores.changed();
  finished(r);
}

// ---- what they see

s_tg Tables::seen(const Table& t, i64 seat) const {
  s_tg m{.game = t.game, .seat = seat};
  for (const Seat& s : t.seats) m.names.push_back(s.lost ? HOUSE : s.name);
  if (!t.play) return m;
  m.live = t.play->won < 0;
  m.turn = t.play->turn;
  m.won = t.play->won;
  m.mart = t.play->mart;
  m.left = clamp(t.turn_ends - main.clock, 0, TURN);
  t.play->tell(seat, m);
  return m;
}
void Tables::tell(const Table& t) {
  for (size_t i = 0; i < t.seats.size(); ++i) {
    const Player* p = t.seats[i].house() ? nullptr : realm.here(t.seats[i].key);
    if (p) main.calls.send(p->id, seen(t, i64(i)));
  }
  seats.tell_if_new();
}
