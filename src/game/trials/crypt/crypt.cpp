#include "game/trials/crypt/crypt.h"
#include "engine/base/log.h"
#include "game/fight/runs/ways.h"
#include "game/hub/rounds.h"
#include "game/land/places/closed.h"
#include "game/people/player/classes.h"
#include "game/people/player/deeds.h"
#include "game/people/player/progression.h"
#include "game/things/items/catalogue.h"
#include "game/things/items/drops.h"
#include "game/things/items/price.h"
#include "game/things/loot/lying.h"
#include "game/things/requests/requests.h"
#include "game/trials/atlas/atlas.h"
#include "game/trials/names.h"

namespace {
struct Wave { const char* kinds[4]; };
constexpr Wave WAVES[] = {
    {{"skeleton", "skeleton", "skeleton", "skeleton"}},
    {{"skeleton", "skeleton", "skarcher", "skarcher"}},
    {{"ghost", "ghost", "ghost", "skarcher"}},
};
constexpr i64 LAST_WAVE = std::size(WAVES);
struct Post { const char* kind; dvec2 at; };  // in the cave's frame
constexpr Post SQUAD[] = {{"d_guard", {34, 0}}, {"d_guard", {28, -6}}, {"d_guard", {28, 6}}, {"skarcher", {39, -8}}, {"skarcher", {39, 8}}};
constexpr dvec2 WARDEN{70, 0};
constexpr double CHECK = 0.16, STAYS_OPEN = Lying::LASTS, WARNS = 15;  // seconds: after a victory; before it ends
double blows_of(std::string_view kind) { return kind == "d_guard" ? 0.75 : kind == "d_warden" ? 0.8 : 0.6; }

/// In brackets; whoever played a class that is no more has none.
std::string class_of(const Cleared& c) { const ClassRow* row = find_class(c.klass); return row ? row->name : ""; }
}  // namespace

Crypt::Crypt(Main& m)
    : main(m),
      run(m, {.inside = [this](const Player& p) { return closed_at(main.world.ground, dvec3(p.position())).kind == Closed::CRYPT; },
              .rests = 40,
              .joined = [this](Player& p) { if (!took) main.tell(p, phrase("Ai intrat în %s - lupta e în toi.", NAME)); },
              .ended = [this](Run::End) { reset(); },
              .rested = [this] { main.world.open("crypt", 2); }}),
      fastest(m),
      state(m, [this] { return told(); }) {
  main.services.need<Rounds>().every(10, [this] {
    const auto in_hall = [this](const Player* p) { return main.world.ground.crypt.in_hall(p->position().x, p->position().z, 0); };
    const std::vector<Player*> up = run.inside(false);
    if (run.ready() && std::any_of(up.begin(), up.end(), in_hall)) run.begin(run.inside(), stages(*this));
    state.tell_if_new();
  });
  main.services.need<Requests>().on("dungeon", [this](Player&, i64) { return talk(); }, {.roles = {"dungeon"}});
}

Task<> Crypt::stages(Crypt& of) {
  Run& run = of.run;
  const auto reached = [&of](i64 step) {
    for (Player& p : of.main.players) if (of.run.takes_part(p)) atlas::step(p, "crypt", of.token, step);
  };
  of.token = atlas::token();
  for (Player* p : run.members()) atlas::start(*p, "crypt", of.token);
  of.goal = "Sala 1 - pregătește-te: vin din toate părțile";
  say("SERVER t=%.0f crypt: %s went in at level %d", of.main.clock, names_of(run.members()), run.level);
  run.tell(phrase("%s s-a trezit (nivel %d). Vin din toate părțile!", NAME, run.level));
  co_await after(4);
  for (i64 w = 0; w < LAST_WAVE; ++w) {
    for (int i = 0; i < 4; ++i) {  // from all sides
      const double way = TAU / 4 * i + 0.7 * double(w);
      of.stand(WAVES[w].kinds[i], dvec2(std::cos(way), std::sin(way)) * 8.5, run.level, true);
    }
    run.tell(phrase("Valul %d din %d!", w + 1, LAST_WAVE));
    for (i64 left; (left = run.troop.up()) > 0;) {
      of.goal = phrase("Sala 1 - valul %d din %d  (%d rămași)", w + 1, LAST_WAVE, left);
      co_await after(CHECK);
    }
    of.goal = w + 1 < LAST_WAVE ? "Sala 1 - valul următor vine..." : "Sala 1 - curățată";
    co_await after(3);
  }
  reached(1);
  of.enter(1, "Poarta s-a deschis. Străjerii au gardă de lumină: o spargi doar cu o lovitură de final, o finală de ritm sau un combo.");
  for (const Post& post : SQUAD) of.stand(post.kind, post.at, run.level, false);
  for (i64 left; (left = run.troop.up()) > 0;) {
    of.goal = phrase("Sala 2 - Străjerii cu scut  (%d rămași)  ·  garda: final, finală de ritm sau combo", left);
    co_await after(CHECK);
  }
  reached(2);
  of.enter(2, "Străjerul Criptei s-a trezit. Ferește-te de cercurile de pe jos; când îi spargi garda, se clatină și ia daune duble.");
  of.goal = phrase("Sala 3 - %s", kind_of("d_warden").name);
  Monster* warden = of.stand("d_warden", WARDEN, run.level + 2, false);
  for (int i = 0; i < 3; ++i) of.stand("skeleton", WARDEN, std::max<i64>(1, run.level - 1), false, warden);
  while (warden->alive()) co_await next_step();
  if (run.members(false).empty()) {  // poison felled him after his last foe
    run.end(Run::End::FELL);
    co_return;
  }
  of.won();
  co_await after(STAYS_OPEN - WARNS);  // nobody keeps it from all others by staying
  for (const Player* p : run.inside()) of.main.tell(*p, phrase("Cripta se închide în %d s.", whole(WARNS)));
  co_await after(WARNS);
  for (Player* p : run.inside(false)) ways::bring_out(*p);
  run.end(Run::End::WON);
}

Monster* Crypt::stand(const char* kind, dvec2 at, i64 level, bool hunts, Monster* chief) {
  const vec3 place(main.world.ground.crypt.world(at.x, 0.1, at.y));
  const i64 foes = std::max(run.size, i64(run.members().size()));  // who came later makes the next ones stronger
  return run.troop.wake(kind, {
      .at = place,
      .level = level,
      .life = {1 + 0.6 * double(foes - 1), main.args.real("--crypthp=", 1)},
      .blows = chief ? 0.55 : blows_of(kind),
      .hunts = hunts ? run.nearest(place) : nullptr,
      .chief = chief,
      .appears = !chief,
  });
}

void Crypt::enter(i64 next, const char* words) {
  hall = next;
  main.world.open("crypt", size_t(next - 1));
  run.tell(words);
}

void Crypt::won() {
  took = run.seconds();
  for (Player* p : run.members()) atlas::step(*p, "crypt", token, 3);
  run.troop.rest();
  const std::vector<Player*> paid = run.members(false);
  chests = std::ssize(paid);
  for (i64 i = 0; i < chests; ++i) pay(*paid[size_t(i)], chest(i, chests));
  goal = phrase("Cripta curățată în %s! Drumul afară: înapoi prin tunel.", clock_text(took));
  const i64 place = fastest.add({std::round(took * 10) / 10, cut(names_of(paid, Cleared::BETWEEN), 600), paid.front()->klass, run.level, chests});
  const std::string news = phrase("%s %s %s în %s!", names_of(paid, " și "), chests > 1 ? "au curățat" : "a curățat", NAME, clock_text(took));
  main.announce(place ? news + phrase("  Locul %d în clasament.", place) : news);
  say("SERVER t=%.0f crypt: done in %.1f s by %s", main.clock, took, names_of(paid));
}

void Crypt::pay(Player& p, dvec2 at) {
  deed(p, "crypt");
  Reward reward{.xp = whole(0.12 * double(progression::threshold(std::min(p.level, run.level)))) + 1, .purse = 120 * run.level + 300};
  for (const auto& [key, n] : atlas::extra("crypt", run.level)) reward.mats.emplace_back(key, n);
  reward.mats.insert(reward.mats.end(), {{"esenta", 2 + run.level / 4}, {"carte", 1}});
  if (main.chance.real() < 0.35 + 0.02 * double(run.level)) reward.mats.emplace_back("piatra", 1);
  reward.give(p);
  std::string found = phrase("%s, %d kreds", items::listed(reward.mats, " "), reward.purse);
  if (const std::string item = items::drop_for(run.level + 2, 2, p.klass, main.chance); !item.empty()) {
    main.services.need<Lying>().lay(item, vec3(main.world.ground.crypt.world(at.x, 0.1, at.y)), p.id);
    found += phrase(", %s (pe jos, în mijlocul sălii)", items::row(item)->name);
  }
  main.characters->save(p);
  main.tell(p, phrase("Cufărul Străjerului: %s.", found));
}

void Crypt::reset() {
  say("SERVER t=%.0f crypt: nobody left in it (hall %d%s)", main.clock, hall + 1, took ? ", done" : "");
  for (size_t gate = 0; gate < 3; ++gate) main.world.open("crypt", gate, false);
  hall = chests = 0;
  took = 0;
}

std::string Crypt::talk() const {
  const std::string way =
      "Paznicul Criptei: Ieși spre apus, printre tabăra tâlharilor și ruine: la poalele muntelui e o peșteră cu flăcări albastre. Are trei săli, și cine "
      "intră împreună luptă împreună: valuri de morți, străjeri cu o gardă de lumină (o sparge doar o lovitură de final, o finală de ritm sau un combo), apoi "
      "Străjerul; ferește-te de cercurile lui. Cine iese aduce esențe, o carte, echipament, 2 cristale și 2 fragmente de meteorit, iar de la nivelul 35 și "
      "două sigilii de asalt.";
  if (fastest.all().empty()) return way;
  const Cleared& best = fastest.all().front();
  const std::string klass = class_of(best);
  return way + "\n" + (klass.empty() ? phrase("Recordul: %s, %s.", clock_text(best.seconds), best.names)
                                     : phrase("Recordul: %s, %s (%s).", clock_text(best.seconds), best.names, klass));
}

s_crypt Crypt::told() const {
  s_crypt now{.rests = run.rest_left(), .runs = run.on};
  for (size_t gate = 0; gate < 3; ++gate) now.open.push_back(main.world.is_open("crypt", gate));
  if (!run.on) return now;
  now.done = took > 0;
  now.lasts = now.done ? took : run.seconds();
  now.took = took;
  now.hall = hall;
  now.level = run.level;
  now.goal = goal;
  now.chests = chests;
  for (size_t i = 0; i < std::min<size_t>(3, fastest.all().size()); ++i) {
    const Cleared& c = fastest.all()[i];
    const std::string klass = class_of(c);
    now.fastest.push_back(phrase("%d. %s  %s  (%snv. %d)", i + 1, clock_text(c.seconds), c.names, klass.empty() ? "" : klass + ", ", c.level));
  }
  return now;
}
