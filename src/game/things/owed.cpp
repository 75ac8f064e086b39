#include "game/things/owed.h"
#include "game/door/characters/characters.h"
#include "game/hub/main.h"
#include "game/people/player/flags.h"
#include "game/people/player/player.h"
#include "game/things/bag/report.h"

i64 Owed::had_by(const Player& p, const char* flag) {
  const Flags* flags = p.pockets.find<Flags>();
  return flags ? flags->all[flag].whole() : 0;
}
i64 Owed::pay(Player& p, const char* flag, i64 all) {
  i64 had = had_by(p, flag);
  const i64 due = Owed{all, had}.take();
  if (!due) return 0;
  p.kreds += due;
  p.pockets.of<Flags>().all[flag] = had;
  p.main.characters->save(p);
  tell_bag(p);
  return due;
}
