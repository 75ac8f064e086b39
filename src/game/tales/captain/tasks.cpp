#include "game/tales/captain/tasks.h"
#include <algorithm>
#include "game/people/player/classes.h"
#include "game/people/player/progression.h"
#include "game/things/items/bag.h"
#include "game/things/items/catalogue.h"
#include "game/things/items/identifier.h"

namespace {
// clang-format off
constexpr CaptainTask ROWS[] = {
    // monsters, how many, level, order,
    //     experience, kreds, gift, materials
    {"slime", 6, 2, "Gelatinele de pe pajiști strică recolta. Scapă-ne de 6 dintre ele.",
        300, 150, "h_leather", {{"fier", 2}}},
    {"fox", 5, 4, "Vulpile ne fură găinile. Vânează 5 vulpi la miazăzi de sat.",
        500, 220, "g_leather"},
    {"boar", 5, 5, "Mistreții au răscolit câmpul de la miazăzi. Doboară 5.",
        800, 300, "b_leather"},
    {"wolf", 8, 7, "Lupii de pe pajiștea de la răsărit atacă negustorii. Ucide 8 lupi.",
        1400, 420, "s_wood"},
    {"bandit", 8, 9, "Tâlharii și-au făcut tabără în valea de vest. Alungă-i: 8 tâlhari.",
        2600, 650, "h_iron"},
    {"bchief", 1, 11, "Barbă-Neagră, căpetenia lor, încă trăiește. Adu-mi capul lui.",
        5200, 1500, "w_knight", {{"carte", 2}, {"esenta", 3}}},
    {"wolf_grey", 10, 12, "În Pădurea de sud lupii cenușii se înmulțesc. Rărește-i: 10.",
        7000, 1200, "s_knight"},
    {"goblin", 10, 15, "Spiridușii din pădure fură unelte. Pedepsește 10 dintre ei.",
        9000, 1500, "a_scale", {{"carte", 1}}},
    {"wolfking", 1, 17, "Colț-de-Argint, regele lupilor, îi conduce. Doboară-l.",
        16000, 3200, "h_knight", {{"carte", 3}, {"esenta", 5}}},
    {"zombie", 12, 18, "Morții se ridică din mlaștina de dincolo de râu. Culcă la loc 12.",
        20000, 2600, "w_elven", {{"carte", 1}, {"esenta", 3}}},
    {"lizard", 10, 20, "Oamenii-șopârlă păzesc drumul spre vrăjitoare. Fă-ți loc: 10.",
        24000, 3000, "g_plate"},
    {"witch", 1, 22, "Baba Hârca ridică morții. Pune capăt vrăjilor ei.",
        40000, 6000, "w_claymore", {{"carte", 3}, {"piatra", 2}, {"esenta", 6}}},
    {"skeleton", 14, 25, "Ruinele de apus sunt pline de schelete. Sfărâmă 14.",
        46000, 5200, "a_plate", {{"esenta", 4}}},
    {"bknight", 4, 28, "Cavalerii negri pândesc printre ruine. Înfrânge 4.",
        56000, 6500, "b_plate"},
    {"lich", 1, 30, "Morgoth Nemuritorul stăpânește ruinele. Arată-i că nu e nemuritor.",
        90000, 12000, "w_rune", {{"carte", 4}, {"piatra", 3}, {"esenta", 8}}},
    {"orc", 15, 33, "Orcii coboară de pe Creasta de nord. Oprește-i: 15.",
        100000, 10000, "s_tower", {{"piatra", 1}, {"esenta", 5}}},
    {"troll", 4, 35, "Trolii de munte blochează trecătoarea. Doboară 4.",
        120000, 12000, "h_great"},
    {"golem", 4, 38, "Golemii de piatră s-au trezit în munții înghețați. Sfărâmă 4.",
        140000, 14000, "a_dark", {{"piatra", 2}, {"esenta", 6}}},
    {"ogre", 1, 40, "Gorgo, regele munților, își adună oastea. Doar tu îl mai poți opri.",
        260000, 30000, "w_dragon", {{"carte", 5}, {"piatra", 5}, {"esenta", 12}}},
};
// clang-format on
}  // namespace

const std::span<const CaptainTask> CAPTAIN_TASKS = ROWS;

i64 task_xp(i64 task) {
  if (task < 0 || task >= std::ssize(ROWS)) return 0;
  const i64 from = task ? ROWS[task - 1].level : 1;
  if (from >= progression::LATE) return whole(0.4 * double(progression::threshold(from)));
  i64 levels = 0;
  for (i64 l = from; l < ROWS[task].level; ++l) levels += progression::threshold(l);
  return std::max(levels, ROWS[task].xp);
}

std::string task_gift(i64 task, std::string_view klass) {
  constexpr i64 REFINED = 3;
  if (task < 0 || task >= std::ssize(ROWS)) return {};
  const CaptainTask& t = ROWS[task];
  const ItemRow* listed = items::row(t.item);
  const auto suits = [&](const ItemRow& item) { return item.level <= t.level && items::fits(item, klass); };
  if (suits(*listed)) return listed->id;

  const int slot = listed->slot == slot_number("shield") ? slot_number("armour") : listed->slot;
  const ItemRow* best = nullptr;
  for (const ItemRow& item : items::list())
    if (item.slot == slot && suits(item) && items::strength(item) > (best ? items::strength(*best) : 0)) best = &item;
  if (!best) return {};
  const ClassRow* c = find_class(klass);
  const bool had = slot == slot_number("weapon") && c && items::strength(*best) <= items::strength(*items::row(c->start_weapon));
  return items::make_id(best->id, had ? REFINED : 0, 0);
}
