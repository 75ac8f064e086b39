#include "game/company/groups/groups.h"
#include "engine/base/contains.h"
#include "engine/base/log.h"
#include "game/fight/credit/gains.h"
#include "game/company/groups/messages.h"
#include "game/people/player/party.h"
#include "game/door/accounts/accounts.h"
#include "game/door/characters/characters.h"
#include "game/hub/main.h"
#include "game/people/player/player.h"

namespace {
constexpr double INVITATION = 30, COMEBACK = 600;  // seconds: to answer one; to come back into his group after the program has begun anew
}  // namespace

Groups::Groups(Main& main) : main(main), realm(main.services.need<Realm>()), book(main, "groups.json") {
  main.calls.on<c_group>([this](Peer from, const c_group& m) { if (const Player* p = this->main.player(from)) realm.ask("group", *p, m.what, clean(m.arg)); });
  realm.on("group", [this](const Fellow& who, const std::string& what, const std::string& arg) {
    if (what == "invite") invite(who, arg);
    else if (what == "accept" || what == "refuse") answer(who, arg, what == "accept");
    else if (what == "leave") leave(who);
  });
  book.share("groups", [this] { apply(); });
  realm.left.add([this](const Fellow& who) {
    std::erase_if(invitations, [&](const Invitation& i) { return i.guest == who.key; });
    leave(who);
  });
  main.characters->entered.add(Characters::HELLO, [this](Player&) { apply(); });
  main.characters->leaving.add(Characters::HELLO, [this](Player& p) { if (groups::of(p)) apply(&p); });
  if (realm.leading()) miss_all();
}

void Groups::miss_all() {
  for (auto& [number, group] : table.groups) {
    next = std::max(next, number + 1);
    for (const std::string& key : group.members) {
      group.names[key] = main.accounts->display_name(key.substr(0, key.find('#')));
      realm.misses({.key = key, .label = group.names[key]}, COMEBACK);
    }
  }
}

i64 Groups::of(const std::string& key) const {
  for (const auto& [number, group] : table.groups) if (contains(group.members, key)) return number;
  return 0;
}

void Groups::invite(const Fellow& who, const std::string& name) {
  const auto target = realm.named(name);
  const i64 own = of(who.key);
  if (!target || target->key == who.key) return realm.tell(who.key, phrase("Nu e nimeni cu numele „%s” în joc.", name));
  if (const i64 his = of(target->key)) {
    return realm.tell(who.key, his == own ? phrase("%s e deja în grupul tău.", target->label) : phrase("%s e deja în alt grup.", target->label));
  }
  if (own && table.groups[own].members.size() >= MOST) return realm.tell(who.key, phrase("Grupul e plin (cel mult %d).", MOST));
  std::erase_if(invitations, [&](const Invitation& i) { return i.until < main.clock || (i.guest == target->key && i.host.key == who.key); });
  invitations.push_back({who, target->key, main.clock + INVITATION});
  realm.send(target->key, s_group_invite{who.label});
  realm.tell(who.key, phrase("L-ai invitat pe %s în grup.", target->label));
}

void Groups::answer(const Fellow& who, const std::string& from, bool yes) {
  const auto asked = std::find_if(invitations.rbegin(), invitations.rend(), [&](const Invitation& i) {
    return i.guest == who.key && (from.empty() || i.host.label == from);
  });
  if (asked == invitations.rend()) return;
  const Invitation invitation = *asked;
  invitations.erase(std::next(asked).base());
  const auto host = realm.find(invitation.host.key);
  if (!host || main.clock > invitation.until) return;
  if (yes) join(who, *host);
  else realm.tell(host->key, phrase("%s nu vrea în grup.", who.label));
}

void Groups::join(const Fellow& who, const Fellow& host) {
  i64 number = of(host.key);
  if (number && number == of(who.key)) return;
  if (number && table.groups[number].members.size() >= MOST) return realm.tell(who.key, "Grupul e plin.");
  leave(who);
  if (!number) table.groups[number = next++] = {{host.key}, {{host.key, host.label}}};
  Group& group = table.groups[number];
  group.members.push_back(who.key);
  group.names[who.key] = who.label;
  say("SERVER t=%.0f group %d: %s joined %s", main.clock, number, who.label, host.label);
  for (const std::string& member : group.members) realm.tell(member, phrase("%s a intrat în grup.", who.label));
  hint_channel(who, host);
  hint_channel(host, who);
  changed();
}
void Groups::hint_channel(const Fellow& who, const Fellow& other) const {
  if (!who.land.empty() && who.land == other.land && who.channel != other.channel)
    realm.tell(who.key, phrase("%s e pe CH%d, tu pe CH%d: apasă F9 ca să fiți pe același canal.", other.label, other.channel, who.channel));
}

void Groups::leave(const Fellow& who) {
  const i64 number = of(who.key);
  if (!number) return;
  std::vector<std::string>& members = table.groups[number].members;
  std::erase(members, who.key);
  table.groups[number].names.erase(who.key);
  for (const std::string& member : members) realm.tell(member, phrase("%s a ieșit din grup.", who.label));
  if (members.size() < 2) table.groups.erase(number);
  changed();
}

// ---- what each program does with it

void Groups::changed() {
  book.changed();
  apply();
}
void Groups::apply(const Player* without) {
  std::map<std::string, Player*> alone;
  for (Player& p : main.players) if (!p.is_bot() && &p != without) alone[Realm::key(p)] = &p;
  for (const auto& [number, group] : table.groups) {
    std::vector<Player*> here;
    std::vector<i64> members;
    for (const std::string& key : group.members) {
      const auto p = alone.extract(key);
      if (!p) continue;
      here.push_back(p.mapped());
      members.push_back(p.mapped()->id);
    }
    for (Player* p : here) put(*p, number, group, members);
  }
  for (const auto& [key, p] : alone) put(*p, 0, {}, {});
}
void Groups::put(Player& p, i64 number, const Group& group, const std::vector<i64>& here) {
  Party& party = p.pockets.of<Party>();
  party.number = number;
  party.members = group.members;
  std::vector<std::string> names;
  for (const std::string& key : group.members) if (const auto name = group.names.find(key); name != group.names.end()) names.push_back(name->second);
  if (party.told == here && party.names == names) return;
  party.told = here;
  party.names = names;
  main.calls.send(p.id, s_group{here, std::move(names)});
}
