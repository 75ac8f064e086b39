#include "game/things/counters/smith.h"
#include "engine/base/log.h"
#include "engine/base/switches.h"
#include "game/door/characters/characters.h"
#include "game/fight/effects/blows.h"
#include "game/hub/journey/journey.h"
#include "game/hub/main.h"
#include "game/people/player/deeds.h"
#include "game/people/player/perks.h"
#include "game/people/player/player.h"
#include "game/people/villagers/roster.h"
#include "game/things/bag/moves.h"
#include "game/things/bag/report.h"
#include "game/things/effects.h"
#include "game/things/items/materials.h"
#include "game/things/items/stats.h"
#include "game/things/items/wear.h"
#include "game/things/requests/requests.h"
#include "game/things/smith/anvil.h"
#include "game/things/smith/ascend.h"
#include "game/things/smith/forge.h"

namespace {
const Switch SWITCH{"--ascendroll=0.5", "this is drawn at the ritual"};
/// A game or a ritual that his screen plays now.
struct AtAnvil {
  i64 sid = -1;  // none
  i64 place = 0;
  std::string id;  // the thing as it was at the start
  bool protect = false, ritual = false;
  anvil::Beats beats{};
  double began = 0;  // on the hub's clock
  std::string smith;
};

const Person& smith_near(const Player& p) { return *person_near(p.position(), Requests::REACH); }
std::string name_of(std::string_view id) { return items::get_item(id).name; }
void strike(const Player& p, bool good) { show(p.main, SmithStruck{p.position() + vec3(0, 1, 0), good}); }

/// The thing at a place is now another one; what he remembers of it goes with it.
void make_anew(Player& p, i64 place, const std::string& before, const std::string& after) {
  forge::carry_memory(p, before, after);
  bag::put(p, place, after);
}

// ---- one step

struct Refined {
  std::string text;
  forge::Attempt tried;
};
Refined refine(Player& p, i64 place, const std::string& id, bool protect, double extra) {
  const forge::Attempt a = forge::attempt(p, id, protect, has_perk(p, "patron"), p.main.chance.real(), extra);
  if (!a.error.empty()) return {a.error, a};
  make_anew(p, place, id, a.after);
  if (a.ok && items::step(a.after) == items::STEP_MAX) deed(p, "plus9", 1);
  if (a.ok) return {phrase("Reușit! %s", name_of(a.after)), a};
  std::string text = a.downgraded ? phrase("Eșec: %s. Nivelul a scăzut cu o treaptă.", name_of(a.after))
                                  : phrase("Eșec: %s. Nivelul s-a păstrat.", name_of(a.after));
  if (a.patron) text += " Patron: jumătate din kreds restituiți.";
  return {std::move(text), a};
}

// ---- evolution: stars at +9

std::string evolve(Player& p, i64 place, const std::string& id) {
  const i64 stage = items::evo(id);
  if (stage >= items::EVO_MAX) return phrase("%s e deja Legendar: mai sus nu se poate.", name_of(id));
  const items::EvoNeed need = items::EVO_NEED[stage];
  const i64 essences = p.bag.held("esenta"), stones = p.bag.held("piatra");
  if (essences < need.essences || stones < need.stones) {
    const std::string_view essence = items::material_name("esenta"), stone = items::material_name("piatra");
    if (!need.stones) return phrase("Evoluția cere %d× %s (ai %d).", need.essences, essence, essences);
    return phrase("Evoluția cere %d× %s și %d× %s (ai %d și %d).", need.essences, essence, need.stones, stone, essences, stones);
  }
  const Price price = items::evo_price(id);
  if (!price.take(p)) return phrase("Evoluția costă %d kreds.", price.kreds);
  if (p.main.chance.whole(0, 99) >= need.chance) {
    show(p.main, Evolved{p.position(), 0});
    return phrase("Evoluția a eșuat. Materialele s-au dus, lucrul a rămas %s.", name_of(id));
  }
  const std::string after = items::make_id(items::base(id), items::STEP_MAX, stage + 1, items::bonus_keep(id), items::runes_part(id));
  make_anew(p, place, id, after);
  show(p.main, Evolved{p.position(), stage + 1});
  say("SERVER %s evolves %s", p.label, after);
  const char* reached = items::EVO_NAMES[stage + 1];
  if (stage + 1 >= 2) p.main.announce(phrase("%s a făcut %s: %s!", p.label, reached, name_of(after)));
  return phrase("Evoluție reușită! %s - %s", name_of(after), reached);
}

// ---- the anvil

AtAnvil& begin(Player& p, i64 place, const std::string& id) {
  AtAnvil& game = p.pockets.of<AtAnvil>();
  game = {.sid = p.main.chance.whole(0, 999'999'999), .place = place, .id = id, .began = p.main.clock, .smith = smith_near(p).id};
  return game;
}

std::string begin_game(Player& p, i64 place, bool protect) {
  const std::string id = bag::at(p, place);
  if (!items::known(id)) return {};
  if (items::step(id) >= items::STEP_MAX) return "La +9 lucrul nu se mai bate: evoluează (butonul Evoluează).";
  const forge::Quote quote = forge::quote(p, id, protect);
  if (std::string why = quote.refusal(p); !why.empty()) return why;
  AtAnvil& game = begin(p, place, id);
  game.protect = protect;
  game.beats = anvil::schedule(p.main.chance);
  const std::vector<i64> beats(game.beats.begin(), game.beats.end());
  show(p.main, AnvilBegun{game.smith, beats, p.id});
  p.main.calls.send(p.id, s_anvil{"go", {{"sid", game.sid}, {"beats", to_value(beats)}, {"chance", quote.chance},
                                         {"n", place}, {"id", id}, {"smith", game.smith}}});
  return {};
}

std::string begin_ritual(Player& p, i64 place, const std::string& id) {
  if (std::string why = ascend::can(p, id); !why.empty()) return why;
  AtAnvil& game = begin(p, place, id);
  game.ritual = true;
  const i64 form = items::evo(id);
  show(p.main, AnvilBegun{game.smith, {1500, 2600, 3700}, p.id});
  p.main.calls.send(p.id, s_anvil{"ascend_go", {{"sid", game.sid}, {"n", place}, {"id", id}, {"smith", game.smith},
                                                {"form", form + 1}, {"chance", ascend::CHANCE[form]}}});
  return {};
}

Map nothing_done(std::string text) { return {{"text", std::move(text)}, {"none", true}}; }

Map end_ritual(Player& p, const AtAnvil& game, i64 took) {
  constexpr i64 EARLY = 300;  // milliseconds
  std::string why = took >= ascend::RITUAL_MS - EARLY ? ascend::can(p, game.id) : "Ritualul a fost întrerupt.";
  if (!why.empty()) {
    Map m = nothing_done(std::move(why));
    m.add("ascend", true);
    return m;
  }
  ascend::price(game.id).take(p);
  const ascend::Risen risen = ascend::roll(game.id, p.main.args.real("--ascendroll=", p.main.chance.real()));
  make_anew(p, game.place, game.id, risen.after);
  say("SERVER %s ends a ritual: %s", p.label, risen.after);
  const std::string_view form = ascend::form_name(risen.after);
  if (risen.ok && risen.form >= 2) p.main.announce(phrase("%s a ridicat %s la forma %s!", p.label, name_of(items::base(game.id)), form));
  const std::string text = risen.ok ? phrase("Forma %s! %s", form, name_of(risen.after)) : phrase("Nu a ținut: piesa a rămas %s.", name_of(risen.after));
  return {{"text", text}, {"ok", risen.ok}, {"after", risen.after}, {"ascend", true}, {"form", risen.form}, {"down", !risen.ok}, {"n", game.place}};
}

Map end_game(Player& p, const AtAnvil& game, i64 took, const Value& clicks) {
  const anvil::Offsets hits = anvil::ok_offsets(clicks);
  const double bonus = anvil::counts(took, game.beats) ? anvil::bonus(hits) : 0;
  const Refined r = refine(p, game.place, game.id, game.protect, bonus);
  say("SERVER t=%.0f %s at the anvil: %s %s bonus %.1f -> %s", p.main.clock, p.label, game.id,
      replaced(to_json(to_value(hits)), ",", ", "), bonus, r.tried.error.empty() ? r.tried.after : r.text);
  if (!r.tried.error.empty()) return nothing_done(r.text);
  return {
      {"text", r.text},
      {"ok", r.tried.ok},
      {"after", r.tried.after},
      {"down", r.tried.downgraded},
      {"bonus", bonus},
      {"hits", to_value(hits)},
      {"n", game.place},
  };
}

/// He is shown what came of it once that can't be lost any more: a server may fall at any moment.
Task<> tell_when_written(Characters& characters, std::optional<Later<bool>> written, Ref<Player> who, Map done) {
  constexpr double AGAIN = 2;  // seconds, while the disk refuses it
  while (written) {
    const bool good = co_await *written;
    if (good) break;
    co_await after(AGAIN);
    if (!who) co_return;
    written = characters.save(*who);
  }
  if (!who) co_return;
  who->main.calls.send(who->id, s_anvil{"done", std::move(done)});
  tell_bag(*who);
}

void end(Player& p, const c_anvil& m) {
  AtAnvil& kept = p.pockets.of<AtAnvil>();
  if (p.dead || kept.sid < 0 || kept.sid != m.sid) return;
  const AtAnvil game = std::exchange(kept, {});
  const i64 took = whole((p.main.clock - game.began) * 1000);
  Map done;
  if (!Requests::is_near(p, {{"smith"}})) done = nothing_done("Ai plecat de la nicovală.");
  else if (bag::at(p, game.place) != game.id) done = nothing_done("Lucrul nu mai e unde era.");
  else done = game.ritual ? end_ritual(p, game, took) : end_game(p, game, took, m.offsets);
  if (done.find("after")) journey_first(p, "anvil");
  if (std::as_const(done)["ok"].flag()) journey_first(p, "plus_ok");
  Characters& characters = *p.main.characters;
  std::optional<Later<bool>> written;
  if (!done.find("none")) written = characters.save(p);
  characters.tasks.run(tell_when_written(characters, std::move(written), &p, std::move(done)));
}

/// What he makes of a thing at once: another step, or at +9 what comes after.
std::string raise(Player& p, i64 place, bool protect) {
  const std::string id = bag::at(p, place);
  if (!items::known(id)) return {};
  const bool evolves = items::step(id) >= items::STEP_MAX;
  if (evolves && items::class_set(id)) return begin_ritual(p, place, id);
  std::string said;
  if (evolves) {
    said = evolve(p, place, id);
  } else {
    const Refined r = refine(p, place, id, protect, 0);
    if (r.tried.error.empty()) strike(p, r.tried.ok);
    said = r.text;
  }
  p.main.characters->save(p);
  return said;
}
}  // namespace

std::string smith::repair(Player& p) {
  const i64 price = items::mending_price(p);
  if (price == 0) return "Nimic de reparat: totul e întreg.";
  if (!Price{.kreds = price}.take(p)) return phrase("Reparația costă %d kreds; ai doar %d.", price, p.kreds);
  const bool herd = items::joined_mending(p) > 0;
  items::mend(p);
  strike(p, true);
  return herd ? phrase("Tot ce porți, și echipamentul monștrilor din tabără, a fost reparat, pentru %d kreds.", price)
              : phrase("Tot ce porți a fost reparat, pentru %d kreds.", price);
}

void smith::serve(Main& main) {
  Requests& requests = main.services.need<Requests>();
  const Requests::Near smith{{"smith"}};
  requests.on("repair", [](Player& p, i64) { return p.main.services.need<Mending>().waits.first(p) ? "" : smith::repair(p); }, smith);
  requests.on("forge_guard", [](Player& p, i64) { return forge::craft(p); }, smith);
  requests.on("refine", [](Player& p, i64 place) { return raise(p, place, true); }, smith);
  requests.on("refine_risk", [](Player& p, i64 place) { return raise(p, place, false); }, smith);
  requests.on("anvil_begin", [](Player& p, i64 place) { return begin_game(p, place, true); }, smith);
  requests.on("anvil_begin_risk", [](Player& p, i64 place) { return begin_game(p, place, false); }, smith);
  main.calls.on<c_anvil>([&main](Peer from, const c_anvil& m) {
    if (Player* p = main.player(from)) end(*p, m);
  });
}
