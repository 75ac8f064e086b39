#include "game/people/player/player.h"
#include "game/fight/melee/melee.h"
#include "game/fight/skills/skills.h"
#include "game/fight/wounds/wounds.h"
#include "game/hub/main.h"
#include "game/people/companions/companions.h"
#include "game/people/player/mounts.h"
#include "game/people/player/numbers.h"
#include "game/people/player/perks.h"

Player::Player(Main& main, Role role, Peer id)
    : Fighter(main), role(role), id(id),
      melee(std::make_unique<Melee>(*this)), skills(std::make_unique<Skills>(*this)), wounds(std::make_unique<Wounds>(*this)) {}
Player::~Player() { tasks.clear(); }

void Player::set_class(std::string_view key) {
  klass = find_class(key) ? key : "razboinic";
  set_path(growth.want_path);
}
void Player::set_path(std::string_view key) {
  growth.want_path = key;
  growth.path.clear();
  for (auto& p : find_class(klass)->paths) if (key == p.key) growth.path = key;
}
void Player::set_sub(std::string_view key) { growth.subclass = number_in(SUBCLASSES, key) ? key : ""; }
Begun Player::ridden(Begun shown) const {
  if (mount.empty()) return shown;
  const bool stands = mount == "hover";
  for (const std::string_view gait : {"idle", "run", "jump", "fall", "land", "guard"})
    if (gait == shown.anim) return {stands ? "guard" : "ride", gait == "run" && !stands ? 1.6 : 0.6};
  return shown;
}
void Player::get_off() {
  if (mount.empty()) return;
  mount.clear();
  show(main, Dismounted{id, position()});
}
void Player::play(const char* animation, double rate) {
  const Begun shown = ridden({animation, rate});
  Fighter::play(shown.anim, shown.rate);
}
i64 Player::base_hp() const {
  const double first = find_class(klass)->life;
  return whole((first + first * 0.1 * double(level - 1)) * growth.vit_k());
}
void Player::recount() {
  gear::recount(*this);
  hp = std::min(hp, max_hp);
}
Gait Player::gait() const {
  const MountRow* rides = motion.swimming ? nullptr : find_mount(mount);
  return {
      .night_walker = race == "noapte" && main.night() > 0.5,
      .chilled = conditions.on(Condition::CHILLED),
      .blocking = wounds->blocking,
      .factor = scaled(*this, Number::SPEED, 1),
      .bonus = raised(*this, Number::SPEED, 0.01 * gear.bonus('s') + (has_perk(*this, "explorator") ? 0.06 : 0) + (rides ? rides->speed : 0)),
      .level = level,
  };
}
