#include "game/trials/crypt/crypt.h"
#include "game/hub/rounds.h"
#include "game/people/player/deeds.h"
#include "game/people/player/progression.h"
#include "game/things/items/drops.h"
#include "game/things/items/price.h"
#include "game/things/loot/lying.h"

namespace {
constexpr const char* NAME = "Cripta Străjerului";
struct Wave { const char* kinds[4]; };
constexpr Wave WAVES[] = {{{"skeleton", "skeleton", "skeleton", "skeleton"}}, {{"skeleton", "skeleton", "skarcher", "skarcher"}}, {{"ghost", "ghost", "ghost", "skarcher"}}};
struct Post { const char* kind; dvec2 at; };  // in the cave's frame
constexpr Post SQUAD[] = {{"d_guard", {34, 0}}, {"d_guard", {28, -6}}, {"d_guard", {28, 6}}, {"skarcher", {39, -8}}, {"skarcher", {39, 8}}};
constexpr dvec2 WARDEN{70, 0};
constexpr double CHECK = 0.16;
double blows_of(std::string_view kind) { return kind == "d_guard" ? 0.75 : kind == "d_warden" ? 0.8 : 0.6; }
}  // namespace

Crypt::Crypt(Main& m)
    : main(m),
      run(m, {.inside = [this](const Player& p) { return main.world.ground.crypt.in_cave(p.position().x, p.position().z); },
              .rests = 40,
              .joined = [this](Player& p) { main.tell(p, phrase("Ai intrat în %s - lupta e în toi.", NAME)); },
              .ended = [this](Run::End) { for (size_t gate = 0; gate < 3; ++gate) main.world.open("crypt", gate, false); },
              .rested = [this] { main.world.open("crypt", 2); }}),
      state(m, [this] { return told(); }) {
  main.services.find<Rounds>()->every(10, [this] {
    const auto in_hall = [this](const Player* p) { return main.world.ground.crypt.in_hall(p->position().x, p->position().z, 0); };
    const std::vector<Player*> up = run.inside(false);
    if (run.ready() && std::any_of(up.begin(), up.end(), in_hall)) run.begin(run.inside(), stages(*this));
    state.tell_if_new();
  });
}

Task<> Crypt::stages(Crypt& of) {
  Run& run = of.run;
  of.hall = 0;
  of.took = 0;
  of.goal = "Sala 1 - pregătește-te: vin din toate părțile";
  run.tell(phrase("%s s-a trezit (nivel %d). Vin din toate părțile!", NAME, run.level));
  co_await after(4);
  for (int w = 0; w < 3; ++w) {
    if (w) co_await after(3);
    for (int i = 0; i < 4; ++i) of.stand(WAVES[w].kinds[i], dvec2(std::cos(TAU / 4 * i + 0.7 * w), std::sin(TAU / 4 * i + 0.7 * w)) * 8.5, run.level, true);
    run.tell(phrase("Valul %d din %d!", w + 1, 3));
    for (i64 left; (left = run.troop.up()) > 0;) {
      of.goal = phrase("Sala 1 - valul %d din %d  (%d rămași)", w + 1, 3, left);
      co_await after(CHECK);
    }
  }
  co_await after(3);
  of.enter(1, "Poarta s-a deschis. Străjerii au gardă de lumină: o spargi doar cu o lovitură de final, o finală de ritm sau un combo.");
  for (const Post& post : SQUAD) of.stand(post.kind, post.at, run.level, false);
  for (i64 left; (left = run.troop.up()) > 0;) {
    of.goal = phrase("Sala 2 - Străjerii cu scut  (%d rămași)  ·  garda: final, finală de ritm sau combo", left);
    co_await after(CHECK);
  }
  of.enter(2, "Străjerul Criptei s-a trezit. Ferește-te de cercurile de pe jos; când îi spargi garda, se clatină și ia daune duble.");
  of.goal = phrase("Sala 3 - %s", kind_of("d_warden").name);
  Monster* warden = of.stand("d_warden", WARDEN, run.level + 2, false);
  for (int i = 0; i < 3; ++i) of.stand("skeleton", WARDEN, std::max<i64>(1, run.level - 1), false, warden);
  while (warden->alive()) co_await after(CHECK);
  of.pay();
}

Monster* Crypt::stand(const char* kind, dvec2 at, i64 level, bool hunts, Monster* chief) {
  const vec3 place(main.world.ground.crypt.world(at.x, 0.1, at.y));
  Player* nearest = nullptr;
  if (hunts) for (Player* p : run.inside(false)) if (!nearest || distance(p->position(), place) < distance(nearest->position(), place)) nearest = p;
  return run.troop.wake(kind, {.at = place, .level = level, .life = {1 + 0.6 * double(run.size - 1), main.args.real("--crypthp=", 1)}, .blows = chief ? 0.55 : blows_of(kind),
                               .hunts = nearest, .chief = chief, .appears = !chief});
}

void Crypt::enter(i64 next, const char* words) {
  hall = next;
  main.world.open("crypt", size_t(next - 1));
  run.tell(words);
}

void Crypt::pay() {
  took = run.seconds();
  const std::string time = phrase("%d:%02d", whole(took) / 60, whole(took) % 60);
  goal = phrase("Cripta curățată în %s! Drumul afară: înapoi prin tunel.", time);
  run.troop.rest();
  std::string names;
  for (Player* p : run.members(false)) {
    Reward reward{.xp = whole(0.12 * double(progression::threshold(p->level))) + 1, .purse = 120 * run.level + 300,
                  .mats = {{"cristal", 2}, {"forge_fragment", 2}, {"esenta", 2 + run.level / 4}, {"carte", 1}}};
    if (main.chance.real() < 0.35 + 0.02 * double(run.level)) reward.mats.emplace_back("piatra", 1);
    reward.give(*p);
    main.tell(*p, phrase("Cufărul Străjerului: %s, %d kreds.", items::listed(reward.mats, " "), reward.purse));
    if (const std::string item = items::drop_for(run.level + 2, 2, p->klass, main.chance); !item.empty()) main.services.find<Lying>()->lay(item, p->position(), p->id);
    deed(*p, "crypt");
    main.characters->save(*p);
    names += (names.empty() ? "" : " și ") + p->label;
  }
  main.announce(phrase("%s %s %s în %s!", names, run.members(false).size() > 1 ? "au curățat" : "a curățat", NAME, time));
}

s_crypt Crypt::told() const {
  s_crypt now{.rests = std::ceil(run.rest_left()), .runs = run.on};
  for (size_t gate = 0; gate < 3; ++gate) now.open.push_back(main.world.is_open("crypt", gate));
  if (!run.on) return now;
  now.done = took > 0;
  now.lasts = now.done ? took : std::floor(run.seconds());
  now.hall = hall;
  now.level = run.level;
  now.goal = goal;
  return now;
}
