#include "game/fight/monster/told.h"
#include "game/fight/monster/list.h"
#include "game/fight/monster/monster.h"
#include "game/hub/main.h"

void MobsTold::tell(Peer to) {
  u64 now = main.monsters.size() + 1;
  const auto add = [&](i64 x) { now = (now ^ u64(x)) * 0x100000001B3ull; };
  for (const Monster& m : main.monsters) {  // a new life may have another home, and other tags
    add(m.lives);
    add(m.level << 1 | i64(m.state == Monster::State::DORMANT));
  }
  if (now != of) {
    parts.clear();
    for (const s_mobs& part : in_parts(main.mob_list())) {
      Packer p;
      pack(p, part);
      parts.push_back(std::move(p.bytes));
    }
    of = now;
  }
  for (const Bytes& part : parts) main.calls.pass_on(to, s_mobs::wire, part);
}
