// Server: what a player asks of his things and of the people in the villages. Most of it is a word with a number; features join
// with the words that they answer:
//
//   requests.on("repair", repair, {{"smith"}});
//   requests.on("act", dig, {.turn = Requests::DIGGING});       // several answer one word: in their turns, until one has something to say
#pragma once
#include <functional>
#include <map>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>
#include "engine/net/calls.h"

class Main;
class Player;

struct c_item {
  std::string what;
  i64 n = 0;
  static constexpr Wire wire{"c_item", TO_SERVER, RELIABLE, rate(15, 25)};
  static void fields(auto& m, auto&& f) { f("what", m.what, 32); f("n", m.n); }
};

class Requests {
 public:
  /// Does it; gives a line for him, empty when there is nothing to say.
  using Answer = std::function<std::string(Player& p, i64 n)>;
  /// Where several answer one word, each has a turn of its own.
  enum Turn {
    HUNTS = -3, PROLOGUE, SAGA,        // what their people say before
    OWN,                               // whose word it is: who names no turn
    CARDS, DIGGING, FISHING, CHEST,    // what there is to do where he stands
    UNANSWERED
  };
  /// Who must be the nearest to him, by the services that such people give. Empty: nobody.
  struct Near {
    std::vector<std::string_view> roles{};
    std::string elsewhere{};  // what he is told when it is somebody else
    double more = REACH;
    int turn = OWN;
  };
  static constexpr const char* DONE = " ";  // an answer that says nothing, but ends it
  static constexpr double REACH = 2;  // metres beyond talking range: the server sees a player a moment late

  /// Whether the nearest to him gives one of these services.
  static bool is_near(const Player& p, const Near& whom);

  explicit Requests(Main& main);
  void on(std::string word, Answer answer, Near near);
  void on(std::string word, Answer answer) { on(std::move(word), std::move(answer), Near()); }

 private:
  struct Row {
    Answer answer;
    Near near;
  };
  std::string answer(Player& p, const c_item& m) const;
  std::unordered_map<std::string, std::map<int, Row>> rows;
};
