// What this screen knows of its player's run, for all that shows it: the floor, the rooms, the window.
//
//   RunSeen& run = screen.features.need<RunSeen>();
//   if (run.in(slot)) show_altar(run->device);              // lit: `device`; the temple's seals: `seals` of them, in seals::ORDER[run->room]
//   run.changed.add([this] { ... });                     // something of it is new
#pragma once
#include "game/hub/screen/known.h"
#include "game/trials/expeditions/messages.h"

class RunSeen {
 public:
  explicit RunSeen(Screen& screen) : known(screen, [this](const s_expedition*) { changed(); }) {}
  explicit operator bool() const { return bool(known); }
  const s_expedition* operator->() const { return known.operator->(); }
  double age() const { return known.age(); }  // seconds since it was told
  bool in(int slot) const { return known && known->slot == slot; }
  const s_expedition* of(int slot) const { return in(slot) ? known.operator->() : nullptr; }
  Joined<std::function<void()>> changed;

 private:
  Known<s_expedition> known;
};
