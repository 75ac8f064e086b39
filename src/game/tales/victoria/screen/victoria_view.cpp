#include "game/tales/victoria/screen/victoria_view.h"
#include "engine/base/contains.h"
#include "game/fight/monster/kinds.h"
#include "game/fight/screen/fight_view.h"
#include "game/hub/screen/known.h"
#include "game/hub/screen/screen.h"
#include "game/land/marches/land.h"
#include "game/people/player/player.h"
#include "game/tales/victoria/victoria.h"
#include "game/things/requests/requests.h"
#include "game/ui/guide/screen/guide.h"
#include "game/ui/hud/screen/hud.h"
#include "game/ui/screen/asks.h"
#include "game/ui/windows/screen/service.h"

namespace {
constexpr Color SKY{0.62, 0.84, 1}, SOFT = UI::MUTED.toward(WHITE, 0.2);
constexpr double SEEN = 80, NAMED = 15;  // metres
constexpr const char* GREETS =
    "Sunt Victoria. Stau pe loc de atâta vreme, încât păsările mă trec la copaci, iar copacii la oameni. Nu-ți cer să învingi. Un cuib, un izvor, un nume uitat nu pot ridica o sabie. Stai lângă ele până trece noaptea.";

class VictoriaView {
 public:
  explicit VictoriaView(Screen& s);

 private:
  void ask(const char* word, i64 n = 0) const { screen.main.calls.send(SERVER, c_item{word, n}); }
  void draw(Room& room);
  void task(Room& room);
  void wisdom(Room& room);
  void lead(const Player& me, Guide::Goals& goals) const;
  std::string row_of_marks(Room& room) const;
  /// The sign that is due, while it can be seen from here.
  std::optional<vec3> sign(const Player& me, double within) const;
  const Covenant& covenant() const { return victoria::covenant(*screen.player); }

  Screen& screen;
  Windows::Pane& pane;
  Known<s_vigil> vigil;
  double turned = 0;
};

VictoriaView::VictoriaView(Screen& s)
    : screen(s),
      pane(s.windows->add({
          .name = "victoria",
          .title = "Protectoarea Victoria",
          .size = {620, 524},
          .accent = SKY,
          .draw = [this](Room& room) { draw(room); },
          .alone = true,
          .first = true,
      })),
      vigil(s) {
  serve(s, pane, {"victoria"}, Requests::REACH);
  s.interaction.at_places.add(Interaction::COVENANT, [this](const Player& me) {
    const Covenant& c = covenant();
    const vec3 at = me.position();
    if (!c.accepted || c.ready() || distance(dvec2(at.x, at.z), victoria::position(me)) >= victoria::AT_SIGN) return false;
    ask("victoria_inspect");
    return true;
  });
  s.guide->goals.add(Guide::VICTORIA, [this](Guide::Goals& goals) { if (screen.player) lead(*screen.player, goals); });
  s.steps[Screen::AFTER_BODIES].add(Screen::SIGNS, [this](double dt) {
    turned += 0.35 * dt;
    const auto at = screen.player ? sign(*screen.player, SEEN) : std::nullopt;
    if (!at) return;
    Radiance& lights = screen.fight->vfx.lights;
    lights.sign(Sign::CIRCLE, lights.lay(*at, 1.65), Vfx::linear({0.55, 0.82, 1}) * 1.5, 1, turned, 2);
  });
  s.hud->words.add(Hud::TASKS, [this](const Player& me) {
    const auto at = sign(me, NAMED);
    if (!at) return;
    const double left = vigil ? vigil->left - vigil.age() : 0;
    const std::string words = left > 0 ? phrase("Veghea Victoriei: %d s", i64(std::ceil(left))) : "G - Semnul Victoriei";
    screen.hud->say({.at = *at + vec3(0, 2.3f, 0), .text = words, .color = SKY});
  });
  s.fight->stats.more.add([this](Room& room) { return row_of_marks(room); });
}

std::optional<vec3> VictoriaView::sign(const Player& me, double within) const {
  const Covenant& c = victoria::covenant(me);
  if (!c.accepted || c.ready() || me.dead) return {};
  const dvec2 place = victoria::position(me);
  const vec3 at = screen.main.world.ground.on_ground({place.x, 0, place.y}, 0.1);
  return distance(at, me.position()) < within ? std::optional(at) : std::nullopt;
}

void VictoriaView::lead(const Player& me, Guide::Goals& goals) const {
  const Covenant& c = victoria::covenant(me);
  const victoria::Quest& q = victoria::quest(c.index);
  Guide::Goal goal{.id = "victoria", .giver = "Protectoarea Victoria", .where = "Vale · centrul satului / Nouă Hotare · Poiana Sânzienelor"};
  goal.state = c.ready() ? Guide::TO_HAND_IN : c.accepted ? Guide::UNDER_WAY : me.level >= q.level ? Guide::OFFERED : "Nivel insuficient";
  goal.later = !c.accepted && me.level < q.level;
  if (!c.accepted || c.ready()) {
    goal.name = "Protectoarea Victoria";
    goal.at = Marches::contains(me.position().x, me.position().z) ? dvec2(560, -29.5) : dvec2(-2, 6.5);
    goal.arrived = 4;
  } else if (q.mode == victoria::Quest::MEMORIES && c.seen.size() < q.kinds.size()) {
    for (const char* kind : q.kinds) if (!contains(c.seen, kind)) { goal.kind = kind; break; }
    goal.name = phrase("Victoria: %s", find_kind(goal.kind)->name);
  } else {
    goal.name = phrase("Victoria: %s", q.title);
    goal.at = victoria::position(me);
    goal.arrived = 4;
  }
  goal.about = phrase("Nivel %d · recompensă: 5 Înțelepciune, fără XP", q.level);
  if (!goal.name.ends_with(q.title)) goal.about = std::string(q.title) + "\n" + goal.about;
  goals.push_back(std::move(goal));
}

void VictoriaView::draw(Room& room) {
  UI& ui = screen.ui;
  const double from = room.y;
  const Rect head = room.top(42);
  ui.text({head.x, head.y + 16}, "LEGĂMÂNTUL OCROTIRII", UI::SMALL, SOFT);
  ui.text({head.x, head.y + 36}, "Protectoarea Văii și a ținuturilor mitice", 15, SKY);
  ui.paragraph(room, GREETS, {.size = 15, .color = SKY.toward(WHITE, 0.4)}, 21);
  task(room);
  wisdom(room);
  if (ui.button(room.top(ui.fingers() ? 44 : 34), "Închide")) screen.windows->shut("victoria");
  pane.size = {screen.windows->width(620), room.y - from + 68};
}

void VictoriaView::task(Room& room) {
  UI& ui = screen.ui;
  const Covenant& c = covenant();
  const victoria::Quest& q = victoria::quest(c.index);
  const bool early = !c.accepted && screen.player->level < q.level, memories = q.mode == victoria::Quest::MEMORIES;
  const auto words = [&](Room& in) {
    in.gap = 6;
    ui.text({in.x, in.top(14).y + 11}, phrase("%s · nivel %d", q.chapter, q.level), UI::SMALL, SOFT);
    ui.heading({in.x, in.top(26).y + 20}, q.title, 20, SKY.toward(WHITE, 0.4), LEFT, in.w);
    ui.paragraph(in, victoria::description(q), {.size = 14}, 20);
    if (q.repeat) ui.paragraph(in, "Legământ de veghe - misiunile continuă.", {.size = UI::SMALL, .color = SOFT}, 17);
    const Rect way = in.top(22);
    if (early) ui.text({way.x, way.y + 15}, phrase("Următorul legământ se deschide la nivelul %d.", q.level), 13, {1, 0.62, 0.5});
    else if (c.ready()) ui.text({way.x, way.y + 15}, "Legământ împlinit", 14, UI::GREEN);
    else if (c.accepted) {
      const i64 all = memories ? std::ssize(q.kinds) : Covenant::SIGNS, done = memories ? std::ssize(c.seen) : c.done;
      for (int i = 0; i < all; ++i) ui.diamond({way.x + 9 + 26.0 * i, way.y + 10}, 8, i < done ? SKY : white(0.14));
      ui.text({way.x + 8 + 26.0 * double(all), way.y + 15}, phrase("Progres: %d / %d", done, all), 14);
    }
    ui.text({way.x, way.y + 15}, phrase("Recompensă: %d Înțelepciune", Covenant::REWARD), 13, UI::GOLD.toward(WHITE, 0.3), RIGHT, way.w);
  };
  const double key = ui.fingers() ? 48 : 42;
  const Rect card = room.top(ui.height_of(room.w - 36, words) + key + 34);
  ui.canvas.box(card, {.fill = SKY.faded(0.13), .lower = SKY.faded(0.03), .edge = SKY.faded(0.55), .line = 1, .radius = 8});
  Room in(card.in(18, 14));
  words(in);
  const Rect button(card.x + 18, card.bottom() - key - 12, card.w - 36, key);
  if (c.ready()) {
    if (ui.button(button, "Primește Înțelepciunea", {.style = &Theme::main})) ask("victoria_claim");
  } else if (c.accepted) {
    if (!ui.button(button, "Arată traseul", {.style = &Theme::main})) return;
    screen.guide->follow("victoria");
    screen.windows->shut("victoria");
  } else {
    Room answers(button, 8);
    if (ui.button(answers.right((button.w - 8) * 0.4), "Revin mai târziu")) return screen.windows->shut("victoria");
    if (ui.button(answers, "Accept legământul", {.style = &Theme::main, .off = early})) ask("victoria_accept");
  }
}

void VictoriaView::wisdom(Room& room) {
  UI& ui = screen.ui;
  const Covenant& c = covenant();
  const double key = ui.fingers() ? 44 : 34;
  const auto words = [&](Room& in) {
    in.gap = 6;
    const Rect head = in.top(20);
    ui.heading({head.x, head.y + 16}, "Înțelepciune", 16);
    ui.text({head.x, head.y + 15}, phrase("Atribut: %d / %d · Disponibil: %d", c.rank, Covenant::MAX_RANK, c.bank), 13, UI::TEXT, RIGHT, head.w);
    ui.bar(in.top(10), double(c.rank) / Covenant::MAX_RANK, SKY);
    ui.paragraph(in, phrase("Regenerare: %.3f%% viață / secundă", victoria::rate(c.rank) * 100), {.size = 13}, 18);
    ui.paragraph(in, "Se activează după 4 secunde în afara luptei. Plafon: 0,5% pe secundă. Numai misiunile Victoriei oferă punctele necesare.",
                 {.size = UI::SMALL, .color = SOFT}, 17);
  };
  const Rect card = room.top(ui.height_of(room.w - 36, words) + key + 30);
  ui.row(card, UI::GOLD_DIM);
  Room in(card.in(18, 12));
  words(in);
  const Rect button(card.x + 18, card.bottom() - key - 10, card.w - 36, key);
  const i64 cost = victoria::cost(c.rank);
  const bool can = c.rank < Covenant::MAX_RANK && c.bank >= cost;
  if (asks(ui, button, phrase("Îmbunătățește +1 · cost %d Înțelepciune", cost), can)) ask("wisdom", 1);
}

std::string VictoriaView::row_of_marks(Room& room) const {
  UI& ui = screen.ui;
  const Covenant& c = covenant();
  const Rect r = room.top(66);
  ui.canvas.box(r, {.fill = SKY.faded(0.1), .lower = SKY.faded(0.03), .edge = SKY.faded(0.35), .line = 1, .radius = 6});
  ui.canvas.text({r.x + 14, r.y + 21}, ui.t("Înțelepciune"), {.face = TITLE, .size = 15, .color = SKY.toward(WHITE, 0.2)});
  const Rect five(r.right() - 58, r.y + 8, 48, 32), one(five.x - 54, five.y, 48, 32);
  ui.canvas.text({r.x + 14, r.y + 21}, phrase("%d / %d", c.rank, Covenant::MAX_RANK), {
      .face = STRONG,
      .size = 15,
      .color = c.rank ? WHITE : UI::MUTED,
      .align = RIGHT,
      .width = one.x - r.x - 28,
  });
  ui.text({r.x + 14, r.y + 39}, phrase("Regenerare %.3f%%/s · cost %d", victoria::rate(c.rank) * 100, victoria::cost(c.rank)), UI::SMALL, UI::TEXT.faded(0.9));
  ui.text({r.x + 14, r.y + 56}, phrase("Înțelepciune disponibilă: %d · misiuni la Victoria", c.bank), UI::SMALL, UI::TEXT.faded(0.9));
  const bool can = c.rank < Covenant::MAX_RANK && c.bank >= victoria::cost(c.rank);
  const auto scope = ui.in("wisdom");
  for (const auto& [place, points] : {std::pair(one, 1), std::pair(five, 5)})
    if (asks(ui, place, phrase("+%d", points), can, {.style = &Theme::main, .name = phrase("wisdom +%d", points)})) ask("wisdom", points);
  return ui.area(r, "wisdom", PASSES).over ? "Numai Victoria oferă Înțelepciune. Regenerarea începe după 4 secunde fără luptă." : "";
}
}  // namespace

void add_victoria(Screen& screen) { screen.features.make<VictoriaView>(screen); }
