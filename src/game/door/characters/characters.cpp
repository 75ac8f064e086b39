#include "game/door/characters/characters.h"
#include "engine/base/log.h"
#include "engine/files/trouble.h"
#include "game/door/accounts/accounts.h"
#include "game/land/district/place.h"
#include "game/door/messages.h"
#include "game/hub/journey/journey.h"
#include "game/hub/main.h"
#include "game/hub/messages.h"
#include "game/fight/monster/told.h"
#include "game/land/passage/road.h"
#include "game/land/places/closed.h"
#include "game/land/places/expeditions/expeditions.h"
#include "game/people/player/arrival.h"
#include "game/people/player/character_file.h"
#include "game/people/player/player.h"
#include "game/people/villagers/roster.h"

namespace {
constexpr i64 SAVE_EVERY = 1800;  // ticks

/// Where a place lies now that was saved in the world's layout of then.
dvec2 saved_place(dvec2 at, i64 layout) { return expeditions::old_copy(at, layout).value_or(passage::saved_place(at, layout)); }

/// With the ways that lead there.
bool in_far_lands(dvec2 at) {
  constexpr double ROADSIDE = 42;  // metres
  if (Marches::contains(at.x, at.y) || passage::distance(at.x, at.y) <= ROADSIDE) return true;
  return district::contains(at.x, at.y) || district::on_bridge(at.x, at.y);
}
}  // namespace

Task<bool> Characters::enter(Peer peer, std::string account, i64 slot, std::optional<Fresh> fresh, std::string revision, std::optional<Ticket> ticket) {
  if (!main.accounts->auth_current(account, revision)) {
    main.calls.send(peer, s_login{false, "Parola a fost schimbată. Intră din nou în client sau pe site."});
    main.drop(peer);
    co_return false;
  }
  Map file;
  if (fresh) file = {{"race", fresh->race}, {"class", may_be(main, account, fresh->klass) ? fresh->klass : "razboinic"}};
  else if (ticket && !ticket->record.empty()) file = ticket->record;  // on its way here it may be newer than the disk knows
  else {
    Accounts::Loaded read = co_await main.accounts->load_character(account, slot);
    if (!is_linked(peer)) co_return false;
    if (!read.record) {  // an unreadable file is not a new character: it stays as it is until somebody mends it
      main.calls.send(peer, s_chars_note{CHARACTER_DAMAGED});
      co_return false;
    }
    file = std::move(*read.record);
  }
  const Value x = file["x"], z = file["z"];
  const i64 layout = file["world_layout"].whole();
  const bool known_place = file.find("level");

  auto body = std::make_unique<Player>(main, Role::SERVER, peer);
  body->label = main.accounts->display_name(account);
  body->account = account;
  body->slot = slot;
  read_character(*body, std::move(file));
  body->put(arrival(main, main.people()));
  if (ticket) {
    ticket->extra.put_on(*body);
    if (may_stand(*ticket)) body->put(ticket->pos);
    else place(*body, saved_place({ticket->pos.x, ticket->pos.z}, ticket->world_layout));
  } else if (known_place) place(*body, saved_place({x.real(0), z.real(3)}, layout));
  if (fresh) {  // in his file before he is in the world
    constexpr i64 BEFORE_THE_CAPTAIN = 1;  // where nobody else is near enough to talk
    body->put(arrival(main, BEFORE_THE_CAPTAIN));
    for (const Person& p : PEOPLE) if (p.id == std::string_view("captain")) body->face({p.at.x, 0, p.at.y});  // whom the welcome sends him to
    const bool kept = co_await main.accounts->save_new_character(account, character_snapshot(*body), slot);
    if (!kept) {
      main.calls.send(peer, s_chars_note{"Serverul nu a putut scrie personajul."});
      co_return false;
    }
    if (!is_linked(peer)) co_return false;
  }
  welcome(main.players.join(std::move(body)), fresh.has_value(), !ticket);
  co_return true;
}

bool Characters::may_be(Main& main, const std::string& account, std::string_view klass) {
  return klass != "hacker" || main.accounts->unlocked(account, "hacker") || !main.args.text("--subtest=").empty();
}
bool Characters::is_linked(Peer peer) const { return main.about(peer).address != "?"; }

/// What he was in is over after a restart, and its doors are shut.
bool Characters::may_stand(const Ticket& t) const {
  const Ground& ground = main.world.ground;
  return t.world_layout == WORLD_LAYOUT && !closed_at(ground, t.pos);
}
/// Puts him where he was when he was saved, if he may be there.
void Characters::place(Player& p, dvec2 at) {
  const Ground& ground = main.world.ground;
  if (const Closed in = closed_at(ground, {at.x, ground.height_at(at.x, at.y), at.y})) at = way_out(ground, in);  // what he was in is over
  const bool in_valley = std::abs(at.x) <= EDGE - 2 && std::abs(at.y) <= EDGE - 2;
  const bool far_away = p.level >= Marches::LEVEL && in_far_lands(at);
  if (!in_valley && !far_away && !ground.lands.open_ground(at.x, at.y)) return;
  const auto deck = Village::deck(at.x, at.y);
  const double floor = deck ? *deck : ground.height_at(at.x, at.y);
  p.put({float(at.x), float(floor + 0.3), float(at.y)});
}

/// Everything his screen needs before the first snapshot, in this order.
void Characters::welcome(Player& p, bool fresh, bool begins_now) {
  const Peer to = p.id;
  tried(p);
  main.calls.send(to, s_login{true, ""});
  main.services.need<MobsTold>().tell(to);
  main.calls.send(to, s_time{main.clock + main.day_shift});
  entered(p);
  if (begins_now) {
    journey(p, "in", fresh ? Map{{"new", true}} : Map());
    begins(p);
  }
  if (fresh) {
    const char* called = find_class(p.klass)->name;
    main.tell(p, phrase("Bun venit, %s! Căpitanul Radu te așteaptă lângă fântână: du-te la el și apasă G. (H: toate tastele)", called));
  }
  p.shelter_until = main.clock + Player::SHELTER;
  const std::string place = fresh ? phrase(" (new character, place %d)", p.slot + 1) : p.slot ? phrase(" (place %d)", p.slot + 1) : "";
  const int people = main.people(), bots = int(main.players.size()) - people;
  say("SERVER t=%.0f %s came in%s, %s, level %d (%d people, %d bots)", main.clock, p.label, place, find_race(p.race)->name, p.level, people, bots);
}

void Characters::take_out(Player& p) {
  const Peer id = p.id;
  leaving(p);
  main.players.let_go(p);
  std::vector<Peer> others = main.linked_peers();  // those at the door, too, see who is there
  std::erase(others, id);
  main.calls.send(others, s_left{id});
}

std::optional<Later<bool>> Characters::save(Player& p) {
  if (p.account.empty() || !main.accounts->exists(p.account)) return {};
  const Later<bool> written = main.accounts->save_character(p.account, character_snapshot(p), p.slot);
  tasks.run(report_failure(written, p.account));
  return written;
}
Task<> Characters::report_failure(Later<bool> written, std::string account) {
  const bool good = co_await written;
  if (is_news("saves of " + account, good) && !good) say_error("SERVER could NOT save %s", account);
}
void Characters::save_some() {
  const i64 turn = main.tick % SAVE_EVERY;
  for (Player& p : main.players) if (modulo(p.id, SAVE_EVERY) == turn) save(p);
}
std::vector<Later<bool>> Characters::save_all() {
  std::vector<Later<bool>> all;
  for (Player& p : main.players) if (auto written = save(p)) all.push_back(*written);
  return all;
}
