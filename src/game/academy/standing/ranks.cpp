#include "game/academy/standing/ranks.h"
#include "engine/base/clock.h"
#include "game/academy/link/messages.h"
#include "game/academy/standing/standing.h"
#include "game/door/characters/characters.h"
#include "game/people/player/player.h"

Ranks::Ranks(Main& m) : main(m) {
  main.services.need<Standings>().known.add([this](Player& p) { look(p); });
  main.characters->entered.add(Characters::HELLO, [this](Player& p) { if (!p.is_bot() && !labels.empty()) main.calls.send(p.id, s_ranks{labels}); });
  main.gone.add([this](Peer peer) { labels.erase(peer); });
}

void Ranks::look(Player& p) {
  const std::string label = academy::label_of(main.services.need<Standings>().of(p), unix_seconds());
  std::string& known = labels[p.id];
  if (label.empty() || label == known) {
    if (known.empty()) labels.erase(p.id);
    return;
  }
  const std::string before = std::exchange(known, label), rank = label.substr(0, label.find('|'));
  main.calls.send(main.everyone(), s_ranks{{{p.id, label}}});
  if (!before.empty() && before.substr(0, before.find('|')) != rank) main.mention(p, phrase("Academia Vostrel: ai urcat la rangul %s.", rank));
}
