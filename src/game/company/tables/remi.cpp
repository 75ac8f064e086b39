#include "game/company/tables/remi.h"
#include <algorithm>
#include <utility>
#include "engine/base/contains.h"
#include "engine/base/text.h"

namespace remi {
namespace {
constexpr std::string_view LETTERS = "RGAN";
int color(Tile t) { return t / NUMBERS; }
int number(Tile t) { return t % NUMBERS + 1; }
Tile of(int color, int number) { return Tile(color * NUMBERS + (number - 1) % NUMBERS); }
int points_in_run(int place) { return place >= 10 ? 10 : 5; }  // 14 is the 1 after 13
int points_in_group(int n) { return n == 1 ? 25 : n >= 10 ? 10 : 5; }

std::optional<Formation> run_of(const Tiles& tiles) {
  const auto real = std::find_if(tiles.begin(), tiles.end(), [](Tile t) { return t != JOKER; });
  const int at = int(real - tiles.begin()), c = color(*real), n = number(*real);
  const int first = (n == 1 && at ? NUMBERS + 1 : n) - at;
  if (first < 1 || first + int(tiles.size()) - 1 > NUMBERS + 1 || int(tiles.size()) > NUMBERS) return std::nullopt;
  Formation f{.tiles = tiles, .run = true};
  for (size_t i = 0; i < tiles.size(); ++i) {
    const int place = first + int(i);
    if (tiles[i] == JOKER) f.joker_stands_for = of(c, place);
    else if (tiles[i] != of(c, place)) return std::nullopt;
    f.points += points_in_run(place);
  }
  return f;
}
std::optional<Formation> group_of(const Tiles& tiles) {
  if (tiles.size() > COLORS) return std::nullopt;
  Formation f{.tiles = tiles};
  int n = 0, seen = 0;
  for (const Tile t : tiles) {
    if (t == JOKER) continue;
    if ((n && number(t) != n) || seen >> color(t) & 1) return std::nullopt;
    n = number(t), seen |= 1 << color(t);
  }
  f.points = int(tiles.size()) * points_in_group(n);
  if (contains(tiles, JOKER)) for (int c = 0; c < COLORS; ++c) if (!(seen >> c & 1)) f.joker_stands_for = of(c, n);
  return f;
}
/// False when one of them isn't there.
bool take_out(Tiles& hand, const Tiles& tiles) {
  for (const Tile t : tiles) {
    const auto at = std::find(hand.begin(), hand.end(), t);
    if (at == hand.end()) return false;
    hand.erase(at);
  }
  return true;
}
}  // namespace

std::string name(Tile t) { return t == JOKER ? "J" : LETTERS[size_t(color(t))] + std::to_string(number(t)); }
std::optional<Tile> tile(std::string_view text) {
  if (text == "J") return JOKER;
  const size_t c = text.empty() ? LETTERS.npos : LETTERS.find(text[0]);
  const i64 n = text.size() > 1 && is_whole(text.substr(1)) ? to_whole(text.substr(1)) : 0;
  return c == LETTERS.npos || n < 1 || n > NUMBERS ? std::nullopt : std::optional(of(int(c), int(n)));
}
std::vector<std::string> names(const Tiles& tiles) {
  std::vector<std::string> all;
  for (const Tile t : tiles) all.push_back(name(t));
  return all;
}
Tiles all() {
  Tiles t;
  for (int twice = 0; twice < 2; ++twice) for (int i = 0; i <= JOKER; ++i) t.push_back(Tile(i));
  return t;
}

std::optional<Formation> formation(const Tiles& tiles) {
  if (tiles.size() < 3 || std::count(tiles.begin(), tiles.end(), JOKER) > 1) return std::nullopt;
  const auto group = group_of(tiles);
  return group ? group : run_of(tiles);
}
int worth(const std::vector<Tiles>& formations) {
  int points = 0;
  for (const Tiles& f : formations) points += formation(f)->points;
  return points;
}
std::optional<Tiles> arranged(Tiles tiles) {
  std::sort(tiles.begin(), tiles.end());
  const bool joker = !tiles.empty() && tiles.back() == JOKER;
  if (joker) tiles.pop_back();
  std::optional<Formation> best;
  for (size_t ones = 0; ones < 2 && !tiles.empty(); ++ones, std::rotate(tiles.begin(), tiles.begin() + 1, tiles.end()))  // a 1 may stand after 13
    for (size_t at = 0; at <= (joker ? tiles.size() : 0); ++at) {
      Tiles with = tiles;
      if (joker) with.insert(with.begin() + std::ptrdiff_t(at), JOKER);
      if (const auto f = formation(with); f && (!best || f->points > best->points)) best = f;
    }
  return best ? std::optional(best->tiles) : std::nullopt;
}
int left_in_hand(const Tiles& hand) {
  int sum = 0;
  for (const Tile t : hand) sum += t == JOKER ? 50 : points_in_group(number(t));
  return sum;
}

std::string lay_new(const Tiles& hand, const std::vector<Tiles>& formations, bool opened, std::optional<Tile> must) {
  Tiles left = hand;
  int points = 0;
  bool laid = !must;
  for (const Tiles& tiles : formations) {
    const auto f = formation(tiles);
    if (!f || !take_out(left, tiles)) return "Piesele acestea nu fac o formație.";
    points += f->points;
    laid = laid || contains(tiles, *must);
  }
  if (formations.empty()) return "Piesele acestea nu fac o formație.";
  if (!opened && points < TO_OPEN) return phrase("Prima etalare are nevoie de %d de puncte; acestea fac %d.", TO_OPEN, points);
  if (left.empty()) return "Păstrează o piesă, ca s-o arunci.";
  return laid || opened ? "" : "Piesa luată de jos intră în etalare.";
}

std::optional<Added> add(const Tiles& on, const Tiles& tiles, bool before) {
  const auto now = formation(on);
  if (!now || tiles.empty()) return std::nullopt;
  const auto joker = std::find(on.begin(), on.end(), JOKER);
  if (tiles.size() == 1 && joker != on.end() && tiles[0] != JOKER) {  // its true tile frees it
    Tiles with = on;
    with[size_t(joker - on.begin())] = tiles[0];
    const bool fits = now->run ? tiles[0] == now->joker_stands_for : formation(with).has_value();
    if (fits) return Added{with, true};
  }
  Tiles with = on;
  with.insert(before ? with.begin() : with.end(), tiles.begin(), tiles.end());
  return formation(with) ? std::optional(Added{with}) : std::nullopt;
}

// ---- the house

namespace {
/// Every formation that the hand holds, without jokers and with one.
std::vector<Formation> possible(const Tiles& hand) {
  std::vector<Formation> all;
  bool has[JOKER + 1] = {};
  for (const Tile t : hand) has[t] = true;
  const auto keep = [&](const Tiles& tiles) { if (const auto f = formation(tiles)) all.push_back(*f); };
  for (int n = 1; n <= NUMBERS; ++n)
    for (int colors = 1; colors < 1 << COLORS; ++colors) {
      Tiles tiles;
      for (int c = 0; c < COLORS; ++c) if (colors >> c & 1) tiles.push_back(of(c, n));
      if (std::any_of(tiles.begin(), tiles.end(), [&](Tile t) { return !has[t]; })) continue;
      keep(tiles);
      if (has[JOKER]) tiles.push_back(JOKER), keep(tiles);
    }
  for (int c = 0; c < COLORS; ++c)
    for (int from = 1; from <= NUMBERS; ++from) {
      Tiles tiles;
      bool joker = has[JOKER];
      for (int place = from; place <= NUMBERS + 1 && place < from + NUMBERS; ++place) {
        if (!has[of(c, place)] && !std::exchange(joker, false)) break;
        tiles.push_back(has[of(c, place)] ? of(c, place) : JOKER);
        keep(tiles);
      }
    }
  return all;
}
int best(const Tiles& hand, const std::vector<Formation>& all, size_t from, std::vector<Tiles>& laid, int& tries) {
  int most = 0;
  for (size_t i = from; i < all.size() && --tries > 0; ++i) {
    Tiles left = hand;
    if (!take_out(left, all[i].tiles) || left.empty()) continue;
    std::vector<Tiles> more;
    const int points = all[i].points + best(left, all, i, more, tries);
    if (points <= most) continue;
    most = points;
    laid = std::move(more);
    laid.push_back(all[i].tiles);
  }
  return most;
}
/// How well two go together: the same number, the next one, one apart. After 13 comes 1.
int kinship(Tile a, Tile b) {
  if (number(a) == number(b)) return 2;
  if (color(a) != color(b)) return 0;
  const int apart = std::abs(number(a) - number(b));
  return apart == 1 || apart == 12 ? 2 : apart == 2 || apart == 11 ? 1 : 0;
}
int neighbours(Tile t, const Tiles& hand) {
  int sum = 0;
  for (const Tile o : hand) if (o != JOKER && o != t) sum += kinship(o, t);
  return sum;
}
}  // namespace

std::vector<Tiles> best_formations(const Tiles& hand) {
  std::vector<Formation> all = possible(hand);
  std::stable_sort(all.begin(), all.end(), [](auto& a, auto& b) { return a.points > b.points; });
  std::vector<Tiles> laid;
  int tries = 20'000;  // hands with more ways than that are rare, and the dearest come first
  best(hand, all, 0, laid, tries);
  return laid;
}
Tile to_throw(const Tiles& hand) {
  const auto worse = [&](Tile a, Tile b) {
    if ((a == JOKER) != (b == JOKER)) return b == JOKER;
    if (a == JOKER) return false;
    const int na = neighbours(a, hand), nb = neighbours(b, hand);
    return na != nb ? na < nb : points_in_group(number(a)) > points_in_group(number(b));
  };
  return *std::min_element(hand.begin(), hand.end(), worse);
}
}  // namespace remi
