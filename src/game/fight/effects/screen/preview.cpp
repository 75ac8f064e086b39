#include "game/fight/effects/screen/preview.h"
#include "engine/base/clock.h"
#include "engine/base/log.h"
#include "engine/base/switches.h"
#include "game/fight/skills/effects.h"
#include "game/hub/screen/screen.h"
#include "game/people/player/classes.h"
#include "game/people/player/screen/body.h"

namespace {
const Switch SWITCHES[] = {
    {"--playfx=heavy,mag@8 --fxstep=3", "from that second on an actor shows skills, or all of a class, at a step from 0 to 3"},
    {"--holyfx=8 --huntfx=8 --hackfx=8", "from that second on what these classes show; --glassfx= wards, --rewindfx= the hacker's way back"},
    {"--magefx=8 --ravenfx=8", "a mage's step through the air, an assassin's through the shadow"},
};

constexpr double DRESSES = 0.3;  // seconds
constexpr std::span<const PreviewPiece> (*PIECES[])() = {blow_pieces, spell_pieces};

/// What a switch plays: `--holyfx=8` its pieces from that second on, `--playfx=heavy,mag@8` those that it names. A name that is no piece
/// and no class is a move.
constexpr struct Programme {
  const char* flag;
  double begins, every;  // seconds; every 0: each piece takes its own time
  int step;              // of all skills; -1: that of `--fxstep=`
  const char* pieces;
} PROGRAMMES[] = {
    {"--playfx=", 8, 0, -1, ""},
    {"--glassfx=", 0, 7, 0, "ward,ward,ward"},
    {"--rewindfx=", 0, 4.2, 3, "rollback,rollback,rollback,rollback"},
    {"--ravenfx=", 0, 2.6, 3, "shadow,shadow,shadow,shadow,shadow"},
    {"--magefx=", 0, 2.6, 0, "blink,blink,blink,blink,blink"},
    {"--holyfx=", 0, 3.5, 3, "cross,beam,chains"},
    {"--huntfx=", 0, 3.5, 2, "pierce,rain,pack,h_summon,h_mark,h_pack"},
    {"--hackfx=", 0, 3, 1, "flood,virus,node,nodeburst,rollback,backdoor,lag,drones,chain"},
};

Task<> move(EffectPreview& p) {
  p.act(p.piece);
  co_return;
}
}  // namespace

EffectPreview::EffectPreview(Stage& on) : on(on), tasks(on.fx.tasks) {
  const Arguments& args = on.screen.main.args;
  const auto asked = std::find_if(std::begin(PROGRAMMES), std::end(PROGRAMMES), [&](const Programme& p) { return !args.text(p.flag).empty(); });
  if (asked == std::end(PROGRAMMES)) return;
  const std::string wish = (*asked->pieces ? asked->pieces + std::string("@") : "") + args.text(asked->flag);
  const size_t sign = wish.find('@');
  const double begins = sign == std::string::npos ? asked->begins : to_real(std::string_view(wish).substr(sign + 1)), every = asked->every;
  step = asked->step < 0 ? int(args.real("--fxstep=", 0)) : asked->step;
  for (const std::string_view name : split(std::string_view(wish).substr(0, sign), ',')) {
    const size_t before = programme.size();
    for (const auto pieces : PIECES) for (const PreviewPiece& p : pieces()) if (name == p.name || name == p.klass) programme.push_back({p.name, p});
    if (before == programme.size()) programme.push_back({std::string(name), {"", "", 3, move}});
  }
  for (const Turn& t : programme) length += every > 0 ? every : t.piece.seconds + DRESSES;
  on.screen.steps[Screen::AFTER_BODIES].add(Screen::EFFECTS, [this, begins, every](double) {
    if (!this->on.screen.player) return;
    if (!actor) hire(*programme[0].piece.klass ? programme[0].piece.klass : "razboinic");  // his clothes are read meanwhile
    const bool waits = this->on.screen.main.clock < begins;
    hold(waits);
    if (!waits && !std::exchange(plays, true)) tasks.run(play(begins, every));
  });
}

void EffectPreview::hire(const char* klass) {
  Screen& s = on.screen;
  if (!actor) {
    Player& p = s.main.players.join(std::make_unique<Player>(s.main, Role::PUPPET, me));
    s.bodies.add(std::make_unique<PlayerBody>(p, s.scene, Placing::EACH_FRAME));
    actor = p;
  }
  if (!*klass) return act("idle");
  const ClassRow& c = *find_class(klass);
  actor->race = s.player->race;
  if (actor->klass != klass) actor->set_class(klass);
  Reported& r = actor->pockets.of<Reported>();
  r.equip = {{"weapon", c.start_weapon}};
  if (c.shield) r.equip["shield"] = s.player->pockets.of<Reported>().equip["shield"];
  stand(home, ahead);
  act("idle");
}

/// He stands where the own character does, and is seen in his place once he plays.
void EffectPreview::hold(bool waits) {
  Reported& r = actor->pockets.of<Reported>();
  r.arrived = on.screen.main.clock;
  r.glide.clear();
  if (waits || !plays) {
    home = on.fx.ground(on.screen.drawn_at);
    ahead = on.screen.rig.yaw + PI;
    stand(home, ahead);
  }
  DrawnBody* hidden = waits ? on.body(me) : on.screen.bodies.of(on.screen.player);
  if (hidden && hidden->figure()) hidden->figure()->thing.show(false);
}

vec3 EffectPreview::at(double forward, double left) const {
  const vec3 f = facing_of(ahead);
  return on.fx.ground(home + f * forward + vec3(f.z, 0, -f.x) * left);
}
vec3 EffectPreview::now() const { return actor ? actor->pockets.find<Reported>()->last.position : home; }
void EffectPreview::begin(i64 slot, const char* move, double rate) {
  tell(SkillBegun{me, slot, step, ""});
  if (move) act(move, rate);
}
void EffectPreview::act(const std::string& move, double rate) {
  if (!actor) return;
  PlayerRecord& r = actor->pockets.of<Reported>().last;
  r.anim = move, r.rate = rate, ++r.seq;
}
void EffectPreview::stand(vec3 at, double facing) {
  if (!actor) return;
  actor->put(at);
  PlayerRecord& r = actor->pockets.of<Reported>().last;
  r.position = at, r.facing = facing;
}
Task<> EffectPreview::go(vec3 to, double seconds) {
  const vec3 from = now();
  const double way = actor ? actor->pockets.find<Reported>()->last.facing : 0;
  for (double t = 0; t < seconds;) {
    const double dt = co_await next_step();
    t += dt;
    stand(on.fx.ground(glm::mix(from, to, float(std::min(1.0, t / seconds)))), way);
  }
}

Task<> EffectPreview::play(double begins, double every) {
  while (!Stage::figure(on.body(me)) || !Stage::figure(on.body(me))->thing.shown()) co_await after(0.1);
  const double& now = on.screen.main.clock;
  began = now;
  double next = every > 0 ? begins : now;
  for (const Turn& t : programme) {
    ++turn;
    next += every > 0 ? every : t.piece.seconds + DRESSES;
    if (every > 0 && now >= next) continue;  // its time was over before he came
    hire(t.piece.klass);
    if (every <= 0) co_await after(DRESSES);
    piece = t.name;
    say("PLAYFX %s t=%.2f", piece, now);
    tasks.run(t.piece.play(*this));
    co_await after(next - now);
  }
}
