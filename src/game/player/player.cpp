#include "game/player/player.h"
#include "game/hub/main.h"

constexpr const char* SUBCLASSES[] = {"secerator", "totemist", "evocator", "hacker"};  // wire order

void Player::set_class(std::string_view key) {
  klass = find_class(key) ? key : "razboinic";
  set_path(growth.want_path);
}
void Player::set_path(std::string_view key) {
  growth.want_path = key;
  growth.path.clear();
  for (auto& p : find_class(klass)->paths) if (key == p.key) growth.path = key;
}
void Player::set_sub(std::string_view key) {
  const bool known = std::find(std::begin(SUBCLASSES), std::end(SUBCLASSES), key) != std::end(SUBCLASSES);
  growth.subclass = known ? key : "";
}
void Player::play(std::string_view animation, double rate) {
  if (animation != current) {
    current = animation;
    ++anim_seq;
  }
  anim_rate = rate;
}
i64 Player::base_hp() const {
  const double first = find_class(klass)->life;
  return whole((first + first * 0.1 * double(level - 1)) * growth.vit_k());
}
void Player::recount() {
  // Not built yet. What gear, sets and food add.
  max_hp = base_hp();
  hp = std::min(hp, max_hp);
}
Gait Player::gait() const {
  // Not built yet. Chill, the raised shield, meals, gear, professions and mounts.
  return {.night_walker = race == "noapte" && main.night() > 0.5, .level = level};
}
