#include "game/tales/cemetery/screen/cemetery_view.h"
#include "engine/base/clock.h"
#include "engine/draw/model.h"
#include "game/fight/monster/kinds.h"
#include "game/land/scenery/screen/place.h"
#include "game/land/scenery/screen/scenery.h"
#include "game/people/player/classes.h"
#include "game/people/player/player.h"
#include "game/tales/cemetery/epitaphs.h"
#include "game/ui/hud/screen/hud.h"
#include "game/ui/windows/screen/windows.h"

using namespace cemetery;

namespace {
constexpr double REACH = 2.6, NAMED = 7, SEEN = 110;  // metres
constexpr i64 BURNS = 86400;             // seconds
constexpr double NEWS = 25;              // seconds, after which he has other things to do than to read how he died
constexpr Color HEAVEN{0.45, 0.72, 1};

/// The things of which a cross is made: itself, and the two that are painted on it.
std::array<std::string, 3> parts(const CrossSeen& c) {
  const Kind* kind = find_kind(c.last.kind);
  const std::string killer = c.last.group == "chief" ? "chief" : epitaphs::group_of(c.last.kind, kind && kind->machine);
  return {phrase("cross_%s", std::string(1, char('a' + c.order % 3))), "fallen_" + (find_class(c.klass) ? c.klass : "razboinic"), "killer_" + killer};
}
}  // namespace

std::string CemeteryView::text(UI& ui, const Epitaph& row, const std::string& name, std::string_view klass) {
  const auto verses = epitaphs::verses(row.group);
  const ClassRow* c = find_class(klass);
  return epitaphs::fill(ui.t(verses[size_t(std::clamp<i64>(row.verse, 0, std::ssize(verses) - 1))]),
                        {name, ui.t(kind_name(row.kind)), lower(ui.t(c ? c->name : klass)), ui.t(row.place)});
}

std::string CemeteryView::verse(i64 which) const {
  if (crosses.empty()) return {};
  const CrossSeen& c = crosses[size_t(which) % crosses.size()];
  return text(s.ui, c.last, c.name, c.klass);
}

CemeteryView::CemeteryView(Screen& s) : s(s), picture(s.art) {
  s.main.calls.on<s_cem_all>([this](Peer, const s_cem_all& m) { crosses = m.list, changed = true; });
  s.main.calls.on<s_cem_grave>([this](Peer, const s_cem_grave& m) { take(m.cross); });
  s.main.calls.on<s_cem_new>([this](Peer, const s_cem_new& m) {
    take(m.cross);
    carved = this->s.ui.t("Crucea ta din Cimitirul Vesel are un epitaf nou:") + "\n" + text(this->s.ui, m.cross.last, m.cross.name, m.cross.klass);
    carved_at = this->s.main.clock;
    this->s.notices.add(carved);
  });
  s.notices.overtaken.add([this](std::string_view line) { return line == carved && this->s.main.clock > carved_at + NEWS; });
  s.main.calls.on<s_cem_rows>([this](Peer, const s_cem_rows& m) { if (m.key == shown.key) rows = m.rows; });
  s.forgets.add([this] { crosses.clear(), changed = true; });
  s.steps[Screen::AFTER_CAMERA].add([this](double) { if (this->s.scenery && this->s.scenery->light) step(); });
  s.interaction.at_places.add(Interaction::CEMETERY, [this](const Player& me) { return read(me); });
  s.hud->words.add([this](const Player& me) {
    const CrossSeen* c = near(me.position(), NAMED);
    if (!c) return;
    const dvec2 at = place(int(c->order));
    std::string words = phrase("Crucea lui %s", c->name);
    if (near(me.position(), REACH) == c) words = phrase("G - %s", words);
    this->s.hud->say({this->s.main.world.ground.on_ground({at.x, 0, at.y}, 2.7), std::move(words), HEAVEN, 13});
  });
  s.windows->add({
      .name = "cemetery",
      .title = "Cimitirul Vesel",
      .size = {s.windows->width(640), 420},
      .accent = HEAVEN,
      .draw = [this](Room& room) { draw(room); },
      .fills = true,
      .stays = [this] {
        const dvec2 at = place(int(shown.order));
        return this->s.player && level_distance(this->s.player->position(), at) < REACH + 2.5;
      },
  });
  picture.scene.air = draw::noon();
  picture.scene.air.fog_thick = 0;
  picture.scene.air.sky = {};
  picture.turns_by_hand = true;
  picture.middle = {0, 1.15f, 0};
  picture.far = 4.7;
  picture.nearest = 2.4;
  picture.farthest = 6.5;
  picture.turn = 0.25;
  picture.tilt = 0.1;
  picture.angle = 30;
}

/// A new cross stands in the place of another.
void CemeteryView::take(const CrossSeen& cross) {
  std::erase_if(crosses, [&](const CrossSeen& c) { return c.order == cross.order || c.key == cross.key; });
  crosses.push_back(cross);
  changed = true;
}

const CrossSeen* CemeteryView::near(const vec3& at, double reach) const {
  const CrossSeen* nearest = nullptr;
  for (const CrossSeen& c : crosses)
    if (const double far = length(place(int(c.order)) - dvec2(at.x, at.z)); far < reach) nearest = &c, reach = far;
  return nearest;
}

bool CemeteryView::read(const Player& me) {
  const CrossSeen* c = near(me.position(), REACH);
  if (!c) return false;
  shown = *c;
  rows = {c->last};
  cross = {};
  s.main.calls.send(SERVER, c_cem{c->key});
  s.windows->open("cemetery");
  return true;
}

// ---- on the slope

void CemeteryView::step() {
  const double away = length(GATE + UP * 10.0 - dvec2(s.view.camera.at.x, s.view.camera.at.z));
  if (const bool shows = away < SEEN + 15; shows != open) all.show(open = shows);
  if (!open || (all && !changed)) return;
  if (!s.art.soon("assets/village/cemetery.glb")) return;
  changed = false;
  build();
  light_lanterns();
}

void CemeteryView::build() {
  const Ground& ground = s.main.world.ground;
  const draw::ModelPtr model = s.art.model("assets/village/cemetery.glb");
  Houses& houses = *s.scenery->houses;
  for (const Solid one : wholes) houses.remove(one);
  wholes.clear();
  all = s.scene.add();
  const mat4 gate = placed({GATE.x, ground.height_at(GATE.x, GATE.y), GATE.y}, TURN, 1);
  all.add(model->shape("gate")).place(gate);
  wholes.push_back(houses.add({model->shape("gate")}, gate));

  std::map<std::string, std::vector<draw::Copy>> things;
  for (const CrossSeen& c : crosses) {
    const dvec2 at = place(int(c.order));
    Random random(u64(c.order + 1));
    const double turn = random.real(-0.07, 0.07), lean = random.real(-0.035, 0.035), back = random.real(-0.03, 0.05), shade = random.real(0.9, 1.08);
    const mat4 level = placed({at.x, ground.height_at(at.x, at.y) - 0.06, at.y}, TURN + turn, 1);
    const mat4 leaning = level * glm::mat4_cast(glm::angleAxis(float(lean), vec3(0, 0, 1)) * glm::angleAxis(float(-back), vec3(1, 0, 0)));
    const auto names = parts(c);
    for (const std::string& part : names) things[part].emplace_back(leaning, Color(shade, shade, shade));
    wholes.push_back(houses.add({model->shape(names[0]), model->shape("mound")}, leaning));
    things["mound"].emplace_back(level);
    if (unix_seconds() - c.at < BURNS) things["lamp"].emplace_back(level * placed({0.3, 0.03, 0.35}, 0, 1.15));
  }
  for (const auto& [name, copies] : things) {
    draw::Thing thing = all.add(model->shape(name));
    thing.copies(copies);
    thing.range(0, name == "mound" || name == "lamp" ? SEEN / 2 : name.starts_with("cross") ? SEEN : SEEN / 3, 5);
    if (!name.starts_with("cross")) thing.shadow(draw::Shadow::NONE);
  }
  all.set({"open", 1});
}

void CemeteryView::light_lanterns() {
  lights.clear();
  for (const CrossSeen& c : crosses) {
    if (unix_seconds() - c.at >= BURNS) continue;
    const dvec2 at = place(int(c.order)) - UP * 0.4;
    lights.push_back(s.scene.lamp(s.main.world.ground.on_ground({at.x, 0, at.y}, 0.35), Color(1, 0.3, 0.12) * 0.9, 3.2));
  }
}

// ---- the window

void CemeteryView::stand() {
  if (cross) return;
  const draw::ModelPtr model = s.art.model("assets/village/cemetery.glb");
  cross = picture.scene.add();
  for (const std::string& part : parts(shown)) cross.add(model->shape(part));
  cross.add(model->shape("mound"));
  picture.changed();
}

void CemeteryView::draw(Room& room) {
  UI& ui = s.ui;
  const bool wide = room.w > 480;
  stand();
  picture.show(ui, wide ? room.left(210) : room.top(std::min(230.0, room.h * 0.42)));
  if (wide) room.left(8);
  ui.canvas.text({room.x, room.y + 20}, shown.name, {.face = TITLE, .size = 20, .color = HEAVEN});
  const ClassRow* c = find_class(shown.klass);
  ui.text({room.x, room.y + 38}, c ? c->name : "", UI::SMALL, UI::MUTED);
  room.skip(50);
  ui.scroll(room, "verses", [&](Room& r) {
    for (size_t i = rows.size(); i-- > 0;) {
      const Epitaph& row = rows[i];
      ui.paragraph(r, text(ui, row, shown.name, shown.klass), {.size = 15, .color = i + 1 == rows.size() ? UI::TEXT : UI::TEXT.toward(UI::MUTED, 0.4)}, 21);
      ui.paragraph(r, phrase("%s (nv. %d) · %s", kind_name(row.kind), row.foe, row.place), {.size = 12, .color = UI::MUTED}, 16);
      r.skip(4);
      if (i) ui.divider({r.x, r.y}, r.w, HEAVEN);
      r.skip(12);
    }
  });
}
