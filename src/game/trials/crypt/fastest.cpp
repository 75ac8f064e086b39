#include "game/trials/crypt/fastest.h"
#include "game/door/accounts/accounts.h"
#include "game/hub/main.h"

static Value written(const Cleared& c) { return List{c.seconds, c.names, c.klass, c.level, c.players}; }
static Cleared cleared(const Value& v) {
  const List& l = v.list();
  return l.size() == 5 ? Cleared{l[0].real(), l[1].text(), l[2].text(), l[3].whole(), l[4].whole()} : Cleared{};
}

Fastest::Fastest(Main& main) : realm(main.services.need<Realm>()), book(main, "crypt.json") {
  book.share("crypt", [this] { read(); });
  realm.on("crypt", [this](const Fellow&, const std::string&, const std::string& victory) {
    merge(cleared(from_json(victory).value_or(Value())));
    book.changed();
  });
  main.accounts->deleted.add([this](const std::string& account) { if (!book.closed()) forget(account); });
  read();
}

void Fastest::read() {
  best.clear();
  for (const Value& v : book.now.best)
    if (Cleared c = cleared(v); c.seconds > 0 && !c.names.empty()) best.push_back(std::move(c));  // nobody's victory is none
}

void Fastest::merge(const Cleared& victory) {
  if (victory.seconds <= 0 || victory.names.empty()) return;
  best.insert(std::upper_bound(best.begin(), best.end(), victory, [](const Cleared& a, const Cleared& b) { return a.seconds < b.seconds; }), victory);
  if (best.size() > MOST) best.resize(MOST);
  write();
}
/// The others keep the victory; nobody's is none.
void Fastest::forget(const std::string& account) {
  for (Cleared& c : best) {
    std::string left;
    for (const std::string_view name : split(std::string_view(c.names), Cleared::BETWEEN[1]))
      if (Accounts::key(trim(name)) != account) left += (left.empty() ? "" : Cleared::BETWEEN) + std::string(trim(name));
    c.names = left;
  }
  std::erase_if(best, [](const Cleared& c) { return c.names.empty(); });
  write();
  book.changed();
}
void Fastest::write() {
  book.now.best.clear();
  for (const Cleared& c : best) book.now.best.push_back(written(c));
}

i64 Fastest::add(const Cleared& victory) {
  if (!realm.leading()) merge(victory);  // until the leading program's copy comes
  realm.report("crypt", "cleared", to_json(written(victory)));
  for (size_t i = best.size(); i > 0; --i) if (best[i - 1].seconds == victory.seconds && best[i - 1].names == victory.names) return i64(i);
  return 0;
}
