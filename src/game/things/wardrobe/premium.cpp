#include "game/things/wardrobe/premium.h"
#include "engine/base/clock.h"
#include "game/door/accounts/accounts.h"
#include "game/door/characters/characters.h"
#include "game/hub/main.h"
#include "game/hub/rounds.h"
#include "game/people/player/perks.h"
#include "game/people/player/player.h"
#include "game/things/wardrobe/cosmetics.h"

static bool has(const std::vector<std::string>& all, const std::string& id) { return std::find(all.begin(), all.end(), id) != all.end(); }

Premium::Premium(Main& m) : main(m), book(m, "premium.json") {
  book.share("premium", [this] { show(); });
  main.accounts->deleted.add(0, [this](const std::string& account) { if (book.now.erase(account)) book.changed(); });
  main.services.find<Perks>()->to_accounts.add(0, [this](std::string_view account, std::string_view perk) { return perk == "patron" && patron(account); });
  main.characters->entered.add(0, [this](Player&) { show(); });
  main.services.find<Rounds>()->owns(tasks);
  main.services.find<Rounds>()->every(30, [this] { show(); });  // his time may have run out
}

bool Premium::patron(std::string_view account) const {
  const auto a = book.now.find(Accounts::key(account));
  return a != book.now.end() && a->second.patron > unix_seconds();
}

void Premium::show() const {
  for (Player& p : main.players) {
    const auto a = p.is_bot() ? book.now.end() : book.now.find(p.account);
    p.pockets.of<CosmeticBits>().all = a == book.now.end() ? 0 : cosmetics::bits(a->second.on, patron(p.account));
  }
}

Task<bool> Premium::take(std::string account, Word word) {
  if (book.closed()) co_return false;
  Account& a = book.now[account];
  if (word.at > 0 && word.at < a.at) co_return true;
  std::map<std::string, std::string> on;
  for (const auto& [kind, id] : word.on)
    if (const Cosmetic* c = cosmetics::find(id); c && c->kind == kind && (has(word.owned, id) || has(a.feast, id))) on[kind] = id;
  for (const auto& [kind, id] : a.on) if (has(a.feast, id) && !word.on.count(kind)) on[kind] = id;  // the website may not know what he won
  std::erase_if(word.owned, [](const std::string& id) { const Cosmetic* c = cosmetics::find(id); return !c || c->won(); });
  a = {word.patron, std::move(word.owned), std::move(on), word.at, word.durod < 0 ? a.durod : word.durod, std::move(a.feast)};
  book.changed();
  show();
  co_return co_await book.written();
}
