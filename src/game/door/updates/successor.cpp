#include "game/door/updates/successor.h"
#include <unistd.h>
#include <csignal>
#include <cstdlib>
#include "engine/base/log.h"
#include "engine/base/machine.h"
#include "engine/base/programs.h"
#include "engine/base/switches.h"
#include "engine/files/folder.h"

namespace fs = std::filesystem;
namespace {
const Switch SWITCH{"--noupdate --fullcheck",
                    "the game as it was installed; each pack is read whole (--update-port=7778 --movedport=: where updates and moved.txt are asked for)"};
constexpr int TRIES = 2;
constexpr const char *VERSION = "ULMARO_VERSION", *STANDS = "ULMARO_STANDS";  // of the environment: which code this is, and where it says that it can start
constexpr const char* INSTALLED = "ULMARO_INSTALLED";  // the mark of the installed program that starts it
constexpr i64 MARK = 1;  // of those given out now; one more when what an installed program does has changed so that all should have it

std::string environment(const char* name) {
  const char* value = std::getenv(name);
  return value ? value : "";
}
fs::path refused_file(const fs::path& packs) { return packs / "program/refused.txt"; }  // the newest version that can't start here
struct GaveUp {  // a version that this run has tried in vain
  fs::path packs;
  i64 version = 0;
  bool unwritten = false;  // there was no room for it: the next start tries again
} gave_up;
bool holds_program(const fs::path& pack) {
  ProgramFiles in(pack.parent_path());
  return in.mount(pack) && in.exists(successor::PROGRAM);
}

/// The program out of its pack, ready to be started; empty when it can't be written. What was taken out before is known by its stamp.
fs::path take_out(const Kept& code, const fs::path& packs, FileCheck& check) {
  const fs::path at = packs / "program" / phrase("ulmaro-%d", code.d.version);
  if (check.known(at, code.d.sha256)) return at;
  std::error_code e;
  for (const fs::path& old : paths_in(packs / "program")) if (old.filename().string().starts_with("ulmaro-")) fs::remove(old, e);
  ProgramFiles in(packs);
  const Content c = in.mount(code.file) ? in.read(successor::PROGRAM) : Content();
  if (!c || !write_whole(at, c.text)) return {};
  fs::permissions(at, fs::perms::owner_all, e);
  check.remember(at, code.d.sha256);
  return e ? fs::path() : at;
}
}  // namespace

bool bootstraps(const ProgramFiles& files) { return files.here("ul_bootstrap"); }

std::optional<Kept> kept_pack(const ProgramFiles& files, const fs::path& packs, FileCheck& check, const PublicKey& key, const std::string& name) {
  const fs::path folder = bootstraps(files) ? packs / (ON_PHONE ? "mobile" : "desktop") : packs;
  const auto d = trusted(from_json(read_file(folder / (name + ".json")).text).value_or(Value()), name, key);
  if (!d || d->version <= files.read_json("version.json")[name].whole()) return std::nullopt;
  const fs::path file = folder / (bootstraps(files) ? phrase("%s-%d.pack", name, d->version) : name + ".pack");
  return check.is_sha(file, d->sha256) ? std::optional(Kept{*d, file}) : std::nullopt;
}

bool successor::cant_start(const Kept& code, const fs::path& packs) {
  return code.d.version <= to_whole(read_file(refused_file(packs)).text) || (packs == gave_up.packs && code.d.version <= gave_up.version);
}
bool successor::no_room() { return gave_up.unwritten; }
bool successor::waits(const Kept& code, const fs::path& packs, const ProgramFiles& files) {
  const i64 plays = is_one() ? to_whole(environment(VERSION)) : files.read_json("version.json")["code"].whole();
  return !ON_PHONE && code.d.version > plays && !cant_start(code, packs) && holds_program(code.file);
}

std::optional<int> successor::run(const Arguments& args, const fs::path& player_folder) {
  const ProgramFiles files;
  const fs::path packs = player_folder / "packs", stood = packs / phrase("program/stands-%d.txt", ::getpid());  // several games may run
  if (!files.released() || args.has("--noupdate") || is_one()) return std::nullopt;
  const auto key = PublicKey::read(files.read("update_key.pub").text);
  if (!key) return std::nullopt;
  for (int tries = 0;;) {
    FileCheck check(packs, args.has("--fullcheck"));
    const auto code = kept_pack(files, packs, check, *key, "code");
    if (!code || !waits(*code, packs, files)) return std::nullopt;
    std::error_code e;
    const fs::path program = take_out(*code, packs, check);
    say("UPDATE the program of version %d plays", code->d.version);
    const std::vector<std::string> told{phrase("%s=%s", ProgramFiles::AT, files.folder().string()), phrase("%s=%d", VERSION, code->d.version),
                                        phrase("%s=%s", STANDS, stood.string()), phrase("%s=%d", INSTALLED, MARK)};
    const int ended = program.empty() ? 127 : run_program(program, args.all, told);
    const bool plays = fs::remove(stood, e), told_to_end = ended == 128 + SIGTERM || ended == 128 + SIGINT || ended == 128 + SIGHUP;
    if (ended == AGAIN) {
      tries = 0;
      continue;
    }
    if (ended == 0 || plays || told_to_end) return ended;
    say("UPDATE the program of version %d didn't start: %d", code->d.version, ended);
    if (++tries == TRIES) gave_up = {packs, code->d.version, program.empty()};
  }
}
bool successor::is_one() { return !environment(VERSION).empty(); }
bool successor::installed_is_old(const ProgramFiles& plays) {
  const auto code = [](const ProgramFiles& files) { return files.read_json("version.json")["code"].whole(); };
  if constexpr (ON_PHONE) return plays.released() && code(plays) > code(ProgramFiles());  // there an update brings files alone
  return is_one() && to_whole(environment(INSTALLED)) < MARK;
}
void successor::stands() {
  if (const std::string file = environment(STANDS); !file.empty()) write_whole(file, environment(VERSION));
  // The one that was given up is refused from now on. Only now: where neither starts, the new one isn't to blame.
  if (gave_up.version && !gave_up.unwritten) write_whole(refused_file(gave_up.packs), std::to_string(gave_up.version));
}
