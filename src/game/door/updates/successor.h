// A newer program that came with an update plays in place of the one that was installed, which starts it and waits for its end. One that
// can't start is never tried again: the installed one plays on.
#pragma once
#include "game/door/updates/updates.h"

/// A pack that an earlier start has fetched.
struct Kept {
  Descriptor d;
  std::filesystem::path file;
};
/// Signed, whole and newer than what came with the program; none else.
std::optional<Kept> kept_pack(const ProgramFiles& files, const std::filesystem::path& packs, FileCheck& check, const PublicKey& key, const std::string& name);
/// A build that was given out without the world, which it fetches at its first start.
bool bootstraps(const ProgramFiles& files);

namespace successor {
/// Where the program lies in a pack.
#if defined(__aarch64__)
constexpr const char* PROGRAM = "program/linux-arm64/ulmaro";
#else
constexpr const char* PROGRAM = "program/linux-x86_64/ulmaro";
#endif
constexpr int AGAIN = 75;  // an exit code: a newer program is there
/// Its exit code; none when this program is the newest that can run.
std::optional<int> run(const Arguments& args, const std::filesystem::path& player_folder);
/// It holds a newer program than this one, to be started in its place.
bool waits(const Kept& code, const std::filesystem::path& packs, const ProgramFiles& files);
bool cant_start(const Kept& code, const std::filesystem::path& packs);  // it was tried
bool no_room();  // the disk was too full to try it
bool is_one();  // this program was started by the installed one
/// The installed program is older than what players get today. No update replaces it: they must install it anew.
bool installed_is_old(const ProgramFiles& plays);
void stands();  // this program shows its first picture
}  // namespace successor
