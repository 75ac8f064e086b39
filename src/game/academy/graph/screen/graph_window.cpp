#include "game/academy/graph/screen/graph_window.h"
#include "engine/base/contains.h"
#include "engine/base/log.h"
#include "engine/base/switches.h"
#include "engine/canvas/taken.h"
#include "game/hub/screen/screen.h"
#include "game/ui/neon/screen/neon.h"
#include "game/ui/windows/screen/windows.h"

namespace {
const Switch SWITCH{"--graphsel=web.master --graphzoom=4", "the Academy's graph: chooses a node, and enlarges it in steps"};
using graph::BRANCHES, graph::BRANCH_COUNT, graph::RING_R, graph::Node;
constexpr const char* SEEN = "graph_seen.json";       // in the player's folder: by accounts, what was earned when they last looked
constexpr double SIZES[] = {0.36, 0.37, 0.38, 0.41, 0.43}, CORE_SIZE = 0.66;  // of nodes, by their tier: neighbours just touch
constexpr double FAN_R = RING_R - 0.35, NAMES_R = RING_R + 0.55;
constexpr double ALL_NAMED = 2.2;                     // from that zoom on
constexpr double BURST_AT = 0.6, BURST = 1.6, BURSTS_UNTIL = 4;  // seconds after it was opened
constexpr Color GROUND{0.035, 0.042, 0.06}, SOFT = UI::NEON_MUTED.toward(WHITE, 0.25), CORE_COLOR{0.55, 0.9, 1};

dvec2 direction(double degrees) { return {std::sin(degrees * PI / 180), -std::cos(degrees * PI / 180)}; }
Color color_of(const Node& n) {
  if (n.branch >= 0) return BRANCHES[n.branch].color;
  if (n.between[0] >= 0) return BRANCHES[n.between[0]].color.toward(BRANCHES[n.between[1]].color, 0.5);
  return n.id == "zero" ? Color(0.95, 0.97, 1) : n.id == "gen" ? Color(1, 0.8, 0.95) : CORE_COLOR;
}
/// Six corners, one of them at the top; turned for bridges.
std::array<vec2, 6> hexagon(vec2 at, double r, double turn) {
  std::array<vec2, 6> corners;
  for (int i = 0; i < 6; ++i) corners[size_t(i)] = at + vec2(direction(60 * i + turn) * r);
  return corners;
}
}  // namespace

GraphWindow::GraphWindow(Screen& s) : screen(s), ui(s.ui), powers(s) {
  for (const Node& n : graph::nodes()) looks.push_back({color_of(n), n.id == "core" ? CORE_SIZE : SIZES[n.tier], phrase("ui/icons/graph/g_%s.png", n.icon)});
  s.main.calls.on<s_graph>([this](Peer, const s_graph& m) { take(m); });
  s.windows->add({
      .name = "graph",
      .action = "graph",
      .title = "Graful Academiei",
      .size = Windows::WHOLE,
      .draw = [this](Room& room) { draw(room); },
      .opened = [this] { open(); },
      .alone = true,
      .stays = [this] { return screen.player && !screen.player->dead; },
  });
}

void GraphWindow::open() {
  powers.shut();
  chosen = over = -1;
  sky.zoom = goal.zoom = 1;
  sky.centre = goal.centre = dvec2(0);
  since = ui.seconds;
  answered = false;
  fresh.clear();
  screen.main.calls.send(SERVER, c_graph{});
}

void GraphWindow::take(s_graph m) {
  now = std::move(m);
  std::vector<std::string> done;
  for (size_t i = 0; i < now.state.size() && i < graph::nodes().size(); ++i) if (now.state[i].done) done.push_back(graph::nodes()[i].id);
  Map book = screen.main.data.read_json(SEEN).value_or(Map()).map();
  std::vector<std::string> seen;
  from_value(book[now.who], seen);
  if (!std::exchange(answered, true))
    for (const std::string& id : done) if (!contains(seen, id)) fresh.push_back(graph::find(id));
  if (done.size() < seen.size() || done == seen) return;
  book[now.who] = to_value(done);
  screen.main.data.write_json(SEEN, book);
}

// ---- the whole of it

void GraphWindow::lay_out(const Rect& all) {
  const bool fingers = ui.fingers();
  Room room(all, 0);
  room.top(ui.upright() && fingers ? 92 : fingers ? 58 : 76);
  goal.most = fingers ? 5 : 3.2;  // a phone's is smaller to begin with
  if (ui.upright()) below = room.bottom(fingers ? 236 : 260);
  else if (fingers) beside = room.right(264);
  else {
    below = room.bottom(74);
    room.right(0.16 * all.w);
    beside = {all.w - 334, room.y, 334, room.h};  // its left part may lie over the sky
  }
  sky.frame = goal.frame = room;
  goal.keep_inside();
}

void GraphWindow::draw(const Rect& all) {
  const auto worn = ui.wearing(neon_theme(UI::NEON));
  lay_out(all);
  const Touch t = ui.area(all, "sky", HOLDS);
  if (!powers.shown) {
    const auto place = [](i64 n) { return graph::nodes()[size_t(n)].at; };
    const auto under = [&](double reach) { return int(sky.under(t.at, std::ssize(looks), reach * sky.scale(), place)); };
    if (hear(t)) chosen = under(0.6);
    over = t.over && !ui.fingers() ? under(0.5) : -1;
  } else if (t.clicked && t.at.y > sky.frame.y) powers.shut();
  sky_behind(all);
  branches();
  ring();
  links();
  for (int n = 0; n < int(looks.size()); ++n) if (appears(n) > 0) node(n);
  names();
  report();

  const auto clear = ui.canvas.faded(clamp(2 * age(), 0, 1));
  head({0, 0, all.w, sky.frame.y});
  const bool phone = ui.fingers();
  if (!phone && !ui.upright()) progress(below);
  if (powers.shown) {
    if (ui.key(KEY_ESCAPE)) return powers.shut();
    ui.canvas.fill({0, sky.frame.y, all.w, all.h - sky.frame.y}, black(0.6));
    const double wide = std::min(840.0, all.w - 16.0), room = all.h - sky.frame.y - 8, high = phone ? room : std::min(room, 500.0);
    return powers.draw({(all.w - wide) / 2, sky.frame.y + (room - high) / 2, wide, high}, now.pw);
  }
  const Rect& free = ui.upright() ? below : beside;
  if (told() >= 0) card(free);
  else if (phone || ui.upright()) progress(free);
}

/// True when it was pressed. A wheel's steps become one soft move, during which what lies under the pointer stays there.
bool GraphWindow::hear(const Touch& t) {
  const dvec2 centre = goal.centre;
  const double zoom = goal.zoom;
  const bool pressed = goal.hear(t);
  if (goal.zoom == zoom) sky.centre += goal.centre - centre;  // a drag has no time to lose
  const double part = t.spread != 1 ? 1 : 1 - std::exp(-14 * ui.step_time);
  sky.zoom = 1 / mix(1 / sky.zoom, 1 / goal.zoom, part);
  sky.centre += (goal.centre - sky.centre) * part;
  return pressed;
}

void GraphWindow::sky_behind(const Rect& all) const {
  ui.canvas.fade(all, {0.010, 0.016, 0.034}, {0.020, 0.012, 0.032});
  const auto lit = ui.canvas.lit();
  const double k = sky.scale(), in = clamp(2.5 * age(), 0, 1);
  for (int b = 0; b < BRANCH_COUNT; ++b) {  // who has learned much of a branch has its light behind it
    const double part = double(graph::branch_done(now.state, b)) / 9;
    ui.canvas.glow(sky.at(direction(BRANCHES[b].angle) * 4.6), 5.2 * k, BRANCHES[b].color.faded(in * (0.03 + 0.13 * part)));
  }
  for (int i = 0; i < 150; ++i) {
    const double depth = 0.04 + 0.05 * (i % 4);  // the near ones move more
    const vec2 from = vec2(std::fmod(i * 0.6180339, 1), std::fmod(i * 0.7548776, 1)) * vec2(all.w, all.h) - vec2(sky.centre * k * depth);
    const vec2 at(modulo(double(from.x), double(all.w)), modulo(double(from.y), double(all.h)));
    ui.canvas.disc(at, 0.5 + 0.35 * (i % 4), UI::NEON_TEXT.faded(in * (0.07 + 0.12 * std::abs(std::sin(0.7 * ui.seconds + i)))));
  }
}

void GraphWindow::branches() const {
  const vec2 m = sky.at(dvec2(0));
  const double k = sky.scale(), in = clamp(2 * age(), 0, 1);
  for (const academy::Branch& b : BRANCHES) {
    std::vector<vec2> fan{m};
    std::vector<Color> colors{b.color.faded(0.15 * in)};
    for (int i = -6; i <= 6; ++i) {
      fan.push_back(m + vec2(direction(b.angle + 4.9 * i) * FAN_R * k));
      colors.push_back(b.color.faded(0.025 * in));
    }
    ui.canvas.polygon(fan, colors);
    const dvec2 edge = direction(b.angle - 30);
    ui.canvas.line(m + vec2(edge * 0.75 * k), m + vec2(edge * FAN_R * k), 1, white(0.09 * in), white(0.02 * in));
    const std::string words = upper(ui.t(b.name));
    const double size = clamp(0.36 * k, 12, 26);
    const Pen pen{.face = STRONG, .size = size, .color = b.color.faded(in), .shadow = 0, .rim = 3, .align = CENTRE, .width = 260, .spacing = 1};
    vec2 at = sky.at(direction(b.angle) * NAMES_R);
    if (sky.zoom < 1.15) {  // whole on a narrow screen
      const float half = float(ui.canvas.width(words, pen) / 2 + 6);
      at.x = std::clamp(at.x, half, ui.size().x - half);
    }
    ui.canvas.text({at.x - 130, at.y + 0.36 * size}, words, pen);
  }
}

void GraphWindow::ring() const {
  constexpr int DASHES = 60;
  const bool lit = of(graph::find("gen")).done || of(graph::find("zero")).done;
  const Color color = lit ? CORE_COLOR.faded(0.75) : white(0.2);
  const double in = clamp(age() - 0.4, 0, 1);
  for (int i = 0; i < DASHES * in; ++i) {
    const double from = i * TAU / DASHES + 0.02 * ui.seconds - PI / 2;
    ui.canvas.arc(sky.at(dvec2(0)), RING_R * sky.scale(), lit ? 2.5 : 1.5, from, TAU / 130, color);
  }
}

void GraphWindow::links() const {
  const double wide = clamp(sky.scale() / 60, 0.6, 1.6);
  for (int n = 0; n < int(looks.size()); ++n) {
    const double grown = appears(n);
    for (const int to : graph::nodes()[size_t(n)].links) {
      if (grown <= 0) continue;
      const bool here = of(n).done, there = of(to).done;
      const Color color = looks[size_t(graph::nodes()[size_t(n)].branch >= 0 ? n : to)].color;
      const vec2 from = sky.at(graph::nodes()[size_t(to)].at), way = (sky.at(graph::nodes()[size_t(n)].at) - from) * float(grown);
      if (!here || !there) {
        ui.canvas.line(from, from + way, there ? 1.4 : 1, there ? color.faded(0.6) : white(0.25));
        continue;
      }
      const auto lit = ui.canvas.lit();
      ui.canvas.line(from, from + way, 7 * wide, color.faded(0.13), SAME, 5);
      ui.canvas.line(from, from + way, 2 * wide, color.faded(0.85));
      for (int q = 0; q < 3; ++q) {  // sparks that run along it
        const double part = std::fmod(0.45 * ui.seconds + q / 3.0 + (37 * n + 11 * to) % 100 / 100.0, 1);
        ui.canvas.disc(from + way * part, 1.9 * wide, color.toward(WHITE, 0.65));
      }
    }
  }
}

// ---- a node

void GraphWindow::core(vec2 at, double r) const {
  const bool done = of(0).done;
  ui.canvas.disc(at, 1.08 * r, {0.02, 0.05, 0.08});
  ui.canvas.arc(at, 1.08 * r, 2, 0, TAU, CORE_COLOR.faded(done ? 1 : 0.5));
  ui.canvas.arc(at, 1.22 * r, 2, 0.4 * ui.seconds, 0.7 * TAU, CORE_COLOR.faded(done ? 0.6 : 0.3));
}

void GraphWindow::node(int n) const {
  const Node& node = graph::nodes()[size_t(n)];
  const auto& [color, size, file] = looks[size_t(n)];
  const auto [done, have, need] = of(n);
  const double grown = appears(n), r = size * sky.scale() * (0.6 + 0.4 * grown), turn = node.between[0] >= 0 ? 30 : 0;
  const vec2 at = sky.at(node.at);
  const auto clear = ui.canvas.faded(grown);
  if (done) {
    const auto lit = ui.canvas.lit();
    ui.canvas.glow(at, 2.1 * r, color.faded(0.24 + 0.1 * std::sin(2 * ui.seconds + 0.01 * at.x)));
  }
  if (const double f = (age() - BURST_AT) / BURST; f > 0 && f < 1 && age() < BURSTS_UNTIL && contains(fresh, n)) {
    const auto lit = ui.canvas.lit();
    ui.canvas.arc(at, mix(1.2, 3.8, f) * r, 0.16 * r, 0, TAU, color.faded(1 - f));
    ui.canvas.arc(at, mix(1, 2.6, f) * r, 0.08 * r, 0, TAU, white(1 - f));
  }
  if (n == 0) core(at, r);
  else {
    ui.canvas.polygon(hexagon(at, 1.05 * r, turn), done ? GROUND.toward(color, 0.2) : GROUND);
    ui.canvas.path(hexagon(at, 1.05 * r, turn), done ? 2.4 : 1.4, done ? color : color.faded(have ? 0.85 : 0.55), true);
  }
  const Tint tint{.color = done ? WHITE : white(have ? 0.75 : 0.6), .grey = done ? 0.0 : have ? 0.3 : 0.5};
  if (const Picture icon = ui.canvas.load(ui.files, file)) ui.canvas.picture(icon, {at.x - 0.9 * r, at.y - 0.9 * r, 1.8 * r, 1.8 * r}, tint);
  if (is_hot(n)) ui.canvas.path(hexagon(at, 1.24 * r, turn), 1.8, WHITE, true);
  if (done) {
    const double R = std::max(5.0, 0.26 * r);
    const vec2 sign = at + vec2(0.72 * r);
    ui.canvas.disc(sign, R, color);
    ui.canvas.path(std::array{sign + vec2(-0.5 * R, 0), sign + vec2(-0.1 * R, 0.4 * R), sign + vec2(0.5 * R, -0.35 * R)}, std::max(1.2, 0.22 * R), UI::INK);
  } else if (have > 0) {
    ui.canvas.arc(at, 1.32 * r, 2.6, -PI / 2, TAU, color.faded(0.14));
    ui.canvas.arc(at, 1.32 * r, 2.6, -PI / 2, TAU * double(have) / double(need), color);
  } else {
    ui.canvas.disc(at + vec2(0.72 * r), std::max(3.5, 0.2 * r), {0.1, 0.11, 0.13});
    ui.canvas.arc(at + vec2(0.72 * r), std::max(3.5, 0.2 * r), 1, 0, TAU, white(0.25));
  }
}

Rect GraphWindow::plate(int n) const {
  const double size = is_hot(n) ? 13 : 11, wide = ui.canvas.width(ui.t(graph::nodes()[size_t(n)].name), {.face = STRONG, .size = size}) + 14;
  const vec2 at = sky.at(graph::nodes()[size_t(n)].at);
  return {at.x - wide / 2, at.y + 1.05 * looks[size_t(n)].size * sky.scale() + 6, wide, size + 7};
}
void GraphWindow::name(int n) const {
  const bool hot = is_hot(n);
  const Rect r = plate(n);
  ui.canvas.box(r, {.fill = {0.015, 0.02, 0.035, 0.88}, .edge = looks[size_t(n)].color.faded(hot ? 0.9 : 0.4), .line = 1, .radius = 3});
  const Pen pen{.face = STRONG, .size = r.h - 7, .color = hot || of(n).done ? WHITE : SOFT, .shadow = 0};
  ui.canvas.text({r.x + 7, r.bottom() - 6}, ui.t(graph::nodes()[size_t(n)].name), pen);
}
/// Of those that one looks for: the outer ring's and, where there is room, in each branch the one that lacks least. Enlarged, all have
/// theirs. None lies over another.
void GraphWindow::names() const {
  const auto& nodes = graph::nodes();
  const auto part = [&](int n) { return of(n).done ? 0 : double(of(n).have) / double(of(n).need); };
  std::array<int, BRANCH_COUNT> next{};
  for (int n = 1; n < int(looks.size()); ++n)
    if (const int b = nodes[size_t(n)].branch; b >= 0 && part(n) > part(next[size_t(b)])) next[size_t(b)] = n;
  std::vector<int> told;
  for (const int n : {over, chosen}) if (n >= 0) told.push_back(n);
  for (int n = int(looks.size()) - 1; n >= 0; --n) {
    if (appears(n) != 1 || is_hot(n)) continue;
    const bool is_next = n && !ui.fingers() && contains(next, n);
    if (sky.zoom > ALL_NAMED || is_next || length(nodes[size_t(n)].at) > FAN_R) told.push_back(n);
  }
  Taken taken;
  taken.begin(ui.size());
  std::erase_if(told, [&](int n) {
    const Rect r = plate(n);
    return !taken.free(r) || (taken.add(r), false);
  });
  for (size_t i = told.size(); i-- > 0;) name(told[i]);
}

// ---- what stands round it

void GraphWindow::head(const Rect& r) {
  const bool phone = ui.fingers(), narrow = ui.upright();
  ui.canvas.fade({r.x, r.y, r.w, r.h}, black(0.9), black(0.86));
  ui.canvas.fade({r.x, r.bottom(), r.w, phone ? 8.0 : 24.0}, black(0.86), black(0));
  Room buttons({r.right() - (narrow ? 150.0 : 300.0), phone ? 8.0 : 18.0, narrow ? 142.0 : 282.0, phone ? 44.0 : 38.0});
  if (ui.button(buttons.right(narrow ? 44 : 130), narrow ? "✕" : "Închide", {.name = "close"})) screen.windows->shut("graph");
  if (ui.toggle(buttons, "Puteri", powers.shown)) {
    if (powers.shown) chosen = -1;
    else powers.shut();
  }
  const double left = narrow ? 14 : 26, wide = buttons.x - left - 10;
  const Pen title{.face = STRONG, .size = narrow ? 20.0 : 25.0, .color = WHITE, .shadow = 0, .rim = 4, .rim_color = UI::NEON.faded(0.25), .spacing = 0.6};
  const std::string name = ui.t("Graful Academiei");
  Pen fitting = title;
  fitting.size = std::min(title.size, title.size * wide / ui.canvas.width(name, title));
  ui.canvas.text({left, phone && !narrow ? 29 : 34}, name, fitting);
  const i64 done = graph::done_count(now.state), all = std::ssize(graph::nodes());
  const std::string line = !now.rank.empty()   ? phrase("%s  ·  %d puncte  ·  %d / %d noduri", now.rank, now.points, done, all)
                           : now.state.empty() ? "Se încarcă..."
                                               : phrase("%d / %d noduri", done, all);
  const Pen small{.size = 13, .color = UI::NEON_TEXT, .shadow = 0, .width = narrow ? r.w - 2 * left : wide};
  ui.canvas.lines({left, narrow ? 74 : phone ? 48 : 55}, ui.t(line), small, 17, 1);
}

void GraphWindow::progress(const Rect& r) const {
  const char* help = ui.fingers() ? "atinge un nod: detalii  ·  două degete: zoom  ·  trage: mută"
                                  : "click pe un nod: detalii  ·  rotița: zoom  ·  trage: mută  ·  Esc: închide";
  const bool row = r.w > 900;
  const int columns = row ? BRANCH_COUNT : 2;
  const auto clear = ui.canvas.faded(row ? 1 : clamp(4 - 3 * sky.zoom, 0, 1));  // who looks closely needs the room
  if (row) {
    ui.canvas.fade({r.x, r.y - 24, r.w, 24}, black(0), black(0.86));
    ui.canvas.fill(r, black(0.86));
  }
  const double wide = row ? std::min<double>(r.w - 60, 1000) : r.w - 36, high = row ? 30 : 34;
  Rect all(r.middle().x - wide / 2, r.y + 8, wide, high);
  if (!row) all.y = r.y + std::max(8.0, r.h / 2.0 - 90);
  for (int b = 0; b < BRANCH_COUNT; ++b) {
    const Rect c = cell(all, columns, high, b, row ? 14 : 18);
    const i64 done = graph::branch_done(now.state, b);
    ui.text({c.x, c.y + 12}, BRANCHES[b].name, 12, BRANCHES[b].color);
    ui.text_raw({c.x, c.y + 12}, phrase("%d/%d", done, 9), 12, UI::NEON_TEXT, RIGHT, c.w);
    neon::steps(ui.canvas, {c.x, c.y + 18, c.w, 6}, int(done), 9, BRANCHES[b].color);
  }
  const Pen small{.size = 11, .color = UI::NEON_MUTED, .shadow = 0, .align = CENTRE, .width = r.w - 20};
  ui.canvas.lines({r.x + 10, r.bottom() - (row ? 12 : 22)}, ui.t(help), small, 14, 2);
}

void GraphWindow::card(const Rect& free) {
  const int n = told();
  const bool upright = ui.upright();
  const double wide = free.w - (upright ? 16 : 24);
  const double high = std::min<double>(free.h - 8, ui.height_of(wide - 36, [&](Room& room) { write(room, n); }) + 22);
  const double top = upright ? free.bottom() - high - 8 : free.y + std::max(4.0, 0.42 * (free.h - high));
  const Rect r(free.x + (upright ? 8 : 0), top, wide, high);
  ui.area(r, "card");
  const Color color = looks[size_t(n)].color;
  ui.canvas.box(r, {
      .fill = {0.02, 0.025, 0.045, 0.95},
      .edge = color.faded(0.7),
      .line = 1,
      .radius = 4,
      .shadow = 14,
      .halo = 10,
      .shine = color.faded(0.14),
  });
  const auto held = ui.canvas.within(r);
  Room in(r.in(18, 14), 7);
  write(in, n);
}

void GraphWindow::write(Room& room, int n) const {
  const Node& node = graph::nodes()[size_t(n)];
  const auto [done, have, need] = of(n);
  const Color color = looks[size_t(n)].color;
  room.gap = 7;
  const Rect top = room.top(52);
  const vec2 well(top.x + 26, top.y + 26);
  ui.canvas.polygon(hexagon(well, 27, 0), GROUND.toward(color, done ? 0.2 : 0));
  ui.canvas.path(hexagon(well, 27, 0), 1.6, color.faded(done ? 1 : 0.45), true);
  if (const Picture icon = ui.canvas.load(ui.files, looks[size_t(n)].icon))
    ui.canvas.picture(icon, {well.x - 20, well.y - 20, 40, 40}, {.color = done ? WHITE : white(0.6), .grey = done ? 0.0 : 0.8});
  const double x = top.x + 66, wide = top.w - 66;
  const char* place = node.branch >= 0 ? BRANCHES[node.branch].name : node.between[0] >= 0 ? "Punte" : n == 0 ? "Vostrel" : "Inelul exterior";
  ui.canvas.text({x, top.y + 12}, upper(ui.t(place)), {.face = STRONG, .size = 11, .color = color, .shadow = 0, .spacing = 1.2});
  const std::string name = ui.t(node.name);
  Pen pen{.face = STRONG, .size = 19, .color = WHITE, .shadow = 0};
  pen.size = std::min(pen.size, pen.size * wide / ui.canvas.width(name, pen));
  ui.canvas.text({x, top.y + 33}, name, pen);
  ui.text({x, top.y + 49}, done ? "COMPLETAT" : have ? "ÎN CURS" : "BLOCAT", 11, done ? UI::GREEN : have ? color : UI::NEON_MUTED);
  ui.paragraph(room, node.about, {.size = 13, .color = UI::NEON_TEXT, .shadow = 0}, 18);
  const Rect bar = room.top(24);
  neon::steps(ui.canvas, {bar.x, bar.y + 2, bar.w, 7}, int(have), int(need), color);
  ui.text({bar.x, bar.y + 22}, "Progres", 11, SOFT);
  ui.text_raw({bar.x, bar.y + 22}, phrase("%d / %d", have, need), 11, UI::NEON_TEXT, RIGHT, bar.w);
  ui.canvas.fill(room.top(1), white(0.12));
  ui.text({room.x, room.top(12).y + 10}, "Puterea ramurii", 12, color);
  ui.paragraph(room, branch_power(node), {.size = 12, .color = SOFT, .shadow = 0}, 16);
}

std::string GraphWindow::branch_power(const Node& n) const {
  if (n.branch < 0) return "O realizare: nu dă putere. Puterile vin din probele rezolvate în fiecare ramură.";
  const std::string_view name = BRANCHES[n.branch].name;
  const i64 solved = now.pw.levels.sol[size_t(n.branch)], listed = now.pw.levels.tot[size_t(n.branch)], level = graph::base_level(solved, listed);
  if (!listed) return phrase("O realizare, păstrată pentru totdeauna. Puterile ramurii %s vin din probele ei rezolvate.", name);
  const std::string begins = phrase("O realizare, păstrată pentru totdeauna. Puterile ramurii %s vin din probele ei: ai %d din %d.", name, solved, listed);
  if (level == 3) return begins + " Toate cele trei puteri ale ramurii sunt deblocate.";
  const i64 more = graph::need(listed, level + 1) - solved;
  const char* power = graph::POWERS[3 * n.branch + level].name;
  return begins + " " + (more == 1 ? phrase("Încă o probă pentru %s.", power) : phrase("Încă %d probe pentru %s.", more, power));
}

// ---- trials

void GraphWindow::report() {
  constexpr double AT[] = {2, 6};  // seconds after it was first opened
  if (reports == 2 || age() < AT[reports]) return;
  const std::string node = screen.main.args.text("--graphsel=");
  if (reports == 0) {
    if (const int n = graph::find(node); n >= 0) chosen = n;
    const i64 steps = chosen >= 0 ? to_whole(screen.main.args.text("--graphzoom=")) : 0;
    for (i64 i = 0; i < steps; ++i) goal.zoom_at(goal.at(graph::nodes()[size_t(chosen)].at), 1.12);
  }
  const std::string selected = chosen >= 0 ? graph::nodes()[size_t(chosen)].id : "";
  const vec2 three = goal.at(graph::nodes()[size_t(graph::find("web.three"))].at);  // the view gets there in a moment
  if (reports++) return say("AUTOTEST graph2: sel %s zoom %.2f", selected, sky.zoom);
  say("AUTOTEST graph: sel %s zoom %.2f done %d view (%.0f, %.0f) web.three (%.0f, %.0f)",
      selected, goal.zoom, graph::done_count(now.state), ui.size().x, ui.size().y, three.x, three.y);
}
