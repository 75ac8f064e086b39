// A screen's link to a server: opened, said hello through, and opened anew when it breaks.
#pragma once
#include "engine/base/tasks.h"
#include "game/door/messages.h"

class Main;

class Connection {
 public:
  explicit Connection(Main& main);

  /// Goes to the server, and goes on trying until it is there.
  void begin();
  /// What to say once linked; at once when the link is up.
  void ask_in(c_login login, std::string race = "om", std::string klass = "razboinic");
  void ask_no_more() { asked.reset(); }  // it was answered, or nobody waits for it
  bool linked() const { return up; }
  void close(std::string why);  // ends the link, and begins anew
  /// The version of this program's code, which the server compares with its own.
  i64 my_version() const;
  /// Seconds from here to the server and back, with the server's own beat: how old its newest report is.
  double lag() const;
  /// Seconds for which a linked server has said nothing.
  double silence() const { return up ? silent : 0; }
  /// Nothing at all has come since he asked for something, so many seconds ago: after a tunnel each click more would be paid for.
  bool unheard(double since) const { return since > 1 && silence() > since - 0.5; }
  void step(double dt);

  std::string status = "Mă conectez la server...";
  std::string trouble;         // why there is no link; empty once there is one
  std::string address;
  std::function<void()> lost;  // the world that the server showed is gone

  // ---- on the way to another server program, or waiting for this one to be back
  std::string ticket;            // in hand; said as soon as there is a link, in place of a login
  bool on_the_way() const { return !ticket.empty(); }  // nobody would hear a request
  bool returns() const;                                // so, because the link broke
  int port = 7777, main_port = 7777;  // of the program to link to, and of the one that takes logins
  std::function<bool()> detour;  // there is no link: true when it has seen to the next one
  void open_after(double seconds) { tasks.run(again(seconds)); }
  void open();                   // at once, in place of the link that there is
  i64 attempt = 0;               // grows with each

  Tasks tasks;

 private:
  std::string not_trusted(const std::string& host) const;
  void came();
  void left();
  void say_hello();
  Task<> again(double seconds);

  Main& main;
  std::vector<std::string> addresses;
  std::string home;  // the operator's host; empty when the player has named servers
  bool up = false;
  double silent = 0;
  struct Asked { c_login login; std::string race, klass; };
  std::optional<Asked> asked;
  std::string closed_for;  // why we ended the link ourselves
};
