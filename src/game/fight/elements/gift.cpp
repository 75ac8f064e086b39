#include "game/fight/elements/gift.h"
#include "game/door/characters/characters.h"
#include "game/hub/main.h"
#include "game/people/player/flags.h"
#include "game/people/player/player.h"
#include "game/things/bag/report.h"

void give_element_threads(Main& main) {
  constexpr i64 FROM_LEVEL = 10;
  main.characters->begins.add(Characters::LAST, [&main](Player& p) {
    Flags& flags = p.pockets.of<Flags>();
    if (p.is_bot() || flags.has("el_gift")) return;
    flags.set("el_gift");
    const i64 worn = std::count_if(p.bag.equip.begin(), p.bag.equip.end(), [](const auto& slot) { return !slot.second.empty(); });
    if (p.level < FROM_LEVEL || worn == 0) return;
    p.bag.mats["fir_element"] += worn;
    main.mention(p, phrase("Monștrii au acum elemente. Baba Floarea îți dă %d× Fir de element: la masa ei leagă pe un obiect un bonus contra elementului pe care îl alegi.", worn));
    main.characters->save(p);
    tell_bag(p);
  });
}
