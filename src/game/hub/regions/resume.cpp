#include "game/hub/regions/resume.h"
#include "engine/base/clock.h"
#include "engine/base/log.h"
#include "game/door/accounts/accounts.h"
#include "game/hub/main.h"
#include "game/hub/regions/messages.h"
#include "game/hub/regions/spine.h"
#include "game/people/player/player.h"

namespace {
constexpr double FAREWELL = 0.6;  // seconds in which the tickets reach their screens
constexpr const char* FOLDER = "resume";
std::string file_of(const std::string& token) { return std::string(FOLDER) + "/" + token + ".json"; }
}  // namespace

Resume::Resume(Main& main) : main(main) { expire(); }

// ---- going

void Resume::stop() {
  bool& ends = main.services.need<Realm>().ends;
  if (std::exchange(ends, true)) return;
  if (LineEnd* end = main.services.need<Spine>().end.get()) end->ending();
  if (main.data.exists("restart")) tasks.run(hand_out_and_stop());
  else main.stop();
}

Task<> Resume::hand_out_and_stop() {
  struct Written { Peer to; std::string token; Later<bool> kept; };
  std::vector<Written> all;
  for (const Player& p : main.players) {
    if (p.is_bot() || !main.accounts->exists(p.account)) continue;
    const Ticket t = Ticket::of(p, "resume", main.services.need<Spine>().own);
    all.push_back({p.id, t.token, main.data.write_json(file_of(t.token), to_value(t))});
  }
  int given = 0;
  for (Written& w : all) {
    const bool kept = co_await w.kept;
    if (!kept) continue;
    main.calls.send(w.to, s_resume{w.token});
    ++given;
  }
  say("SERVER restart for an update: %d tickets to come back with", given);
  co_await after(FAREWELL);
  main.stop();
}

// ---- coming back

void Resume::look() {
  looked = main.clock;
  for (const std::string& file : main.data.list(FOLDER)) {
    const std::string token = file.substr(0, file.find('.'));
    if (tickets.count(token)) continue;
    const Content c = main.data.read(file_of(token));
    from_value((c ? from_json(c.text) : std::nullopt).value_or(Value()), tickets[token]);  // an unreadable one is as old as can be
  }
}
void Resume::remove_if(const std::function<bool(const Ticket&)>& which) {
  look();
  std::erase_if(tickets, [&](const auto& t) {
    if (!which(t.second)) return false;
    main.data.remove(file_of(t.first));
    return true;
  });
}
std::optional<Ticket> Resume::take(const std::string& token, const std::string& program, bool stays) {
  constexpr double AGAIN = 0.1;  // seconds: many may wait with tickets that nobody knows
  if (!tickets.count(token) && main.clock - looked > AGAIN) look();
  const auto found = tickets.find(token);
  if (found == tickets.end()) return {};
  const Ticket t = found->second;
  const bool good = t.dest == program && unix_seconds() - t.t <= LIFE;
  if (!good || !stays) remove_if([&](const Ticket& one) { return one.token == token; });
  return good ? std::optional(t) : std::nullopt;
}
void Resume::forget(const std::string& account) { remove_if([&](const Ticket& t) { return t.acc == account; }); }
void Resume::expire() { remove_if([](const Ticket& t) { return unix_seconds() - t.t > LIFE; }); }
