// Server: who likes to know of whom. An account's friends are accounts; the leading program keeps them.
#pragma once
#include "engine/base/shared.h"
#include "engine/net/calls.h"
#include "game/hub/realm/book.h"

struct c_social {
  std::string what, arg;  // list; add and an account's name; add_character and a character's; del and a name of the list
  static constexpr Wire wire{"c_social", TO_SERVER, RELIABLE, rate(4, 8)};
  static void fields(auto& m, auto&& f) { f("what", m.what, 16); f("arg", m.arg, 40); }
};
struct s_friends {
  struct Row {
    std::string name;
    bool online = false;
    std::string where;
    static void fields(auto& r, auto&& f) { f("name", r.name, 40); f("online", r.online); f("where", r.where, 60); }
  };
  std::vector<Row> rows;
  static constexpr Wire wire{"s_friends", TO_SCREEN};
  static void fields(auto& m, auto&& f) { f("rows", m.rows, 50); }
};

class Friends {
 public:
  static constexpr size_t MOST = 50;
  explicit Friends(Main& main);

 private:
  using Lists = std::map<std::string, Shared<std::vector<std::string>>>;  // by the accounts' keys
  void answer(const Fellow& who, const std::string& what, const std::string& arg);
  std::string add(const Fellow& who, const std::string& name, bool character);
  void tell_of(const Fellow& who) const;  // that he has come in, to whoever lists him
  s_friends told(const Fellow& who) const;
  void forget(const std::string& account);

  Main& main;
  Realm& realm;
  Book<Lists> book;
};
