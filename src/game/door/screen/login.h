// The form through which a player enters an account or makes a new one. It never talks to the server: it tells what the player
// asks, and is told the answer.
#pragma once
#include "game/door/screen/front_style.h"
#include "game/door/screen/legal.h"
#include "game/door/screen/saved_accounts.h"

class Login {
 public:
  struct Asked { std::string user, password; bool create = false; std::string race, klass, email; };
  std::function<void(const Asked&)> asked;
  std::function<void(const std::string& user, const std::string& token)> forget;  // a saved account was removed here
  std::function<void(const std::string& path)> account_help;                      // a page of the website is wanted

  Login(UI& ui, Store& files, const Arguments& arguments);
  void draw();

  void enter_saved(const std::string& name);
  /// The server refused an entry by ticket. Only a ticket that is no longer good is forgotten.
  void saved_failed(const std::string& name, const std::string& why);
  void say(const std::string& text) { message = text, scrolls = 2; }
  /// Both stand in the form then.
  void fill_in(const std::string& name, const std::string& word);
  void busy(bool on) { waiting = on; }
  bool remember() const { return remembers; }
  std::string network;  // the small line about the link
  std::string trouble;  // why there is none

  SavedAccounts saved;

 private:
  enum Mode { LOGIN, ACCOUNT, PATH };
  void go(Mode to);
  void next_step();
  void send(bool create);
  void form(Room& room);
  void saved_rows(Room& room);
  void fields(Room& room);
  void path(Room& room);
  void heading(Room& room, double size);
  Written field(Room& room, std::string_view label, std::string& text, const LineOptions& options);

  UI& ui;
  Store& files;
  FrontStyle style;
  FrontBackdrop backdrop;
  LegalReader reader;
  std::vector<SavedAccounts::Saved> rows;
  Mode mode = LOGIN;
  std::string user, email, password, again, message;
  size_t race = 0, klass = 0;
  int scrolls = 0;     // frames until the answer under the button comes into view
  bool known = false;  // somebody has entered from this device before
  bool remembers = true, consent = false, shows = false, waiting = false;
};
