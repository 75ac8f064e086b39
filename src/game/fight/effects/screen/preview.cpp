#include "game/fight/effects/screen/preview.h"
#include "engine/base/clock.h"
#include "engine/base/log.h"
#include "game/fight/skills/effects.h"
#include "game/hub/screen/screen.h"
#include "game/people/player/classes.h"
#include "game/people/player/screen/body.h"
#include "game/things/effects.h"

namespace {
using P = EffectPreview;
void begin(P& p, i64 slot) { p.tell(SkillBegun{p.me, slot, p.step, ""}); }

// ---- blows, and what monsters do
Task<> blows(P& p) {
  p.act("slash");
  co_await after(0.3);
  p.tell(Sparks{p.at(1.3) + vec3(0, 0.8f, 0), false});
  co_await after(0.4);
  p.act("thrust");
  co_await after(0.25);
  p.tell(Sparks{p.at(1.3) + vec3(0, 0.8f, 0), true});
  p.tell(FinalBlow{p.me, p.at(1.3) + vec3(0, 0.9f, 0)});
}
Task<> guards(P& p) {
  p.act("block");
  p.tell(Blocked{p.at(0.45) + vec3(0, 1.2f, 0)});
  co_await after(0.6);
  p.tell(Parried{p.at(0.45) + vec3(0, 1.2f, 0)});
  co_await after(0.6);
  p.tell(GuardBroken{p.at(1.4) + vec3(0, 1, 0), 1});
  co_await after(0.5);
  p.tell(Shattered{p.at(1.4) + vec3(0, 0.9f, 0), 1});
}
Task<> missiles(P& p) {
  const char* kinds[] = {"knife", "bone", "rock", "arrow", "arrow_big", "laser", "cd", "fire", "frost", "poison", "arcane", "holy", "shadow", "glitch", "r_sa"};
  double side = -3.5;
  for (const char* k : kinds) {
    p.tell(Missile{k, p.at(0.5, side) + vec3(0, 1.4f, 0), p.at(11, side) + vec3(0, 1, 0), 1.4, p.step});
    side += 0.5;
  }
  co_return;
}
Task<> spell(P& p) {
  for (const auto& [kind, side] : {std::pair("fire", -4.0), {"frost", 0.0}, {"slam", 4.0}}) p.tell(Telegraph{p.at(5, side), 2.4, 1.15, kind, p.step});
  co_await after(1.15);
  for (const auto& [kind, side] : {std::pair("fire", -4.0), {"frost", 0.0}, {"slam", 4.0}}) p.tell(Burst{p.at(5, side), 2.4, kind, p.step});
}
Task<> heal(P& p) {
  begin(p, 0);
  p.act("p_heal");
  co_await after(0.55);
  p.tell(Healed{p.now(), p.step});
}
Task<> evolve(P& p) {
  p.tell(Evolved{p.now(), p.step});
  co_return;
}

// ---- the warrior
Task<> heavy(P& p) {
  begin(p, 0);
  p.act("sk_heavy", 1.25);
  co_await after(0.54);
  p.tell(Slam{p.at(1.3), p.step});
  co_await after(0.34);
  if (p.step == 3) p.tell(Aftershock{p.at(1.3), 3});
}
Task<> flurry(P& p) {
  begin(p, 1);
  p.act("sk_flurry", 1.3);
  for (const i64 cut : {1, 2}) {
    co_await after(cut == 1 ? 0.21 : 0.33);
    p.tell(Crescent{p.now(), p.facing(), cut, p.step});
  }
}
Task<> dash(P& p) {
  p.stand(p.at(0, 4), p.facing() - PI / 2);
  begin(p, 2);
  p.act("sk_dash", 1.3);
  co_await after(0.1);
  co_await p.go(p.at(0, -4), 0.35);
  p.tell(DashEnded{p.now(), p.facing() - PI / 2, p.step});
}
Task<> cry(P& p) {
  begin(p, 3);
  p.act("sk_call", 1.15);
  co_await after(0.45);
  p.tell(Cry{p.now(), p.step});
}
Task<> bastion(P& p) {
  begin(p, 4);
  p.act("sk_bastion");
  p.tell(BastionUp{p.me, 2.4, p.step});
  co_return;
}
Task<> frenzy(P& p) {
  begin(p, 4);
  p.act("sk_call", 1.15);
  co_await after(0.35);
  p.tell(FrenzyOn{p.me, 2, p.step});
}
Task<> riposte(P& p) {
  begin(p, 5);
  p.act("sh_guard");
  p.tell(OnWatch{p.me, p.step});
  co_await after(0.9);
  p.act("slash", 1.2);
  p.tell(Riposted{p.at(1) + vec3(0, 1.1f, 0), p.facing(), p.step});
}
Task<> execute(P& p) {
  begin(p, 5);
  p.act("sk_heavy", 1.25);
  co_await after(0.3);
  p.tell(Executed{p.at(2.5), p.step});
}
Task<> twin(P& p) {
  p.act("slash");
  co_await after(0.2);
  p.tell(TwinCut{p.me});
}

// ---- the assassin
Task<> shadow(P& p) {
  p.stand(p.at(0, 3.6), p.facing() - PI / 2);
  begin(p, 0);
  p.act("a_step");
  p.tell(ShadowStepped{p.me, p.now(), p.at(0, -3.6), p.step});
  co_await after(0.1);
  co_await p.go(p.at(0, -3.6), 0.3);
  p.tell(ShadowPierced{p.now() + facing_of(p.facing() - PI / 2) * 0.8f, p.facing() - PI / 2, p.step});
}
Task<> whirl(P& p) {
  p.stand(p.at(0, 3.5), p.facing() - PI / 2);
  begin(p, 1);
  p.act("a_whirl");
  p.tell(BladeWhirl{p.me, 0.72, p.step});
  co_await p.go(p.at(0, -3.5), 0.72);
}
Task<> venom(P& p) {
  begin(p, 2);
  p.act("a_coat");
  co_await after(0.3);
  p.tell(VenomOnBlades{p.now(), p.step});
}
Task<> vanish(P& p) {
  begin(p, 3);
  p.act("a_crouch");
  p.tell(Vanished{p.now(), p.step});
  co_return;
}
Task<> clones(P& p) {
  begin(p, 4);
  std::vector<CloneAt> all;
  for (int i = 0; i < 3 + p.step; ++i) {
    const double a = TAU * i / (3 + p.step);
    all.push_back({p.at(3.5) + facing_of(a) * 1.2f, a + PI});
  }
  p.tell(ShadowClones{p.me, all, p.step});
  co_return;
}
Task<> cloud(P& p) {
  p.act("throw");
  p.tell(Missile{"venom_vial", p.at(0) + vec3(0, 1.5f, 0), p.at(5) + vec3(0, 0.3f, 0), 0.35, p.step});
  p.tell(VenomCloudLaid{p.at(5), 4 + 0.4 * p.step, 4, p.step});
  co_await after(2.6);
  for (const double side : {-1.5, 1.0}) p.tell(VenomBurst{p.at(5, side), p.step});
}

// ---- the hunter
Task<> roll(P& p) {
  p.stand(p.at(0, 3), p.facing() + PI / 2);
  begin(p, 3);
  p.act("h_roll", 1.4);
  p.tell(LeafRoll{p.me, p.now(), p.step});
  co_await p.go(p.at(0, -3), 0.45);
}
Task<> trap(P& p) {
  begin(p, 2);
  p.act("h_trap", 1.4);
  co_await after(0.7);
  p.tell(TrapLaid{p.at(1), 30, p.step});
  co_await after(1);
  p.tell(TrapGone{p.at(1), true, p.step});
}
Task<> wolf(P& p) {
  p.act("h_summon");
  p.tell(WolfCalled{p.me, 4});
  co_await after(1.2);
  p.tell(WolfBites{p.me, p.at(5, -1)});
}
Task<> falcon(P& p) {
  begin(p, 4);
  p.act("h_shot", 0.5);
  p.tell(ChargeDrawn{p.me, 1.15, p.step});
  co_await after(1.15);
  p.tell(PierceLine{p.at(0.5) + vec3(0, 1.45f, 0), p.at(26) + vec3(0, 1.45f, 0), p.step});
}

// ---- the mage
Task<> fireball(P& p) {
  begin(p, 0);
  p.act("m_fire");
  co_await after(0.35);
  p.tell(Missile{"fire", p.at(0.5) + vec3(0, 1.45f, 0), p.at(9) + vec3(0, 0.7f, 0), 0.4, p.step});
  co_await after(0.4);
  p.tell(Burst{p.at(9), 2.4, "fire", p.step});
}
Task<> nova(P& p) {
  begin(p, 1);
  p.act("m_nova");
  co_await after(0.4);
  p.tell(Burst{p.now(), 6, "frost", p.step});
}
Task<> meteor(P& p) {
  begin(p, 2);
  p.act("m_enter", 0.8);
  const double radius = 4.5 * (1 + 0.08 * p.step);
  p.tell(Telegraph{p.at(6), radius, 1, "fire", p.step});
  p.tell(MeteorFalls{p.at(6), 1, p.step});
  co_await after(1);
  p.tell(Burst{p.at(6), radius, "fire", p.step});
}
Task<> blink(P& p) {
  const vec3 a = p.at(0, 3.6), b = p.at(0, -3.6);
  p.stand(a, p.facing() - PI / 2);
  begin(p, 3);
  p.act("m_blink");
  co_await after(0.1);
  p.tell(MageBlinked{a, b, p.step, p.me});
  co_await next_step();
  p.stand(b, p.facing() - PI / 2);
}
Task<> blizzard(P& p) {
  begin(p, 4);
  p.tell(BlizzardLaid{p.at(7), p.facing(), 3, p.step});
  co_return;
}
Task<> firewall(P& p) {
  begin(p, 4);
  p.act("m_fire");
  p.tell(FirewallLaid{p.at(3.5), p.facing(), 3, p.step});
  co_return;
}
Task<> phoenix(P& p) {
  begin(p, 5);
  p.act("m_fire");
  p.tell(PhoenixHunts{p.me, p.at(0) + vec3(0, 1.5f, 0), {p.at(6, 3) + vec3(0, 1, 0), p.at(8, -3) + vec3(0, 1, 0), p.at(4, -2) + vec3(0, 1, 0)}, {0.6, 1.2, 1.7}, 4, p.step});
  co_await after(3.2);
  p.tell(Reborn{p.me, p.now()});
}

constexpr PreviewPiece PIECES[] = {
    {"blows", "razboinic", 1.8, blows}, {"guards", "razboinic", 2.4, guards}, {"missiles", "vanator", 2.6, missiles}, {"spell", "mag", 2.6, spell}, {"heal", "ocrotitor", 2.2, heal}, {"evolve", "razboinic", 2.4, evolve},
    {"heavy", "razboinic", 2.6, heavy}, {"flurry", "razboinic", 1.8, flurry}, {"dash", "razboinic", 2.6, dash}, {"cry", "razboinic", 2.6, cry}, {"bastion", "razboinic", 2.8, bastion}, {"frenzy", "razboinic", 2.8, frenzy},
    {"riposte", "razboinic", 2, riposte}, {"execute", "razboinic", 2.2, execute}, {"twin", "razboinic", 1.4, twin},
    {"shadow", "asasin", 2.3, shadow}, {"whirl", "asasin", 1.8, whirl}, {"venom", "asasin", 1.8, venom}, {"vanish", "asasin", 1.8, vanish}, {"clones", "asasin", 1.8, clones}, {"cloud", "asasin", 5, cloud},
    {"roll", "vanator", 1.8, roll}, {"trap", "vanator", 2.8, trap}, {"wolf", "vanator", 4.6, wolf}, {"falcon", "vanator", 2.4, falcon},
    {"fireball", "mag", 2, fireball}, {"nova", "mag", 1.8, nova}, {"meteor", "mag", 2.6, meteor}, {"blink", "mag", 2.3, blink}, {"blizzard", "mag", 4, blizzard}, {"firewall", "mag", 4.4, firewall}, {"phoenix", "mag", 5, phoenix},
};
const std::vector<PreviewPiece>& every_piece() {
  static const std::vector<PreviewPiece> all = [] {
    std::vector<PreviewPiece> those(std::begin(PIECES), std::end(PIECES));
    const std::span<const PreviewPiece> more = later_pieces();
    those.insert(those.end(), more.begin(), more.end());
    return those;
  }();
  return all;
}
const PreviewPiece* find_piece(std::string_view name) {
  for (const PreviewPiece& p : every_piece()) if (name == p.name) return &p;
  return nullptr;
}
}  // namespace

EffectPreview::EffectPreview(Stage& on) : on(on), tasks(on.fx.tasks) {
  const Arguments& args = on.screen.main.args;
  std::string wish = args.text("--playfx=");
  step = int(args.real("--fxstep=", 0));
  for (const auto& [flag, pieces, at_step] : {std::tuple("--magefx=", "blink,blink,blink,blink,blink@", 0), {"--ravenfx=", "shadow,shadow,shadow,shadow,shadow@", 3}})
    if (const std::string begins = args.text(flag); !begins.empty()) wish = pieces + begins, step = at_step;
  if (wish.empty()) return;
  const size_t sign = wish.find('@');
  std::vector<std::string> pieces;
  for (const std::string_view name : split(std::string_view(wish).substr(0, sign), ',')) {
    if (find_piece(name)) pieces.emplace_back(name);
    const ClassRow* whole = find_class(name);  // all of a class
    for (const PreviewPiece& p : every_piece()) if (whole && name == p.klass) pieces.emplace_back(p.name);
  }
  for (const std::string& name : pieces) length += find_piece(name)->seconds + 0.3;
  const double begins = sign == std::string::npos ? 8 : to_real(std::string_view(wish).substr(sign + 1));
  on.screen.steps[Screen::AFTER_BODIES].add(9, [this, pieces, begins](double) {
    hold();
    if (actor || !this->on.screen.player || this->on.screen.main.clock < begins) return;
    hire("razboinic");
    tasks.run(play(pieces));
  });
}

void EffectPreview::hire(const char* klass) {
  Screen& s = on.screen;
  if (!actor) {
    home = on.fx.ground(s.drawn_at);
    ahead = s.rig.yaw + PI;
    Player& p = s.main.players.join(std::make_unique<Player>(s.main, Role::PUPPET, me));
    s.bodies.add(std::make_unique<PlayerBody>(p, s.scene, Placing::EACH_FRAME));
    actor = p;
  }
  const ClassRow& c = *find_class(klass);
  actor->race = s.player->race;
  if (actor->klass != klass) actor->set_class(klass);
  Reported& r = actor->pockets.of<Reported>();
  r.equip = {{"weapon", c.start_weapon}};
  if (c.shield) r.equip["shield"] = s.player->pockets.of<Reported>().equip["shield"];
  stand(home, ahead);
  act("idle");
}

/// The own character makes room for him.
void EffectPreview::hold() {
  if (!actor) return;
  Reported& r = actor->pockets.of<Reported>();
  r.arrived = on.screen.main.clock;
  r.glide.clear();
  if (DrawnBody* own = on.screen.bodies.of(on.screen.player); own && own->figure()) own->figure()->thing.show(false);
}

vec3 EffectPreview::at(double forward, double left) const {
  const vec3 f = facing_of(ahead);
  return on.fx.ground(home + f * forward + vec3(f.z, 0, -f.x) * left);
}
vec3 EffectPreview::now() const { return actor ? actor->pockets.find<Reported>()->last.position : home; }
void EffectPreview::act(const char* move, double rate) {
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

Task<> EffectPreview::play(std::vector<std::string> pieces) {
  while (!Stage::figure(on.body(me)) || !Stage::figure(on.body(me))->thing.shown()) co_await after(0.1);  // his clothes are being read
  began = on.screen.main.clock;
  for (const std::string& name : pieces) {
    const PreviewPiece& piece = *find_piece(name);
    hire(piece.klass);
    co_await after(0.3);
    say("PLAYFX %s t=%.2f", name, on.screen.main.clock);
    tasks.run(piece.play(*this));
    co_await after(piece.seconds);
  }
}
