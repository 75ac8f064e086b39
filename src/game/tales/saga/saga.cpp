#include "game/tales/saga/saga.h"
#include "engine/base/log.h"
#include "engine/base/words.h"
#include "game/door/characters/characters.h"
#include "game/fight/effects/show.h"
#include "game/fight/fights.h"
#include "game/fight/monster/kinds.h"
#include "game/hub/journey/journey.h"
#include "game/hub/main.h"
#include "game/hub/rounds.h"
#include "game/land/jungle/jungle.h"
#include "game/people/player/deeds.h"
#include "game/people/player/numbers.h"
#include "game/people/player/player.h"
#include "game/people/player/reached.h"
#include "game/people/villagers/roster.h"
#include "game/tales/missions/missions.h"
#include "game/things/bag/report.h"
#include "game/things/items/price.h"
#include "game/things/items/materials.h"
#include "game/things/requests/requests.h"

namespace {
constexpr const char* NAME = "Sigiliul Celor Trei";
constexpr double AT_TEMPLE = 9;  // metres

struct Step {
  enum Kind { TALK, CRYPT, KILL, GO, BRING, TOWER, CHOICE, TITAN } kind;
  std::string_view target;   // a person's id, a monster's kind, a floor
  const char* text;          // what it asks of him
  i64 xp, kreds;
  const char* speech = "";   // of whom he talks to
};
// clang-format off
constexpr Step STEPS[] = {
    {Step::TALK, "captain", "Vorbește cu Căpitanul Radu despre cercetașii care nu s-au mai întors",
     0, 0, "Căpitanul Radu: Am trimis trei cercetași spre munte. S-a întors un cal, cu un semn scrijelit în șa. I l-am descris Paznicului Criptei și și-a vărsat ceaiul."},
    {Step::TALK, "crypt", "Arată-i semnul Paznicului Criptei: el citește semnele vechi",
     20'000, 4'000, "Paznicul Criptei: Sigiliul Celor Trei. L-au rupt în trei bucăți, ca să nu mai încapă într-o singură mână. Prima doarme jos, în criptă, la Străjer; el n-are somnul greu."},
    {Step::CRYPT, "", "Coboară în criptă și doboară-l pe Străjer: el poartă primul fragment",
     60'000, 12'000},
    {Step::TALK, "ilinca", "Du-i fragmentul Ilincăi, la ieșirea defileului spre junglă",
     30'000, 6'000, "Ilinca: E cald, ca pâinea. Fratele lui l-a înghițit Regele Maimuțelor, pe vremea când era cât pumnul și băga în gură tot ce lucea. De atunci crește."},
    {Step::KILL, "monkeyking", "Regele Maimuțelor a înghițit al doilea fragment: doboară-l",
     80'000, 15'000},
    {Step::GO, "ruin", "Fragmentele trag spre templul uitat din junglă: mergi după ele",
     40'000, 8'000},
    {Step::TALK, "broker", "Întreabă-l pe Brokerul Zero, în Cybercity, cine are sârme în loc de păr",
     40'000, 8'000, "Brokerul Zero: Sârme în loc de păr? NEXUS-9, pe vremea când mai avea păr. Ceilalți doi și-au ascuns fragmentele; el și l-a montat. De atunci orașul visează urât."},
    {Step::KILL, "c_nexus", "NEXUS-9 a absorbit al treilea fragment: oprește-l",
     100'000, 20'000},
    {Step::BRING, "captain", "Du-i Căpitanului Radu cele trei fragmente și fierarului 10 Microcip și 10 Sânge mutant",
     60'000, 10'000, "Căpitanul Radu: Toma zice că bucățile, lipite, nu fac un sigiliu, ci o cheie. Știu o singură ușă căreia nimeni nu i-a găsit cheia: sus, în Turnul Demonilor."},
    {Step::TOWER, "10", "Cheia deschide vârful Turnului Demonilor: urcă la etajul 10",
     120'000, 25'000},
    {Step::TOWER, "20", "Urcă până pe acoperiș și doboară-l pe Stăpânul Demonilor",
     200'000, 40'000},
    {Step::CHOICE, "", "Sigiliul e în mâinile tale: alege",
     0, 0},
    {Step::TITAN, "", "Sigiliul rupt l-a trezit pe Titan: fii acolo când cade (vine în fiecare seară la 21:00)",
     300'000, 80'000},
};
// clang-format on
constexpr i64 END = std::ssize(STEPS);
const Price BRINGS{.mats = {{"cip", 10}, {"sange", 10}}};

Saga& of(Player& p) { return p.pockets.of<Saga>(); }
const Saga* known(const Player& p) { return p.pockets.find<Saga>(); }
i64 step_of(const Player& p) { return known(p) ? known(p)->step : -1; }
const Step* now(const Player& p) {
  const i64 s = step_of(p);
  return s >= 0 && s < END ? &STEPS[s] : nullptr;
}
i64 floor_of(const Player& p) {
  const TowerBest* best = p.pockets.find<TowerBest>();
  return best ? best->floor : 0;
}

void ask_choice(Player& p) {
  if (p.is_bot()) return;
  p.main.calls.send(p.id, s_choice{"Sigiliul Celor Trei pulsează în mâinile tale.",
                                   "Închide-l pentru totdeauna (Lumina: +6% viață)",
                                   "Ia-i puterea (Umbra: +6% daune)"});
}

void complete(Player& p) {
  Saga& story = of(p);
  const i64 done = story.step++;
  if (STEPS[done].xp || STEPS[done].kreds) Reward{.xp = STEPS[done].xp, .kreds = STEPS[done].kreds}.give(p);
  show_over(p, 2.6, "Saga: pas împlinit!", Color(1, 0.85, 0.45));
  if (const Step* next = now(p)) {
    p.main.mention(p, phrase("Saga: %s", next->text));
    if (next->kind == Step::CHOICE) ask_choice(p);
  } else {
    p.main.mention(p, "Ai încheiat saga „Sigiliul Celor Trei”. Ținutul nu te va uita.");
    p.main.announce(phrase("%s a încheiat saga „Sigiliul Celor Trei” ca %s!", p.label, saga::title(p)));
  }
  p.main.characters->save(p);
  tell_bag(p);
  journey(p, "saga", {{"s", done}});
  say("SERVER t=%.0f %s saga step %d done", p.main.clock, p.label, done);
}

/// What he still lacks of the materials; empty: they have been taken.
std::string lacks(Player& p) {
  std::vector<std::string> missing;
  for (const auto& [material, n] : BRINGS.mats)
    if (const i64 has = p.bag.held(material); has < n) missing.push_back(phrase("%d %s", n - has, items::material_name(material)));
  if (missing.empty()) BRINGS.take(p);
  return joined(missing);
}

std::string choose(Player& p, i64 n) {
  if (const Step* step = now(p); !step || step->kind != Step::CHOICE) return {};
  of(p).choice = n == 0 ? "lumina" : "umbra";
  p.recount();
  p.main.announce(phrase("%s a ales %s: e acum %s.", p.label, n == 0 ? "Lumina" : "Umbra", saga::title(p)));
  complete(p);
  return {};
}

void look_about(Player& p) {
  const Step* step = now(p);
  if (!step || p.dead) return;
  if (step->kind == Step::TOWER && floor_of(p) >= to_whole(step->target)) return complete(p);
  if (step->kind != Step::GO || level_distance(p.position(), saga::ruin_at(p.main.world)) >= AT_TEMPLE) return;
  p.main.tell(p, "Pe zidul templului, trei oameni țin aceeași piatră. Al treilea are sârme în loc de păr.");
  complete(p);
}

std::string idle(const Player& p) {
  if (p.level < saga::FROM) return phrase("Ilinca: Mai crește puțin. Întoarce-te la nivelul %d.", saga::FROM);
  return "Ilinca: Junglei îi e foame, străine. Ai grijă pe unde calci.";
}
}  // namespace

std::string_view saga::title(const Player& p) {
  const std::string_view choice = known(p) ? std::string_view(known(p)->choice) : "";
  return choice == "lumina" ? "Paznic al Luminii" : choice == "umbra" ? "Purtător al Umbrei" : "";
}

std::string_view saga::asked(const Player& p) {
  const Step* step = now(p);
  return step ? step->text : "";
}

std::string saga::line(const Player& p) {
  if (p.level < FROM || step_of(p) >= END) return {};
  const Step* step = now(p);
  if (!step) return phrase("📜 Saga: vorbește cu Căpitanul Radu (de la nivelul %d)", FROM);
  if (step->kind != Step::TOWER) return phrase("📜 %s", step->text);
  return phrase("📜 %s  (%d / %s)", step->text, floor_of(p), step->target);
}

saga::Target saga::target(const Player& p) {
  if (p.level < FROM || step_of(p) >= END) return {};
  const Step* step = now(p);
  if (!step) return {.place = "captain"};
  switch (step->kind) {
    case Step::TALK: case Step::BRING: return {.place = step->target};
    case Step::KILL: return {.kind = step->target};
    case Step::GO: return {.place = "ruin"};
    case Step::CRYPT: return {.place = "crypt_entry"};
    case Step::TOWER: return {.place = "tower"};
    default: return {};
  }
}

dvec2 saga::ruin_at(const World& world) {
  const std::vector<dvec2> all = jungle::ruins(world.ground);
  return all.empty() ? dvec2(232, 398) : all[0];
}

void saga::join(Main& main) {
  const auto chose = [](const Player& p, std::string_view what) { return known(p) && known(p)->choice == what; };
  Numbers& numbers = main.services.need<Numbers>();
  numbers.factor(Number::LIFE, Numbers::SAGA, [chose](const Player& p) { return chose(p, "lumina") ? 1.06 : 1; });
  numbers.factor(Number::HARM, Numbers::SAGA, [chose](const Player& p) { return chose(p, "umbra") ? 1.06 : 1; });
}

std::string saga::talk(Player& p, std::string_view who) {
  if (p.level < saga::FROM || step_of(p) >= END) return {};
  const i64 at = std::max<i64>(0, step_of(p));
  if (step_of(p) < 0 && who != "captain") return {};
  const Step& step = STEPS[at];
  if (step.kind == Step::CHOICE && who == "captain") return ask_choice(p), "Căpitanul Radu: Alegerea e a ta.";
  if ((step.kind != Step::TALK && step.kind != Step::BRING) || step.target != who) return {};
  if (!p.main.services.need<Missions>().confirm(p, phrase("saga:%d", at), NAME, phrase("%s\n%s", step.speech, STEPS[at + 1].text))) return {};
  if (step.kind == Step::BRING)
    if (const std::string missing = lacks(p); !missing.empty()) return phrase("Căpitanul Radu: Fierarul mai are nevoie de: %s.", missing);
  of(p).step = at;
  complete(p);
  return step.speech;
}

void saga::serve(Main& main) {
  Requests& requests = main.services.need<Requests>();
  requests.on("quest", [](Player& p, i64) { return talk(p, "captain"); }, {.roles = {"quest"}, .turn = Requests::SAGA});
  requests.on("dungeon", [](Player& p, i64) { return talk(p, "crypt"); }, {.roles = {"dungeon"}, .turn = Requests::SAGA});
  requests.on("saga", [](Player& p, i64) {
    const std::string words = talk(p, "ilinca");
    return words.empty() ? idle(p) : words;
  }, {.roles = {"saga"}});
  requests.on("saga_choice", choose);
  main.services.need<Missions>().on("saga", [](Player& p) {
    const Person* who = person_near(p.position(), Requests::REACH);
    return who ? talk(p, who->id) : std::string();
  });
  main.fights->counted.add([](Player& p, const Kind& kind) {
    if (const Step* step = now(p); step && step->kind == Step::KILL && step->target == kind.key) complete(p);
  });
  main.services.need<Deeds>().done.add([](Player& p, std::string_view what, i64) {
    const Step* step = now(p);
    if (step && ((what == "crypt" && step->kind == Step::CRYPT) || (what == "titan" && step->kind == Step::TITAN))) complete(p);
  });
  main.services.need<Rounds>().every(60, [&main] { for (Player& p : main.players) look_about(p); });
}
