#pragma once
#include "game/camps/bands/bands.h"
#include "game/camps/raid/raids.h"
#include "game/hub/messages.h"
#include "game/hub/realm/realm.h"
#include "game/things/requests/requests.h"
#include "support/valley.h"

/// Somebody beside the Hotarnic, with his screen.
struct Keeper {
  Valley& valley;
  Player& p;
  s_hotar state{};
  std::vector<Replay> replays{};
  std::string note{};
  Keeper(Valley& valley, const char* name, i64 level) : valley(valley), p(valley.comes(name, {-17, 3})) { p.level = level; }
  Herds& herds() { return valley.main.services.need<Herds>(); }
  /// What he is told last, once all that follows has ended.
  template <Message M> std::string ask(const M& m) {
    Direct& screen = *valley.screens.at(&p);
    Calls calls{TO_SCREEN};
    calls.through(&screen);
    calls.on<s_note>([&](Peer, const s_note& n) { note = n.text; });
    calls.on<s_hotar>([&](Peer, const s_hotar& h) { state = h; });
    calls.on<s_band_replay>([&](Peer, const s_band_replay& r) { replays.push_back(r.replay); });
    note.clear();
    calls.send(SERVER, m);
    calls.flush();
    valley.main.deliver();
    const Services& all = valley.main.services;
    const auto goes_on = [&] { return herds().tasks.size() + herds().reports.tasks.size() + all.find<Bands>()->tasks.size() + all.find<Raids>()->tasks.size() > 0; };
    for (int i = 0; i < 20000 && (i < 5 || goes_on()); ++i) {
      valley.run(0.02);
      std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    valley.main.calls.flush();
    for (Peers::Event e; screen.next(e);) if (e.kind == Peers::Event::SAID) calls.take(e.peer, e.data);
    return note;
  }
  template <class F> void write(F f) { valley.ends(written(herds(), Realm::key(p), f)); }
  template <class F> static Task<bool> written(Herds& of, std::string key, F f) {
    co_await of.camps.change(key, [f](Camp& c) { return f(c), true; });
    co_return true;
  }
};
