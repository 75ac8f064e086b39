// What companions are made of.
#pragma once
#include "engine/draw/figure.h"
#include "game/people/companions/screen/companions.h"

/// A body on bones of its own, there once its files have been read.
class Beast {
 public:
  /// `outfit`: worn in place of the model's own shapes.
  Beast(draw::Scene& scene, std::string model, double scale, std::string outfit = {}) : scene(scene), model(std::move(model)), outfit(std::move(outfit)), scale(scale) {}
  /// True once it is there; `made` dresses it then.
  bool ready(const std::function<void(draw::Figure&)>& made);
  void play(const std::string& clip, double rate, double blend = 0.15);
  void stand(vec3 at, double facing, double slope = 0);
  draw::Figure* operator->() { return figure.get(); }

 private:
  draw::Scene& scene;
  const std::string model, outfit;
  const double scale;
  std::unique_ptr<draw::Figure> figure;
};

/// Goes to a place beside its owner: a spectral beast, a slime, a drone, an imp.
class Follower : public Companion {
 public:
  explicit Follower(const World& world) : world(world) {}

 protected:
  /// One step towards `goal`; gives how far away it was, level.
  double go(vec3 goal, double speed, double dt);
  double ground(const vec3& owner) const;  // under it; its owner's height where he stands on something else
  const World& world;
  vec3 at{0};
  double facing = 0;
};

std::unique_ptr<Companion> make_mount(Screen& screen, const std::string& key, int coat);
std::unique_ptr<Companion> make_pet(Screen& screen, const std::string& key, int tint, vec3 at);
