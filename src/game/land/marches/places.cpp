#include "game/land/marches/places.h"
#include "engine/base/exact.h"
#include "engine/base/log.h"
#include "engine/base/random.h"
#include "engine/files/program.h"
#include "game/land/ground/ground.h"
#include "game/land/passage/road.h"
#include "game/land/places/expeditions/expeditions.h"

namespace marches {
namespace {
constexpr double EDGE = 490;  // nothing stands farther out

struct Site { dvec2 at; const char* forms[4]; };
constexpr Site SITES[] = {
    {{-180, 20}, {"mi_troita", "mi_hotarnic", "mi_troita"}},                // Răscrucea celor trei troițe
    {{-230, 244}, {"mi_cumpana", "mi_troita", "mi_capita"}},                // Fântâna Călătorului
    {{-155, 285}, {"mi_fanar", "mi_capita", "mi_capita", "mi_stana"}},      // Fânețele Spicului
    {{-237, -92}, {"mi_stejar", "mi_hotarnic", "mi_izvor"}},                // Poarta Codrului
    {{-277, -191}, {"mi_izvor", "mi_hotarnic", "mi_stejar"}},               // Izvorul Lupului
    {{-320, -205}, {"mi_stejar", "mi_hotarnic", "mi_izvor"}},               // Stejarul Jurămintelor
    {{30, 120}, {"mi_troita", "mi_hotarnic", "mi_troita"}},                 // Răscrucea de Aramă
    {{42, 80}, {"mi_fanar", "mi_capita", "mi_capita", "mi_stana"}},         // Colina cu fânare
    {{44, -45}, {"mi_cumpana", "mi_troita", "mi_capita"}},                  // Fântâna dintre cetăți
    {{230, 220}, {"mi_troita", "mi_salcie", "mi_salcie", "mi_izvor"}},      // Troița Pescarilor
    {{285, 300}, {"mi_troita", "mi_salcie", "mi_salcie", "mi_izvor"}},      // Poiana Stufului
    {{-45, -98}, {"mi_stejar", "mi_hotarnic", "mi_izvor"}},                 // Hotarul Ursitoarelor
    {{100, -252}, {"mi_stana", "mi_troita", "mi_hotarnic"}},                // Stâna dintre nori
    {{155, -325}, {"mi_stana", "mi_troita", "mi_hotarnic"}},                // Troița Vânturilor
};

struct Thing { const char* form; dvec2 at; };
constexpr Size HOUSE{7, 6, 9}, SMALL{0.8, 0.8, 3};
constexpr Thing HOUSES[] = {{"mi_casa", {-337, 230}}, {"mi_stana", {-284, 228}}, {"mi_casa_alba", {-335, 275}}, {"mi_casa", {-280, 275}}};
constexpr Thing PROPS[] = {{"ex_well", {-319, 254}}, {"ex_cart", {-332, 247}}, {"ex_boat", {302, 318}},
                           {"ex_lamp", {-300, 238}}, {"ex_lamp", {-322, 273}}, {"ex_lamp", {-300, 278}}};
constexpr dvec2 SHRINES[] = {{-208, 198}, {-248, -112}, {302, 238}, {82, 18}, {162, -302}};

struct Block { const char* form; dvec2 at; Size size; };  // from an expedition's entry
struct Gateway { std::string_view expedition; std::vector<Block> blocks; };
const std::vector<Gateway>& gateways() {
  static const std::vector<Gateway> ALL = {
      {"strigoi", {{"sg_gate", {0, -7}, {7, 4, 14}}, {"sg_wall", {-11, -8}, {5.4, 0.5, 9}}, {"sg_wall", {11, -8}, {5.4, 0.5, 9}}}},
      {"iele", {{"ie_gateway", {0, -3}, {3, 0.75, 7}}, {"ie_cliff", {-5, -5}, {4.9, 1.5, 11}}, {"ie_cliff", {-8, -9}, {3, 3, 12.6}},
                {"ie_cliff", {5, -5}, {4.9, 1.5, 11}}, {"ie_cliff", {8, -9}, {3, 3, 12.6}}}},
      {"solomonari", {{"so_gateway", {0, -3}, {3.5, 1, 8}}, {"so_cliff", {-7, -5}, {4, 2, 12}}, {"so_cliff", {7, -5}, {4, 2, 12}}}}};
  return ALL;
}

dvec2 turned(dvec2 p, double yaw) {
  const double c = exact::cos(yaw), s = exact::sin(yaw);
  return {p.x * c + p.y * s, p.y * c - p.x * s};
}
}  // namespace

Book::Book(const ProgramFiles& files) : forts(files.read_json("assets/marches/world.json")), rural(files.read_json("assets/mioritic/world.json")) {}
bool Book::knows(std::string_view model) const { return bool(rural[model]); }
Size Book::size(std::string_view model, const Size& otherwise) const {
  const Value& row = forts[model] ? forts[model] : rural[model];
  return {row["half_x"].real(otherwise.half_x), row["half_z"].real(otherwise.half_z), row["height"].real(otherwise.height)};
}

Places::Places(const Marches& land, const ProgramFiles& files) : book(files), land(land), kept(needed()) {
  for (const Expedition& e : EXPEDITIONS) kept.push_back({{e.entry.x, e.entry.z}, 12, 12, 12});  // there groups gather
  for (const Marches::Fort& f : Marches::FORTS) stand(f.model, f.at, book.size(f.model, {18, 18, 25}));
  for (const Thing& t : HOUSES) stand(t.form, t.at, book.size(t.form, HOUSE));
  stand("v_statue", {-304, 255}, {1.6, 1.7, 4.3});
  for (const Thing& t : PROPS) stand(t.form, t.at, book.size(t.form, SMALL));
  for (const dvec2& s : SHRINES) stand("mi_hotarnic", s + dvec2(2.5, 0), book.size("mi_hotarnic", {0.6, 0.6, 2}));
  for (const double x : {-312.7, -307.3}) stand("", {x, 298}, {0.55, 0.6, 5});
  for (const Gateway& g : gateways())
    for (const Expedition& e : EXPEDITIONS)
      if (e.id == g.expedition) for (const Block& b : g.blocks) stand(b.form, dvec2(e.entry.x, e.entry.z) - Marches::CENTER + b.at, b.size);
  first_landmark = rows.size();
  furnish();
}

double Places::height(dvec2 p) const { return land.height(p.x + Marches::CENTER.x, p.y + Marches::CENTER.y); }

void Places::stand(const char* form, dvec2 at, const Size& size) {
  const dvec2 p = at + Marches::CENTER;
  rows.push_back({form, {p.x, height(at), p.y}, 0, {2 * size.half_x, size.height, 2 * size.half_z}});
  feet.push_back({at, {size.half_x, size.half_z}});
}

bool Places::blocked(dvec2 p, double margin) const {
  return std::any_of(feet.begin(), feet.end(), [&](const Foot& f) {
    return std::abs(p.x - f.at.x) < f.half.x + margin && std::abs(p.y - f.at.y) < f.half.y + margin;
  });
}

// ---- landmarks

/// Where it is dry and level, off the road, and in nobody's way.
bool Places::place(const Standing& s) {
  if (!book.knows(s.form)) return false;
  const Size size = book.size(s.form, {});
  const dvec2 half = dvec2(size.half_x, size.half_z) * s.scale;
  const double c = std::abs(exact::cos(s.turn)), n = std::abs(exact::sin(s.turn));
  const dvec2 reach(c * half.x + n * half.y, n * half.x + c * half.y);
  const double r = length(reach);
  if (std::abs(s.at.x) > EDGE || std::abs(s.at.y) > EDGE || height(s.at) < 0.7) return false;
  if (Marches::road_distance(s.at) < r + 7) return false;
  for (const Needed& k : kept) if (length(k.at - Marches::CENTER - s.at) < k.landmarks + r) return false;
  for (const Foot& f : feet) if (std::abs(s.at.x - f.at.x) < reach.x + f.half.x + 1.5 && std::abs(s.at.y - f.at.y) < reach.y + f.half.y + 1.5) return false;
  double low = height(s.at), high = low;
  for (const dvec2 corner : {dvec2(1, 1), dvec2(1, -1), dvec2(-1, 1), dvec2(-1, -1)}) {
    const double h = height(s.at + turned(half * corner, s.turn));
    low = std::min(low, h), high = std::max(high, h);
  }
  if (high - low > std::max(0.7, 0.22 * r)) return false;

  const dvec2 p = s.at + Marches::CENTER;
  const dvec3 foot(p.x, low + 0.08, p.y);
  rows.push_back({s.form, foot, s.turn, {2 * half.x, size.height * s.scale, 2 * half.y}, s.gate ? Built::NONE : Built::BOX, s.scale});
  if (!s.gate) return feet.push_back({s.at, reach}), true;
  for (const double side : {-1, 1}) {  // one walks through between its posts
    const dvec2 post = turned({side * 0.86 * half.x, 0}, s.turn), thick = dvec2(0.45, 0.6) * s.scale;
    rows.push_back({"", foot + dvec3(post.x, 0, post.y), s.turn, {2 * thick.x, size.height * s.scale, 2 * thick.y}});
    feet.push_back({s.at + post, thick});
  }
  return true;
}

void Places::place_near(Standing s, double radius) {
  if (place(s)) return;
  const dvec2 middle = s.at;
  for (const double ring : {0.4, 0.75, 1.0})
    for (int i = 0; i < 12; ++i) {
      const double way = i * TAU / 12;
      s.at = middle + dvec2(exact::cos(way), exact::sin(way)) * (ring * radius);
      if (place(s)) return;
    }
}

void Places::furnish() {
  for (const dvec2 p : {dvec2(-352, 243), dvec2(-351, 278), dvec2(-278, 302), dvec2(-276, 206)}) place_near({"mi_casa", p, 0, 0.85}, 18);
  place_near({"mi_biserica", {-364, 216}, 0, 0.85}, 28);
  place_near({"mi_poarta", {-344, 258}, 0, 0.8, true}, 14);
  place_near({"mi_cumpana", {-299, 258}, 0, 0.8}, 14);
  place_near({"mi_troita", {-302, 288}}, 12);

  Random random(941109);
  for (const Site& site : SITES)
    for (int k = 0; k < 4 && site.forms[k]; ++k) {
      const double way = 2.4 * k + 0.6, turn = random.real(-0.45, 0.45), scale = random.real(0.85, 1.15);
      place_near({site.forms[k], site.at + dvec2(exact::cos(way), exact::sin(way)) * (12 + 5.5 * k), turn, scale}, 34);
    }
  mark_roads(random);
  fence();
}

void Places::mark_roads(Random& random) {
  constexpr double APART = 62, SAME = 38;
  std::vector<dvec2> marked;
  for (size_t i = 0; i + 1 < std::size(Marches::ROADS); ++i) {
    const dvec2 a = Marches::ROADS[i], way = Marches::ROADS[i + 1] - a;
    const int count = int(length(way) / APART);
    for (int k = 1; k <= count; ++k) {
      const dvec2 p = a + way * (double(k) / (count + 1));
      if (std::any_of(marked.begin(), marked.end(), [&](dvec2 m) { return length(m - p) < SAME; })) continue;  // the road comes by here twice
      marked.push_back(p);
      const dvec2 aside = normalize(dvec2(-way.y, way.x)) * (k % 2 ? 1.0 : -1.0);
      const char* form = p.y < -60 ? "mi_hotarnic" : "mi_capita";
      if (k % 3 == 0) form = "mi_troita";
      if (k % 4 == 0 && p.y > 0) form = "mi_cumpana";
      place_near({form, p + aside * 16.0, 0, random.real(0.8, 1.05)}, 15);
      if (p.y > 70) place_near({"mi_capita", p + aside * 24.0 + dvec2(9, 4), 0, random.real(0.75, 1.15)}, 12);
    }
  }
}

void Places::fence() {
  for (size_t i = first_landmark, end = rows.size(); i < end; ++i) {
    const std::string_view form = rows[i].form;
    if (form != "mi_casa" && form != "mi_fanar" && form != "mi_stana") continue;
    const dvec2 at = dvec2(rows[i].foot.x, rows[i].foot.z) - Marches::CENTER;
    for (int k = 0; k < 3; ++k) place({"mi_gard", at + dvec2(-5 + 4 * k, 8)});
  }
}

// ---- the sea

std::vector<Built> landings(const Marches& land, const Book& book) {
  constexpr double DECK = WATER_Y + 0.85, DEEP = 2.2, WIDE = 2.2;  // its planks, how far its body goes down, and across
  struct Landing { double z, run; bool hut; };
  std::vector<Built> rows;
  const auto boat = [&](dvec2 p, double turn) {
    const Size s = book.size("ex_boat", {2.9, 0.85, 1.6});
    const double bed = land.height(p.x, p.y);
    rows.push_back({"ex_boat", {p.x, std::max(bed, WATER_Y - 0.25) - 0.5, p.y}, turn, {2 * s.half_x, 1.7, 2 * s.half_z}});
  };
  for (const Landing& l : {Landing{226, 17, true}, {294, 11, false}}) {
    dvec2 foot = Marches::CENTER + dvec2(310, l.z);
    while (land.height(foot.x, foot.y) > DECK) foot.x += 0.5;
    const double end = foot.x + l.run;
    rows.push_back({"landing", {(foot.x + end) / 2 - 0.5, DECK - DEEP, foot.y}, 0, {l.run + 1, DEEP, WIDE}, Built::BOX, 0});
    const double lamp = foot.x - 1.5;
    rows.push_back({"ex_lamp", {lamp, land.height(lamp, foot.y + 1.9), foot.y + 1.9}, 0, {0.3, 3.2, 0.3}});
    boat({end - 4, foot.y - 2.3}, 0.06);
    boat({foot.x + 0.6, foot.y + 9}, 0.3);
    if (l.hut) rows.push_back({"hut", {end + 0.9, DECK - 1.25, foot.y}, -PI / 2, {2.6, 4.2, 2.2}});
  }
  return rows;
}

// ---- the road from the Valley

std::vector<Built> along_the_passage(const Ground& ground, const Book& book) {
  std::vector<Built> rows;
  const auto on = [&](double x, double z, double up = 0) { return dvec3(x, ground.height_at(x, z) + up, z); };
  const auto put = [&](const char* form, double x, double z, double turn, double scale = 1) {
    const Size s = book.size(form, {0.5, 0.5, 2});
    const bool oak = form == std::string_view("mi_stejar");
    dvec2 p(x, z);
    const auto slope = [&] {
      const double east = ground.height_at(p.x + 1, p.y) - ground.height_at(p.x - 1, p.y);
      const double south = ground.height_at(p.x, p.y + 1) - ground.height_at(p.x, p.y - 1);
      return length(dvec2(east, south)) / 2;
    };
    while (!oak && slope() > 0.3) {  // the banks are steep: it stands at their foot
      const passage::Projection road = passage::projection(p);
      if (road.distance < 9) break;
      p += (road.at - p) / road.distance;
    }
    rows.push_back({form, on(p.x, p.y), turn, (oak ? dvec3(0.65, 3, 0.65) : dvec3(2 * s.half_x, s.height, 2 * s.half_z)) * scale, Built::BOX, scale});
  };
  for (int i = 1; i <= 10; ++i) {
    const dvec3 p = passage::POINTS[i];
    put(i % 3 ? "mi_hotarnic" : "mi_troita", p.x, p.z + (i % 2 ? -13 : 13), i * 0.71);
    for (const int side : {-1, 1}) {
      put("mi_stejar", p.x - 23, p.z + 25 * side, i * 0.8, 0.9);
      put("mi_stejar", p.x + 31, p.z + 34 * side, i * 0.5, 1.2);
    }
  }
  for (const int i : passage::SHEEPFOLDS) {
    const dvec3 p = passage::POINTS[i];
    put("mi_stana", p.x, p.z - 24, PI / 2);
    put("mi_izvor", p.x + 16, p.z + 14, 0);
    put("mi_capita", p.x - 12, p.z - 23, 0.6);
  }
  rows.push_back({"mi_poarta", on(passage::GATE.x, passage::GATE.z, 0.05), PI / 2, dvec3(1), Built::NONE});
  for (const double side : {-3.2, 3.2}) rows.push_back({"", on(passage::GATE.x, passage::GATE.z, 0.05) + dvec3(0, 0, side), 0, {1, 5.9, 1}});
  return rows;
}

void build(Solids& solids, const Ground& ground, const ProgramFiles& files) {
  const Places places(ground.marches, files);
  const std::vector<Built> trees = places.trees();
  Built::raise(solids, places.rows);
  Built::raise(solids, trees);
  Built::raise(solids, landings(ground.marches, places.book));
  const auto many = [&](size_t from, auto which) { return std::count_if(places.rows.begin() + i64(from), places.rows.end(), which); };
  say("MIORITIC landmarks %d", many(places.first_landmark, [](const Built& b) { return *b.form != 0; }));
  say("MARCHES terrain ready: 1088 x 1088m, %d landmarks, %d trees", many(0, [](const Built& b) { return b.body != Built::NONE; }), trees.size());
}
}  // namespace marches
