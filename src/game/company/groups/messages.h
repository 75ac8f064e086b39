#pragma once
#include "engine/net/calls.h"

struct c_group {
  std::string what, arg;  // invite, accept, refuse and a name; leave
  static constexpr Wire wire{"c_group", TO_SERVER, RELIABLE, rate(4, 8)};
  static void fields(auto& m, auto&& f) { f("what", m.what, 16); f("arg", m.arg, 32); }
};
struct s_group {
  std::vector<i64> members;           // who of his group plays on this program, himself included; the leader first
  std::vector<std::string> names{};   // of all of them, wherever they play
  static constexpr Wire wire{"s_group", TO_SCREEN};
  static void fields(auto& m, auto&& f) { f("members", m.members, 5); f("names", m.names, 5, 40); }
};
struct s_group_invite {
  std::string from;
  static constexpr Wire wire{"s_group_invite", TO_SCREEN};
  static void fields(auto& m, auto&& f) { f("from", m.from); }
};
