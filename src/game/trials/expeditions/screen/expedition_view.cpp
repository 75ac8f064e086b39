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
#include "game/trials/expeditions/screen/prompts.h"
#include "game/trials/expeditions/screen/warned_floor.h"
#include "game/trials/expeditions/spoils.h"
#include "game/trials/expeditions/ventures.h"
#include "game/ui/hud/screen/hud.h"
#include "game/ui/maps/screen/maps.h"
#include "game/ui/tracker/screen/tracker.h"
#include "game/ui/windows/screen/windows.h"

namespace {
constexpr Color BLOOD{0.93, 0.42, 0.36}, NEON{0.35, 0.85, 1}, DOOR{0.95, 0.82, 0.6};
constexpr const char* ABOUT_REWARDS[] = {
    "Recompensă garantată: echipament, experiență, kreds și materiale. Fiecare participant își ridică propria recompensă.",
    "Obiect exclusiv: șansă 25%; garantat cel târziu la a opta victorie fără el. Poate fi pentru altă clasă.",
    "În celelalte cazuri: armă rară pentru clasa ta, cu +8% daune împotriva șefilor și +4% șansă critică. Selecția pornește de la intrare +5 și crește cu nivelul expediției, până la intrare +10.",
    "Sigiliile de Asalt se schimbă la negustor → Seturi: 6 sigilii și kreds pentru o piesă Prăpăd aleasă pentru clasa ta. Nivelurile pieselor: 40 / 65 / 85.",
};

/// What stands over the way out of a room.
const char* over_door(int slot, int room) {
  constexpr const char* SIGNS[][3] = {{"01 · PEROANE", "02 · LABORATOR", "03 · NUCLEU"}, {"01 · ASAMBLARE", "02 · TURNĂTORIE", "03 · MAISTRUL"}};
  const size_t which = size_t(slot / expeditions::SLOTS);
  return which < std::size(SIGNS) ? SIGNS[which][room] : Venture::of(int(which)).rooms[room];
}

class ExpeditionView {
 public:
  ExpeditionView(Screen& s, RunSeen& run);

 private:
  void draw(Room& room);
  void awaits(Room& room) const;   // who and what
  void draw_guardians(const Rect& scene) const;
  void brings(Room& room) const;   // what is certain, and what is luck
  void draw_materials(Room& room) const;
  void draw_thing(Room& room) const;
  void actions(Room& room);
  void ask(ExpeditionAsk what) {
    screen.main.calls.send(SERVER, c_item{"subnet", i64(what)});
    for (const char* pane : {"expedition", "expedition_exit"}) screen.windows->shut(pane);
  }
  bool use(const Player& me);
  void say_words(const Player& me) const;
  std::optional<Banner> banner() const;
  Maps::Plan plan(const Rect& box) const;
  /// The copy in which he stands, or -1.
  int copy() const {
    const Closed in = copy_at(dvec3(screen.drawn_at));
    return screen.player && in.kind == Closed::EXPEDITION ? in.copy : -1;
  }
  bool reward_waits() const {
    const Spoils* spoils = screen.player->pockets.find<Spoils>();
    return spoils && *spoils;
  }
  int entrance() const { return screen.player ? expeditions::entrance(dvec3(screen.player->position())) : -1; }

  Screen& screen;
  UI& ui;
  RunSeen& run;
  Windows::Pane& pane;
  int at = 0;  // the expedition whose window is open
  i64 came_to = -1;  // the copy that he takes part in
};

ExpeditionView::ExpeditionView(Screen& s, RunSeen& seen)
    : screen(s),
      ui(s.ui),
      run(seen),
      pane(s.windows->add({
          .name = "expedition",
          .size = {840, 430},
          .draw = [this](Room& r) { draw(r); },
          .alone = true,
          .first = true,
          .fits = true,
          .stays = [this] { return entrance() == at && !screen.player->dead; },
      })) {
  run.changed.add([this] {
    for (int i = 0; run && i < 2; ++i) screen.main.world.open("expedition", expeditions::gate(int(run->slot), i), run->room > i);
    if (const i64 slot = run ? run->slot : -1; std::exchange(came_to, slot) != slot && run) screen.rig.yaw = 0;  // he has the console before him
  });
  s.windows->add({.name = "expedition_exit", .title = "Ieși din expediție?", .size = {460, 190}, .draw = [this](Room& room) {
    ui.paragraph(room, "Ieșirea încheie participarea ta la această expediție. Recompensa deja câștigată rămâne păstrată.", {.size = 14, .color = UI::TEXT}, 20);
    if (ui.button(room.bottom(46), "Revino la intrare", {.style = &Theme::main})) ask(ExpeditionAsk::LEAVE);
  }, .alone = true, .first = true, .stays = [this] { return copy() >= 0 && !screen.player->dead; }});
  s.notices.overtaken.add([this](std::string_view line) { return line == Spoils::KEPT && screen.player && !reward_waits(); });
  s.interaction.at_places.add(Interaction::EXPEDITION, [this](const Player& me) { return use(me); });
  s.hud->words.add(Hud::PLACES, [this](const Player& me) { say_words(me); });
  s.hud->banners.add([this] { return banner(); });
  s.maps->plans.add([this](const Rect& box) { return plan(box); });
  s.tracker->tell.add(Tracker::EXPEDITION, [this](Tracker::Lines& lines) { if (copy() >= 0) lines.clear(); });
}

void ExpeditionView::say_words(const Player& me) const {
  const dvec3 at(me.position());
  for (const Expedition& e : EXPEDITIONS) {
    if (distance(at, e.entry) >= 30) continue;
    const std::string what = phrase("%s · nivel %d+", ui.t(e.name), Venture::of(int(&e - EXPEDITIONS)).level);
    screen.hud->say({vec3(e.entry) + vec3(0, 3, 0), entrance() >= 0 ? phrase("G - %s", what) : what, UI::GOLD, 15});
  }
  const int slot = copy();
  if (slot < 0) return;
  for (int i = 0; i < 3; ++i) {
    const vec3 door(expeditions::in_room(slot, i, expeditions::of(slot).rooms[i].half_width - 1, 0));
    screen.hud->say({door + vec3(0, 6.5f, 0), over_door(slot, i), DOOR, 14, 30, 190});
  }
  const s_expedition* now = run.of(slot);
  for (const Prompt& p : prompts(slot, now, reward_waits())) {
    if (!p.shown) continue;
    const bool lit = p.asks == ExpeditionAsk::DEVICE && now && now->device;
    const std::string_view words = p.words, key = "G - ";  // what it is called, as long as the key does nothing there
    screen.hud->say({vec3(p.at) + vec3(0, p.high, 0), std::string(p.reached(at) && !lit ? words : words.substr(key.size())), p.color, 14, 24});
  }
}

std::optional<Banner> ExpeditionView::banner() const {
  const int slot = copy();
  if (slot < 0) return {};
  const s_expedition* now = run.of(slot);
  const char* place = now ? Venture::of(slot / expeditions::SLOTS).rooms[now->room] : expeditions::of(slot).name;
  return Banner{place, prompt_line(dvec3(screen.player->position()), slot, now, reward_waits())};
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
  const int slot = copy();
  if (slot < 0) return false;
  const std::vector<Prompt> all = prompts(slot, run.of(slot), reward_waits());
  const auto away = [&](const Prompt& p) { return distance(dvec3(me.position()), p.at); };
  const auto nearest = std::min_element(all.begin(), all.end(), [&](const Prompt& a, const Prompt& b) { return away(a) < away(b); });
  if (!nearest->reached(dvec3(me.position()))) return screen.notices.show("De aici nu ajungi. Mai fă câțiva pași."), true;
  if (nearest->asks == ExpeditionAsk::LEAVE) screen.windows->open("expedition_exit");
  else ask(nearest->asks);
  return true;
}

Maps::Plan ExpeditionView::plan(const Rect& box) const {
  const Closed in = copy_at(dvec3(screen.drawn_at));
  if (in.kind != Closed::EXPEDITION) return {};
  const auto& rooms = expeditions::of(in.copy).rooms;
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
    const bool open = screen.main.world.is_open("expedition", expeditions::gate(in.copy, i));
    fill(rooms[i].x + rooms[i].half_width, rooms[i + 1].x - rooms[i + 1].half_width, 4, open ? Color(0.18, 0.2, 0.26, 0.95) : Color(0.4, 0.7, 1, 0.8));
  }
  const dvec3 origin = expeditions::origin(in.copy);
  draw_bodies(screen, [&](const vec3& at) { return copy_at(dvec3(at)) == in; }, [&](const vec3& at) { return place(at.x - origin.x, at.z - origin.z); });
  const s_expedition* now = run.of(in.copy);
  for (const Prompt& p : prompts(in.copy, now, reward_waits()))
    if (p.shown && p.asks != ExpeditionAsk::LEAVE) ui.canvas.disc(place(p.at.x - origin.x, p.at.z - origin.z), 3, p.color);
  if (now && (now->fights || now->done))
    ui.text({box.x, box.bottom() - 18}, now->fights ? phrase("Adversari rămași: %d", now->left) : "Sector eliberat", UI::SMALL, UI::TEXT,
            CENTRE, box.w);
  return {.name = expeditions::of(in.copy).name, .below = {phrase("Expediție · nivel %d+", Venture::of(in.copy / expeditions::SLOTS).level), {0.6, 0.85, 1}}};
}

// ---- the window at the entrance

void ExpeditionView::draw(Room& room) {
  constexpr double FOOT = 54, FRAME = 68, GAP = 8;
  const bool lying = !ui.upright();
  const auto tell = [&](Room& all) {
    all.gap = GAP;  // also while it is measured
    if (!lying) return awaits(all), brings(all);
    Room right = all, left(right.left(right.w * 0.46));  // what awaits him; what it brings
    awaits(left);
    brings(right);
    all.y = std::max(left.y, right.y);
  };
  const double high = ui.height_of(room.w, tell) - GAP, most = screen.windows->largest().y - FOOT - FRAME;
  ui.scroll(room.top(std::min(high, most)), "expedition", tell);
  actions(room);
  pane.size = {screen.windows->width(lying ? 840 : 620), std::min(high, most) + FOOT + FRAME};
}

void ExpeditionView::awaits(Room& room) const {
  const Venture& v = Venture::of(at);
  draw_guardians(room.top(136));
  ui.paragraph(room, phrase("Nivel %d+ · solo sau grup de până la 5 jucători", v.level), {.size = 13, .color = pane.accent.toward(WHITE, 0.3)}, 20);
  ui.paragraph(room, v.about, {.size = 14, .color = UI::TEXT}, 20);
  const Adventure& a = *atlas::find(EXPEDITIONS[at].id);
  ui.paragraph(room, phrase("Provocarea Atlasului: victorie în %d minute.", a.seconds / 60), {.size = 13, .color = a.color.toward(WHITE, 0.4)}, 20);
}

/// The chief of each room over the room's name, the last one larger.
void ExpeditionView::draw_guardians(const Rect& scene) const {
  const Venture& v = Venture::of(at);
  const Color dark = pane.accent.toward({0, 0, 0}, 0.8).faded(0.9);
  ui.canvas.box(scene, {.fill = dark, .lower = {0.02, 0.02, 0.03, 0.95}, .edge = pane.accent.faded(0.4), .line = 1, .radius = 7});
  const auto leads = [](const Venture::Foe& f) { return find_kind(f.kind)->rank == Kind::CHIEF; };
  for (int i = 0; i < 3; ++i) {
    const bool last = i == 2;
    const Rect r = cell(scene.in(12, 10), 3, 102, i, 8);
    const double size = last ? 78 : 66;
    const auto chief = std::find_if(v.waves[i].begin(), v.waves[i].end(), leads);
    portraits::draw(ui, ui.files, {r.middle().x - size / 2, r.y + 78 - size, size, size}, chief->kind, last ? UI::GOLD : pane.accent, {.round = true});
    const Pen named{.size = 12, .color = last ? UI::GOLD.toward(WHITE, 0.3) : UI::TEXT, .align = CENTRE, .width = r.w};
    ui.canvas.lines({r.x, r.bottom() - 5}, ui.t(v.rooms[i]), named, 14, 2);
  }
}

void ExpeditionView::brings(Room& room) const {
  draw_materials(room);
  draw_thing(room);
  for (const char* more : ABOUT_REWARDS) ui.paragraph(room, more, {.size = 12, .color = UI::MUTED.toward(WHITE, 0.2)}, 16);
}

void ExpeditionView::draw_materials(Room& room) const {
  const std::string mats = ui.t(items::listed(Venture::of(at).mats));
  const Pen listed{.size = 14, .width = room.w - 28};
  const Rect sure = room.top(36 + ui.canvas.lines_height(mats, listed, 19));
  ui.row(sure, UI::GREEN);
  ui.text({sure.x + 14, sure.y + 20}, "Materiale garantate", 12, UI::GREEN);
  ui.canvas.lines({sure.x + 14, sure.y + 40}, mats, listed, 19);
}

/// The expedition's own thing and how near it is, or what waits to be taken.
void ExpeditionView::draw_thing(Room& room) const {
  const Spoils* spoils = screen.player->pockets.find<Spoils>();
  const Atlas* atlas = screen.player->pockets.find<Atlas>();
  const i64 misses = atlas ? atlas->of(EXPEDITIONS[at].id).misses : 0;
  const bool waits = spoils && *spoils && items::known(spoils->item);
  const std::string thing = waits ? spoils->item : Venture::of(at).thing;
  const ItemRow& row = *items::row(thing);
  const std::string name = ui.t(waits ? phrase("De ridicat: %s · nivel %d", row.name, row.level) : phrase("Echipament exclusiv: %s", row.name));
  std::string next;
  if (!waits)
    next = ui.t(misses == Spoils::LIMIT - 1 ? "Următoarea victorie garantează obiectul exclusiv."
                                            : phrase("Cel mult %d victorii până la următorul obiect exclusiv.", Spoils::LIMIT - misses));
  const Pen large{.face = STRONG, .size = 15, .color = items::RARITY[row.rare].toward(WHITE, 0.3), .width = room.w - 96};
  const Pen small{.size = 12, .color = UI::TEXT, .width = room.w - 96};
  const double named = ui.canvas.lines_height(name, large, 19), told = waits ? 0 : ui.canvas.lines_height(next, small, 16);
  const Rect luck = room.top(std::max(84.0, named + told + 44));
  ui.row(luck, UI::GOLD);
  const Rect place(luck.x + 10, luck.y + 10, 64, 64);
  const Touch t = ui.area(place, "reward");
  item_cell(screen, place, thing, {.over = t.over});
  if (t.over) item_tip(screen, thing);
  const vec2 words(luck.x + 88, luck.y + 25);
  ui.canvas.lines(words, name, large, 19);
  if (waits) return;
  ui.canvas.lines(words + vec2(0, named), next, small, 16);
  for (int i = 0; i < Spoils::LIMIT; ++i) ui.diamond({words.x + 7 + 20.0 * i, words.y + named + told + 4}, 6, i < misses ? UI::GOLD : white(0.14));
}

void ExpeditionView::actions(Room& room) {
  const Rect foot = room.top(46);
  Room two(foot);
  const double share = two.w < 400 ? 0.52 : 0.42;
  if (reward_waits()) {
    if (ui.button(foot, "Ridică recompensa", {.style = &Theme::main})) ask(ExpeditionAsk::TAKE);
  } else if (run) {
    if (ui.sure(two.left((two.w - 8) * share), two.w < 400 ? "Renunță" : "Renunță la expediție", "Sigur?")) ask(ExpeditionAsk::GIVE_UP);
    if (ui.button(two, two.w < 260 ? "Alătură-te" : "Alătură-te / revino în expediție", {.style = &Theme::main})) ask(ExpeditionAsk::JOIN);
  } else {
    if (ui.button(two.left((two.w - 8) * share), "Deschide pentru grup")) ask(ExpeditionAsk::GROUP);
    if (ui.button(two, "Intră solo", {.style = &Theme::main})) ask(ExpeditionAsk::ALONE);
  }
}
}  // namespace

void add_expeditions(Screen& screen) {
  RunSeen& run = screen.features.make<RunSeen>(screen);
  screen.features.make<ExpeditionView>(screen, run);
  screen.features.make<WarnedFloor>(screen, run);
  add_expedition_trials(screen, run);
}
