#include "engine/base/log.h"
#include "game/hub/screen/screen.h"
#include "game/hub/screen/selftest.h"
#include "game/ui/windows/screen/windows.h"

namespace {
const Switch OPEN{"--open=bag,market@4",
                  "opens these windows at that second: mats, graph, devclick, group, sub, academy, goals, guild, cook, keys, settings, settings2, "
                  "schemes, fac, calendar; beside her or him also rune, mut, mut1, mut2"};
/// What `--open=` says in place of a window's own name, and what is pressed there once it is open.
constexpr struct { std::string_view word, window, press; } WORDS[] = {
    {"mats", "bag", "materials"},
    {"devclick", "bag", "Dispozitiv de decriptare"},
    {"sub", "subclass", ""},
    {"cook", "cooking", ""},
    {"rune", "runes", ""},
    {"mut", "lab", ""},
    {"mut1", "lab", "Corp"},
    {"mut2", "lab", "Spate"},
    {"keys", "help", ""},
    {"settings2", "settings", "Taste"},
    {"schemes", "combos", ""},
    {"fac", "faction", ""},
};

Task<> open(Screen& s, std::string word) {
  const auto row = std::find_if(std::begin(WORDS), std::end(WORDS), [&](const auto& r) { return r.word == word; });
  if (row == std::end(WORDS)) co_return s.windows->open(word);
  s.windows->open(row->window);
  if (row->press.empty()) co_return;
  co_await after(0.5);
  co_await TrialHands::open(s, std::string(row->window));
  s.test->hands.press(row->press);
  if (word != "devclick") co_return;
  co_await after(0.5);
  const auto is_open = [&](std::string_view window) { return s.windows->is_open(window) ? "true" : "false"; };
  say("AUTOTEST devclick: bag %s decryptor %s", is_open("bag"), is_open("decryptor"));
}
}  // namespace

void add_window_trials(Screen& s) {
  s.test->carry_out(OPEN, 4, [&s](const std::string& words) {
    for (const std::string_view word : split(words, ',')) s.tasks.run(open(s, std::string(word)));
  });
}
