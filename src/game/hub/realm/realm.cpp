#include "game/hub/realm/realm.h"
#include "game/door/accounts/accounts.h"
#include "game/door/characters/characters.h"
#include "game/hub/main.h"
#include "game/hub/messages.h"
#include "game/people/player/player.h"
#include "game/things/bag/report.h"

Realm::Realm(Main& main) : main(main) {
  main.characters->leaving.add(Characters::LAST, [this](Player& p) {
    if (!leading() || p.is_bot()) return;
    const Fellow who = fellow(p);
    bool elsewhere = false;
    if (others) others->each([&](const Fellow& f) { elsewhere |= f.key == who.key; });
    if (!elsewhere) leaves(who);
  });
}

void Realm::misses(const Fellow& who, double seconds) {
  struct Missed {
    static Task<> wait(Main& main, Fellow who, double seconds) {
      co_await after(seconds);
      Realm& realm = main.services.need<Realm>();
      if (!realm.find(who.key)) realm.leaves(who);
    }
  };
  main.tasks.run(Missed::wait(main, who, seconds));
}

std::string Realm::key(const Player& p) { return Accounts::character_key(p.account, p.slot); }
Fellow Realm::fellow(const Player& p) const {
  return {key(p), p.account, p.slot, p.label, p.level, p.klass, p.kreds, others ? others->land() : "", others ? others->channel() : 0};
}

Player* Realm::here(std::string_view wanted) const {
  for (Player& p : main.players) if (!p.is_bot() && key(p) == wanted) return &p;
  return nullptr;
}
void Realm::each(const std::function<void(const Fellow&)>& f) const {
  for (const Player& p : main.players) if (!p.is_bot()) f(fellow(p));
  if (others) others->each(f);
}
std::vector<Fellow> Realm::everyone() const {
  std::vector<Fellow> all;
  each([&](const Fellow& f) { all.push_back(f); });
  return all;
}
std::optional<Fellow> Realm::find(std::string_view wanted) const {
  if (const Player* p = here(wanted)) return fellow(*p);
  std::optional<Fellow> found;
  if (others) others->each([&](const Fellow& f) { if (f.key == wanted) found = f; });
  return found;
}
std::optional<Fellow> Realm::named(std::string_view name) const {
  const std::string wanted = lower(trim(name));
  std::optional<Fellow> so_called, his_account;
  each([&](const Fellow& f) {
    if (!so_called && lower(f.label) == wanted) so_called = f;
    if (!his_account && Accounts::key(f.account) == wanted) his_account = f;
  });
  return so_called ? so_called : his_account;
}

void Realm::tell(const std::string& to, std::string text) { send(to, s_note{std::move(text)}); }
void Realm::mention(const std::string& to, std::string text) { send(to, s_note{.text = std::move(text), .calm = true}); }
void Realm::tell_here(std::string text) { main.calls.send(main.everyone(), s_wnote{std::move(text)}); }
std::string Realm::tag() const { return others ? phrase(" (CH%d)", others->channel()) : ""; }
void Realm::send(const std::string& to, const Wire& wire, const Bytes& record) {
  if (const Player* p = here(to)) main.calls.pass_on(p->id, wire, record);
  else if (others) others->send(to, wire, record);
}
void Realm::send_all(const Wire& wire, const Bytes& record) {
  for (const Peer p : main.everyone()) main.calls.pass_on(p, wire, record);
  if (others) others->send_all(wire, record);
}
void Realm::pay(const std::string& to, i64 kreds) {
  if (Player* p = here(to)) {
    p->kreds = std::max<i64>(0, p->kreds + kreds);
    tell_bag(*p);
    main.characters->save(*p);
  } else if (others) others->pay(to, kreds);
}

void Realm::ask(const std::string& book, const Player& who, const std::string& what, const std::string& arg) {
  if (leading()) answer(book, fellow(who), what, arg);
  else others->ask(book, fellow(who), what, arg);
}
Realm::Reply Realm::question(const std::string& book, const Player& who, const std::string& what, const std::string& arg) {
  Reply answer;
  if (leading()) reply(book, fellow(who), what, arg, answer);
  else others->question(book, fellow(who), what, arg, answer);
  return answer;
}
void Realm::reply(const std::string& book, const Fellow& who, const std::string& what, const std::string& arg, Reply reply) {
  if (const auto r = replies.find(book); r != replies.end()) r->second(who, what, arg, std::move(reply));
  else reply.give({});
}
void Realm::report(const std::string& book, const std::string& what, const std::string& arg) {
  if (leading()) answer(book, {}, what, arg);
  else others->ask(book, {}, what, arg);
}
void Realm::answer(const std::string& book, const Fellow& who, const std::string& what, const std::string& arg) {
  if (const auto a = answers.find(book); a != answers.end()) a->second(who, what, arg);
}
void Realm::changed(const std::string& book) { if (others && others->leading()) others->copy(book, books.at(book).write()); }
void Realm::take_copy(const std::string& book, const Value& text) { if (const auto b = books.find(book); b != books.end()) b->second.read(text); }
void Realm::each_book(const std::function<void(const std::string&, const Value&)>& f) const {
  for (const auto& [name, book] : books) f(name, book.write());
}
