// Server: from the link to the world. A screen waits here, logs in or makes an account, and chooses one of its characters.
#pragma once
#include <array>
#include <filesystem>
#include "engine/base/tasks.h"
#include "game/door/characters/characters.h"
#include "game/door/login_guard.h"
#include "game/door/messages.h"

class Main;
class Player;
struct c_region;

class Door {
 public:
  static constexpr size_t PLACES = 300;  // links that each road takes, those at the door among them
  static constexpr i64 SEATS = 250;      // players on one program of a divided world, after whom others go to another channel
  explicit Door(Main& main);

  /// Everything that a password change must end: called by the tick.
  void auth_watch();
  /// Whoever waits at the door without logging in keeps no newcomer of his road out: called by each tick.
  void make_room(bool browser);
  /// A character went back to choose another one.
  void back_to_choosing(Player& p);
  /// Why he can't go in the end; nothing when he wasn't leaving.
  void leave_stop(Player& p, const std::string& why);
  /// Its player is choosing a character or plays, on whichever program of the land.
  bool is_online(const std::string& account_key) const;
  bool is_here(const std::string& account_key) const { return online.count(account_key); }
  /// He has played since he logged in: he comes from another program, or back by himself after a fall.
  bool plays_on(Peer peer) const;
  /// He plays elsewhere: the one here is none, and isn't written down.
  void put_out(Player& p);
  /// He hears why, reads it again at the door, and his screen doesn't come back by itself. The link ends after so many seconds.
  void show_out(Peer peer, const std::string& why, double seconds = 0.5);
  /// Another program has him from now on; his link here will end.
  void let_go(Peer peer);
  /// Into the world with a ticket that is good.
  Task<bool> come_in(Peer peer, Ticket ticket);
  std::string account_of(Peer peer) const;  // as whom he logged in; empty: he didn't
  std::string revision(Peer peer) const;  // of that account when he did
  /// Why nobody may come in under this account (none yet: a sign-up) or from this address; the first reason counts.
  Joined<std::function<std::string(const std::string& account, const std::string& address)>> barred;
  /// Whoever is logged in says his password again, for what can't be undone. Empty: it is right. Else `wrong`, or why he must wait:
  /// who guesses here is held back as at a login.
  Task<std::string> doubts(Peer peer, std::string account, std::string password, std::string wrong);
  /// Whether the log is told of this one more time: whoever repeats himself fills no disk.
  bool tells(const std::string& whose);
  /// The code version that every screen must have; 0 when any will do.
  i64 published_version();

 private:
  struct Guest {
    enum State { WAITING, BUSY, CHOOSING, PLAYING } state = WAITING;  // BUSY: an answer is being worked out
    i64 wrong_passwords = 0, consent = 0;
    std::string want_race = "om", want_class = "razboinic";
    std::string account, revision;  // of whom he logged in as
    std::string address{}, household{};
    bool browser = false, plays_on = false;
    double since = 0;  // seconds_now() when the link was made
  };
  void came(Peer peer);
  Guest* guest(Peer peer, Guest::State state);  // null when he isn't in this state
  void refuse(Peer peer, const std::string& why);
  void left(Peer peer);

  Task<> login(Peer peer, c_login m);
  Task<> arrive(Peer peer, c_region m);
  Task<> choose_again(Peer peer, Ticket ticket);
  void take(Peer peer, const Ticket& ticket);  // its account is this link's now
  Task<std::string> credential(Peer peer, std::string name, std::string home, c_login m);
  Task<bool> enter(Peer peer, i64 slot, std::optional<Characters::Fresh> fresh = {}, std::optional<Ticket> ticket = {});
  Task<> new_character(Peer peer, c_newchar m);
  Task<> pick(Peer peer, c_pick m);
  Task<> delete_character(Peer peer, c_delchar m);
  Task<> show_characters(Peer peer, std::string note);
  Task<> terms(Peer peer, c_terms m);
  Task<> remember(Peer peer);
  Task<> forget(c_forget m);
  Task<> leave(Peer peer);

  Main& main;
  LoginGuard guard;
  std::unordered_map<Peer, Guest> guests;
  std::unordered_map<std::string, Peer> online;  // by account key: choosing or in the world
  i64 version = 0;
  double told_short = -1e9;  // when the log last said that places run short
  std::array<std::filesystem::file_time_type, 2> version_of{};

 public:
  Tasks tasks;
};
