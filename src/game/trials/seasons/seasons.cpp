#include "game/trials/seasons/seasons.h"
#include "game/door/characters/characters.h"
#include "game/door/door.h"
#include "game/fight/fights.h"
#include "game/fight/monster/monster.h"
#include "game/hub/main.h"
#include "game/land/year/folk.h"
#include "game/people/player/player.h"
#include "game/things/items/drops.h"
#include "game/things/loot/loot.h"

void serve_seasons(Main& main) {
  const Folk folk(main.args);
  const auto season = [folk]() -> const Season& { return SEASONS[season_on(folk.now())]; };
  main.fights->worth.add(Fights::SEASON, [season](Player&, const vec3&, i64& xp, i64& kreds) {
    xp = nearest(double(xp) * season().xp);
    kreds = nearest(double(kreds) * season().kreds);
  });
  main.services.need<Loot>().finds.add(Loot::SEASON, [&main, season](const Monster& fallen, Player&, Loot::Materials& won) {
    if (main.chance.real() < season().farm)
      for (const auto& [key, n] : items::drop_farm(fallen.kind->key, fallen.rank, main.chance)) won[key] += n;
  });
  main.characters->entered.add(Characters::HELLO, [&main, folk, season](Player& p) {
    if (main.door->plays_on(p.id)) return;  // he has read it
    const i64 now = folk.now(), days = (season_ends(now) - now + 86399) / 86400;
    main.mention(p, days > 1 ? phrase("Anotimpul: %s - %s. Se schimbă peste %d zile.", season().name, season().brings, days)
                             : phrase("Anotimpul: %s - %s. Se schimbă mâine.", season().name, season().brings));
  });
}
