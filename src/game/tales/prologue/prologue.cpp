#include "game/tales/prologue/prologue.h"
#include "game/door/characters/characters.h"
#include "game/fight/effects/blows.h"
#include "game/fight/effects/show.h"
#include "game/fight/fights.h"
#include "game/fight/monster/kinds.h"
#include "game/hub/main.h"
#include "game/people/player/player.h"
#include "game/people/villagers/roster.h"
#include "game/tales/captain/captain.h"
#include "game/tales/missions/missions.h"
#include "game/things/bag/report.h"
#include "game/things/items/identifier.h"
#include "game/things/requests/requests.h"
#include "game/things/runes/runes.h"
#include "game/things/smith/memory.h"

namespace {
constexpr const char* START =
    "Căpitanul Radu: Gelatinele aveau în burtă un praf care luminează. Azi-dimineață l-am găsit și lângă fântână: cineva a scris cu el. "
    "Cercetează semnul și du ce găsești la Gravorul Aurel. Apasă N pentru drum.";
constexpr const char* FOUND = "O rună veche, dar bate ca un neon: aprins, stins, aprins. Îi lipsesc trei bucăți, iar gelatinele de pe pajiște încă mestecă.";
constexpr const char* RETURN = "Ai cele trei fragmente. Du-le Gravorului Aurel, în sat. Apasă N pentru drum.";

Prologue& of(Player& p) { return p.pockets.of<Prologue>(); }

std::string inspect(Player& p, i64) {
  if (of(p).stage != Prologue::SIGN || !prologue::near_sign(p)) return {};
  of(p).stage = Prologue::FRAGMENTS;
  p.main.characters->save(p);
  show(p.main, RuneSeed{prologue::STARTERS[0], p.main.world.ground.on_ground({prologue::SIGN.x, 0, prologue::SIGN.y}, 0.3)});
  return FOUND;
}

void count(Player& p, const Kind& kind) {
  Prologue& story = of(p);
  if (p.dead || story.stage != Prologue::FRAGMENTS || std::string_view(kind.key) != "slime") return;
  if (++story.fragments == Prologue::MOST) {
    story.stage = Prologue::BACK;
    p.main.mention(p, RETURN);
  }
  p.main.characters->save(p);
  tell_bag(p);
}

std::string finish(Player& p, i64) {
  if (of(p).stage != Prologue::BACK || !prologue::at_aurel(p)) return {};
  of(p).stage = Prologue::DONE;
  p.main.characters->save(p);
  return "Aurel: Fragmentele se trag unele spre altele, deci runele și neonul chiar sunt rude. Runele mele de început sunt gratuite de la nivelul 2, pe orice armă fără rună sau cip.";
}

std::string engrave(Player& p, i64 n) {
  if (n < 0 || n >= std::ssize(prologue::STARTERS) || !prologue::at_aurel(p)) return {};
  if (p.level < prologue::FREE_FROM) return "Aurel: Runele de început sunt gratuite de la nivelul 2.";
  std::string& weapon = p.bag.equip["weapon"];
  if (weapon.empty()) return "Aurel: Echipează arma pe care vrei să pun runa de început, apoi vorbește cu mine.";
  if (prologue::engraved(p)) return prologue::ENGRAVED;
  const char* rune = prologue::STARTERS[n];
  const std::string before = std::exchange(weapon, runes::make(weapon, rune, {}, -1));
  forge::carry_memory(p, before, weapon);
  Prologue& story = of(p);
  story.rune = rune;
  if (story.stage == Prologue::BACK) story.stage = Prologue::DONE;
  p.recount();
  p.main.characters->save(p);
  show(p.main, RuneSeed{rune, p.position() + vec3(0, 0.8f, 0)});
  return phrase("Aurel: Gata, %s s-a prins. Arat-o gelatinelor de pe pajiște; pentru putere adevărată sunt runele vechi și cipurile din Cybercity.",
                runes::find(rune)->name);
}
}  // namespace

bool prologue::engraved(const Player& p) {
  const auto weapon = p.bag.equip.find("weapon");
  return weapon != p.bag.equip.end() && !items::runes_part(weapon->second).empty();
}
i64 prologue::stage(const Player& p) {
  const Prologue* story = p.pockets.find<Prologue>();
  return story ? story->stage : i64(Prologue::NOT_BEGUN);
}
bool prologue::near_sign(const Player& p) { return level_distance(p.position(), SIGN) <= 2.5; }
bool prologue::at_aurel(const Player& p) {
  const Person* who = person_near(p.position());
  return who && std::string_view(who->id) == "aurel";
}

std::string prologue::begin(Player& p) {
  const CaptainWork* work = p.pockets.find<CaptainWork>();
  if (stage(p) != Prologue::NOT_BEGUN || !work || work->task < 1) return {};
  if (!p.main.services.need<Missions>().confirm(p, "prologue", "Prima scânteie", START)) return {};
  of(p) = {.stage = Prologue::SIGN};
  p.main.characters->save(p);
  return START;
}

void prologue::serve(Main& main) {
  Requests& requests = main.services.need<Requests>();
  const auto talk = [](Player& p, i64) { return captain::owes(p) ? std::string() : begin(p); };  // before his own task
  requests.on("quest", talk, {.roles = {"quest"}, .turn = Requests::PROLOGUE});
  requests.on("prologue_inspect", inspect);
  requests.on("prologue_finish", finish);
  requests.on("prologue_choice", engrave);
  main.services.need<Missions>().on("prologue", begin);
  main.fights->counted.add(count);
}
