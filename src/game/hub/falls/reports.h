// Server: screens that fell tell at their next login what they were doing then. Each report is a file in the data folder's crashes/.
#pragma once
#include <set>
#include "engine/net/calls.h"

class Main;

struct c_crash {
  static constexpr size_t LONGEST = 12'000;  // characters
  std::string text;
  static constexpr Wire wire{"c_crash", TO_SERVER, RELIABLE, rate(0.2, 2)};
  static void fields(auto& m, auto&& f) { f("text", m.text, 4 * LONGEST); }
};

class FallReports {
 public:
  explicit FallReports(Main& main);

 private:
  void store(Peer from, const std::string& text);
  Main& main;
  std::set<Peer> told;  // once for each link
};
