#include "game/tales/hunts/hunts.h"
#include "game/door/characters/characters.h"
#include "game/fight/fights.h"
#include "game/fight/monster/kinds.h"
#include "game/hub/main.h"
#include "game/people/player/player.h"
#include "game/people/player/progression.h"
#include "game/people/villagers/roster.h"
#include "game/tales/captain/captain.h"
#include "game/tales/missions/missions.h"
#include "game/things/bag/report.h"
#include "game/things/items/price.h"
#include "game/things/items/sets.h"
#include "game/things/requests/requests.h"

namespace {
constexpr std::string_view ISSUERS[] = {"captain", "n_ochila"};
constexpr i64 KREDS = 100;  // for each of the hunt's levels

std::vector<hunts::Row> rows_of(hunts::Region region) {
  std::vector<hunts::Row> rows;
  if (region == hunts::RO) {
    for (const Chapter& t : MARCHES_STORY)
      if (t.kind == Chapter::KILL && !t.chief)
        rows.push_back({find_kind(t.who)->key, t.level, find_kind(t.who)->rank == Kind::STRONG ? 12 : 24});
    return rows;
  }
  i64 level = 1;  // at which a task of the captain's begins
  for (const CaptainTask& task : CAPTAIN_TASKS) {
    if (find_kind(task.kind)->rank != Kind::CHIEF) rows.push_back({task.kind, level, task.count});
    level = task.level;
  }
  return rows;
}

Hunt& hunt(Player& p, hunts::Region region) { return p.pockets.of<Chronicle>().hunts[region]; }
Missions& missions(const Player& p) { return p.main.services.need<Missions>(); }
std::string key_of(hunts::Region region, const char* what) { return phrase("%s:%s", what, hunts::REGION_KEYS[region]); }

bool near(const Player& p, hunts::Region region) {
  const Person* who = p.dead ? nullptr : person_near(p.position(), Requests::REACH);
  return who && who->id == ISSUERS[region];
}

OfferBoard board_of(Player& p, hunts::Region region, std::vector<OfferBoard::Row>& rows) {
  for (const hunts::Row& row : hunts::available(p.level, region)) {
    const std::string tokens = items::set_token_text(row.level, "oath", 1);
    rows.push_back({
        row.kind,
        find_kind(row.kind)->name,
        phrase("Nivel %d · %d ținte · %d XP de bază. Fără termen-limită.%s", row.level, row.count, hunts::xp(p.level, row),
               tokens.empty() ? "" : "\n" + tokens),
    });
  }
  return {
      .key = key_of(region, "huntpick"),
      .serial = hunt(p, region).serial,
      .title = "Vânători repetabile",
      .about = OfferBoard::ABOUT_LATEST,
  };
}

void pay(Player& p, hunts::Region region) {
  const Hunt done = std::exchange(hunt(p, region), {.serial = hunt(p, region).serial + 1});
  Reward{.xp = done.xp, .kreds = done.kreds}.give(p);
  items::grant_set_tokens(p, done.level, "oath", 1);
  p.main.characters->save(p);
  tell_bag(p);
  p.main.tell(p, phrase("Vânătoare încheiată: +%d XP de bază, +%d kreds.", done.xp, done.kreds));
}

/// Says nothing himself: the captain goes on with his own matters.
std::string talk(Player& p, hunts::Region region) {
  if (!near(p, region)) return {};
  const Hunt& now = hunt(p, region);
  if (now.held() && !now.done()) {
    const std::string key = phrase("%s:%d", key_of(region, "huntcancel"), now.serial);
    if (!missions(p).confirm(p, key, "Renunți la vânătoarea activă?", "Progresul se pierde fără recompensă. Alege Amân pentru a continua.")) return {};
    hunt(p, region) = {.serial = now.serial + 1};
    talk(p, region);
    return "Vânătoare anulată. Poți alege alta.";
  }
  if (now.done()) pay(p, region);
  std::vector<OfferBoard::Row> rows;
  const OfferBoard board = board_of(p, region, rows);
  missions(p).put_up(p, board, rows);
  return {};
}

std::string take(Player& p, hunts::Region region) {
  if (!near(p, region) || hunt(p, region).held()) return {};
  std::vector<OfferBoard::Row> rows;
  const OfferBoard board = board_of(p, region, rows);
  const auto n = missions(p).taken(p, board, rows);
  if (!n) return Missions::EXPIRED;
  const hunts::Row row = hunts::available(p.level, region)[*n];
  hunt(p, region) = {board.serial, row.kind, row.count, 0, row.level, hunts::xp(p.level, row), row.level * KREDS};
  return "Vânătoare acceptată. Progresul rămâne salvat când crești în nivel.";
}

void count(Player& p, const Kind& kind) {
  if (p.dead || p.is_bot()) return;
  for (const hunts::Region region : {hunts::VALE, hunts::RO}) {
    Hunt& now = hunt(p, region);
    if (now.kind != kind.key || now.done()) continue;
    ++now.got;
    if (now.done()) p.main.mention(p, phrase("Vânătoare îndeplinită! Întoarce-te la %s.", hunts::issuer(region)->name));
    p.main.characters->save(p);
    tell_bag(p);
  }
}
}  // namespace

std::vector<hunts::Row> hunts::available(i64 level, Region region) {
  std::vector<Row> rows = rows_of(region);
  std::erase_if(rows, [&](const Row& r) { return r.level > level; });
  const auto rank = [](const Row& r) { return std::pair(r.level, std::string_view(r.kind)); };
  std::sort(rows.begin(), rows.end(), [&](const Row& a, const Row& b) { return rank(a) < rank(b); });
  if (std::ssize(rows) > OfferBoard::LATEST) rows.erase(rows.begin(), rows.end() - OfferBoard::LATEST);
  return rows;
}
i64 hunts::xp(i64 level, const Row& row) {
  const double next_level = double(progression::threshold(std::min(level, row.level + 5)));
  return whole(next_level * 0.08 * double(row.count) / 8);
}

bool hunts::too_early(const Player& p) {
  const CaptainWork* work = p.pockets.find<CaptainWork>();
  return p.level < 10 && (!work || work->task < 3);
}

const Person* hunts::issuer(Region region) {
  for (const Person& p : PEOPLE) if (p.id == ISSUERS[region]) return &p;
  return nullptr;
}
const Hunt& hunts::state(const Player& p, Region region) {
  static const Hunt none;
  const Chronicle* all = p.pockets.find<Chronicle>();
  return all ? all->hunts[region] : none;
}

void hunts::serve(Main& main) {
  Requests& requests = main.services.need<Requests>();
  requests.on("quest", [](Player& p, i64) {
    if (!captain::owes(p)) talk(p, VALE);
    return std::string();
  }, {.roles = {"quest"}, .turn = Requests::HUNTS});
  requests.on("chronicle_talk", [](Player& p, i64) { return talk(p, RO), std::string(); }, {.turn = Requests::HUNTS});
  Missions& missions = main.services.need<Missions>();
  missions.on("huntpick", [](Player& p) { return take(p, near(p, VALE) ? VALE : RO); });
  missions.on("huntcancel", [](Player& p) { return talk(p, near(p, VALE) ? VALE : RO); });
  main.fights->counted.add(count);
}
