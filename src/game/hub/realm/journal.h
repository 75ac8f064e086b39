// Server: a change over several files, such as a sale: the board and two characters. However the program ends, all of them have it or none.
//
//   Journal<Sale> sales{main, "market.txn.json", [](const Sale& s) { return Journal<Sale>::Files{{"market.json", ...}, {...}}; }};
//   if (!sales.finished()) return "...";                     // at the start, before anybody reads those files
//   if (!co_await sales.write(sale)) put_back();             // the disk has refused it whole
//
// Change memory and call write() in the same turn: saves that come later are written later, too.
#pragma once
#include "engine/base/log.h"
#include "game/hub/main.h"

template <Record T> class Journal {
 public:
  /// Names and whole texts. None: there can't be such a change, whoever wrote its journal.
  using Files = std::vector<std::pair<std::string, std::string>>;
  Journal(Main& main, std::string file, std::function<Files(const T&)> files) : main(main), file(std::move(file)), files(std::move(files)) {}

  Later<bool> write(const T& change) { return main.data.write_together(file, to_json(to_value(change)), files(change)); }
  /// Carries out what a stop cut short. False: its journal can't be read whole, and whoever goes on would lose a part of it.
  bool finished() {
    const Content c = main.data.read(file);
    if (c.state == Content::MISSING) return true;
    const auto value = c ? from_json(c.text) : std::nullopt;
    T change{};
    if (!value || !from_value(*value, change) || files(change).empty()) {
      say_error("SERVER %s can't be read: a change over several files was cut short. Mend it, or put a backup back", file);
      return false;
    }
    say("SERVER %s: a change that a stop cut short is carried out", file);
    write(change);
    return true;
  }

 private:
  Main& main;
  const std::string file;
  const std::function<Files(const T&)> files;
};
