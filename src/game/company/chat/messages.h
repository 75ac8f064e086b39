// What is said, and to whom.
#pragma once
#include "engine/net/calls.h"

struct c_chat {  // a line as it was typed, also with an order in it
  std::string text;
  i64 number = 0;  // of those that his screen says again if they get lost between two programs; 0: it doesn't
  static constexpr Wire wire{"c_chat", TO_SERVER, RELIABLE, rate(4, 8)};
  static void fields(auto& m, auto&& f) { f("text", m.text, 1000); f("number", m.number); }
};
struct s_chat_heard {  // this line and those before it have arrived
  i64 number = 0;
  static constexpr Wire wire{"s_chat_heard", TO_SCREEN};
  static void fields(auto& m, auto&& f) { f("number", m.number); }
};
struct s_chat {
  std::string who, text;  // who: a name, with what he is looking for after " · " or whom he speaks for in brackets before it
  static constexpr Wire wire{"s_chat", TO_SCREEN};
  static void fields(auto& m, auto&& f) { f("who", m.who); f("text", m.text); }
};
struct s_whisper {
  std::string who, text;
  bool out = false;  // his own, and `who` heard it
  static constexpr Wire wire{"s_whisper", TO_SCREEN};
  static void fields(auto& m, auto&& f) { f("who", m.who); f("text", m.text); f("out", m.out); }
};
