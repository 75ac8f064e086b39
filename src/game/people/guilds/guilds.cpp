#include "game/people/guilds/guilds.h"
#include "game/hub/main.h"
#include "game/people/player/player.h"

Guilds::Guilds(Main& main) : book(main, "guilds.json"), realm(main.services.need<Realm>()) {
  book.share("guilds", [this] { learn(); });
  realm.on("bank", [this](const Fellow&, const std::string& id, const std::string& kreds) {
    const auto g = book.now.guilds.find(to_whole(id));
    if (g == book.now.guilds.end()) return;
    g->second.bank += to_whole(kreds);
    book.changed();
  });
  learn();
}
void Guilds::changed() {
  book.changed();
  learn();
}
void Guilds::learn() {
  whose.clear();
  for (const auto& [id, guild] : book.now.guilds) for (const auto& [key, member] : guild.members) whose[key] = id;
  heard();
}

const Guild* Guilds::find(i64 id) const {
  const auto g = book.now.guilds.find(id);
  return g == book.now.guilds.end() ? nullptr : &g->second;
}
i64 Guilds::of(const Player& p) const { return p.is_bot() ? 0 : of(Realm::key(p)); }
i64 Guilds::of(const std::string& key) const {
  const auto w = whose.find(key);
  return w == whose.end() ? 0 : w->second;
}
const Guilds::War* Guilds::war_of(i64 id) const {
  for (const War& w : book.now.wars) if (id && (w.a == id || w.b == id)) return &w;
  return nullptr;
}
bool Guilds::at_war(i64 a, i64 b) const {
  const War* w = war_of(a);
  return w && a != b && (w->a == b || w->b == b);
}
void Guilds::tell(i64 id, const std::string& text) const {
  if (const Guild* g = find(id)) for (const auto& [key, member] : g->members) realm.tell(key, text);
}
void Guilds::mention(i64 id, const std::string& text) const {
  if (const Guild* g = find(id)) for (const auto& [key, member] : g->members) realm.mention(key, text);
}
void Guilds::pay(i64 id, i64 kreds) { if (kreds > 0) realm.report("bank", std::to_string(id), std::to_string(kreds)); }
