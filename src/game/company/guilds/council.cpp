#include "game/company/guilds/council.h"
#include <set>
#include "engine/base/clock.h"
#include "engine/base/log.h"
#include "engine/base/plain.h"
#include "game/company/chat/filter.h"
#include "game/company/chat/messages.h"
#include "game/door/accounts/accounts.h"
#include "game/fight/fights.h"
#include "game/hub/commands/commands.h"
#include "game/hub/rounds.h"
#include "game/people/player/flags.h"
#include "game/things/bag/report.h"
#include "game/things/items/price.h"
#include "game/things/owed.h"

namespace {
constexpr double INVITED = 600, REMINDED = 60, CALLED = 300, WAR = 3600;  // seconds; who fights reads of an invitation only afterwards
constexpr i64 TO_WIN = 20;                               // kills
constexpr const char* HAS_ONE = "Ai deja o ghildă.";
constexpr const char *WISH = "guild_paid", *SHARES = "guild_shares";  // of a character's flags
constexpr vec3 COLORS[] = {{0.95f, 0.35f, 0.3f}, {0.35f, 0.65f, 1}, {0.45f, 0.9f, 0.45f}, {1, 0.8f, 0.3f}, {0.8f, 0.5f, 1}, {0.3f, 0.9f, 0.9f},
                           {1, 0.55f, 0.2f}, {1, 0.55f, 0.75f}, {0.7f, 0.85f, 0.3f}, {0.65f, 0.7f, 0.95f}, {0.9f, 0.75f, 0.6f}, {0.85f, 0.85f, 0.85f}};

bool writes(std::string_view text) {  // letters, digits and blanks
  const std::string letters = plain(text);
  return std::all_of(letters.begin(), letters.end(), [](char c) { return std::isalnum(u8(c)) || c == ' '; });
}
std::string looks(std::string_view text) {  // names that look alike are the same
  std::string out;
  for (const char c : plain(text)) if (c != ' ') out += c == '0' ? 'o' : c == '1' || c == 'l' ? 'i' : c;
  return out;
}
}  // namespace

Council::Council(Main& main) : main(main), realm(main.services.need<Realm>()), guilds(main.services.need<Guilds>()), tags(main, [this](const Player& p) {
  const Guild* g = guilds.find(guilds.of(p));
  return g ? std::optional(s_guild_tags::Row{.tag = g->tag, .color = g->rgb}) : std::nullopt;
}) {
  main.calls.on<c_guild>([this](Peer from, const c_guild& m) { if (Player* p = this->main.player(from)) hear(*p, m); });
  realm.on("guild", [this](const Fellow& who, const std::string& what, const std::string& arg) { answer(who, what, arg); });
  realm.on_question("guild", [this](const Fellow& who, const std::string& what, const std::string& arg, Realm::Reply to) {
    tasks.run(reply(*this, what == "create" ? Value(create(who, arg)) : Value(shared(who.key, to_whole(arg))), to));
  });
  guilds.heard.add([this] { look_for_shares(); });
  Commands& commands = main.services.need<Commands>();
  const auto speak = [this](Player& p, std::string_view rest) -> std::string {
    const Guild* g = guilds.find(guilds.of(p));
    if (!g) return "Nu ești în nicio ghildă.";
    const std::string text = chat_filter::cleaned(p, cut(rest, 160));
    if (text.empty()) return {};
    chat_filter::note(p, g->tag, "", text);
    realm.ask("guild", p, "say", text);
    return {};
  };
  commands.add({.words = {"g"}, .form = "mesaj", .does = "vorbești cu ghilda ta", .silenced = Command::SPEAKS, .answer = speak});
  const auto war = [this](Player& p, std::string_view rest) -> std::string {
    if (!guilds.of(p)) return "Nu ești în nicio ghildă.";
    realm.ask("guild", p, "war", cut(rest, 12));
    return {};
  };
  commands.add({.words = {"razboi", "război"}, .form = "TAG", .does = "cheamă altă ghildă la război, sau răspunde", .answer = war});
  main.fights->player_fell.add([this](Player& p, Fighter* by) {
    const Player* killer = by ? by->player() : nullptr;
    if (killer && guilds.at_war(guilds.of(*killer), guilds.of(p))) realm.report("guild", "kill", phrase("%d %d", guilds.of(*killer), guilds.of(p)));
  });
  main.characters->entered.add(Characters::HELLO, [this](Player& p) {
    if (p.is_bot()) return;
    if (guilds.of(p)) realm.ask("guild", p, "info", "");
    tasks.run(settle(*this, p));
    tasks.run(take_share(*this, p));
  });
  main.accounts->forgotten.add([this](const std::string& key) {
    leave(key);
    if (!guilds.book.closed() && guilds.book.now.shares.erase(key)) guilds.changed();
  });
  Rounds& rounds = main.services.need<Rounds>();
  rounds.owns(tasks);
  rounds.every(300, [this] { if (realm.leading()) end_wars(), learn_levels(); });
}

void Council::hear(Player& p, const c_guild& m) {
  if (m.what == "create") found(p, clean(m.arg));
  else if (m.what == "tp") {
    if (std::string why = guilds.travel.first(p, to_whole(m.arg)); !why.empty()) main.tell(p, std::move(why));
  } else if (m.what != "say") realm.ask("guild", p, m.what, clean(m.arg));  // what is said goes through the chat
}

/// He pays where he plays, and his file says for what: however the programs end, the guild stands or he has his kreds back.
void Council::found(Player& p, const std::string& name) {
  const Price price{.kreds = KREDS};
  Map& flags = p.pockets.of<Flags>().all;
  if (flags.find(WISH)) return;
  if (p.level < LEVEL) return main.tell(p, phrase("Ghilda se întemeiază de la nivelul %d.", LEVEL));
  if (guilds.of(p)) return main.tell(p, HAS_ONE);
  if (!price.take(p)) return main.tell(p, phrase("Îți trebuie %d kreds.", KREDS));
  flags[WISH] = name;
  tasks.run(settle(*this, p));
}
Task<> Council::settle(Council& c, Ref<Player> p) {
  Map& flags = p->pockets.of<Flags>().all;
  if (!flags.find(WISH)) co_return;
  const std::string name = flags[WISH].text();
  if (auto kept = c.main.characters->save(*p)) co_await *kept;
  std::optional<Value> why;
  while (p && !why) why = co_await c.realm.question("guild", *p, "create", name);  // none: the leading program fell, and may have founded it
  if (!p) co_return;
  flags.erase(WISH);
  if (!why->text().empty()) {
    p->kreds += KREDS;
    tell_bag(*p);
    c.main.tell(*p, why->text());
  }
  c.main.characters->save(*p);
}

void Council::look_for_shares() {
  for (Player& p : main.players) if (!p.is_bot()) tasks.run(take_share(*this, p));
}
Task<> Council::take_share(Council& c, Ref<Player> p) {
  const i64 had = Owed::had_by(*p, SHARES);
  const auto& shares = c.guilds.book.now.shares;
  const auto known = shares.find(Realm::key(*p));
  if ((known == shares.end() ? 0 : known->second) == had) co_return;
  const auto all = co_await c.realm.question("guild", *p, "share", std::to_string(had));  // none: he is asked again with the next copy of the book
  if (!p || !all) co_return;
  if (const i64 due = Owed::pay(*p, SHARES, all->whole())) c.main.mention(*p, phrase("Banca ghildei s-a împărțit: +%d kreds.", due));
}

// ---- on the leading program

Task<> Council::reply(Council& c, Value text, Realm::Reply reply) {
  while (!co_await c.guilds.book.written()) co_await after(5);
  reply.give(std::move(text));
}

Guild* Council::own(const std::string& key) {
  const auto g = guilds.book.now.guilds.find(guilds.of(key));
  return g == guilds.book.now.guilds.end() ? nullptr : &g->second;
}

void Council::answer(const Fellow& who, const std::string& what, const std::string& arg) {
  if (what == "kill") {
    const auto sides = ::split(std::string_view(arg), ' ');
    if (who.key.empty() && sides.size() == 2) kill(to_whole(sides[0]), to_whole(sides[1]));
    return;
  }
  if (who.key.empty() || guilds.book.closed()) return;
  const i64 before = guilds.of(who.key), changes = guilds.book.changes();
  std::string says;
  if (what == "invite") says = invite(who, arg);
  else if (what == "accept") join(who);
  else if (what == "refuse") std::erase_if(invitations, [&](auto& i) { return i.guest == who.key; });
  else if (what == "kick" || what == "promote") says = act(who, what, arg);
  else if (what == "split") split(who);
  else if (what == "leave") {
    if (const Guild* g = guilds.find(before)) says = phrase("Nu mai ești în ghilda %s.", g->name);
    leave(who.key);
  }
  else if (what == "war") says = call_to_war(who, arg);
  else if (what == "say") {
    const Guild* g = guilds.find(before);
    if (g) for (const auto& [key, member] : g->members) realm.send(key, s_chat{phrase("[%s] %s", g->tag, who.label), arg});
    return;
  } else if (what != "info") return;
  if (!says.empty()) realm.tell(who.key, says);
  realm.send(who.key, told(who.key));
  if (guilds.book.changes() != changes) tell_all(before);
}

std::string Council::tag_of(std::string_view name) {
  const auto words = ::split(name, ' ');
  std::string tag;
  if (words.size() > 1) for (const std::string_view w : words) tag += part(w, 0, 1);
  return upper(cut(words.size() > 1 ? std::string_view(tag) : name, words.size() > 1 ? 4 : 3));
}
std::string Council::create(const Fellow& who, std::string_view arg) {
  if (guilds.book.closed()) return "Încearcă din nou.";
  const size_t bar = std::min(arg.rfind('|'), arg.size());  // what stands before the last one is a name, whatever it holds
  const std::string name(trim(arg.substr(0, bar))), given(trim(arg.substr(std::min(bar + 1, arg.size()))));
  const std::string tag = given.empty() ? tag_of(name) : upper(given);
  if (const Guild* g = own(who.key)) return g->name == name && g->members.at(who.key).rank == LEADER ? "" : HAS_ONE;  // he asks again what he couldn't be told
  const bool right_sizes = length(name) >= 3 && length(name) <= 24 && length(tag) >= 2 && length(tag) <= 4;
  if (!right_sizes || !writes(name) || !writes(tag) || tag.find(' ') != tag.npos) return "Numele are 3-24 de litere, tagul 2-4.";
  if (chat_filter::heard(name).insult || chat_filter::heard(tag).insult) return "Alege alt nume.";
  for (const auto& [id, g] : guilds.book.now.guilds) if (looks(g.name) == looks(name) || looks(g.tag) == looks(tag)) return "Numele e luat.";
  Guilds::Table& t = guilds.book.now;
  const i64 id = t.next++;
  Guild& g = t.guilds[id];
  g.name = name, g.tag = tag, g.rgb = COLORS[size_t(id - 1) % std::size(COLORS)];
  g.members[who.key] = {who.label, who.klass, LEADER, who.level};
  std::erase_if(invitations, [&](auto& i) { return i.guest == who.key; });
  say("SERVER t=%.0f guild %d founded by %s: %s [%s]", main.clock, id, who.label, name, tag);
  guilds.changed();
  realm.send(who.key, told(who.key));
  return "";
}

std::string Council::invite(const Fellow& who, const std::string& name) {
  const Guild* g = own(who.key);
  if (!g || g->members.at(who.key).rank == MEMBER) return "";
  const auto guest = realm.named(name);
  if (!guest || guest->key == who.key) return phrase("Nu e nimeni cu numele „%s” în joc.", name);
  if (own(guest->key)) return phrase("%s are deja o ghildă.", guest->label);
  if (g->members.size() >= MOST) return phrase("Ghilda e plină (cel mult %d).", MOST);
  const i64 id = guilds.of(who.key);
  const auto waits = [&](const auto& i) { return i.guest == guest->key && i.guild == id && i.until >= main.clock + INVITED - REMINDED; };
  if (std::any_of(invitations.begin(), invitations.end(), waits)) return phrase("%s n-a răspuns încă.", guest->label);
  std::erase_if(invitations, [&](auto& i) { return i.guest == guest->key || i.until < main.clock; });
  invitations.push_back({guest->key, g->name, id, main.clock + INVITED});
  realm.mention(guest->key, phrase("%s te invită în ghilda %s [%s]. Deschide ghilda (L) ca să răspunzi.", who.label, g->name, g->tag));
  realm.send(guest->key, told(guest->key));
  return phrase("L-ai invitat pe %s în ghildă.", guest->label);
}
void Council::join(const Fellow& who) {
  if (own(who.key)) return;
  const auto i = std::find_if(invitations.begin(), invitations.end(), [&](auto& i) { return i.guest == who.key && i.until >= main.clock; });
  if (i == invitations.end()) return realm.tell(who.key, "Invitația a expirat.");
  const i64 id = i->guild;
  invitations.erase(i);
  const auto g = guilds.book.now.guilds.find(id);
  if (g == guilds.book.now.guilds.end()) return realm.tell(who.key, "Ghilda nu mai există.");
  if (g->second.members.size() >= MOST) return realm.tell(who.key, "Ghilda e plină.");
  g->second.members[who.key] = {who.label, who.klass, MEMBER, who.level};
  guilds.changed();
  guilds.mention(id, phrase("%s a intrat în ghildă.", who.label));
  tell_all(id);
}

std::string Council::act(const Fellow& who, const std::string& what, const std::string& key) {
  Guild* g = own(who.key);
  if (!g || key == who.key || !g->members.count(key)) return "";
  i64 &rank = g->members[who.key].rank, &his = g->members[key].rank;
  const std::string name = g->members[key].name;
  const i64 id = guilds.of(who.key);
  if (what == "kick") {
    if (rank <= his) return "";
    g->members.erase(key);
    guilds.changed();
    realm.mention(key, phrase("Nu mai ești în ghilda %s.", g->name));
    realm.send(key, told(key));
    guilds.mention(id, phrase("%s a ieșit din ghildă.", name));
    return "";
  }
  if (rank != LEADER) return "";
  if (his == OFFICER) rank = OFFICER;
  ++his;
  guilds.changed();
  guilds.mention(id, his == LEADER ? phrase("%s conduce acum ghilda.", name) : phrase("%s e acum ofițer.", name));
  return "";
}

void Council::split(const Fellow& who) {
  Guild* g = own(who.key);
  if (!g || g->members.at(who.key).rank != LEADER) return;
  std::vector<std::string> online;
  for (const auto& [key, member] : g->members) if (realm.find(key)) online.push_back(key);
  const i64 each = online.empty() ? 0 : g->bank / std::ssize(online);
  if (each <= 0) return;
  g->bank -= each * std::ssize(online);
  for (const std::string& key : online) guilds.book.now.shares[key] += each;
  guilds.changed();
}

/// All that he was ever given.
i64 Council::shared(const std::string& key, i64 had) {
  i64& all = guilds.book.now.shares[key];
  if (!guilds.book.closed() && Owed::raise(all, had)) guilds.book.changed();
  return all;
}

void Council::leave(const std::string& key) {
  const i64 id = guilds.of(key);
  if (!id || guilds.book.closed()) return;
  Guild& g = guilds.book.now.guilds[id];
  const Guild::Member gone = g.members[key];
  g.members.erase(key);
  if (g.members.empty()) guilds.book.now.guilds.erase(id);
  else if (gone.rank == LEADER) {
    const auto below = [](const auto& a, const auto& b) {
      return std::pair(a.second.rank, a.second.level) < std::pair(b.second.rank, b.second.level);
    };
    const auto heir = std::max_element(g.members.begin(), g.members.end(), below);
    heir->second.rank = LEADER;
    guilds.mention(id, phrase("%s conduce acum ghilda.", heir->second.name));
  }
  guilds.changed();
  guilds.mention(id, phrase("%s a ieșit din ghildă.", gone.name));
  end_wars();  // whose guild has ended with him
}

// ---- wars

std::string Council::call_to_war(const Fellow& who, std::string tag) {
  const i64 id = guilds.of(who.key);
  const Guild* g = guilds.find(id);
  if (!g) return "Nu ești în nicio ghildă.";
  if (guilds.war_of(id)) return war_of(id).line();
  if (tag.empty()) return "Ghilda ta nu e în război.";
  if (g->members.at(who.key).rank == MEMBER) return "Numai liderul și ofițerii cheamă la război.";
  i64 other = 0;
  for (const auto& [n, o] : guilds.book.now.guilds) if (n != id && lower(o.tag) == lower(tag)) other = n;
  if (!other || guilds.war_of(other)) return other ? phrase("[%s] e deja în război.", guilds.find(other)->tag) : phrase("Nu există ghilda [%s].", upper(tag));
  std::erase_if(calls, [&](auto& c) { return c.until < main.clock; });
  const auto theirs = std::find_if(calls.begin(), calls.end(), [&](auto& c) { return c.by == other && c.to == id; });
  const std::string& name = guilds.find(other)->tag;
  if (theirs == calls.end()) {
    const bool called = std::any_of(calls.begin(), calls.end(), [&](auto& c) { return c.by == id && c.to == other; });
    if (called) return phrase("%s n-a răspuns încă.", phrase("[%s]", name));
    calls.push_back({id, other, main.clock + CALLED});
    guilds.tell(other, phrase("[%s] vă cheamă la război. Răspundeți cu /razboi %s în 5 minute.", g->tag, g->tag));
    return phrase("Ai chemat [%s] la război. Au 5 minute să răspundă.", name);
  }
  calls.erase(theirs);
  guilds.book.now.wars.push_back({id, other, 0, 0, unix_seconds() + i64(WAR)});
  guilds.changed();
  for (const i64 side : {id, other}) guilds.tell(side, phrase("A început războiul dintre [%s] și [%s]: primul la %d.", g->tag, name, TO_WIN)), tell_all(side);
  return "";
}
s_guild::War Council::war_of(i64 guild) const {
  const Guilds::War* w = guilds.war_of(guild);
  if (!w) return {};
  const bool first = w->a == guild;
  const Guild* other = guilds.find(first ? w->b : w->a);
  return {
      .name = other ? other->name : "",
      .tag = other ? other->tag : "",
      .own = first ? w->a_kills : w->b_kills,
      .theirs = first ? w->b_kills : w->a_kills,
      .goal = TO_WIN,
      .seconds = double(w->until - unix_seconds()),
  };
}
void Council::kill(i64 by, i64 of) {
  for (Guilds::War& w : guilds.book.now.wars) {
    if (!(w.a == by && w.b == of) && !(w.b == by && w.a == of)) continue;
    ++(w.a == by ? w.a_kills : w.b_kills);
    guilds.book.changed();
    for (const i64 side : {w.a, w.b}) tell_all(side);
  }
  end_wars();
}
void Council::end_wars() {
  if (guilds.book.closed()) return;
  std::vector<Guilds::War> over;
  const i64 now = unix_seconds();
  std::erase_if(guilds.book.now.wars, [&](const Guilds::War& w) {
    const bool ends = w.until <= now || w.until > now + i64(WAR) || std::max(w.a_kills, w.b_kills) >= TO_WIN || !guilds.find(w.a) || !guilds.find(w.b);
    if (ends) over.push_back(w);
    return ends;
  });
  if (over.empty()) return;
  guilds.changed();
  for (const Guilds::War& w : over) {
    const Guild *a = guilds.find(w.a), *b = guilds.find(w.b);
    if (a && b && w.a_kills != w.b_kills) {
      const bool first = w.a_kills > w.b_kills;
      main.announce(phrase("[%s] a câștigat războiul cu [%s], %d la %d.", (first ? a : b)->tag, (first ? b : a)->tag,
                           std::max(w.a_kills, w.b_kills), std::min(w.a_kills, w.b_kills)));
    }
    for (const i64 side : {w.a, w.b}) {
      if (a && b && w.a_kills == w.b_kills) {
        guilds.mention(side, phrase("Războiul dintre [%s] și [%s] s-a încheiat la egalitate, %d la %d.", a->tag, b->tag, w.a_kills, w.b_kills));
      }
      tell_all(side);
    }
  }
}

// ---- what its members see

/// Levels and classes as they are now, so that the book and the window tell the truth of those who play.
void Council::learn_levels() {
  bool news = false;
  for (const Fellow& f : realm.everyone())
    if (Guild* g = own(f.key)) {
      Guild::Member& m = g->members[f.key];
      news |= std::exchange(m.level, f.level) != f.level;
      news |= std::exchange(m.klass, f.klass) != f.klass;
    }
  if (news) guilds.book.changed();
}
s_guild Council::seen(i64 id) const {
  s_guild m;
  const Guild* g = guilds.find(id);
  if (!g) return m;
  std::set<std::string> online;
  realm.each([&](const Fellow& f) { if (g->members.contains(f.key)) online.insert(f.key); });
  m.id = id, m.name = g->name, m.tag = g->tag, m.color = g->rgb, m.bank = g->bank;
  for (const auto& [key, member] : g->members) m.members.push_back({key, member.name, member.rank, member.level, member.klass, online.contains(key)});
  std::sort(m.members.begin(), m.members.end(), [](auto& a, auto& b) {  // who plays comes first, then rank and level count
    return std::tuple(b.online, b.rank, b.level, a.name) < std::tuple(a.online, a.rank, a.level, b.name);
  });
  guilds.forts.each([&](auto& holders) {
    for (const i64 holder : holders()) {
      const Guild* h = guilds.find(holder);
      m.forts.push_back(h ? s_guild::Fort{h->tag, h->rgb, holder == id} : s_guild::Fort{});
    }
  });
  m.war = war_of(id);
  return m;
}
s_guild Council::told(const std::string& key, s_guild m) const {
  for (const Invitation& i : invitations) if (i.guest == key && i.until >= main.clock) m.asked = i.guild_name;
  if (const Guild* g = guilds.find(m.id)) m.me = key, m.rank = g->members.at(key).rank;
  return m;
}
void Council::tell_all(i64 guild) const {
  const s_guild all = seen(guild);
  for (const s_guild::Member& member : all.members) if (member.online) realm.send(member.key, told(member.key, all));
}
