#include "game/hub/falls/screen/falls.h"
#include "engine/base/clock.h"
#include "engine/base/crumbs.h"
#include "engine/base/log.h"
#include "engine/base/machine.h"
#include "engine/base/programs.h"
#include "engine/base/switches.h"
#include "engine/base/words.h"
#include "engine/draw/chip.h"
#include "engine/files/settings.h"
#include "engine/net/web.h"
#include "engine/page/page.h"
#include "game/door/screen/entry.h"
#include "game/door/update_routes.h"
#include "game/hub/falls/reports.h"
#include "game/hub/screen/screen.h"

namespace fs = std::filesystem;

namespace {
const Switch SWITCH{"--crashtest", "with --autotest: the mark that a fallen run left is told to the server, and stays"};
constexpr double PATIENCE = 6, MOVE_PATIENCE = 20;       // seconds
constexpr double STAYED_UP = 45, SAFE_HELD = 60, TOLD_AT = 3, WATCHED = 90;  // of the hub's clock
constexpr size_t LONGEST_EARLY = 60'000, ERRORS = 40, LAST_LINES = 60, STAGES = 3000;  // characters, lines, bytes
constexpr const char* COUNT = "falls.txt";

std::string lines_from(const std::vector<std::string_view>& all, size_t most) {
  std::string text;
  for (size_t i = all.size() - std::min(all.size(), most); i < all.size(); ++i) (text += text.empty() ? "" : "\n") += all[i];
  return text;
}
std::string machine_words(const std::string& adapter) {
  const Machine m = this_machine();
  return phrase("%s %s | %s | %s", m.system, m.version, m.model, adapter);
}
struct Asked {
  std::shared_ptr<void> web{};  // as long as the answer is on its way
  Later<WebAnswer> answer{};
};
Asked ask_web(const std::string& address) {
  Asked asked;
  if constexpr (!IN_BROWSER) {
    const auto web = std::make_shared<Web>();
    asked = {web, web->ask({.url = address, .seconds = MOVE_PATIENCE})};
  }
  return asked;
}
/// Its folders stay: the graphics driver has opened them already, and would keep nothing in this run.
bool clear(const fs::path& at) {
  std::error_code e;
  if (!fs::is_directory(at, e)) return fs::remove(at, e);
  std::vector<fs::path> files;
  for (fs::recursive_directory_iterator i(at, e), end; !e && i != end; i.increment(e)) if (!i->is_directory(e)) files.push_back(i->path());
  for (const fs::path& file : files) fs::remove(file, e);
  return !files.empty();
}
}  // namespace

Falls::Falls(const Arguments& a, fs::path where, const std::string& adapter) : args(a), folder(std::move(where)) {
  if (args.has("--autotest")) {  // it leaves the mark of a real run where it is
    if (args.has("--crashtest") && fs::exists(folder / "running.flag")) tell_of(read_file(folder / "crumbs.txt").text, adapter);
    return;
  }
  const std::optional<std::string> stages = begin_run(folder);
  if (stages) {
    tell_early(tell_of(*stages, adapter));
    mend();
  }
  bool phone = args.has("--phone");
  if constexpr (IN_BROWSER) phone |= page::about().phone;
  if (phone) choose_picture(stages.has_value());
  const Machine m = this_machine();
  crumb(phrase("start %s %s %s", m.model, m.version, adapter));
}
Falls::~Falls() { end_run(); }

// ---- what is told

std::string Falls::log_part(const fs::path& log, const std::string& adapter) {
  const Content c = read_file(log);
  if (!c) return {};
  std::vector<std::string_view> all = split(std::string_view(c.text), '\n'), errors;
  while (!all.empty() && all.back().empty()) all.pop_back();
  for (const std::string_view line : all) if (line.find("ERROR") != line.npos || line.find("at: ") != line.npos) errors.push_back(line);
  const std::string text = phrase("%s | %s | %s\n--- errors ---\n%s\n--- end of log ---\n%s", log.string(), this_machine().system, adapter,
                                  lines_from(errors, ERRORS), lines_from(all, LAST_LINES));
  return cut(text, c_crash::LONGEST);
}

/// Keeps the game's server's report, and gives the longer one of the update service.
std::string Falls::tell_of(const std::string& stages, const std::string& adapter) {
  const std::string log = log_part(folder / "engine_prev.txt", adapter), about = machine_words(adapter);
  const auto written = [&](std::string_view first, std::string_view what) {
    return phrase("%s%s\n--- stages of the run that fell ---\n%s\n%s", first, about, what.empty() ? "(none)" : what, log);
  };
  const size_t from = stages.size() > STAGES ? stages.find('\n', stages.size() - STAGES) + 1 : 0;
  report = written("", std::string_view(stages).substr(from));
  return written("EARLY " + local_now() + " | ", stages);
}

/// The program waits some seconds for the answer: what felled the run before may fell this one at once.
void Falls::tell_early(const std::string& text) {
  telling = true;
  if constexpr (IN_BROWSER) {
    told = page::post("/crash", cut(text, LONGEST_EARLY));
  } else {
    const ProgramFiles files;
    const std::string address = UpdateRoutes(args, read_operator(files)).endpoint(first_server(args, folder, files).host, "crash");
    Web web;
    Later<WebAnswer> answer = web.ask({
        .url = address,
        .method = "POST",
        .headers = {"Content-Type: text/plain"},
        .body = cut(text, LONGEST_EARLY),
        .seconds = PATIENCE,
    });
    for (const double end = seconds_now() + PATIENCE + 1; !answer.here() && seconds_now() < end;) std::this_thread::sleep_for(std::chrono::milliseconds(5));
    const bool good = answer.here() && answer.take().status == 200;
    say("SCREEN the fallen run told the server: %s", good ? "true" : "false");
    told.give(good);
  }
}

/// The game's server hears of it once its player is in the world, unless the update service has heard.
void Falls::tell_server(Screen& screen) {
  if (telling && told.here() && told.take()) report.clear();
  if (!report.empty()) screen.main.calls.send(SERVER, c_crash{cut(report, c_crash::LONGEST)});
  report.clear();
}

// ---- what is done about it

std::vector<std::string> Falls::repair(const fs::path& folder, i64& falls) {
  falls = std::max<i64>(0, to_whole(read_file(folder / COUNT).text)) + 1;
  write_whole(folder / COUNT, std::to_string(falls));
  std::vector<std::string> gone;
  if (falls < 2) return gone;
  for (const char* name : {"shader_cache", "vulkan", "packs/code.pack", "packs/code.json"}) if (clear(folder / name)) gone.emplace_back(name);
  return gone;
}

void Falls::mend() {
  i64 falls = 0;
  const std::vector<std::string> gone = repair(folder, falls);
  if (falls < 2) return;
  const std::string names = gone.empty() ? "nothing to clear" : joined(gone);
  crumb(phrase("self-repair after %d falls in a row: cleared %s", falls, names));
  say("SCREEN self-repair after %d falls: cleared %s", falls, names);
}

void Falls::choose_picture(bool fell) {
  phone_safe = fell;
  Store store(folder);
  SettingsFile settings(store, "settings.cfg");
  settings.set("phone", "safe", fell);
  const i64 quality = settings.get("picture", "quality").whole();
  if (fell && quality) {
    settings.set("picture", "quality", 0);
    crumb(phrase("quality %d put back to 0", quality));
    quality_fell = true;
  }
  settings.save();
  crumb(phrase("phone profile: %s dots=%.2f", fell ? "SAFE (the phone's lowest)" : "phone", settings.get("phone", "dots").real(1)));
}

// ---- while it runs

void Falls::note_second(const Screen& screen) {
  const auto word = [](bool yes) { return yes ? "true" : "false"; };
  crumb(phrase("t=%d frames=%d fps=%d linked=%s door=%s world=%s mem=%dMB", time, frames, frames - frames_before,
               word(screen.connection.linked()), word(screen.entry && screen.entry->login), word(bool(screen.player)), memory_in_use() >> 20));
  frames_before = frames;
  next_second = std::floor(time) + 1;
}

void Falls::frame(Screen& screen, double dt) {
  if (frames == 0 && args.text("--connect=").empty() && !args.has("--autotest") && screen.main.files.released()) screen.tasks.run(look_for_move(screen));
  time += dt;
  if (++frames <= 4) crumb(phrase("picture %d (%s)", frames, screen.player ? "in the world" : "at the door"));
  if (time >= next_second && time <= WATCHED) note_second(screen);
  if (!screen.player) return;
  if (!std::exchange(in_world, true)) {
    crumb("in the world");
    tell_server(screen);
  }
  const double clock = screen.main.clock;
  if (quality_fell && clock > TOLD_AT) {
    quality_fell = false;
    screen.notices.mention("Data trecută jocul s-a închis la o grafică mai mare, așa că a pornit pe calitatea scăzută. O poți ridica din nou din Setări.");
  }
  if (clock > STAYED_UP && !args.has("--autotest") && !std::exchange(cleared, true)) screen.main.data.remove(COUNT);
  if (phone_safe && clock > SAFE_HELD && !std::exchange(held, true)) crumb("safe held a minute");
}

// ---- a server that has moved

std::string Falls::moved_to(const std::string& notice, const std::string& now) {
  constexpr const char* OF_HOSTS = "abcdefghijklmnopqrstuvwxyzABCDEFGHIJKLMNOPQRSTUVWXYZ0123456789.-";
  const std::string host(trim(split(trim(notice), '\n')[0]));
  const bool good = host.size() >= 3 && host.size() <= 80 && host.find_first_not_of(OF_HOSTS) == host.npos;
  return good && host != now ? host : "";
}

/// Believed only when it comes over HTTPS: whoever carries an open line could send players, and their passwords, anywhere.
Task<> Falls::look_for_move(Screen& screen) {
  const std::string host = screen.connection.address;
  UpdateRoutes routes(screen.main.args, read_operator(screen.main.files));
  routes.port = screen.main.args.whole("--movedport=", routes.port);
  const std::string address = routes.endpoint(host, "moved.txt");
  if (!address.starts_with("https://")) co_return;
  Asked asked = ask_web(address);
  const WebAnswer a = co_await asked.answer;
  say("SCREEN moved? %s -> %s, http %d", address, a.error.empty() ? "0" : a.error, a.status);
  const std::string next = a.error.empty() && a.status == 200 ? moved_to(a.body, host) : "";
  if (next.empty()) co_return;
  const bool written = co_await screen.main.data.write("server.txt", next + "\r\n");
  if (!written) co_return;
  say("SCREEN the server moved to %s: starting again", next);
  screen.main.data.wait();
  if constexpr (!IN_BROWSER) restart(screen.main.args);
}
