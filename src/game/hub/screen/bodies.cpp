#include "game/hub/screen/bodies.h"
#include "engine/base/profile.h"
#include "game/fight/fighter.h"

DrawnBody::DrawnBody(Fighter& who) : who(who) {}

void Bodies::add(std::unique_ptr<DrawnBody> body) {
  const Fighter* who = body->who;
  all[who] = std::move(body);
}

DrawnBody* Bodies::of(const Fighter* who) const {
  const auto found = all.find(who);
  return found != all.end() && found->second->who ? found->second.get() : nullptr;
}

void Bodies::step(double dt) {
  each([dt](DrawnBody& b) { b.step(dt); });
}

void Bodies::frame(double dt, double fraction) {
  const Timed timed("pl_proc");
  std::erase_if(all, [](const auto& b) { return !b.second->who; });
  each([=](DrawnBody& b) { b.frame(dt, fraction); });
}
