#include "game/tales/missions/missions.h"
#include "game/door/characters/characters.h"
#include "game/hub/main.h"
#include "game/people/player/player.h"
#include "game/people/villagers/roster.h"
#include "game/things/requests/requests.h"

namespace {
struct OpenOffers {  // while he is in the world
  std::vector<Offer> all;
  i64 last = 0;
  std::map<std::string, i64> boards;  // how many of each kind were put up
  std::string accepted;  // its key, while the talk runs again
};
}  // namespace

Missions::Missions(Main& main) : main(main) {
  Requests& requests = main.services.need<Requests>();
  requests.on("mission_accept", [this](Player& p, i64 token) { return reply(p, token, true); });
  requests.on("mission_later", [this](Player& p, i64 token) { return reply(p, token, false); });
}

bool Missions::confirm(Player& p, const std::string& key, std::string title, std::string body) {
  OpenOffers& open = p.pockets.of<OpenOffers>();
  if (open.accepted == key) {
    open.accepted.clear();
    return true;
  }
  offer(p, {.key = key, .title = std::move(title), .body = std::move(body)});
  return false;
}

void Missions::put_up(Player& p, const OfferBoard& board, const std::vector<OfferBoard::Row>& rows) {
  OpenOffers& open = p.pockets.of<OpenOffers>();
  std::erase_if(open.all, [&](const Offer& o) { return o.board && o.of() == board.key; });
  const i64 number = ++open.boards[board.key.substr(0, board.key.find(':'))];
  for (const OfferBoard::Row& row : rows)
    offer(p, {
        .key = board.of(row),
        .title = row.title,
        .body = row.body,
        .board = number,
        .heading = board.title,
        .about = board.about,
    });
}
std::optional<size_t> Missions::taken(Player& p, const OfferBoard& board, const std::vector<OfferBoard::Row>& rows) {
  const std::string key = std::exchange(p.pockets.of<OpenOffers>().accepted, {});
  const auto row = std::find_if(rows.begin(), rows.end(), [&](const OfferBoard::Row& r) { return board.of(r) == key; });
  if (row == rows.end()) return {};
  return size_t(row - rows.begin());
}

void Missions::offer(Player& p, Offer what) {
  const Person* who = person_near(p.position(), Requests::REACH);
  if (!who || p.dead) return;
  OpenOffers& open = p.pockets.of<OpenOffers>();
  std::erase_if(open.all, [&](const Offer& o) { return o.key == what.key || o.expires < main.clock; });
  what.id = ++open.last;
  what.npc = who->id;
  what.expires = main.clock + LIFE;
  if (!p.is_bot()) main.calls.send(p.id, s_mission_offer{what});
  open.all.push_back(std::move(what));
}

bool Missions::waits(Player& p, std::string_view key) const {
  const auto& open = p.pockets.of<OpenOffers>().all;
  return std::any_of(open.begin(), open.end(), [&](const Offer& o) { return o.key == key && o.expires >= main.clock; });
}

std::string Missions::reply(Player& p, i64 token, bool accepts) {
  OpenOffers& open = p.pockets.of<OpenOffers>();
  const auto at = std::find_if(open.all.begin(), open.all.end(), [&](const Offer& o) { return o.id == token; });
  if (at == open.all.end()) return {};
  const Offer offer = std::move(*at);
  open.all.erase(at);
  if (!accepts) return {};
  const Person* who = person_near(p.position(), Requests::REACH);
  if (!who || offer.npc != who->id || offer.expires < main.clock) return EXPIRED;
  const auto talk = talks.find(offer.key.substr(0, offer.key.find(':')));
  if (talk == talks.end()) return {};
  open.accepted = offer.key;
  std::string answer = talk->second(p);
  open.accepted.clear();
  main.characters->save(p);
  return answer;
}
