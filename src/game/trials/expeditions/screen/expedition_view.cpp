#include "game/trials/expeditions/screen/expedition_view.h"
#include "game/fight/monster/screen/portraits.h"
#include "game/land/places/closed.h"
#include "game/land/places/expeditions/expeditions.h"
#include "game/people/player/player.h"
#include "game/things/items/catalogue.h"
#include "game/things/items/screen/item_cell.h"
#include "game/things/requests/requests.h"
#include "game/trials/atlas/atlas.h"
#include "game/trials/expeditions/screen/pilot.h"
#include "game/trials/expeditions/screen/warned_floor.h"
#include "game/trials/expeditions/spoils.h"
#include "game/trials/expeditions/ventures.h"
#include "game/ui/hud/screen/hud.h"
#include "game/ui/maps/screen/maps.h"
#include "game/ui/tracker/screen/tracker.h"
#include "game/ui/windows/screen/windows.h"

namespace {
constexpr Color BLOOD{0.93, 0.42, 0.36}, NEON{0.35, 0.85, 1};

class ExpeditionView {
 public:
  ExpeditionView(Screen& s, RunSeen& run);

 private:
  void draw(Room& room);
  void awaits(Room& room) const;   // who and what
  void brings(Room& room) const;   // what is certain, and what is luck
  void actions(Room& room);
  void ask(ExpeditionAsk what) {
    screen.main.calls.send(SERVER, c_item{"subnet", i64(what)});
    for (const char* pane : {"expedition", "expedition_exit"}) screen.windows->shut(pane);
  }
  /// What there is to do where he stands in a copy.
  struct Spot { dvec3 at; const char* words; ExpeditionAsk asks; };
  std::vector<Spot> spots(int slot) const;
  bool use(const Player& me);
  Maps::Plan plan(const Rect& box) const;
  int entrance() const { return screen.player ? subnet::entrance(dvec3(screen.player->position())) : -1; }

  Screen& screen;
  UI& ui;
  RunSeen& run;
  Windows::Pane& pane;
  int at = 0;  // the expedition whose window is open
};

ExpeditionView::ExpeditionView(Screen& s, RunSeen& seen)
    : screen(s), ui(s.ui),
      run(seen),
      pane(s.windows->add({.name = "expedition", .size = {620, 560}, .draw = [this](Room& r) { draw(r); }, .first = true, .fits = true, .stays = [this] { return entrance() == at; }})) {
  run.changed.add(0, [this] { for (int i = 0; run && i < 2; ++i) screen.main.world.open("expedition", subnet::gate(int(run->slot), i), run->room > i); });
  s.windows->add({.name = "expedition_exit", .title = "Ieși din expediție?", .size = {460, 190}, .draw = [this](Room& room) {
    ui.paragraph(room, "Ieșirea încheie participarea ta la această expediție. Recompensa deja câștigată rămâne păstrată.", {.size = 14, .color = UI::TEXT}, 20);
    if (ui.button(room.bottom(46), "Revino la intrare", {.style = &Theme::main})) ask(ExpeditionAsk::LEAVE);
  }, .first = true, .stays = [this] { return screen.player && copy_at(dvec3(screen.player->position())); }});
  s.interaction.at_places.add(50, [this](const Player& me) { return use(me); });
  s.hud->words.add(50, [this](const Player& me) {
    for (const Expedition& e : EXPEDITIONS)
      if (const int i = int(&e - EXPEDITIONS); distance(dvec3(me.position()), e.entry) < 30)
        screen.hud->say({vec3(e.entry) + vec3(0, 3, 0), phrase("%s · nivel %d+", ui.t(e.name), Venture::of(i).level), UI::GOLD, 15});
    if (const Closed in = copy_at(dvec3(me.position())); in.kind == Closed::EXPEDITION)
      for (const Spot& spot : spots(in.copy)) screen.hud->say({vec3(spot.at) + vec3(0, 2.6f, 0), spot.words, {0.6, 0.9, 1}, 14, 14});
  });
  s.maps->plans.add(10, [this](const Rect& box) { return plan(box); });
  s.tracker->tell.add(Tracker::EXPEDITION, [this](Tracker::Lines& lines) {
    if (!run || !screen.player || copy_at(dvec3(screen.player->position())).kind != Closed::EXPEDITION) return;
    const Venture& v = Venture::of(int(run->slot) / subnet::SLOTS);
    lines = {{"◆", v.rooms[run->room], UI::GOLD}};
    if (run->fights) lines.push_back({"", phrase("Adversari rămași: %d", run->left), UI::TEXT});
    else lines.push_back({"", run->done ? "G la cufăr - ridică recompensa" : "G la consola sectorului - pornește lupta", UI::TEXT});
  });
}

std::vector<ExpeditionView::Spot> ExpeditionView::spots(int slot) const {
  std::vector<Spot> all{{subnet::way_out(slot), "G - Ieșire din expediție", ExpeditionAsk::LEAVE}, {subnet::chest(slot), "G - Cufărul expediției", ExpeditionAsk::TAKE}};
  const int room = run ? int(run->room) : 0;
  if (run && !run->done && !run->fights) all.push_back({subnet::console(slot, room), "G - Consola sectorului", ExpeditionAsk::BEGIN});
  if (run && run->fights && !run->device) all.push_back({subnet::device(slot, room), "G - Consola auxiliară", ExpeditionAsk::DEVICE});
  return all;
}

bool ExpeditionView::use(const Player& me) {
  if (const int here = entrance(); here >= 0) {
    at = here;
    pane.title = EXPEDITIONS[at].name;
    pane.neon = EXPEDITIONS[at].region == std::string_view("cyber");
    pane.accent = pane.neon ? NEON : BLOOD;
    screen.windows->open("expedition");
    return true;
  }
  const Closed in = copy_at(dvec3(me.position()));
  if (in.kind != Closed::EXPEDITION) return false;
  for (const Spot& spot : spots(in.copy)) {
    if (distance(dvec3(me.position()), spot.at) > subnet::REACH) continue;
    if (spot.asks == ExpeditionAsk::LEAVE) screen.windows->open("expedition_exit");
    else ask(spot.asks);
    return true;
  }
  return false;
}

Maps::Plan ExpeditionView::plan(const Rect& box) const {
  const Closed in = copy_at(dvec3(screen.drawn_at));
  if (in.kind != Closed::EXPEDITION) return {};
  const auto& rooms = subnet::of(in.copy).rooms;
  const double from = -rooms[0].half_width, scale = (box.w - 16) / (rooms[2].x + rooms[2].half_width - from);
  const auto place = [&](double x, double z) { return vec2(float(box.x + 8 + (x - from) * scale), float(box.middle().y + z * scale)); };
  const auto fill = [&](double x0, double x1, double half, Color color) {
    const vec2 low = place(x0, -half), high = place(x1, half);
    ui.canvas.fill({low.x, low.y, high.x - low.x, high.y - low.y}, color);
  };
  ui.glass(box, pane.accent, 0.5);
  for (int i = 0; i < 3; ++i) {
    fill(rooms[i].x - rooms[i].half_width, rooms[i].x + rooms[i].half_width, rooms[i].half_depth, {0.18, 0.2, 0.26, 0.95});
    if (i == 2) break;
    const bool open = screen.main.world.is_open("expedition", subnet::gate(in.copy, i));
    fill(rooms[i].x + rooms[i].half_width, rooms[i + 1].x - rooms[i + 1].half_width, 4, open ? Color(0.18, 0.2, 0.26, 0.95) : Color(0.4, 0.7, 1, 0.8));
  }
  const dvec3 origin = subnet::origin(in.copy);
  draw_bodies(screen, [&](const vec3& at) { return copy_at(dvec3(at)) == in; }, [&](const vec3& at) { return place(at.x - origin.x, at.z - origin.z); });
  return {.name = subnet::of(in.copy).name};
}

// ---- the window at the entrance

void ExpeditionView::draw(Room& room) {
  const double from = room.y;
  const bool lying = ui.fingers() && ui.size().x > ui.size().y;
  if (lying) {  // what awaits him at the left; what it brings, and the way in, at the right
    Room right = room, left(right.left(right.w * 0.46));
    awaits(left);
    brings(right);
    actions(right);
    room.y = std::max(left.y, right.y);
  } else {
    awaits(room);
    brings(room);
    actions(room);
  }
  pane.size = {screen.windows->width(lying ? 800 : 620), room.y - from + 68};
}

void ExpeditionView::awaits(Room& room) const {
  const Venture& v = Venture::of(at);
  const Rect scene = room.top(ui.fingers() ? 136 : 122);
  ui.canvas.box(scene, {.fill = pane.accent.toward({0, 0, 0}, 0.8).faded(0.9), .lower = {0.02, 0.02, 0.03, 0.95}, .edge = pane.accent.faded(0.4), .line = 1, .radius = 7});
  for (int i = 0; i < 3; ++i) {
    const Rect r = cell(scene.in(12, 10), 3, 102, i, 8);
    const double size = i == 2 ? 78 : 66;
    const auto chief = std::find_if(v.waves[i].begin(), v.waves[i].end(), [](const Venture::Foe& f) { return find_kind(f.kind)->rank == Kind::CHIEF; });
    portraits::draw(ui, ui.files, {r.middle().x - size / 2, r.y + 78 - size, size, size}, chief->kind, i == 2 ? UI::GOLD : pane.accent, {.round = true});
    ui.canvas.lines({r.x, r.bottom() - 5}, ui.t(v.rooms[i]), {.size = 12, .color = i == 2 ? UI::GOLD.toward(WHITE, 0.3) : UI::TEXT, .align = CENTRE, .width = r.w}, 14, 2);
  }
  ui.paragraph(room, phrase("Nivel %d+ · solo sau grup de până la 5 jucători", v.level), {.size = 13, .color = pane.accent.toward(WHITE, 0.3)}, 20);
  ui.paragraph(room, v.about, {.size = 14, .color = UI::TEXT}, 20);
}

void ExpeditionView::brings(Room& room) const {
  const Venture& v = Venture::of(at);
  const Spoils* spoils = screen.player->pockets.find<Spoils>();
  const Atlas* atlas = screen.player->pockets.find<Atlas>();
  const i64 misses = atlas ? atlas->of(EXPEDITIONS[at].id).misses : 0;
  const Rect sure = room.top(74);
  ui.row(sure, UI::GREEN);
  ui.text({sure.x + 14, sure.y + 20}, "Materiale garantate", 12, UI::GREEN);
  ui.canvas.lines({sure.x + 14, sure.y + 40}, ui.t(items::listed(v.mats)), {.size = 14, .width = sure.w - 28}, 19, 2);
  const bool waits = spoils && *spoils;
  const std::string thing = waits ? spoils->item : v.thing;
  const Rect luck = room.top(84);
  ui.row(luck, UI::GOLD);
  const Rect place(luck.x + 10, luck.y + 10, 64, 64);
  const Touch t = ui.area(place, "reward");
  item_cell(screen, place, thing, {.over = t.over});
  if (t.over) item_tip(screen, thing);
  ui.canvas.text({luck.x + 88, luck.y + 25}, ui.t(items::row(thing)->name), {.face = STRONG, .size = 15, .color = items::RARITY[items::row(thing)->rare].toward(WHITE, 0.3), .width = luck.w - 96});
  if (waits) return ui.text({luck.x + 88, luck.y + 46}, "Te așteaptă", 13, UI::GOLD);
  ui.text({luck.x + 88, luck.y + 44}, luck.w < 420 ? "Șansă 25%" : "Șansă 25%; sigur la a opta victorie fără el", 12, UI::MUTED.toward(WHITE, 0.2), LEFT, luck.w - 96);
  for (int i = 0; i < Spoils::LIMIT; ++i) ui.diamond({luck.x + 95 + 20.0 * i, luck.y + 64}, 6, i < misses ? UI::GOLD : white(0.14));
}

void ExpeditionView::actions(Room& room) {
  const Spoils* spoils = screen.player->pockets.find<Spoils>();
  const Rect foot = room.top(46);
  Room two(foot);
  if (spoils && *spoils) {
    if (ui.button(foot, "Ridică recompensa", {.style = &Theme::main})) ask(ExpeditionAsk::TAKE);
  } else if (run) {
    if (ui.sure(two.left((two.w - 8) * 0.42), "Renunță la expediție", "Sigur?")) ask(ExpeditionAsk::GIVE_UP);
    if (ui.button(two, "Alătură-te", {.style = &Theme::main})) ask(ExpeditionAsk::JOIN);
  } else {
    if (ui.button(two.left((two.w - 8) * 0.42), "Deschide pentru grup")) ask(ExpeditionAsk::GROUP);
    if (ui.button(two, "Intră solo", {.style = &Theme::main})) ask(ExpeditionAsk::ALONE);
  }
}
}  // namespace

void add_expeditions(Screen& screen) {
  RunSeen& run = screen.features.make<RunSeen>(screen);
  screen.features.make<WarnedFloor>(screen, run);
  screen.features.make<ExpeditionView>(screen, run);
  add_expedition_trials(screen, run);
}
