#include "game/academy/graph/graph.h"
#include <algorithm>
#include "engine/base/contains.h"
#include "engine/base/text.h"
#include "game/academy/standing/standing.h"

namespace graph {
namespace {
constexpr i64 DAY = 86'400, MASTER = 12, RARE = 5;  // RARE: so few have solved it

struct BranchNode {  // the same nine in each branch
  const char *key, *name;
  Asks asks;
  i64 number;
  double radius, aside;    // aside: degrees off the branch's own bearing
  std::array<int, 2> links;  // numbers in this table; CORE, or none
  int tier;
  const char* about;
};
constexpr int CORE = -1, NONE = -2, PER_BRANCH = 9, THREE = 1;
constexpr BranchNode BRANCH_NODES[PER_BRANCH] = {
    {"first", "Primul steag", Asks::COUNT, 1, 1.35, 0, {CORE, NONE}, 0, "Rezolvă prima probă %s."},
    {"three", "Ucenic", Asks::COUNT, 3, 2.3, -13, {0, NONE}, 1, "Rezolvă 3 probe %s."},
    {"tier2", "Peste prag", Asks::TIER, 2, 2.3, 13, {0, NONE}, 1, "Rezolvă o probă %s de treapta 2 sau mai mare."},
    {"six", "Practician", Asks::COUNT, 6, 3.25, -16.5, {1, NONE}, 2, "Rezolvă 6 probe %s."},
    {"tier3", "Avansat", Asks::TIER, 3, 3.25, 16.5, {2, NONE}, 2, "Rezolvă o probă %s de treapta 3 sau mai mare."},
    {"rare", "Drum puțin umblat", Asks::RARE, RARE, 4.2, -12.5, {3, NONE}, 3, "Rezolvă o probă %s pe care au rezolvat-o cel mult 5 jucători."},
    {"fb", "Primul sânge", Asks::FIRST, 1, 4.2, 12.5, {4, NONE}, 3, "Fii primul care rezolvă o probă %s."},
    {"master", "Maestru", Asks::COUNT, MASTER, 5.05, 0, {5, 6}, 4, "Rezolvă 12 probe %s."},
    {"legend", "Legendă", Asks::TIER, 5, 5.95, 0, {7, NONE}, 4, "Rezolvă o probă %s de treapta 5: cele mai grele."},
};

/// Calls f with each solved challenge of a branch; `first`: nobody solved it before him.
void each_solve(const Standing& s, auto f) {
  for (const std::string& slug : s.solved) {
    const auto d = s.detail.find(slug);
    const int branch = d == s.detail.end() ? -1 : academy::branch_of(d->second.category);
    if (branch < 0) continue;
    const bool first = contains(s.first, slug);
    f(size_t(branch), d->second, first);
  }
}

dvec2 polar(double angle, double radius) {
  const double a = angle * PI / 180;
  return dvec2(std::sin(a), -std::cos(a)) * radius;
}
constexpr int number_of(int branch, int k) { return 1 + branch * PER_BRANCH + k; }

std::vector<Node> all_nodes() {
  std::vector<Node> all{{.id = "core", .name = "Vostrel", .about = "Rezolvă prima ta probă, din orice ramură.", .icon = "core"}};
  for (int branch = 0; branch < BRANCH_COUNT; ++branch)
    for (int k = 0; k < PER_BRANCH; ++k) {
      const BranchNode& n = BRANCH_NODES[k];
      const academy::Branch& b = BRANCHES[branch];
      Node node{
          .id = phrase("%s.%s", b.key, n.key),
          .branch = branch,
          .name = n.name,
          .about = replaced(n.about, "%s", b.name),
          .asks = n.asks,
          .number = n.number,
          .at = polar(b.angle + n.aside, n.radius),
          .icon = phrase("%s%d", b.key, k),
          .tier = n.tier,
      };
      for (const int to : n.links) if (to != NONE) node.links.push_back(to == CORE ? 0 : number_of(branch, to));
      all.push_back(std::move(node));
    }
  for (int i = 0; i < BRANCH_COUNT; ++i) {
    const int j = (i + 1) % BRANCH_COUNT;
    const char *a = BRANCHES[i].name, *b = BRANCHES[j].name;
    all.push_back({
        .id = phrase("bridge.%d", i),
        .name = phrase("%s și %s", a, b),
        .about = phrase("Rezolvă cel puțin 2 probe %s și 2 probe %s.", a, b),
        .asks = Asks::PAIR,
        .number = 2,
        .at = polar(BRANCHES[i].angle + 30, BRIDGE_R),
        .links = {number_of(i, THREE), number_of(j, THREE)},
        .icon = phrase("b%d", i),
        .tier = 2,
        .between = {i, j},
    });
  }
  all.push_back({.id = "gen", .name = "Generalist", .about = "Rezolvă cel puțin o probă în fiecare dintre cele 6 ramuri.",
                 .asks = Asks::ALL_ZONES, .number = BRANCH_COUNT, .at = polar(210, RING_R), .icon = "gen", .tier = 3});
  all.push_back({.id = "zero", .name = "Zero-Day", .about = "Devino Maestru în toate cele 6 ramuri.",
                 .asks = Asks::ALL_MASTERS, .number = BRANCH_COUNT, .at = polar(30, RING_R), .icon = "zero", .tier = 4});
  return all;
}
}  // namespace

const Power* power(std::string_view key) {
  for (const Power& p : POWERS) if (key == p.key) return &p;
  return nullptr;
}
i64 need(i64 listed, i64 level) {
  if (listed <= 0) return i64(1) << 30;
  if (level > i64(std::size(LEVEL_PCT))) return listed;
  return std::max<i64>(1, (listed * LEVEL_PCT[level - 1] + 99) / 100);
}
i64 base_level(i64 solved, i64 listed) {
  i64 level = 0;
  for (i64 k = 1; k <= i64(std::size(LEVEL_PCT)); ++k) if (solved >= need(listed, k)) level = k;
  return level;
}
Levels levels(const Standing& s, i64 now) {
  Levels l{.tot = s.totals};
  each_solve(s, [&](size_t branch, const Standing::Solve& solve, bool) {
    ++l.sol[branch];
    if (solve.at > 0 && now - solve.at <= FRESH_DAYS * DAY) l.fresh[branch] = true;
  });
  for (size_t i = 0; i < BRANCH_COUNT; ++i) {
    l.sol[i] = std::min(l.sol[i], l.tot[i]);
    if (l.tot[i] <= 0) continue;
    l.base[i] = base_level(l.sol[i], l.tot[i]);
    l.lv[i] = std::min<i64>(3, l.base[i] + l.fresh[i]);
    l.slots += l.sol[i] == l.tot[i];
  }
  return l;
}
bool unlocked(const Each<i64>& lv, std::string_view key) {
  const Power* p = power(key);
  return p && lv[size_t(p->branch)] >= p->level;
}
std::vector<std::string> active(const Each<i64>& lv, std::span<const std::string> chosen, i64 slots) {
  std::vector<std::string> works;
  for (const std::string& key : chosen)
    if (std::ssize(works) < slots && unlocked(lv, key) && !contains(works, key)) works.push_back(key);
  return works;
}

const std::vector<Node>& nodes() {
  static const std::vector<Node> all = all_nodes();
  return all;
}
int find(std::string_view id) {
  const auto n = std::find_if(nodes().begin(), nodes().end(), [&](const Node& one) { return one.id == id; });
  return n == nodes().end() ? -1 : int(n - nodes().begin());
}

State eval(const Standing& s) {
  struct Tally { i64 count = 0, tier = 0, first = 0; bool rare = false; };
  Each<Tally> of{};
  each_solve(s, [&](size_t branch, const Standing::Solve& solve, bool first) {
    Tally& t = of[branch];
    ++t.count;
    t.first += first;
    t.tier = std::max(t.tier, solve.tier);
    t.rare |= solve.solvers && *solve.solvers <= RARE;
  });
  const auto with = [&](i64 solved) { return i64(std::count_if(of.begin(), of.end(), [&](const Tally& t) { return t.count >= solved; })); };
  const auto have = [&](const Node& n) -> i64 {
    const Tally t = n.branch < 0 ? Tally{} : of[size_t(n.branch)];
    switch (n.asks) {
      case Asks::TOTAL: return std::ssize(s.solved);
      case Asks::COUNT: return t.count;
      case Asks::TIER: return t.tier;
      case Asks::RARE: return t.rare;
      case Asks::FIRST: return t.first;
      case Asks::PAIR: return std::min(of[size_t(n.between[0])].count, of[size_t(n.between[1])].count);
      case Asks::ALL_ZONES: return with(1);
      case Asks::ALL_MASTERS: return with(MASTER);
    }
    return 0;
  };
  State state;
  for (const Node& n : nodes()) {
    const i64 got = have(n), need = n.asks == Asks::RARE ? 1 : n.number;
    state.push_back({got >= need, std::min(got, need), need});
  }
  return state;
}
State latch(State state, std::span<const std::string> earned) {
  for (const std::string& id : earned)
    if (const int n = find(id); n >= 0) state[size_t(n)] = {true, state[size_t(n)].need, state[size_t(n)].need};
  return state;
}
i64 done_count(const State& state) { return std::count_if(state.begin(), state.end(), [](const Progress& p) { return p.done; }); }
i64 branch_done(const State& state, int branch) {
  i64 done = 0;
  for (size_t i = 0; i < state.size(); ++i) done += state[i].done && nodes()[i].branch == branch;
  return done;
}
}  // namespace graph
