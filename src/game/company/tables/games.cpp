#include "game/company/tables/games.h"
#include <utility>
#include "engine/base/contains.h"

namespace {
std::vector<i64> wholes(const auto& pieces) { return {pieces.begin(), pieces.end()}; }

// ---- table

class Backgammon final : public TableGame {
 public:
  explicit Backgammon(Random& chance) : chance(chance) {
    i64 a = 0, b = 0;
    while (a == b) a = chance.whole(1, 6), b = chance.whole(1, 6);
    turn = a < b;
  }
  std::string act(const c_tg& w) override {
    if (w.what == "roll" && !rolled) {
      const int a = int(chance.whole(1, 6)), b = int(chance.whole(1, 6));
      dice = dice_of(a, b), rolled = true;
    } else if (w.what == "move" && rolled) {
      const TableStep s{int(w.a), int(w.b)};
      const auto can = steps_now(board, dice);
      if (!contains(can, s)) return "";
      board = after_step(board, s);
      dice.erase(std::find(dice.begin(), dice.end(), s.die));
    } else return "";
    if (board.won()) won = turn, mart = board.mart();
    else if (steps_now(board, dice).empty()) turn = 1 - turn, board = board.turned(), rolled = false;
    return "";
  }
  void tell(i64 seat, s_tg& m) const override {
    const TableBoard seen = seat == 1 - turn ? board.turned() : board;  // who only looks sees it as the one who plays
    m.mine = wholes(seen.mine), m.his = wholes(seen.his), m.dice = wholes(dice);
    if (seat == turn && rolled && won < 0) for (const TableStep& s : steps_now(board, dice)) m.can.push_back({s.from, s.die});
  }

 private:
  Random& chance;
  TableBoard board = TableBoard::first();  // as he sees it whose turn it is
  Dice dice;
  bool rolled = false;
};

// ---- remi

std::optional<remi::Tiles> tiles_of(const std::vector<std::string>& names) {
  remi::Tiles all;
  for (const std::string& n : names) {
    const auto t = remi::tile(n);
    if (!t) return std::nullopt;
    all.push_back(*t);
  }
  return all;
}

class Remi final : public TableGame {
 public:
  Remi(Random& chance, size_t players) : hands(players), opened(players) {
    pile = remi::all();
    for (size_t i = pile.size(); i > 1; --i) std::swap(pile[i - 1], pile[size_t(chance.whole(0, i64(i) - 1))]);
    turn = chance.whole(0, i64(players) - 1);
    for (size_t i = 0; i < players; ++i) for (int n = 0; n < remi::HAND + (i64(i) == turn); ++n) hands[i].push_back(take());
    drawn = true;  // who begins has one more
  }
  std::string act(const c_tg& w) override {
    if (w.what == "draw" && !drawn) return draw(w.a != 0);
    if (!drawn) return "";
    if (w.what == "lay") return w.a < 0 ? lay(w) : add(w);
    if (w.what == "move") return throw_one(w.text);
    return "";
  }
  void tell(i64 seat, s_tg& m) const override {
    if (seat >= 0) m.hand = remi::names(hands[size_t(seat)]), m.opened = opened[size_t(seat)], m.must = must && seat == turn ? remi::name(*must) : "";
    for (const remi::Tiles& h : hands) m.counts.push_back(std::ssize(h));
    for (const remi::Tiles& r : rows) m.rows.push_back(remi::names(r));
    m.last = thrown ? remi::name(*thrown) : "", m.pile = std::ssize(pile), m.drawn = drawn;
  }

 private:
  remi::Tiles& hand() { return hands[size_t(turn)]; }
  const remi::Tiles& hand() const { return hands[size_t(turn)]; }
  bool open() const { return opened[size_t(turn)]; }
  remi::Tile take() {
    const remi::Tile t = pile.back();
    pile.pop_back();
    return t;
  }
  void give(const remi::Tiles& tiles) { for (const remi::Tile t : tiles) hand().erase(std::find(hand().begin(), hand().end(), t)); }
  void laid(const remi::Tiles& tiles) { if (must && contains(tiles, *must)) must.reset(); }

  std::string draw(bool last) {
    if (last && !thrown) return "";
    if (last) hand().push_back(*thrown), must = *std::exchange(thrown, std::nullopt);
    else if (pile.empty()) return end_by_points(), "";
    else hand().push_back(take());
    drawn = true;
    return "";
  }
  std::string lay(const c_tg& w) {
    std::vector<remi::Tiles> sets;
    remi::Tiles all;
    for (const auto& names : w.tiles) {
      const auto t = tiles_of(names);
      if (!t) return "";
      sets.push_back(*t);
      all.insert(all.end(), t->begin(), t->end());
    }
    if (std::string why = remi::lay_new(hand(), sets, open(), must); !why.empty()) return why;
    give(all);
    laid(all);
    rows.insert(rows.end(), sets.begin(), sets.end());
    opened[size_t(turn)] = true;
    return "";
  }
  std::string add(const c_tg& w) {
    const auto t = w.tiles.size() == 1 ? tiles_of(w.tiles[0]) : std::nullopt;
    if (!t || !open() || w.a >= std::ssize(rows)) return "";
    remi::Tiles left = hand();
    for (const remi::Tile one : *t) {
      const auto at = std::find(left.begin(), left.end(), one);
      if (at == left.end()) return "";
      left.erase(at);
    }
    const auto added = remi::add(rows[size_t(w.a)], *t, w.b != 0);
    if (!added) return "Piesele acestea nu fac o formație.";
    if (left.empty() && !added->joker_freed) return "Păstrează o piesă, ca s-o arunci.";
    hand() = std::move(left);
    if (added->joker_freed) hand().push_back(remi::JOKER);
    rows[size_t(w.a)] = added->formation;
    laid(*t);
    return "";
  }
  std::string throw_one(const std::string& name) {
    const auto t = remi::tile(name);
    const auto at = t ? std::find(hand().begin(), hand().end(), *t) : hand().end();
    if (at == hand().end()) return "";
    if (must && *must != *t) return "Piesa luată de jos intră în etalare, sau o arunci înapoi.";
    hand().erase(at);
    thrown = *t, must.reset(), drawn = false;
    if (hand().empty()) return end(turn), "";
    turn = (turn + 1) % std::ssize(hands);
    return "";
  }
  void end(i64 winner) {
    won = winner, mart = true;
    for (size_t i = 0; i < hands.size(); ++i) if (i64(i) != winner && opened[i]) mart = false;
  }
  void end_by_points() {
    const auto least = std::min_element(hands.begin(), hands.end(), [](auto& a, auto& b) { return remi::left_in_hand(a) < remi::left_in_hand(b); });
    end(least - hands.begin());
  }

  std::vector<remi::Tiles> hands, rows;
  std::vector<bool> opened;
  remi::Tiles pile;
  std::optional<remi::Tile> thrown, must;  // must: taken from the table in this turn, and not laid yet
  bool drawn = false;
};

// ---- the house

c_tg house_at_table(const s_tg& m) {
  if (m.can.empty()) return {.what = "roll"};
  TableBoard board;
  std::copy(m.mine.begin(), m.mine.end(), board.mine.begin());
  std::copy(m.his.begin(), m.his.end(), board.his.begin());
  const auto play = house_plays(board, Dice(m.dice.begin(), m.dice.end()));
  return play.empty() ? c_tg{} : c_tg{.what = "move", .a = play[0].from, .b = play[0].die};
}

c_tg house_at_remi(const s_tg& m) {
  const remi::Tiles hand = tiles_of(m.hand).value_or(remi::Tiles());
  const auto last = remi::tile(m.last), must = remi::tile(m.must);
  if (!m.drawn) {
    if (!last) return {.what = "draw"};
    remi::Tiles with = hand;
    with.push_back(*last);
    const auto sets = remi::best_formations(with);
    const bool used = std::any_of(sets.begin(), sets.end(), [&](auto& s) { return contains(s, *last); });
    const bool better = used && remi::worth(sets) > remi::worth(remi::best_formations(hand)) && (m.opened || remi::worth(sets) >= remi::TO_OPEN);
    return {.what = "draw", .a = better};
  }
  const auto sets = remi::best_formations(hand);
  if (!sets.empty() && (m.opened || remi::worth(sets) >= remi::TO_OPEN)) {
    c_tg w{.what = "lay", .a = -1};
    for (const remi::Tiles& s : sets) w.tiles.push_back(remi::names(s));
    if (w.tiles.size() <= 5 && remi::lay_new(hand, sets, m.opened, must).empty()) return w;
  }
  if (m.opened && hand.size() > 1)
    for (const remi::Tile t : hand)
      for (size_t r = 0; t != remi::JOKER && r < m.rows.size(); ++r)
        for (const bool before : {false, true})
          if (remi::add(*tiles_of(m.rows[r]), {t}, before)) return {.what = "lay", .a = i64(r), .b = before, .tiles = {{remi::name(t)}}};
  return {.what = "move", .text = remi::name(must ? *must : remi::to_throw(hand))};
}
}  // namespace

c_tg house_plays(const s_tg& seen) { return seen.mine.empty() ? house_at_remi(seen) : house_at_table(seen); }
c_tg TableGame::house() const {
  s_tg seen;
  tell(turn, seen);
  return house_plays(seen);
}

std::unique_ptr<TableGame> TableGame::table(Random& chance) { return std::make_unique<Backgammon>(chance); }
std::unique_ptr<TableGame> TableGame::remi(Random& chance, size_t players) { return std::make_unique<Remi>(chance, players); }
