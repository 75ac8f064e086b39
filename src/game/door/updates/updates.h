// How a player's program gets its files: from the hosts that offer them, on any line, believed only when their publisher signed them.
//
//   Updates updates(args, folder, ProgramFiles());
//   const Fetched f = co_await fetch(updates, "/code.pack", target, d.size, d.sha256);   // goes on where an earlier start was cut off
#pragma once
#include "engine/net/web.h"
#include "game/door/update_routes.h"
#include "game/door/updates/file_check.h"
#include "game/door/updates/model_index.h"

class Updates {
 public:
  /// `folder`: where the player's program keeps its own.
  Updates(const Arguments& args, std::filesystem::path folder, ProgramFiles files);

  const std::filesystem::path folder, packs;
  ProgramFiles files;                // the program's own, with all packs that were laid over them: what the game begins with
  const UpdateRoutes routes;
  i64 world = 0;                     // the base that was laid over them; 0: that of the program plays
  std::string host;                  // that answered last, and is asked first
  std::optional<PublicKey> key;      // none: nothing is fetched, and nothing that was is used
  FileCheck check;
  const std::string platform;        // "desktop", "mobile"
  double patience = 30;              // seconds without a byte

  std::function<void(std::string line, std::string detail)> say = [](auto, auto) {};
  std::function<void(double done, double total)> progress = [](double, double) {};  // bytes; below 0: nobody knows
  bool cancelled = false;

  Web web;
  Workers workers{1};
  Tasks tasks;
};

struct Fetched {
  std::string error;      // a word; empty: the file is there
  i64 bytes = 0;          // that came over the line; none when it was there already
  i64 resumed = 0;        // from where it came
  i64 retained = 0;       // kept of one that was cut off
  i64 lacks = 0;          // bytes that must be free for it, where there is no room
  std::string host{};
  bool ok() const { return error.empty(); }
  std::string line() const;  // for the log
};
/// Brings one file from whoever of the hosts has it. What is there already stays until the new one is whole and right, and so does some
/// room on the disk: the game writes there, too.
Task<Fetched> fetch(Updates& u, std::string remote, std::filesystem::path target, i64 size, std::string sha);
/// From where on an answer brings the file of which `held` bytes are there, or what is wrong with it.
struct Answer { i64 from = 0; std::string error{}; };
Answer judge(i64 held, i64 total, int status, const std::string& range, const std::string& length);

/// Where a file lies while it comes, and how many of its bytes are still to come.
std::filesystem::path part_of(const std::filesystem::path& target, const std::string& sha);
i64 missing(const std::filesystem::path& target, i64 size, const std::string& sha);
/// Whether a file is there and is that; read by a worker when it must be.
Task<bool> is_sha(Updates& u, std::filesystem::path file, std::string sha);
/// A small file; empty when that host doesn't have it.
Task<std::string> ask(Updates& u, std::string host, std::string path, double seconds);

// ---- models

struct Requirement {  // of the program's code: model_requirements.json
  i64 base = 0, head = 0;
  static void fields(auto& r, auto&& f) { f("base", r.base); f("head", r.head); }
};
struct Native {  // what a program has
  static constexpr i64 FIRST_BASE = 1792109511;
  i64 base = FIRST_BASE, head = 0, delta = 0, loaded_base = FIRST_BASE;
  static void fields(auto& r, auto&& f) { f("base", r.base); f("head", r.head); f("delta", r.delta); }
};
struct Ensured {
  std::string error;  // a word; empty: the models are those that the code needs
  i64 bytes = 0, head = 0, lacks = 0;
  bool offline = false, native = false;  // native: nothing had to be done
  std::vector<std::filesystem::path> packs{};  // to be laid over the program's files, in this order
  bool ok() const { return error.empty(); }
};
/// Brings what is missing; it is laid over `u.files` when `mounts`.
Task<Ensured> ensure(Updates& u, Requirement want, Native native, bool mounts = true);
