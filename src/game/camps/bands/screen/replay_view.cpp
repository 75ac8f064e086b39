#include "game/camps/bands/screen/replay_view.h"
#include "engine/base/text.h"
#include "game/camps/messages.h"
#include "game/camps/screen/hotar_page.h"
#include "game/hub/screen/screen.h"
#include "game/people/player/classes.h"
#include "game/ui/lang/amounts.h"
#include "game/ui/windows/screen/windows.h"

namespace {
constexpr const char* WINDOW = "hotarnic";
constexpr double SPEEDS[] = {2, 4, 8};
constexpr double SWINGS = 0.35, ENDS = 0.25, LIES = 1.5;  // seconds of the window: before a blow lands, after it; how long the fallen are seen
constexpr double BURSTS = 3.6;                            // metres
constexpr Color HEALS{0.4, 1.0, 0.58}, SNARES{0.78, 0.48, 1.0}, RISES{1.0, 0.66, 0.22};
constexpr Color ATTACKS{1.0, 0.78, 0.3}, RAIDER{1.0, 0.93, 0.72}, DEFENDS{1.0, 0.36, 0.3};
constexpr Color SOFT = UI::MUTED.toward(WHITE, 0.2);

bool blow(const Replay::Event& e) { return e.kind == "hit" || e.kind == "crit"; }
double tall(const Replay::Unit& u) {
  const Kind& kind = kind_of(u.kind);
  return u.raider ? 2.1 : kind.look.label_height > 0 ? kind.look.label_height : std::max(1.3, 2 * kind.size());
}
std::string ending(const Replay& r) {
  constexpr std::pair<const char*, const char*> WHYS[] = {
      {"fell", "A căzut în tabăra ta."},
      {"time", "Nu a ajuns la Inimă la timp."},
      {"left", "A fugit din tabără."},
      {"gone", "A plecat din joc."},
  };
  for (const auto& [key, words] : WHYS) if (r.why == key) return words;
  return {};
}
bool sooner(const Replay::Event& e, double t) { return e.t < t; }
}  // namespace

ReplayView::ReplayView(Screen& s) : screen(s), ui(s.ui), stage(s.ui, s.art) {
  s.main.calls.on<s_band_replay>([this](Peer, const s_band_replay& m) { load(m.replay); });
  s.forgets.add([this] { leave(); });
  s.steps[Screen::AFTER_BODIES].add([this](double) {
    if (replay && !screen.windows->is_open(WINDOW)) leave();  // whoever opens the window anew finds its pages
  });
  s.windows->page(WINDOW, HotarPage::REPLAY, {
      .draw = [this](Room& room) { draw(room); },
      .whole = [this] { return replay && screen.player->level >= Herd::LEVEL; },
  });
}

void ReplayView::load(const Replay& r) {
  if (r.frames.empty() || r.units.empty()) return;
  replay = r;
  t = waited = 0;
  units.assign(r.units.size(), {});
  for (size_t i = 0; i < units.size(); ++i) units[i].facing = r.units[i].side ? PI : 0;
  raider.reset();
  stage.sight.far = 26;
  stage.sight.tilt = 42 * PI / 180;
  stage.sight.turn = PI;
  stage.sight.angle = raid() ? 34 : 44;  // one who is followed is seen nearer
  stage.sight.middle = {0, 0, -6};
  stage.lay(r.layout);
}

void ReplayView::leave() {
  replay.reset();
  raider.reset();
  stage.clear();
}

void ReplayView::draw(Room& room) {
  constexpr double SIDE = 212;
  // A fight begins once everybody is there to be seen: a browser may still be fetching them.
  waited += ui.step_time;
  if (stage.complete() || waited > 4) t = std::min(replay->ended, t + ui.step_time * speed);
  play();
  const bool beside = room.w > room.h;
  const Rect picture = beside ? room.left(std::max<double>(room.w - SIDE - room.gap, 0.5 * room.w)) : room.top(std::min<double>(room.w, 0.52 * room.h));
  stage.show(picture);
  {
    const auto clip = ui.canvas.within(picture);
    draw_events();
    draw_bars();
  }
  ui.canvas.box(picture, {.edge = UI::GOLD.faded(0.5), .line = 1, .radius = 3});
  const Rect back = room.bottom(ui.fingers() ? 44 : 32);
  ui.scroll(room, "score", [this](Room& r) { draw_side(r); });
  if (ui.button(back, !raid() ? "Înapoi la cete" : replay->gate > 0 ? "Înapoi la cetate" : "Înapoi la tabără")) leave();
}

// ---- who stands where at this moment

void ReplayView::play() {
  const i64 last = std::ssize(replay->frames) - 1;
  const double at = t < replay->ended ? t / std::max(0.01, replay->frame) : double(last);
  const i64 a = std::clamp<i64>(i64(at), 0, last), b = std::min(a + 1, last), next = std::min(b + 1, last);
  const double part = clamp(at - double(a), 0, 1), turns = std::min(1.0, 10 * ui.step_time);
  for (size_t i = 0; i < units.size(); ++i) {
    const auto moment = [&](i64 n) {
      const Replay::Moment& m = replay->frames[size_t(n)];
      return i < m.size() ? dvec3(m[i][0], m[i][1], m[i][2]) : dvec3(0);
    };
    Unit& u = units[i];
    u.at = glm::mix(moment(a), moment(b), part);
    const dvec2 way = dvec2(moment(next)) - dvec2(u.at);
    u.runs = a < last && glm::distance(dvec2(moment(a)), dvec2(moment(b))) > 0.3;
    double wish = length(way) > 0.05 ? std::atan2(way.x, way.y) : replay->units[i].side ? PI : 0;
    if (const Replay::Event* e = blow_of(i64(i)); e && size_t(e->whom) < units.size()) {
      const dvec2 foe = dvec2(units[size_t(e->whom)].at) - dvec2(u.at);
      if (length(foe) > 0.05) wish = std::atan2(foe.x, foe.y);
    }
    u.facing += turn_to(u.facing, wish) * turns;
    if (u.at.z > 0) u.fell = -1;
    else if (u.fell < 0) u.fell = ui.seconds;
    stand(i);
  }
  follow();
  stage.sight.changed();
}

const Replay::Event* ReplayView::blow_of(i64 unit) const {
  const auto& all = replay->events;
  for (auto e = std::lower_bound(all.begin(), all.end(), t - ENDS * speed, sooner); e != all.end() && e->t <= t + SWINGS * speed; ++e)
    if (e->by == unit && blow(*e)) return &*e;
  return nullptr;
}

void ReplayView::stand(size_t i) {
  const Unit& u = units[i];
  const Replay::Unit& who = replay->units[i];
  const bool alive = u.at.z > 0;
  if (!alive && ui.seconds - u.fell > LIES) return;
  const Replay::Event* strikes = blow_of(i64(i));
  if (who.raider) return stand_raider(u, who, strikes);
  const Kind& kind = kind_of(who.kind);
  MobPose pose{.move = name_of(kind.gait.idle), .rate = 1, .alive = alive};
  if (!alive) {
    pose.move = "death";
  } else if (strikes && kind.attacks.size()) {
    const i64 turn = strikes - replay->events.data();
    pose = {.move = name_of(kind.attacks[turn].move), .seq = turn + 1, .rate = 1.3};
  } else if (u.runs) {
    pose = {.move = name_of(kind.gait.run), .rate = 0.5 + 0.25 * speed};
  }
  stage.stand({.number = who.heart ? CampStage::HEART : i64(i), .kind = kind, .level = who.level, .at = dvec2(u.at), .facing = u.facing, .pose = pose});
}

void ReplayView::stand_raider(const Unit& u, const Replay::Unit& who, const Replay::Event* blow) {
  if (!raider) {
    const draw::ModelPtr body = screen.art.soon("assets/warrior.glb");
    if (!body) return;
    raider = std::make_unique<PlayerFigure>(stage.sight.scene, body);
  }
  const ClassRow& klass = find_class(who.klass) ? *find_class(who.klass) : CLASSES[0];
  raider->dress({.klass = klass.key, .equip = {{"weapon", klass.start_weapon}}});
  const std::string strikes = klass.shot.anim ? klass.shot.anim : "slash";
  const bool alive = u.at.z > 0;
  const std::string anim = !alive ? "death" : blow ? strikes : u.runs ? "run" : "idle";
  const i64 action = blow ? blow - replay->events.data() + 1 : 0;
  raider->pose({float(u.at.x), 0.02f, float(u.at.y)}, u.facing, anim, 1.2, action, ui.step_time);
}

void ReplayView::follow() {
  dvec2 sum{0};
  int count = 0;
  for (size_t i = 0; i < units.size(); ++i)
    if (units[i].at.z > 0 && !replay->units[i].heart && (!raid() || replay->units[i].raider)) sum += dvec2(units[i].at), ++count;
  if (!count) return;
  const dvec2 to = glm::clamp(sum / double(count), dvec2(-12, -14), dvec2(12, 10));
  vec3& middle = stage.sight.middle;
  middle += (vec3(float(to.x), 0, float(to.y)) - middle) * float(std::min(1.0, 2 * ui.step_time));
  stage.sight.scene.followed = middle + vec3(0, 1, 0);  // the gate's roof opens over them
  stage.sight.scene.followed_size = 2.5f;
}
i64 ReplayView::standing(i64 side) const {
  i64 all = 0;
  for (size_t i = 0; i < units.size(); ++i) all += units[i].at.z > 0 && replay->units[i].side == side && !replay->units[i].heart;
  return all;
}

// ---- over the picture

void ReplayView::draw_events() const {
  const auto& all = replay->events;
  const auto over = [&](i64 unit) { return size_t(unit) < units.size() ? stage.seen(dvec2(units[size_t(unit)].at), 1.2) : std::nullopt; };
  for (auto e = std::lower_bound(all.begin(), all.end(), t - (0.15 * speed + 0.3), sooner); e != all.end() && e->t <= t; ++e) {
    const double age = t - e->t, left = clamp(1 - age / 0.9, 0, 1);
    const auto by = over(e->by), at = over(e->whom);
    const auto circle = [&](Color color) {
      if (!at) return;
      ui.canvas.glow(*at, 30, color.faded(0.55 * left));
      ui.canvas.arc(*at, 13 + 10 * age, 4, 0, TAU, color.faded(left));
    };
    if (blow(*e) && at) {
      const bool hard = e->kind == "crit";
      const Color color = by && replay->units[size_t(e->by)].side == 0 ? ATTACKS : DEFENDS;
      if (by) ui.canvas.line(*by, *at, hard ? 5 : 3, color.faded(0.2 * left), color.toward(WHITE, 0.3).faded(left));
      ui.canvas.glow(*at, hard ? 20 : 13, color.faded(0.7 * left));
      const vec2 top = stage.seen(dvec2(units[size_t(e->whom)].at), tall(replay->units[size_t(e->whom)]) + 0.5).value_or(*at);
      const Color ink = hard ? Color(1, 0.62, 0.2) : WHITE;
      const Pen pen{.face = STRONG, .size = hard ? 17.0 : 13.0, .color = ink.faded(left), .rim = 2, .align = CENTRE, .width = 120};
      ui.canvas.text({top.x - 60, top.y - 8 - 26 * age}, std::to_string(e->amount), pen);
    }
    if (e->kind == "heal") circle(HEALS);
    if (e->kind == "snare" || e->kind == "trap") circle(SNARES);
    if (e->kind == "rise") circle(RISES);
    if (e->kind == "burst" && by) stage.ring(dvec2(units[size_t(e->by)].at), BURSTS, DEFENDS.faded(left), 3);
  }
}

void ReplayView::draw_bars() const {
  for (size_t i = units.size(); i-- > 0;) {  // a raider is the first of them, and lies over the others
    const Unit& u = units[i];
    const Replay::Unit& who = replay->units[i];
    if (u.at.z <= 0) continue;
    const Color side = who.raider ? RAIDER : who.side == 0 ? ATTACKS : DEFENDS;
    if (!who.heart) stage.ring(dvec2(u.at), 0.75, side.faded(who.raider ? 1 : 0.65));
    const auto at = stage.seen(dvec2(u.at), tall(who) + 0.3);
    if (!at) continue;
    const double wide = who.heart ? 76 : 28, high = who.heart ? 7 : 4;
    const Rect bar(at->x - wide / 2, at->y - high, wide, high);
    ui.canvas.box(bar.in(-1), {.fill = black(0.7), .radius = 2});
    ui.canvas.fill({bar.x, bar.y, bar.w * clamp(u.at.z / 100, 0, 1), bar.h}, who.side == 0 ? UI::GREEN : DEFENDS);
    if (const Duty duty = duties::of(who.duty); duty != Duty::NONE) ui.diamond({bar.right() + 8, bar.middle().y}, 4, duties::row(duty).color);
    const Pen name{.face = STRONG, .size = 13, .color = RAIDER, .rim = 2, .align = CENTRE, .width = 180};
    if (who.raider) ui.canvas.text({at->x - 90, bar.y - 6}, who.name, name);
  }
}

// ---- beside it

void ReplayView::draw_side(Room& room) {
  const Replay& r = *replay;
  const bool over = t >= r.ended;
  const double key = ui.fingers() ? 44 : 32;
  const std::string title = ui.t(raid() ? phrase("Atacul lui %s", r.who) : r.title) + (r.gate > 0 ? "  ·  " + ui.t(phrase("poarta %d", r.gate)) : "");
  room.skip(ui.canvas.lines({room.x, room.y + 17}, title, {.face = TITLE, .size = 17, .color = UI::GOLD, .width = room.w}, 20, 3));
  ui.text({room.x, room.top(16).y + 13}, phrase("Nv. %d", r.level), 12, SOFT);

  const auto sign = [&](const Rect& at, std::string_view words, Color color) {
    ui.canvas.arc({at.x + 6, at.y + 9}, 5, 2, 0, TAU, color);
    ui.text({at.x + 19, at.y + 14}, words, 13);
  };
  const auto line = [&](std::string_view words, Color color) { sign(room.top(18), words, color); };
  if (raid()) {
    const double life = !units.empty() ? std::round(units[0].at.z) : 0;
    line(life > 0 ? phrase("atacatorul: %d%% viață", i64(life)) : "atacatorul a căzut", RAIDER);
    line(phrase("tabăra ta: %d în picioare", standing(1)), DEFENDS);
  } else {
    line(phrase("ceata ta: %d în picioare", standing(0)), ATTACKS);
    line(phrase("tabăra: %d în picioare", standing(1)), DEFENDS);
  }
  ui.bar(room.top(18), t / std::max(1.0, r.ended), {0.85, 0.62, 0.25}, amounts::tight(i64(t)) + " / " + amounts::tight(i64(r.ended)), 11);

  const Rect outcome = room.top(36);
  if (over) {
    const bool good = raid() ? !r.won : r.won;
    const std::string said = raid() ? (r.won ? "Ți-a spart Inima." : "Tabăra ta a rezistat!") : r.won ? "Ceata ta a spart tabăra!" : "Tabăra a rezistat.";
    ui.canvas.text({outcome.x, outcome.y + 15}, ui.t(said), {.face = STRONG, .size = 14, .color = good ? UI::GREEN : UI::RED});
    if (raid() && !r.won) ui.text({outcome.x, outcome.y + 32}, ending(r), 12, SOFT);
  }

  Room speeds(room.top(key), 6);
  const double wide = (speeds.w - 12) / 3;
  for (const double s : SPEEDS) if (ui.button(speeds.left(wide), phrase("×%d", i64(s)), {.down = std::abs(speed - s) < 0.01})) speed = s;
  if (ui.button(room.top(key), "Sari la final", {.off = over})) t = r.ended;
  const std::pair<const char*, Color> signs[] = {
      {raid() ? "atacatorul" : "ceata ta", raid() ? RAIDER : ATTACKS},
      {raid() ? "tabăra ta" : "tabăra", DEFENDS},
      {"vindecare", HEALS},
      {"capcană", SNARES},
  };
  const Rect legend = room.top(40);
  for (int i = 0; i < 4; ++i) sign(cell(legend, 2, 18, i, 4), signs[i].first, signs[i].second);
}
