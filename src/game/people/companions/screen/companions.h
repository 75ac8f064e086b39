// Mounts under their riders, and pets beside their owners.
#pragma once
#include <memory>
#include <unordered_map>
#include "engine/draw/look.h"
#include "game/people/player/player.h"

class Screen;

/// An animal or a thing that belongs to a character.
class Companion {
 public:
  virtual ~Companion() = default;
  virtual void step(Player& owner, vec3 at, double dt) = 0;  // `at`: where its owner is drawn
};

// Each in the colours that its owner bought; none for an unknown key.
std::unique_ptr<Companion> make_mount(Screen& screen, const std::string& key, int coat);
std::unique_ptr<Companion> make_pet(Screen& screen, const std::string& key, int tint, vec3 at);

// The colours themselves, for whoever shows another beast in them.
draw::Material pet_light(int tint);
draw::Material mount_coat(int coat);

class Companions {
 public:
  explicit Companions(Screen& screen);

 private:
  struct Those {  // all that belong to one character, and what they were made from
    std::unique_ptr<Companion> mount, pet;
    std::string rides, follows;
    Ref<Player> owner;
  };
  void frame(double dt);
  bool step(Those& t, double dt);
  void sync(Player& p, Those& t, vec3 at);

  Screen& screen;
  std::unordered_map<Peer, Those> all;
};
