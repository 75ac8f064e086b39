#include "game/things/loot/landmarks.h"
#include "game/fight/credit/credit.h"
#include "game/fight/fights.h"
#include "game/fight/monster/monster.h"
#include "game/hub/main.h"
#include "game/people/player/player.h"
#include "game/things/bag/report.h"

namespace {
constexpr double AT_HOME = 12;  // metres from its fort
const Landmark ALL[] = {
    {"ro_statu_palma", "Cetatea Rădăcinilor", {604, -493}, {{"lemn", 6}, {"argint_viu", 2}}},
    {"ro_balaur_mare", "Cetatea Scoicilor", {1149, -123}, {{"roua", 6}, {"argint_viu", 2}}},
    {"ro_strigoi_voievod", "Castelul Amurgului", {844, -403}, {{"sange", 6}, {"argint_viu", 2}}},
    {"ro_balaur_furtuna", "Cetatea Norilor", {1064, -593}, {{"esenta", 4}, {"argint_viu", 3}}}};

void pay(const Monster& fallen, const Player* by) {
  const Landmark* fort = Landmark::of(fallen.kind->key);
  if (!fort || !by || fallen.owner || distance(dvec2(fallen.home.x, fallen.home.z), fort->at) > AT_HOME) return;
  for (Player* p : witnesses(fallen, *by)) {
    items::put(*p, fort->leaves);
    p->main.mention(*p, phrase("%s: %s", fort->name, items::listed(fort->leaves, " × ")));
    tell_bag(*p);
  }
}
}  // namespace

const Landmark* Landmark::of(std::string_view kind) {
  const auto at = std::find_if(std::begin(ALL), std::end(ALL), [kind](const Landmark& l) { return kind == l.guardian; });
  return at == std::end(ALL) ? nullptr : at;
}
void serve_landmarks(Main& main) { main.fights->monster_fell.add([](Monster& m, Player* by) { pay(m, by); }); }
