// Server: what players and operators write with a slash before it. A feature joins with its words and says in a line what they do:
// screens show that while somebody writes one.
//
//   commands.add({.words = {"sat"}, .does = "te întorci în sat", .answer = [](Player& p, std::string_view) { return to_village(p); }});
#pragma once
#include <functional>
#include <string>
#include <vector>
#include "engine/base/joined.h"
#include "engine/net/calls.h"

class Main;
class Player;

struct s_commands {  // those that a player may use
  struct Row {
    std::string word, form, does;
    static void fields(auto& r, auto&& f) { f("word", r.word, 20); f("form", r.form, 60); f("does", r.does, 160); }
  };
  std::vector<Row> rows;
  static constexpr Wire wire{"s_commands", TO_SCREEN};
  static void fields(auto& m, auto&& f) { f("rows", m.rows, 100); }
};

struct Command {
  std::vector<std::string> words;  // any of them, in any letter case; the first is the one that is shown
  std::string form{};              // what follows: "NUME mesaj"
  std::string does;                // for people, in Romanian; empty: it isn't shown
  bool begins = false;             // also known by its beginning, the rest following without a blank: "/ch2"
  /// Of who may not speak: what he may still do, what others would hear and he is told why, and all else.
  enum Silenced { MAY, SPEAKS, MAY_NOT } silenced = MAY_NOT;
  std::function<bool(const Player&)> whose{};  // nobody else may, or is told of it; none: everybody's
  std::string others_hear{};                   // whoever else tries
  /// `rest`: what follows the word, without blanks at its ends. Gives a line for him, empty when there is nothing to say.
  std::function<std::string(Player&, std::string_view rest)> answer;
};

class Commands {
 public:
  explicit Commands(Main& main);
  void add(Command command) { rows.push_back(std::move(command)); }
  /// Whether a line was a command. Whatever it holds is spoken and written down nowhere.
  bool take(Player& p, std::string_view line) const;
  void show(const Player& p) const;  // tells his screen which ones he may use

  static constexpr const char* NOT_NOW = "Nu poți scrie în chat acum (un admin ți-a oprit chatul o vreme).";
  /// Why he can't speak to others now; the first reason counts.
  Joined<std::function<std::string(const Player&)>> silenced;
  /// The game itself silences his account for a while; whoever keeps such things joins.
  Joined<std::function<void(const Player&, i64 minutes)>> silence;

 private:
  bool is_talk(const Command& c, std::string_view typed) const;
  Main& main;
  std::vector<Command> rows;
};
