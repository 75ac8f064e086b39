#include "game/hub/regions/line_end.h"
#include "game/hub/main.h"
#include "game/people/player/player.h"

void LineEnd::hear() {
  calls.through(lines.get());
  for (Peers::Event e; lines && lines->next(e);) {
    if (e.kind == Peers::Event::CAME) came(e.peer);
    if (e.kind == Peers::Event::SAID) calls.take(e.peer, e.data);
    if (e.kind == Peers::Event::LEFT) {
      left(e.peer);
      calls.forget(e.peer);
    }
  }
}

static Wire wire_of(const std::string& name, u8 mode) { return {name.c_str(), TO_SCREEN, Mode(mode)}; }
bool LineEnd::to_screen(const r_to& m) const {
  const Player* p = main.services.need<Realm>().here(m.key);
  if (p) main.calls.pass_on(p->id, wire_of(m.name, m.mode), m.record);
  return p;
}
void LineEnd::to_screens(const r_all& m) const {
  for (const Peer p : main.everyone()) main.calls.pass_on(p, wire_of(m.name, m.mode), m.record);
}
