#include "game/people/player/numbers.h"
#include "game/hub/main.h"
#include "game/people/player/deeds.h"
#include "game/people/player/perks.h"
#include "game/people/player/player.h"

double scaled(const Player& p, Number n, double value) {
  p.main.services.need<Numbers>().factors[size_t(n)].each([&](const Numbers::Of& of) { value *= of(p); });
  return value;
}
double raised(const Player& p, Number n, double value) {
  p.main.services.need<Numbers>().shares[size_t(n)].each([&](const Numbers::Of& of) { value += of(p); });
  return value;
}
bool has_perk(const Player& p, Perk perk) {
  return p.main.services.need<Perks>().granted.first(p, perk.key) || has_perk(p.main, p.account, perk);
}
bool has_perk(const Main& main, std::string_view account, Perk perk) {
  return !account.empty() && main.services.need<Perks>().to_accounts.first(account, perk.key);
}
void deed(Player& p, std::string_view what, i64 best) { p.main.services.need<Deeds>().done(p, what, best); }
