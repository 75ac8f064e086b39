#include "game/land/city/city.h"
#include "engine/base/crypto.h"
#include "engine/base/exact.h"
#include "engine/base/log.h"
#include "engine/base/random.h"
#include "engine/files/program.h"
#include "game/land/places/expeditions/expeditions.h"
#include "game/land/places/outposts/sites.h"

namespace city {

namespace {
constexpr dvec2 MIDDLE = Lands::CYBER;
constexpr double HALF_PLOT = 8.5, HALF_SPLIT = 4.1, ASIDE = 4.6;  // of a whole plot; of one of two; from the block's middle
constexpr double OUTER_RING = 82, INNER_RING = 50;                // low towers beyond the one, the highest within the other

struct Landmark { const char* name; dvec2 at, half; double height; };
constexpr Landmark LANDMARKS[] = {{"ex_cyber_foundry", {-255, -405}, {14, 14}, 25}, {"ex_cyber_relay", {-98, -475}, {12, 12}, 35}};

struct Clearing { dvec2 at; double radius; };
constexpr Clearing CLEARINGS[] = {{{-260, -440}, 24}, {{-140, -510}, 24}, {{-140, -283}, 10}, {{-260, -463}, 14}, {LANDMARKS[0].at, 25}, {LANDMARKS[1].at, 25}};

/// Where monsters gather and tales lead: no tower stands on them.
constexpr dvec2 SQUARES[] = {
    {-117, -312}, {-124, -328}, {-64, -372},  {-60, -380},  {-70, -362},  {-82, -421},  {-90, -428},  {-140, -448}, {-132, -452}, {-148, -444}, {-198, -421},
    {-205, -414}, {-216, -372}, {-212, -382}, {-198, -323}, {-190, -318}, {-205, -330}, {-140, -510}, {-260, -370}, {-230, -475}, {-70, -500},  {-240, -436},
    {-20, -375},  {-200, -500}, {-140, -525}, {-103, -324}, {-90, -338},  {-75, -348},  {-63, -403},  {-105, -408}, {-113, -443}, {-166, -443}, {-186, -449},
    {-218, -401}, {-216, -344}, {-167, -318}, {-152, -482}, {-108, -502}, {-266, -342}, {-240, -497}, {-43, -466},  {-279, -424}, {-17, -405},  {-184, -501},
};

struct Plot {
  dvec2 at, half;
  u32 pick = 0;      // decides what is built
  int quarter = 0;
  double away() const { return length(at - MIDDLE); }
};

/// A plot within its block as the dice have it: a little aside, a little smaller. Drawn `again` it finds room beside what it covered.
Plot drawn(dvec2 at, dvec2 half, Random& random, bool again = false) {
  const double x = random.real(-0.8, 0.8), z = random.real(-0.8, 0.8);
  const double least = std::max(0.45, 2.8 / std::min(half.x, half.y)), shrink = again ? random.real(least, 0.82) : random.real(0.82, 1);
  const u32 pick = random.draw(), quarter = random.draw() % 4;
  const dvec2 moved = again ? dvec2(x, z) * (1.0 + half * (1 - shrink) / 0.8) : dvec2(x, z);
  return {at + moved, half * shrink, pick, int(quarter)};
}

bool left_clear(const Plot& p) {
  const double away = p.away();
  if (away > REACH || away < PLAZA + 10) return true;
  if (std::any_of(std::begin(CLEARINGS), std::end(CLEARINGS), [&](const Clearing& c) { return length(p.at - c.at) < c.radius; })) return true;
  if (on_segment(p.at, Lands::TUNNEL_A, Lands::TUNNEL_B).distance < length(p.half) + Lands::TUNNEL_W + 4) return true;
  if (away > OUTER_RING && p.pick % 3) return true;
  return on_segment(p.at, Lands::TUNNEL_B, MIDDLE).distance < 16;
}

bool covers(const Plot& p, dvec2 place, double room) { return length(max(abs(place - p.at) - p.half, dvec2(0))) < room; }
/// It would stand where somebody must be able to go.
bool covers_a_place(const Plot& p) {
  return std::any_of(std::begin(SQUARES), std::end(SQUARES), [&](dvec2 s) { return covers(p, s, 2); }) ||
         std::any_of(std::begin(outposts::SITES), std::end(outposts::SITES), [&](const outposts::Site& s) { return covers(p, s.at, outposts::RING); });
}

Tower raised(const Plot& plot, const Book& book, double plain_height) {
  std::vector<int> kinds;
  for (size_t i = 0; i < book.size(); ++i) if (book[i]) kinds.push_back(int(i));
  if (kinds.empty()) return {plot.at, plot.half, plain_height};

  Tower t{plot.at, plot.half, PODIUM};
  const double away = plot.away(), want = 2 * std::min(plot.half.x, plot.half.y);
  const u32 tiers = away > OUTER_RING ? 1 : 2 + (plot.pick >> 4) % (away < INNER_RING ? 3 : 2);
  for (u32 i = 0; i < tiers; ++i) {
    const int form = kinds[(plot.pick + 3 * i) % kinds.size()], quarter = (plot.quarter + int(i)) % 4;
    const Form& f = *book[size_t(form)];
    double scale = want * (1 - 0.12 * i) / (2 * std::min(f.half_x, f.half_z));
    if (i == 0) {  // its foot keeps within the plot
      const dvec2 foot = (quarter % 2 ? dvec2(f.half_z, f.half_x) : dvec2(f.half_x, f.half_z)) * scale;
      const double fit = std::min({plot.half.x / foot.x, plot.half.y / foot.y, 1.0});
      scale *= fit;
      t.half = foot * fit;
    }
    t.tiers.push_back({form, scale, quarter, t.height});
    t.height += f.height * scale * 0.94 * TALL;
  }
  return t;
}

/// It reaches into the street before an expedition's door.
bool bars_a_door(const Tower& t) {
  return std::any_of(std::begin(EXPEDITIONS), std::end(EXPEDITIONS), [&](const Expedition& e) {
    if (e.region != std::string_view("cyber") || std::abs(t.at.x - e.entry.x) >= t.half.x + 4) return false;
    return t.at.y + t.half.y > e.entry.z - 4 && t.at.y - t.half.y < e.entry.z + 16;
  });
}
}  // namespace

Book read_book(const ProgramFiles& files) {
  const Value sizes = files.read_json("assets/cyber/cyber.json");
  Book book;
  for (size_t i = 0; i < book.size(); ++i) {
    const Value& size = sizes[FORMS[i]];
    const Form f{size["half_x"].real(0), size["half_z"].real(0), size["height"].real(0)};
    if (f.half_x > 0 && f.half_z > 0 && f.height > 0) book[i] = f;
  }
  return book;
}

std::vector<Tower> towers(const Book& book) {
  constexpr int BLOCKS = 6, TRIES = 16;
  Random random(2077);
  std::vector<Tower> all;
  const auto build_on = [&](dvec2 at, dvec2 half) {
    Plot plot = drawn(at, half, random);
    const u32 pick = plot.pick;
    for (int i = 1; i < TRIES && !left_clear(plot) && covers_a_place(plot); ++i) plot = drawn(at, half, random, true), plot.pick = pick;
    if (left_clear(plot) || covers_a_place(plot)) return;
    all.push_back(raised(plot, book, random.real(14, 48)));
  };
  for (int x = -BLOCKS; x <= BLOCKS; ++x)
    for (int z = -BLOCKS; z <= BLOCKS; ++z) {
      const dvec2 block = MIDDLE + dvec2(x, z) * STREET;
      const u32 split = random.draw() % 3;
      if (split == 0) {
        build_on(block, dvec2(HALF_PLOT));
        continue;
      }
      const dvec2 half = split == 1 ? dvec2(HALF_SPLIT, HALF_PLOT) : dvec2(HALF_PLOT, HALF_SPLIT);
      for (const double aside : {-ASIDE, ASIDE}) build_on(block + (split == 1 ? dvec2(aside, 0) : dvec2(0, aside)), half);
    }
  for (const Landmark& l : LANDMARKS) all.push_back({l.at, l.half, l.height, {}, l.name});
  std::erase_if(all, bars_a_door);
  return all;
}

std::string sum(const std::vector<Tower>& towers) {
  std::vector<double> numbers;
  for (const Tower& t : towers) {
    numbers.insert(numbers.end(), {t.at.x, t.at.y, t.half.x, t.half.y, t.height});
    for (const Tier& tier : t.tiers) numbers.insert(numbers.end(), {double(tier.form), tier.scale, double(tier.quarter), tier.y});
  }
  for (const Built& b : furniture(towers)) numbers.insert(numbers.end(), {b.foot.x, b.foot.y, b.foot.z, b.turn, b.size.x, b.size.y, b.size.z});
  const std::string whole = sha256({reinterpret_cast<const char*>(numbers.data()), numbers.size() * sizeof(double)});
  return hex(whole.data(), 8);
}

bool blocked(const std::vector<Tower>& towers, dvec2 at, double margin) {
  return std::any_of(towers.begin(), towers.end(), [&](const Tower& t) {
    return std::abs(at.x - t.at.x) < t.half.x + margin && std::abs(at.y - t.at.y) < t.half.y + margin;
  });
}

bool paved(dvec2 at) {
  constexpr double ROOM = 3, PAST_MOUTH = 1;
  const double along = Lands::along_tunnel(at.x, at.y);
  const bool tunnel = along < Lands::tunnel_length() + PAST_MOUTH && on_segment(at, Lands::TUNNEL_A, Lands::TUNNEL_B).distance < Lands::TUNNEL_W + ROOM;
  return length(at - MIDDLE) < PAVED && !tunnel;
}

std::vector<Built> furniture(const std::vector<Tower>& towers) {
  struct Prop { const char* form; dvec3 size; };
  static constexpr Prop VEND{"cp_vend", {1.2, 2.4, 0.9}}, FOOD{"cp_food", {2.9, 2.6, 1.9}};
  static constexpr Prop CORNER[] = {VEND, FOOD, {"cp_kiosk", {2.4, 2.8, 2.4}}, {"cp_sign", {0.7, 3.2, 0.5}}, VEND, FOOD};
  std::vector<Built> rows;
  const auto foot = [](dvec2 p, double up = 0.06) { return dvec3(p.x, Lands::CYBER_Y + up, p.y); };
  const auto in_the_way = [&](dvec2 p, double margin) {
    const auto on_square = [&](dvec2 s) { return length(p - s) < 4; };
    const auto at_entry = [&](const Expedition& e) { return length(p - dvec2(e.entry.x, e.entry.z)) < 9; };
    return blocked(towers, p, margin) || on_segment(p, Lands::TUNNEL_B, MIDDLE).distance < 6 ||
           std::any_of(std::begin(SQUARES), std::end(SQUARES), on_square) ||
           std::any_of(std::begin(EXPEDITIONS), std::end(EXPEDITIONS), at_entry) || outposts::near(p.x, p.y, 1);
  };
  rows.push_back({"terminal", foot(MIDDLE), 0, {1.6, 7, 1.6}});

  Random random(3077);
  for (const Tower& t : towers) {
    const u32 x = random.draw() % 2, z = random.draw() % 2, kind = random.draw() % 6, quarter = random.draw() % 4;
    const dvec2 p = t.at + (t.half + 1.9) * dvec2(x ? 1 : -1, z ? 1 : -1);
    if (!in_the_way(p, 1.5)) rows.push_back({CORNER[kind].form, foot(p, 0.14), quarter * PI / 2, CORNER[kind].size});
  }
  const dvec2 avenue = MIDDLE - Lands::TUNNEL_B, ahead = normalize(avenue), side(-ahead.y, ahead.x);
  const int lamps = int(length(avenue) / 20);
  for (int i = 1; i < lamps; ++i)
    for (const double aside : {-7.0, 7.0}) {
      const dvec2 p = Lands::TUNNEL_B + avenue * (double(i) / lamps) + side * aside, in = side * -aside;
      rows.push_back({"cp_lamp", foot(p), exact::atan2(in.x, in.y), {0.5, 6, 0.5}, Built::ROUND, 2.6});
    }
  for (int x = -5; x < 5; ++x)
    for (int z = -5; z < 5; ++z) {  // at every other crossing
      const dvec2 p = MIDDLE + (dvec2(x, z) + 0.5) * STREET + 3.6;
      if ((x + z) % 2 != 0 || !paved(p)) continue;
      if (length(p - MIDDLE) <= PLAZA + 12 || length(p - MIDDLE) >= REACH || in_the_way(p, 1.2)) continue;
      rows.push_back({"cp_lamp", foot(p), exact::atan2(-1, -1), {0.5, 6, 0.5}, Built::ROUND, 2.6});
    }
  for (int i = 0; i < 7; ++i) {
    const double way = random.real(0, TAU), far = random.real(24, 66), turn = random.real(0, TAU);
    const dvec2 p = MIDDLE + dvec2(exact::cos(way), exact::sin(way)) * far;
    if (!in_the_way(p, 3)) rows.push_back({"cp_car", foot(p, 0.3), turn, {1.9, 1.2, 4.6}});
  }
  return rows;
}

void build(Solids& solids, const ProgramFiles& files) {
  const std::vector<Tower> all = towers(read_book(files));
  for (const Tower& t : all) solids.add_box({t.at.x, Lands::CYBER_Y + t.height / 2, t.at.y}, upright(0), {2 * t.half.x, t.height, 2 * t.half.y}, WORLD);
  Built::raise(solids, furniture(all));
  say("CITYSUM %s %d", sum(all), all.size());
}

}  // namespace city
