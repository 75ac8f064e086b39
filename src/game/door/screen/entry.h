// The door on the screen: signs in what the player asks for, answers the server, shows the characters to choose from, and stands
// the chosen one in the world.
#pragma once
#include "game/door/screen/chooser.h"
#include "game/door/screen/login.h"

class Crossing;
class Screen;

class Entry {
 public:
  explicit Entry(Screen& screen);
  ~Entry();

  /// Sends a login, or keeps it until the link is there.
  void ask_in(const Login::Asked& what);
  void lost();             // the link is gone: back to the form
  bool may_return() const;  // his account is saved here
  void ask_in_again();      // by it, and as the same character
  void step(double dt);    // once a frame
  bool shown() const { return login || chooser; }
  bool covers_world() const;  // nothing of it can be seen

  bool made = false;          // who comes into the world next is a new character
  std::unique_ptr<Login> login;
  std::unique_ptr<Chooser> chooser;
  const std::unique_ptr<Crossing> crossing;  // comes in by a ticket
  Tasks tasks;

 private:
  void hear();
  void open_login();
  void log_in_by_itself();
  void answered(const struct s_login& m);
  void characters(const List& list, bool hacker);
  void choose_by_itself(const List& list);
  bool choose_again(const List& list);
  std::string returns_as() const { return typed_user.empty() ? saved.auto_name() : typed_user; }
  void pick(i64 place, bool again = false);
  void make(i64 place, const std::string& race, const std::string& klass);
  void remember();
  void preview(const BodyLook& look);
  void play_view();
  void to_door();
  void door_view();
  void draw();
  Task<> patience(i64 attempt);
  Task<> once_more(i64 attempt);
  Task<> tell_of_old_program();

  Screen& screen;
  SavedAccounts saved;
  LegalReader terms;
  std::optional<Login::Asked> by_itself;  // a login from the command line
  i64 slot = -1;                          // of the character whom he plays; -1: not known
  bool picks_again = false;               // it, as soon as he may choose
  std::string typed_user, token_try;  // whom the waiting login names; the same when it presents a saved ticket
  std::string typed_password;         // for the browser to remember
  bool waiting = false, remember_next = false, first = true, leaves = false;
  bool told_of_program = false;       // that his is old; once a login, not at each border
  i64 attempt = 0, refusals = 0;      // refusals: in a row, because he is in the game already
  Login::Asked last;
  i64 told = 0;                       // how often the server may have heard of this sign-up
  bool is_his = false;                // he logs in to see whether the taken name is his own

  std::unique_ptr<PlayerFigure> figure;
  BodyLook look;
  draw::Piece key_light, rim_light;
  vec3 preview_at{1.5, 0, 15};
};
