// Server: the ten fastest victories over the crypt, of all channels together. The leading program keeps them in crypt.json.
#pragma once
#include "game/hub/realm/book.h"

struct Cleared {
  static constexpr const char* BETWEEN = " + ";
  double seconds = 0;        // to a tenth
  std::string names, klass;  // of all who were paid; of the first of them, which may be one that no longer exists
  i64 level = 1, players = 1;
  bool operator==(const Cleared&) const = default;
};

class Fastest {
 public:
  static constexpr size_t MOST = 10;
  explicit Fastest(Main& main);
  /// Its place among them, from 1; 0: slower than all.
  i64 add(const Cleared& victory);
  const std::vector<Cleared>& all() const { return best; }

 private:
  struct Table {
    List best;  // each victory is a list of its fields
    static void fields(auto& r, auto&& f) { f("best", r.best); }
  };
  void merge(const Cleared& victory);
  void forget(const std::string& account);
  void write();
  void read();

  Realm& realm;
  Book<Table> book;
  std::vector<Cleared> best;
};
