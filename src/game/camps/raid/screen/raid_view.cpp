#include "game/camps/raid/screen/raid_view.h"
#include "game/fight/screen/fight_view.h"
#include "game/hub/screen/screen.h"
#include "game/land/places/closed.h"
#include "game/land/scenery/screen/scenery.h"
#include "game/people/player/player.h"
#include "game/things/requests/requests.h"
#include "game/ui/hud/screen/hud.h"
#include "game/ui/lang/amounts.h"
#include "game/ui/tracker/screen/tracker.h"

namespace {
constexpr Color GOLDEN{1, 0.78, 0.3}, HEART{0.86, 0.22, 0.14}, HELD{0.92, 0.32, 0.26};
constexpr double SHOWN = 7;  // seconds, of the card at the end

const char* heading_of(const s_raid& end) {
  if (end.proof) return end.won ? "Publicată!" : "Încă o ciornă";
  if (!end.won) return "Atacul s-a încheiat";
  return end.fort ? "Cetate spartă!" : "Tabără spartă!";
}
}  // namespace

RaidView::RaidView(Screen& s) : screen(s), ui(s.ui) {
  s.main.calls.on<s_raid>([this](Peer, const s_raid& m) { hear(m); });
  s.forgets.add([this] { clear(); });
  s.fight->effects.on<CampSnareSprung>([this](const CampSnareSprung& e) {
    if (!art || e.snare >= std::ssize(art->snares)) return;
    screen.fight->vfx.sigil(e.at + vec3(0, 0.05f, 0), 1.2, {0.8, 0.45, 1}, 1.2);
  });
  s.scenery->light->rooms.add([this](const vec3& at) { return copy_at(dvec3(at)).kind == Closed::RAID ? &air : nullptr; });
  s.steps[Screen::AFTER_BODIES].add(Screen::FOE, [this](double dt) {
    if (art) art->step();
    dark = std::max(0.0, dark - std::min(dt, 0.1) * (dark > 0.7 ? 0.5 : 1.4));  // slowly at first: models come in meanwhile
    if (end && screen.main.clock - ended_at > SHOWN) end.reset();
  });
  s.hud->top.add(Hud::RAID, [this](Room& room) {
    if (raid) draw_bar(room);
    if (end) screen.hud->take(end_card());  // notes stand elsewhere
  });
  s.ui.layers.add(UI::WORDS, [this] { if (dark > 0) ui.canvas.fill({0, 0, ui.size().x, ui.size().y}, Color(0.01, 0.01, 0.015, dark)); });
  s.ui.layers.add(UI::WINDOWS, [this] { if (end && screen.player) draw_end(); });
  s.tracker->tell.add(Tracker::RAID, [this](Tracker::Lines& lines) { if (raid) lines.clear(); });
  s.maps->plans.add([this](const Rect& box) { return plan(box); });
  add_raid_trials(s, *this);
}

// ---- what the server tells

void RaidView::hear(const s_raid& m) {
  heard_at = screen.main.clock;
  if (m.over()) {
    const bool shown = raid.has_value();
    clear();
    if (!shown || m.said.empty()) return;
    end = m;
    ended_at = heard_at;
    dark = 1;
    return;
  }
  const bool fresh = !raid || raid->slot != m.slot || raid->gate != m.gate;
  Layout before = fresh ? Layout() : std::move(raid->layout);
  raid = m;
  if (m.layout.empty()) raid->layout = std::move(before);
  else if (fresh || !art) stand(m.layout);
  if (!fresh) return;
  screen.rig.yaw = std::atan2(raid::ENTRY.x - raid::HEART.x, raid::ENTRY.y - raid::HEART.y);  // he comes in with the camp before him
  dark = 1;
  end.reset();
}
void RaidView::stand(const Layout& layout) {
  for (const Solid wall : std::exchange(walls, {})) screen.main.world.solids.remove(wall);
  const dvec3 origin = raid::origin(int(raid->slot));
  walls = Built::raise(screen.main.world.solids, camps::walls(layout, origin));
  art.reset();
  art.emplace(screen.scene, layout, vec3(origin), ui.light());
}
void RaidView::clear() {
  raid.reset();
  art.reset();
  for (const Solid wall : std::exchange(walls, {})) screen.main.world.solids.remove(wall);
}

const Mob* RaidView::heart() const { return raid ? screen.fight->mobs.find(raid->heart) : nullptr; }
std::string RaidView::title() const { return !raid->proof ? raid->title : raid->fort ? "Încercarea cetății tale" : "Încercarea taberei tale"; }
double RaidView::left() const { return std::max(0.0, raid->left - (screen.main.clock - heard_at)); }

// ---- the bar

void RaidView::draw_bar(Room& top) {
  constexpr double HURRY = 60;  // seconds
  const bool beside = ui.fingers();  // the way out stands beside the Heart's bar: it is high, and a phone's picture small
  const Rect row = top.top(beside ? 100 : 104);
  const double width = std::min(440.0, double(row.w));
  const Rect plate(row.x + (row.w - width) / 2, row.y, width, row.h);
  ui.glass(plate, UI::GOLD, 0.6);
  Room room(plate.in(12, 6), 0);

  const std::string which = raid->fort ? phrase("Poarta %d din %d", raid->gate + 1, Fortress::GATES) : phrase("Nv. %d", raid->level);
  const std::string head = ui.t(title()) + "   ·   " + ui.t(which);
  const Rect first = room.top(24);
  const double wide = ui.canvas.width(head, {.face = TITLE, .size = 16});
  const double size = 16 * std::min(1.0, first.w / std::max(1.0, wide));
  const Pen name{.face = TITLE, .size = size, .color = UI::GOLD.toward(WHITE, 0.25), .rim = 2, .align = CENTRE, .width = first.w};
  ui.canvas.text({first.x, first.y + 17}, head, name);

  const Rect second = room.top(20);
  ui.text_raw({second.x, second.y + 15}, amounts::tight(whole(left())), 16, left() < HURRY ? HELD.toward(WHITE, 0.2) : UI::TEXT);
  ui.text({second.x, second.y + 15}, raid->alive ? phrase("monștri rămași: %d", raid->alive) : "toți monștrii au căzut", 13, UI::TEXT, RIGHT, second.w);
  if (raid->fort) draw_gates(second);

  const Mob* m = heart();
  Room foot(room.top(beside ? 44 : 48), beside ? 10 : 4);
  const Rect leave = beside ? foot.right(154) : foot.bottom(26);
  const double life = !m ? 1 : m->last.alive ? FightBars::share(m->last.hp, m->last.max_hp) : 0;
  const double line = beside ? foot.middle().y - 9 : foot.y;
  ui.bar({foot.x, line, foot.w, 18}, life, HEART, raid->fort ? "Inima porții" : "Inima taberei", 12);
  const Rect button = beside ? leave : Rect(leave.middle().x - 90, leave.y, 180, leave.h);
  if (ui.sure(button, "Ieși din atac", "Sigur? Pierzi atacul")) screen.main.calls.send(SERVER, c_item{"raid_leave", 0});
}
void RaidView::draw_gates(const Rect& r) const {
  for (i64 i = 0; i < i64(Fortress::GATES); ++i) {
    const Color color = i < std::ssize(raid->results) ? raid->results[size_t(i)] ? UI::GOLD : HELD : i == raid->gate ? WHITE : white(0.25);
    ui.diamond({r.x + 0.37 * r.w + 22.0 * double(i - 1), r.y + 10}, 7, color);
  }
}

// ---- the end

Rect RaidView::end_card() const {
  const vec2 all = ui.size();
  const double width = std::min(460.0, all.x - 24.0);
  const double words = ui.canvas.lines_height(ui.t(end->said), {.size = 15, .width = width - 40}, 20);
  const double high = 84 + (end->pay > 0 ? 30 : 0) + words;
  return {(all.x - width) / 2, std::max(8.0, 0.42 * all.y - high), width, high};
}
void RaidView::draw_end() {
  const double age = screen.main.clock - ended_at;
  const auto held = screen.hud->scaled();
  const auto faded = ui.canvas.faded(clamp(4 * age, 0, 1) * clamp(2 * (SHOWN - age), 0, 1));
  const Rect card = end_card();
  const Color accent = end->won ? UI::GOLD : HELD;
  ui.panel(card, accent);
  ui.heading({card.x, card.y + 36}, heading_of(*end), 24, accent, CENTRE, card.w);
  double y = card.y + 62;
  if (end->pay > 0) {
    ui.text_raw({card.x, y + 4}, phrase("+%s kreds", ui.L.grouped(end->pay)), 20, GOLDEN, CENTRE, card.w);
    y += 30;
  }
  ui.canvas.lines({card.x + 20, y}, ui.t(end->said), {.size = 15, .color = UI::TEXT, .align = CENTRE, .width = card.w - 40}, 20);
  ui.text({card.x, card.bottom() - 14}, "ești din nou lângă Hotarnic", 12, UI::MUTED, CENTRE, card.w);
  if (ui.area(card, "raid_end").clicked) end.reset();
}

// ---- in the minimap's corner

Maps::Plan RaidView::plan(const Rect& box) const {
  const Closed in = copy_at(dvec3(screen.drawn_at));
  if (!raid || in.kind != Closed::RAID || in.copy != raid->slot) return {};
  Canvas& canvas = ui.canvas;
  const double scale = (std::min(box.w, box.h) - 16) / raid::SIDE, half = raid::SIDE / 2;
  const dvec3 origin = raid::origin(in.copy);
  const auto place = [&](double x, double z) { return box.middle() + vec2(float(x * scale), float(-z * scale)); };  // the way in is below
  const auto of = [&](const vec3& at) { return place(at.x - origin.x, at.z - origin.z); };
  ui.glass(box, GOLDEN, 0.55);
  const vec2 corner = place(-half, half);
  canvas.box({corner.x, corner.y, raid::SIDE * scale, raid::SIDE * scale}, {.fill = {0.22, 0.18, 0.13, 0.92}, .edge = GOLDEN.faded(0.55), .line = 1});
  const vec2 entry = place(raid::ENTRY.x, raid::ENTRY.y), heart = place(raid::HEART.x, raid::HEART.y);
  canvas.polygon(std::array{entry + vec2(-6, 6), entry + vec2(6, 6), entry + vec2(0, -3)}, {0.45, 0.85, 1, 0.7});
  for (const ::Piece& p : raid->layout) {
    if (p.what == "c") canvas.arc(place(p.x, p.z), 1.2 * scale, 1.2, 0, TAU, {0.8, 0.5, 1, 0.85});
    if (p.what != "w") continue;
    const dvec2 along = p.turn % 2 ? dvec2(0, 2) : dvec2(2, 0);
    const vec2 from = place(p.x - along.x, p.z - along.y), to = place(p.x + along.x, p.z + along.y);
    canvas.line(from, to, 5, black(0.6));
    canvas.line(from, to, 3, p.style == 1 ? Color(0.35, 0.9, 1) : Color(0.72, 0.52, 0.3));
  }
  const double beat = 0.5 + 0.5 * std::sin(4 * screen.main.clock);
  canvas.disc(heart, 9 + 2 * beat, {1, 0.4, 0.28, 0.18});
  ui.diamond(heart, 6, {1, 0.42, 0.3});
  screen.fight->mobs.each([&](const Mob& m) {
    if (!m.is_alive() || m.number == raid->heart || copy_at(dvec3(m.at)) != in) return;
    const Duty duty = duties::of(m.entry.tags["duty"].text());
    const double radius = m.row().rank >= Kind::STRONG ? 3.4 : 2.6;
    canvas.disc(of(m.at), radius + 1.2, black(0.75));
    canvas.disc(of(m.at), radius, duty == Duty::NONE ? Color(1, 0.36, 0.22) : duties::row(duty).color);
  });
  draw_bodies(screen, [](const vec3&) { return false; }, of);  // he alone
  const std::string about = raid->fort ? phrase("Cetate · poarta %d din 3", raid->gate + 1) : phrase("Atac de tabără · nivel %d", raid->level);
  return {.name = title(), .below = {about, {1, 0.8, 0.45}}, .opens_map = true};
}
