// What the programs of a divided world say to each other. The main program is the server of the others.
#pragma once
#include "game/hub/realm/realm.h"
#include "game/hub/regions/ticket.h"

inline Fellow fellow_of(const Ticket& t) { return {t.key(), t.acc, t.slot, t.label, t.level, t.klass}; }

// ---- to the main program

struct r_hello {  // first thing on a new line: who speaks, and who plays there
  std::string program;
  std::vector<Fellow> people;
  static constexpr Wire wire{"r_hello", TO_SERVER};
  static void fields(auto& m, auto&& f) { f("program", m.program, 20); f("people", m.people); }
};
struct r_in {  // a character came into its world
  Fellow who;
  static constexpr Wire wire{"r_in", TO_SERVER};
  static void fields(auto& m, auto&& f) { f("me", m.who); }
};
struct r_out {  // he left the game
  std::string key;
  static constexpr Wire wire{"r_out", TO_SERVER};
  static void fields(auto& m, auto&& f) { f("key", m.key, 40); }
};
struct r_unpaid {  // kreds for somebody who has just left
  std::string key;
  i64 kreds = 0;
  static constexpr Wire wire{"r_unpaid", TO_SERVER};
  static void fields(auto& m, auto&& f) { f("key", m.key, 40); f("kreds", m.kreds); }
};
struct r_away {  // he sets out for another program: no message finds him until he is there
  std::string key;
  static constexpr Wire wire{"r_away", TO_SERVER};
  static void fields(auto& m, auto&& f) { f("key", m.key, 40); }
};
struct r_hop {  // he goes over to another program
  Ticket ticket;
  static constexpr Wire wire{"r_hop", TO_SERVER};
  static void fields(auto& m, auto&& f) { f("ticket", m.ticket); }
};
struct r_claim {  // a screen presents this ticket: may he come in?
  std::string token;
  static constexpr Wire wire{"r_claim", TO_SERVER};
  static void fields(auto& m, auto&& f) { f("token", m.token, 24); }
};
struct r_ask {  // a player there wants something of a book, or the program itself does: then `who` is nobody
  std::string book;
  Fellow who;
  std::string what, arg;
  static constexpr Wire wire{"r_ask", TO_SERVER};
  static void fields(auto& m, auto&& f) {
    f("book", m.book, 20); f("me", m.who); f("what", m.what, 40);
    f("arg", m.arg, 1 << 20);  // one that is dropped would be asked for again and again
  }
};
struct r_question {  // the same, and that program waits for the answer
  i64 number = 0;
  r_ask ask;
  static constexpr Wire wire{"r_question", TO_SERVER};
  static void fields(auto& m, auto&& f) { f("n", m.number); f("ask", m.ask); }
};

// ---- from it

struct r_programs {  // who is linked, and the hour of the day
  std::vector<std::string> up;
  double day = 0;  // seconds
  static constexpr Wire wire{"r_programs", TO_SCREEN};
  static void fields(auto& m, auto&& f) { f("up", m.up, 40, 20); f("day", m.day); }
};
struct r_full {  // where no more players should go while another channel has room
  std::vector<std::string> programs;
  static constexpr Wire wire{"r_full", TO_SCREEN};
  static void fields(auto& m, auto&& f) { f("programs", m.programs, 40, 20); }
};
struct r_grant {  // the answer to a claim; without a ticket: no
  std::string token;
  std::optional<Ticket> ticket;
  static constexpr Wire wire{"r_grant", TO_SCREEN};
  static void fields(auto& m, auto&& f) { f("token", m.token, 24); f("ticket", m.ticket); }
};
struct r_expel {  // this character plays elsewhere: the one there is none
  std::string key;
  static constexpr Wire wire{"r_expel", TO_SCREEN};
  static void fields(auto& m, auto&& f) { f("key", m.key, 40); }
};
struct r_copy {  // of a book that all share
  std::string book;
  Value text;
  static constexpr Wire wire{"r_copy", TO_SCREEN};
  static void fields(auto& m, auto&& f) { f("book", m.book, 20); f("text", m.text); }
};
struct r_to {  // a message for one player's screen
  std::string key, name;
  u8 mode = RELIABLE;
  Bytes record;
  static constexpr Wire wire{"r_to", TO_SCREEN};
  static void fields(auto& m, auto&& f) { f("key", m.key, 40); f("name", m.name, 40); f("mode", m.mode, 0, SNAPSHOT); f("record", m.record, 1 << 24); }
};
struct r_missed : r_to {  // it came too late: he has gone on
  static constexpr Wire wire{"r_missed", TO_SERVER};
};
struct r_to_up : r_to {  // for somebody who doesn't play there: the main program finds him
  static constexpr Wire wire{"r_to_up", TO_SERVER};
};
struct r_heard {  // what was asked, said or paid there has arrived; each is told once, in their order
  static constexpr Wire wire{"r_heard", TO_SCREEN};
  static void fields(auto&, auto&&) {}
};
struct r_answer {  // to a question
  i64 number = 0;
  std::optional<Value> answer;
  static constexpr Wire wire{"r_answer", TO_SCREEN};
  static void fields(auto& m, auto&& f) { f("n", m.number); f("answer", m.answer); }
};
struct r_pay {  // kreds for him, or from him
  std::string key;
  i64 kreds = 0;
  static constexpr Wire wire{"r_pay", TO_SCREEN};
  static void fields(auto& m, auto&& f) { f("key", m.key, 40); f("kreds", m.kreds); }
};
struct r_pay_up : r_pay {  // the same for somebody elsewhere
  static constexpr Wire wire{"r_pay_up", TO_SERVER};
};
struct r_stop {
  static constexpr Wire wire{"r_stop", TO_SCREEN};
  static void fields(auto&, auto&&) {}
};

// ---- both ways

struct r_all {  // a message for every screen of the game
  std::string name;
  u8 mode = RELIABLE;
  Bytes record;
  static constexpr Wire wire{"r_all", TO_SCREEN};
  static void fields(auto& m, auto&& f) { f("name", m.name, 40); f("mode", m.mode, 0, SNAPSHOT); f("record", m.record, 1 << 24); }
};
struct r_all_up : r_all {  // the same on its way to the main program
  static constexpr Wire wire{"r_all_up", TO_SERVER};
};
