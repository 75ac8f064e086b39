#include "game/people/companions/screen/companions.h"
#include "game/fight/screen/fight_view.h"
#include "game/hub/screen/screen.h"
#include "game/people/player/mounts.h"
#include "game/people/mutations/screen/grafts.h"
#include "game/people/player/screen/finish.h"
#include "game/people/player/screen/seen.h"
#include "game/things/wardrobe/screen/looks.h"

namespace {
constexpr Color CALLED{0.5, 0.75, 1};
int bits(u32 cosmetics, int first) { return int(cosmetics >> first & 3); }  // a colour that its owner bought
}  // namespace

Companions::Companions(Screen& s) : screen(s) {
  finish::expect(s.art);
  Finery::expect(s.art);
  Grafts::expect(s.art);
  s.art.looks.warm(draw::Material("coat"), true);
  s.steps[Screen::AFTER_BODIES].add(Screen::MOVERS, [this](double dt) { frame(dt); });
}

/// Makes anew what the server reports otherwise.
void Companions::sync(Player& p, Those& t, vec3 at) {
  const PlayerRecord& r = p.pockets.of<Reported>().last;
  const int coat = bits(r.cosmetics, 5), tint = bits(r.cosmetics, 3);
  const std::string rides = p.mount.empty() ? "" : phrase("%s#%d", p.mount, coat);
  if (rides != t.rides) {
    t.rides = rides;
    t.mount = rides.empty() ? nullptr : make_mount(screen, p.mount, coat);
    p.pockets.of<Reported>().seat = 0;
  }
  const std::string pet(name_in(PETS, r.pet)), follows = pet.empty() ? "" : phrase("%s#%d", pet, tint);
  if (follows == t.follows) return;
  t.follows = follows;
  const vec3 beside = at + vec3(1, 0, -1);
  screen.fight->vfx.flash(beside + vec3(0, 0.4f, 0), 0.8, CALLED, 0.3, 1);
  t.pet = pet.empty() ? nullptr : make_pet(screen, pet, tint, beside);
}

void Companions::frame(double dt) {
  for (Player& p : screen.main.players)
    if (!p.mount.empty() || p.pockets.of<Reported>().last.pet) all[p.id].owner = p;
  for (auto one = all.begin(); one != all.end();) one = step(one->second, dt) ? std::next(one) : all.erase(one);
}

/// False when nothing of it is left.
bool Companions::step(Those& t, double dt) {
  Player* p = t.owner;
  const DrawnBody* body = screen.bodies.of(p);
  if (!body) return false;
  sync(*p, t, body->at);
  for (const auto& c : {&t.mount, &t.pet}) if (*c) (*c)->step(*p, body->at, dt);
  return t.mount || t.pet;
}
