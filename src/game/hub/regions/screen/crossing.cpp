#include "game/hub/regions/screen/crossing.h"
#include "engine/base/clock.h"
#include "engine/base/log.h"
#include "engine/base/machine.h"
#include "engine/base/programs.h"
#include "game/door/accounts/accounts.h"
#include "game/door/refusals.h"
#include "game/door/screen/entry.h"
#include "game/hub/regions/messages.h"
#include "game/hub/screen/screen.h"
#include "game/people/player/screen/seen.h"
#include "game/ui/maps/screen/maps.h"

namespace {
constexpr i64 PATIENCE = 540;  // seconds; the server honours a ticket a little longer
constexpr i64 UNNOTICED = 60;  // seconds in which the server may still take him for being there by the link that broke
constexpr double AGAIN = 2;    // seconds between two attempts
constexpr double NO_ANSWER = 8;  // seconds until another region's program is given up
constexpr const char* FILE_NAME = "resume.json";
}  // namespace

Crossing::Crossing(Screen& s) : screen(s) {
  Calls& calls = s.main.calls;
  calls.on<s_resume>([this](Peer, const s_resume& m) {
    const Connection& c = screen.connection;
    kept = {m.token, c.address, c.port, unix_seconds() + PATIENCE};
    keep();
    say("SCREEN the server restarts for an update; ticket kept");
  });
  calls.on<s_region>([this](Peer, const s_region& m) {
    say("SCREEN over to the region on port %d", m.port);
    left_at = seconds_now();
    hold_still();
    screen.connection.ticket = m.token;
    go_over(int(m.port));
  });
  calls.on<s_chan>([this](Peer, const s_chan& m) { screen.maps->channel = m.number; });
  calls.on<s_resume_update>([this](Peer, const s_resume_update&) { tasks.run(renew()); });
  s.connection.detour = [this] { return lost(); };
  s.ui.layers.add(UI::ASKING, [this] { draw(); });
}

void Crossing::begin() {
  if (!screen.main.data.exists(FILE_NAME)) return;
  const Content c = screen.main.data.read(FILE_NAME);
  from_value(from_json(c.text).value_or(Value()), kept);
  Connection& connection = screen.connection;
  if (kept.until <= unix_seconds() || kept.address != connection.address) return forget_ticket();
  waits = true;
  connection.ticket = kept.token;
  connection.port = int(kept.port);
  screen.entry->login.reset();
  note = "Revin în joc, exact unde erai...";
  say("SCREEN coming back with the ticket kept from before the update");
}

void Crossing::keep() const { screen.main.data.write_json(FILE_NAME, to_value(kept)); }
void Crossing::forget_ticket() {
  if (!kept.token.empty() || screen.main.data.exists(FILE_NAME)) screen.main.data.remove(FILE_NAME);
  kept = {};
  waits = false;
  back_until = 0;
  note.clear();
}

void Crossing::arrived() {
  std::string& ticket = screen.connection.ticket;
  if (left_at > 0) say("SCREEN over in %d ms", whole((seconds_now() - left_at) * 1000));
  left_at = 0;
  came_by = screen.connection.port == screen.connection.main_port ? "" : ticket;
  ticket.clear();
  forget_ticket();
}
void Crossing::refused() {
  left_at = 0;
  came_by.clear();
  screen.connection.ticket.clear();
  forget_ticket();
  screen.forget_world();
}

bool Crossing::goes_on(const std::string& why) {
  std::string& ticket = screen.connection.ticket;
  const bool logs_in = ticket.starts_with(Accounts::TOKEN_MARK);
  const bool unnoticed = why == ALREADY_IN && unix_seconds() < back_until - PATIENCE + UNNOTICED;
  if (!screen.player || !(logs_in ? unnoticed : screen.entry->may_return())) return false;
  if (!logs_in) {
    ticket.clear();
    came_by.clear();
    forget_ticket();
  }
  screen.main.drop(SERVER);
  return true;
}

// ---- to another program of the land

void Crossing::go_over(int port) {
  Connection& connection = screen.connection;
  connection.port = port;
  connection.open();
  tasks.run(watch(connection.attempt));
}
Task<> Crossing::watch(i64 attempt) {
  co_await after(NO_ANSWER);
  if (screen.connection.attempt != attempt || screen.connection.ticket.empty() || waits) co_return;
  if (!go_back()) screen.connection.close("Legătura cu serverul s-a rupt. Mai încerc...");
}
bool Crossing::go_back() {
  const Connection& c = screen.connection;
  if (c.port == c.main_port) {
    refused();
    return false;
  }
  say("SCREEN the region on port %d did not answer: back to the main server", c.port);
  go_over(c.main_port);
  return true;
}

// ---- while there is no server

bool Crossing::lost() {
  Connection& connection = screen.connection;
  if (kept.until <= unix_seconds()) {
    if (waits) refused();
    if (connection.ticket.empty() && !came_by.empty()) {  // the program fell that had him
      hold_still();
      connection.ticket = came_by;
    }
    const bool by_ticket = !connection.ticket.empty() && !connection.ticket.starts_with(Accounts::TOKEN_MARK);
    return by_ticket && connection.port != connection.main_port ? go_back() : come_back();
  }
  if (!std::exchange(waits, true)) {
    say("SCREEN waiting for the server to come back after its update");
    hold_still();
  }
  note = "Serverul se actualizează. Rămâi aici: te reconectăm singuri, exact unde erai...";
  connection.ticket = kept.token;
  connection.port = int(kept.port);
  connection.open_after(AGAIN);
  return true;
}

/// The line broke, or the server fell.
bool Crossing::come_back() {
  if (!back_until) back_until = unix_seconds() + PATIENCE;
  if (!screen.player || unix_seconds() > back_until || !screen.entry->may_return()) {
    if (screen.connection.on_the_way()) refused();
    back_until = 0;
    return false;
  }
  if (note.empty()) say("SCREEN the link broke: coming back by the saved account");
  hold_still();
  note = "Legătura cu serverul s-a rupt. Rămâi aici: te reconectăm singuri...";
  screen.entry->ask_in_again();
  screen.connection.port = screen.connection.main_port;
  screen.connection.open_after(AGAIN);
  return true;
}

/// The own figure stands where it stood; nobody knows where the others are now.
void Crossing::hold_still() {
  for (Player& p : screen.main.players) if (&p != screen.player.get()) screen.main.players.let_go(p);
  screen.forgets();
  if (Player* me = screen.player) me->pockets.of<Reported>().rate = 0;
}

/// The server has a newer game. The program that begins now fetches it, and finds the ticket.
Task<> Crossing::renew() {
  say("SCREEN a newer game: restarting to fetch it");
  if (IN_BROWSER || screen.ui.phone() || kept.renewed) {
    note = "Jocul s-a actualizat. Închide aplicația și pornește-o din nou: revii exact unde erai.";
    co_return;
  }
  note = "Jocul s-a actualizat. Repornesc programul ca să iau versiunea nouă; revii exact unde erai.";
  kept.renewed = true;
  keep();
  co_await after(1.2);
  screen.main.data.wait();
  if constexpr (!IN_BROWSER) restart(screen.main.args);
}

void Crossing::draw() {
  if (note.empty()) return;
  UI& ui = screen.ui;
  band.lay_out(ui, ui.t(note), ui.size().x);
  band.ground = band.around(ui.size() * vec2(0.5, 0.3));
  band.draw(ui, UI::GOLD.toward(WHITE, 0.45), UI::GOLD);
}
