#include "game/tales/chronicle/chronicle.h"
#include "engine/base/contains.h"
#include "engine/base/record.h"
#include "game/door/characters/characters.h"
#include "game/fight/effects/blows.h"
#include "game/fight/effects/show.h"
#include "game/fight/fights.h"
#include "game/fight/monster/kinds.h"
#include "game/hub/main.h"
#include "game/hub/rounds.h"
#include "game/land/marches/land.h"
#include "game/people/player/player.h"
#include "game/people/player/progression.h"
#include "game/people/villagers/roster.h"
#include "game/tales/missions/missions.h"
#include "game/things/bag/report.h"
#include "game/things/items/price.h"
#include "game/things/items/sets.h"
#include "game/things/requests/requests.h"

namespace {
using chronicle::Land;
constexpr const char *HUNT_KEYS[] = {"hunt_vale", "hunt_ro"}, *LAND_KEYS[] = {"ro", "cy"}, *MATERIALS[] = {"roua", "otel_neon"};
constexpr const char* PATROLS[] = {"Straja hotarului", "Patrula cartierelor"};
constexpr i64 NEEDS_NO_ENTRY = 34;              // level
constexpr i64 WEAKEST_PATROL[] = {78, 38};      // level of a task, for the strongest characters
constexpr std::pair<const char*, const char*> WEAPONS[] = {  // by class; all others have swords
    {"mag", "staff"}, {"vanator", "bow"}, {"asasin", "dagger"}, {"ocrotitor", "mace"}, {"hacker", "gauntlet"}};
struct Voice { std::string_view who; const char* says; };
constexpr Voice VOICES[] = {
    {"n_sanziana", "Pune o floare sub pernă și întreab-o pe ea. Eu știu numai până la ziuă."},
    {"n_blajin", "La noi, sub lume, se află de Paște din cojile de ouă pe care le dați pe apă. Mai dați, că iar am pierdut șirul."},
    {"n_valva", "Bat de trei ori în stâncă și ascult. Dacă răspunde de patru, ieșim."},
    {"n_solomonar", "Norul acela e al meu. Celălalt nu știu al cui e, și asta mă îngrijorează."},
    {"n_ursitoare", "Firul tău l-am tors în a treia noapte. Aveam mâinile reci: iartă nodul de pe la mijloc."},
    {"n_gerila", "Trage poarta după tine, că intră căldura."},
    {"n_ochila", "Te-am văzut ieri cum vii azi. Ai noroi pe talpa stângă."},
    {"n_stima", "Bea, dar nu-ți spune numele în apă. Izvorul ține minte și povestește la vale."}};

std::span<const Chapter> story(Land land) { return land == Chronicle::RO ? MARCHES_STORY : CITY_STORY; }
Chronicle& of(Player& p) { return p.pockets.of<Chronicle>(); }

chronicle::Now as_written(const Chapter& t, bool with_count) {
  return {t, t.title, with_count ? phrase("%s Obiectiv: %d victorii. Apasă N pentru drum.", t.text, t.count) : t.text, std::max<i64>(1, t.count)};
}
/// One of the story's own hunts, again; the weak ones drop out as he grows.
chronicle::Now patrol(Land land, i64 level, i64 cycle) {
  const i64 weakest = std::min(level - 12, WEAKEST_PATROL[land]);
  std::vector<const Chapter*> all;
  for (const Chapter& t : story(land)) if (t.kind == Chapter::KILL && t.level >= weakest) all.push_back(&t);
  const Chapter& t = *all[size_t(cycle % std::ssize(all))];
  const i64 count = t.chief ? 1 : 15;
  const std::string text = phrase("Patrulă: învinge %d × %s. Apasă N pentru traseu; următoarea patrulă se acceptă la un aliat.",
                                  count, find_kind(t.who)->name);
  return {t, PATROLS[land], text, count, true};
}

void open_track(Player& p, Land land) {
  if (of(p).tracks[land] || p.level < chronicle::FROM[land]) return;
  of(p).tracks[land] = Track{.accepted = false, .entry = land == Chronicle::CY && p.level < NEEDS_NO_ENTRY ? 0 : Track::NO_ENTRY};
}

std::string weapon(const Player& p, const char* family) {
  const auto word = std::find_if(std::begin(WEAPONS), std::end(WEAPONS), [&](const auto& w) { return p.klass == w.first; });
  return phrase("ex_%s_%s", word == std::end(WEAPONS) ? "sword" : word->second, family);
}
void give_weapon(Player& p, const char* family) {
  const std::string id = weapon(p, family);
  if (p.bag.give(id)) return;
  if (!of(p).pending) of(p).pending.emplace();
  of(p).pending->push_back(id);
  p.main.mention(p, "Recompensa este păstrată. Eliberează un loc și vorbește cu un aliat din sat sau cu Brokerul Zero.");
}
void hand_over(Player& p) {
  if (!of(p).pending) of(p).pending.emplace();
  std::erase_if(*of(p).pending, [&](const std::string& id) { return p.bag.give(id); });
}

i64 xp_of(const Player& p, const chronicle::Now& now) { return progression::story_xp(p.level, now.task.level, now.task.kind == Chapter::KILL, now.patrol, 0); }

void complete(Player& p, Land land) {
  const chronicle::Now done = *chronicle::now(p, land);
  Track& t = *of(p).tracks[land];
  items::grant_set_tokens(p, done.task.level, "oath", 2);
  Reward{.xp = xp_of(p, done), .kreds = done.task.level * (done.patrol ? 60 : 100), .mats = {{MATERIALS[land], done.task.chief ? 3 : 1}}}.give(p);
  ++(t.entry < Track::NO_ENTRY ? t.entry : done.patrol ? t.cycle : t.step);
  t.count = 0;
  t.accepted = false;
  if (*done.task.gift && !done.patrol) give_weapon(p, done.task.gift);
  p.main.characters->save(p);
  tell_bag(p);
  p.main.mention(p, phrase("Cronică împlinită: %s. Următoarea misiune te așteaptă la %s.", done.title, chronicle::issuer(land)->name));
  show(p.main, RuneSeed{"li", p.position() + vec3(0, 0.5f, 0)});
}

/// The task that he has accepted where he stands, if it is of this kind.
std::optional<chronicle::Now> running(const Player& p, Chapter::Kind kind) {
  const Land land = chronicle::where(p);
  const Track* t = chronicle::track(p, land);
  if (p.dead || !t || !t->accepted) return {};
  auto now = chronicle::now(p, land);
  return now && now->task.kind == kind ? now : std::nullopt;
}

std::string inspect(Player& p, i64) {
  const auto now = running(p, Chapter::BEACON);
  if (!now) return {};
  if (level_distance(p.position(), now->task.at) > chronicle::AT_STONE) return "Apropie-te de piatra de hotar.";
  complete(p, chronicle::where(p));
  return "Semnul hotarului strălucește din nou.";
}

void count(Player& p, const Kind& kind) {
  const auto now = running(p, Chapter::KILL);
  if (!now || now->task.who != kind.key) return;
  const Land land = chronicle::where(p);
  if (++of(p).tracks[land]->count >= now->count) return complete(p, land);
  p.main.characters->save(p);
  tell_bag(p);
}

void look_about(Player& p) {
  const auto now = running(p, Chapter::VISIT);
  if (now && level_distance(p.position(), now->task.at) < chronicle::AT_PLACE) complete(p, chronicle::where(p));
}

struct TrackInFile {
  Track t;
  std::optional<i64> entry;
  static void fields(auto& r, auto&& f) {
    f("s", r.t.step, 0, 1000);
    f("n", r.t.count, 0, 1000);
    f("cycle", r.t.cycle, 0, 1'000'000'000);
    f("a", r.t.accepted);
    f("intro", r.entry, 0, Track::NO_ENTRY);
  }
};
}  // namespace

Chronicle Chronicle::clean(const Value& from) {
  Chronicle c;
  for (int land = 0; land < LANDS; ++land) {
    const Value stored = from[LAND_KEYS[land]];
    if (!stored.as<Map>()) continue;
    TrackInFile read;
    from_value(stored, read);
    read.t.entry = read.entry.value_or(Track::NO_ENTRY);
    c.tracks[land] = read.t;
  }
  if (!from["pending"].none()) from_value(from["pending"], c.pending, 20, 80);
  for (size_t i = 0; i < std::size(HUNT_KEYS); ++i) from_value(from[HUNT_KEYS[i]], c.hunts[i]);
  return c;
}
bool Chronicle::knows(const Map::Row& entry) {
  return contains(LAND_KEYS, entry.key) || contains(HUNT_KEYS, entry.key) || entry.key == "pending";
}
Value Chronicle::written() const {
  Map all;
  for (int land = 0; land < LANDS; ++land) {
    const auto& t = tracks[land];
    if (!t) continue;
    TrackInFile written{*t, {}};
    if (t->entry < Track::NO_ENTRY) written.entry = t->entry;
    all.add(LAND_KEYS[land], to_value(written));
  }
  if (pending) all.add("pending", to_value(*pending));
  for (size_t i = 0; i < std::size(HUNT_KEYS); ++i)
    if (hunts[i].held()) all.add(HUNT_KEYS[i], to_value(hunts[i]));
    else if (hunts[i].serial) all.add(HUNT_KEYS[i], Map{{"serial", hunts[i].serial}});
  return all;
}

Land chronicle::where(const Player& p) { return Marches::contains(p.position().x, p.position().z) ? Chronicle::RO : Chronicle::CY; }
const Track* chronicle::track(const Player& p, Land land) {
  const Chronicle* all = p.pockets.find<Chronicle>();
  return all && all->tracks[land] ? &*all->tracks[land] : nullptr;
}
std::optional<chronicle::Now> chronicle::now(const Player& p, Land land) {
  const Track* t = track(p, land);
  if (!t) return {};
  if (land == Chronicle::CY && t->entry < Track::NO_ENTRY) return as_written(CITY_ENTRY[size_t(t->entry)], false);
  if (t->step < std::ssize(story(land))) return as_written(story(land)[size_t(t->step)], story(land)[size_t(t->step)].kind == Chapter::KILL);
  return patrol(land, p.level, t->cycle);
}
const Person* chronicle::issuer(Land land) {
  for (const Person& p : PEOPLE) if (p.id == std::string_view(land == Chronicle::RO ? "n_sanziana" : "broker")) return &p;
  return nullptr;
}
std::string chronicle::reward_line(const Player& p, Land land) {
  const auto due = now(p, land);
  if (!due) return {};
  const std::string tokens = items::set_token_text(due->task.level, "oath", 2);
  return phrase("Recompensă: %d XP de bază.", xp_of(p, *due)) + (tokens.empty() ? "" : "\n" + tokens);
}
std::string chronicle::line(const Player& p) {
  const Land land = where(p);
  const auto due = now(p, land);
  if (!due) return {};
  const Track& t = *track(p, land);
  if (!t.accepted) return phrase("Disponibilă: %s · vorbește cu %s.", due->title, issuer(land)->name);
  return phrase("Cronică: %s · %d / %d", due->title, t.count, due->count);
}

std::string chronicle::talk(Player& p) {
  const Person* who = p.dead ? nullptr : person_near(p.position(), Requests::REACH);
  if (!who) return {};
  const std::string_view id = who->id;
  if (id != "broker" && !id.starts_with("n_")) return {};
  const Land land = id == "broker" ? Chronicle::CY : Chronicle::RO;
  open_track(p, land);
  hand_over(p);
  auto due = now(p, land);
  if (!due) return phrase("Cronicile se deschid de la nivelul %d.", FROM[land]);
  Track& t = *of(p).tracks[land];
  if (!t.accepted) {
    const std::string key = phrase("chronicle:%s:%d:%d:%d", LAND_KEYS[land], t.step, t.cycle, t.entry < Track::NO_ENTRY ? t.entry : -1);
    if (!p.main.services.need<Missions>().confirm(p, key, due->title, due->text + "\n" + reward_line(p, land))) return {};
    t.accepted = true;
  }
  if (due->task.kind == Chapter::TALK && due->task.who == id) complete(p, land);
  else p.main.characters->save(p);
  due = now(p, land);
  for (const Voice& v : VOICES) if (v.who == id) return phrase("%s: %s", who->name, v.says) + "\n" + due->text;
  return due->text;
}

void chronicle::serve(Main& main) {
  Requests& requests = main.services.need<Requests>();
  requests.on("chronicle_talk", [](Player& p, i64) { return talk(p); });
  requests.on("chronicle_inspect", inspect);
  main.services.need<Missions>().on("chronicle", talk);
  main.fights->counted.add(count);
  main.services.need<Rounds>().every(60, [&main] { for (Player& p : main.players) look_about(p); });
}
