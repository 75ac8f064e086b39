// Server: what an operator or the website gives a character: a file in the data folder's admin_requests/ waits there until he plays, and
// the program on which he does takes it. docs/operators.md tells what stands in such a file.
//
//   main.services.need<Presents>().more["cards"] = [](Player& p, const Value& asked, Presents::Given& g) { ... };   // a feature's own
#pragma once
#include <filesystem>
#include <functional>
#include <map>
#include <optional>
#include <set>
#include <string>
#include <vector>
#include "engine/base/ref.h"
#include "engine/base/tasks.h"
#include "engine/base/value.h"

class Main;
class Player;

class Presents {
 public:
  struct Given { std::vector<std::string> given{}, skipped{}; };  // in words; skipped with its reason
  using Gives = std::function<void(Player&, const Value& asked, Given&)>;

  explicit Presents(Main& main);
  Given apply(Player& p, const Map& request) const;
  std::map<std::string, Gives> more;         // by the key in a request, after what is given here
  /// Whether a file of the folder may be one.
  static bool is_request(std::string_view name, i64 size);

 private:
  struct Waiting {
    std::string file;
    Map request;
  };
  /// Files by name: when each was written, and for whom; an empty account: it can't be read.
  using Known = std::map<std::string, std::pair<std::filesystem::file_time_type, std::string>>;
  static std::optional<Map> read_one(const std::filesystem::path& file);  // none: it is no request; an empty one: it can't be read
  static std::vector<Waiting> read(const std::filesystem::path& folder);
  /// What waits for these accounts, and what can't be read. Thousands wait for people who never come back: each is read once.
  static std::vector<Waiting> read_due(const std::filesystem::path& folder, const std::set<std::string>& here, Known& known);
  Task<> name_left_over();
  Task<> watch();
  Task<> take(Waiting one, Ref<Player> p);
  Task<bool> keep(Ref<Player> p);
  Task<bool> forget();                       // what waits for accounts that are no more
  Map result(const std::string& file, const Given& g, const std::string& account, i64 slot) const;
  void keep_result(const std::string& file, const Map& result);
  void finish(const std::string& file, const Map& result);
  Task<> finish_once_kept(std::string file, Map result, Ref<Player> p);
  Player* receiver(const Map& request) const;

  Main& main;
  const std::filesystem::path folder;
  std::set<std::string> gone;                // accounts

 public:
  Tasks tasks;
};
