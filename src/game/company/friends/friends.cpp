#include "game/company/friends/friends.h"
#include "engine/base/contains.h"
#include "game/door/accounts/accounts.h"
#include "game/door/characters/characters.h"
#include "game/hub/commands/commands.h"
#include "game/hub/main.h"
#include "game/people/player/player.h"

Friends::Friends(Main& main) : main(main), realm(main.services.need<Realm>()), book(main, "friends.json") {
  main.calls.on<c_social>([this](Peer from, const c_social& m) {
    const Player* p = this->main.player(from);
    if (p && m.what != "begins") realm.ask("social", *p, m.what, clean(m.arg));
  });
  realm.on("social", [this](const Fellow& who, const std::string& what, const std::string& arg) { answer(who, what, arg); });
  main.characters->begins.add(Characters::HELLO, [this](Player& p) { if (!p.is_bot()) realm.ask("social", p, "begins", ""); });
  main.accounts->deleted.add([this](const std::string& account) { forget(account); });
  const auto add = [this](Player& p, std::string_view rest) -> std::string {
    if (rest.empty()) return "Așa: /prieten NUME";
    realm.ask("social", p, "add_character", cut(rest, 40));
    return {};
  };
  main.services.need<Commands>().add(
      {.words = {"prieten"}, .form = "NUME", .does = "adaugi pe cineva la prieteni", .silenced = Command::MAY, .answer = add});
}

void Friends::answer(const Fellow& who, const std::string& what, const std::string& arg) {
  if (what == "begins") return tell_of(who);
  if (book.closed() && what != "list") return;
  std::string says;
  if (what == "add" || what == "add_character") says = add(who, arg, what == "add_character");
  else if (what == "del") {
    book.now[who.account].change([&](auto& list) { std::erase(list, Accounts::key(arg)); });
    book.changed();
  } else if (what != "list") return;
  if (!says.empty()) realm.tell(who.key, says);
  realm.send(who.key, told(who));
}

std::string Friends::add(const Fellow& who, const std::string& name, bool character) {
  const auto here = realm.named(name);
  const std::string account = character && here ? here->account : Accounts::key(name);
  if (!main.accounts->exists(account) || account == who.account) return phrase("Nu există niciun jucător cu numele „%s”.", name);
  auto& list = book.now[who.account];
  const std::string label = here && here->account == account ? here->label : main.accounts->display_name(account);
  if (contains(*list, account)) return phrase("%s e deja în lista ta de prieteni.", label);
  if (list->size() >= MOST) return phrase("Lista de prieteni e plină (%d).", MOST);
  list.change([&](auto& all) { all.push_back(account); });
  book.changed();
  return phrase("%s e acum în lista ta de prieteni.", label);
}

void Friends::tell_of(const Fellow& who) const {
  for (const Fellow& f : realm.everyone()) {
    const auto list = book.now.find(f.account);
    if (f.account == who.account || list == book.now.end() || !contains(*list->second, who.account)) continue;
    realm.mention(f.key, phrase("Prietenul tău %s a intrat în joc.", who.label));
    realm.send(f.key, told(f));
  }
}

s_friends Friends::told(const Fellow& who) const {
  s_friends m;
  const auto list = book.now.find(who.account);
  if (list == book.now.end()) return m;
  std::map<std::string, Fellow> online;
  realm.each([&](const Fellow& f) { if (contains(*list->second, f.account)) online.emplace(f.account, f); });
  for (const std::string& account : *list->second) {
    const auto f = online.find(account);
    if (f == online.end()) m.rows.push_back({main.accounts->display_name(account)});
    else m.rows.push_back({f->second.label, true, f->second.land});
  }
  std::stable_sort(m.rows.begin(), m.rows.end(), [](auto& a, auto& b) { return a.online > b.online; });
  return m;
}

void Friends::forget(const std::string& account) {
  if (book.closed()) return;
  book.now.erase(account);
  for (auto& [key, list] : book.now) if (contains(*list, account)) list.change([&](auto& all) { std::erase(all, account); });
  book.changed();
}
