// Server: something of the land that every screen of this program knows, such as who is wanted or how far a run has come. Whoever comes
// in is told, and everybody when it changes. On a screen it is a Known: hub/screen/known.h.
//
//   Posted<s_bounty> wanted{main, [this] { return s_bounty{monster->position(), until - this->main.clock}; }};
//   wanted.tell();                   // it changed
//   wanted.tell_if_new();            // for a tick: only when it differs from what all know
//
// Seconds that are left differ each time. A message that has them and is told in a tick says what of it counts as new:
//   s_forts steady() const;          // itself without them; screens count on by themselves, with Known::age()
//
// It lives as long as the program: a member of a service.
#pragma once
#include "game/door/characters/characters.h"
#include "game/hub/main.h"
#include "game/hub/realm/realm.h"
#include "game/people/player/player.h"

template <Message M> class Posted {
 public:
  /// `now` writes it anew for each who is told, so that seconds which are left are always right.
  Posted(Main& main, std::function<M()> now) : main(main), now(std::move(now)) {
    main.characters->entered.add(Characters::HELLO, [this](Player& p) { if (!p.is_bot()) this->main.calls.send(p.id, this->now()); });
  }
  Posted(const Posted&) = delete;
  void tell() {
    const M m = now();
    last = known(m);
    main.calls.send(main.everyone(), m);
  }
  void tell_if_new() { if (known(now()) != last) tell(); }
  void tell_all_lands() const { main.services.need<Realm>().send_all(now()); }  // also the screens of other programs

 private:
  static Bytes known(const M& m) {
    Packer to;
    if constexpr (requires { m.steady(); }) pack(to, m.steady());
    else pack(to, m);
    return std::move(to.bytes);
  }
  Main& main;
  const std::function<M()> now;
  Bytes last;
};

/// The same where each has his own, such as the run that he is in. On his screen it is a Known, too.
///
///   PostedOwn<s_expedition> state{main, [this](const Player& p) { return told(p); }};
///   for (const Player* p : run.members()) state.tell(*p);
template <Message M> class PostedOwn {
 public:
  PostedOwn(Main& main, std::function<M(const Player&)> now) : main(main), now(std::move(now)) {
    main.characters->entered.add(Characters::HELLO, [this](Player& p) { tell(p); });
  }
  PostedOwn(const PostedOwn&) = delete;
  void tell(const Player& p) const { if (!p.is_bot()) main.calls.send(p.id, now(p)); }

 private:
  Main& main;
  const std::function<M(const Player&)> now;
};
