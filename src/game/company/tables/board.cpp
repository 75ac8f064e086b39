#include "game/company/tables/board.h"
#include <algorithm>

namespace {
constexpr int HOME = 6;

int behind(const TableBoard& b) {  // the highest of his own points on which one of his pieces stands; 0: all are off
  for (int i = TableBoard::BAR; i > 0; --i) if (b.mine[size_t(i)]) return i;
  return 0;
}
bool may_step(const TableBoard& b, TableStep s) {
  if (!b.mine[size_t(s.from)] || (b.mine[TableBoard::BAR] && s.from != TableBoard::BAR)) return false;
  const int to = s.from - s.die, last = behind(b);
  if (to > 0) return b.his[size_t(to)] < 2;
  return last <= HOME && (to == 0 || s.from == last);
}
Dice without(Dice dice, int die) {
  dice.erase(std::find(dice.begin(), dice.end(), die));
  return dice;
}
std::vector<TableStep> possible(const TableBoard& b, const Dice& dice) {
  std::vector<TableStep> steps;
  for (int from = TableBoard::BAR; from > 0; --from)
    for (size_t i = 0; i < dice.size(); ++i) {
      const TableStep s{from, dice[i]};
      if (std::find(dice.begin(), dice.begin() + std::ptrdiff_t(i), s.die) == dice.begin() + std::ptrdiff_t(i) && may_step(b, s)) steps.push_back(s);
    }
  return steps;
}
int most_dice(const TableBoard& b, const Dice& dice) {
  int most = 0;
  for (const TableStep& s : possible(b, dice)) {
    most = std::max(most, 1 + most_dice(after_step(b, s), without(dice, s.die)));
    if (most == int(dice.size())) break;
  }
  return most;
}

// ---- the house

int steps_home(const std::array<u8, 26>& pieces, bool turned) {
  int steps = 0;
  for (int i = 0; i <= 25; ++i) steps += pieces[size_t(i)] * (turned ? 25 - i : i);
  return steps;
}
/// How many of the 36 throws let the other reach that single piece.
int throws_that_hit(const TableBoard& b, int point) {
  const auto open = [&](int p) { return b.mine[size_t(p)] < 2; };
  int hits = 0;
  for (int a = 1; a <= 6; ++a)
    for (int c = 1; c <= 6; ++c) {
      bool hit = false;
      for (int from = 0; from < point && !hit; ++from) {
        if (!b.his[size_t(from)]) continue;
        const int way = point - from;
        hit = way == a || way == c || (a != c && way == a + c && (open(from + a) || open(from + c)));
        for (int n = 2; a == c && n <= 4 && n * a <= way && !hit && open(from + (n - 1) * a); ++n) hit = way == n * a;
      }
      hits += hit;
    }
  return hits;
}
double worth(const TableBoard& b) {
  int first_of_his = 25, home = 0;
  for (int i = 24; i >= 0; --i) if (b.his[size_t(i)]) first_of_his = i;
  double sum = steps_home(b.his, true) - steps_home(b.mine, false) + 4.0 * b.mine[TableBoard::OFF];
  const bool meet = behind(b) > first_of_his;
  for (int i = 1; i <= 24; ++i) {
    const int n = b.mine[size_t(i)];
    if (n >= 2 && i <= HOME) ++home;
    if (meet && n >= 2) sum += (i <= 6 ? 6 : i <= 8 ? 4 : i >= 19 ? 3 : 1) - 2 * std::max(0, n - 4);
    if (meet && n == 1) sum -= (29 - i) * throws_that_hit(b, i) / 36.0;
    if (!meet && i > HOME) sum -= 1.5 * n;
  }
  return sum + b.his[0] * (4 + 2 * home);
}
}  // namespace

TableBoard TableBoard::first() {
  TableBoard b;
  b.mine[24] = 2, b.mine[13] = 5, b.mine[8] = 3, b.mine[6] = 5;
  for (int i = 0; i <= 25; ++i) b.his[size_t(25 - i)] = b.mine[size_t(i)];
  return b;
}
TableBoard TableBoard::turned() const {
  TableBoard b;
  for (size_t i = 0; i <= 25; ++i) b.mine[i] = his[25 - i], b.his[i] = mine[25 - i];
  return b;
}
Dice dice_of(int a, int b) { return a == b ? Dice(4, a) : Dice{a, b}; }

TableBoard after_step(TableBoard b, TableStep s) {
  const size_t to = size_t(std::max(0, s.from - s.die));
  --b.mine[size_t(s.from)];
  ++b.mine[to];
  if (to && b.his[to] == 1) b.his[to] = 0, ++b.his[0];
  return b;
}
std::vector<TableStep> steps_now(const TableBoard& b, const Dice& dice) {
  std::vector<TableStep> steps = possible(b, dice);
  const int most = most_dice(b, dice);
  std::erase_if(steps, [&](const TableStep& s) { return 1 + most_dice(after_step(b, s), without(dice, s.die)) < most; });
  int high = 0;
  for (const TableStep& s : steps) high = std::max(high, s.die);
  if (most == 1) std::erase_if(steps, [&](const TableStep& s) { return s.die < high; });
  return steps;
}

static double best_of(const TableBoard& b, const Dice& dice, std::vector<TableStep>& play) {
  const std::vector<TableStep> steps = steps_now(b, dice);
  if (steps.empty()) return worth(b);
  double best = -1e9;
  for (const TableStep& s : steps) {
    std::vector<TableStep> rest;
    const double sum = best_of(after_step(b, s), without(dice, s.die), rest);
    if (sum <= best) continue;
    best = sum;
    play = {s};
    play.insert(play.end(), rest.begin(), rest.end());
  }
  return best;
}
std::vector<TableStep> house_plays(const TableBoard& b, const Dice& dice) {
  std::vector<TableStep> play;
  best_of(b, dice, play);
  return play;
}
