#include "game/things/screen/selftest.h"
#include "engine/base/log.h"
#include "game/hub/screen/screen.h"
#include "game/hub/screen/selftest.h"
#include "game/people/player/player.h"
#include "game/things/requests/requests.h"
#include "game/ui/windows/screen/windows.h"

namespace {
const Switch DO{"--do=potion:0@9;repair:0@12", "asks for any such word with its number"};
const Switch BUY_MOUNT{"--buymount=0@6", "buys the merchant's first mount"};
const Switch SWITCHES[] = {
    {"--mount", "he mounts, once he has something to ride"},
    {"--pet=0 --job=1 --jobs=1,3", "calls a pet, takes a job, or asks for it so many times"},
    {"--cookeat", "beside a camp fire: cooks soup and eats it"},
};

void ask(Screen& s, std::string_view word, i64 n) { s.main.calls.send(SERVER, c_item{std::string(word), n}); }

Task<> get_on(Screen& s) {
  double again = 6;
  co_await TrialHands::playing(s, again);
  while (!s.player || s.player->mount.empty()) {
    if (s.player && s.main.clock >= again) {
      ask(s, "mount", -1);
      again = s.main.clock + 2;
    }
    co_await next_step();
  }
  say("AUTOTEST mounted at t=%.1f", s.main.clock);
}

Task<> take_jobs(Screen& s, i64 job, i64 times) {
  co_await TrialHands::playing(s, 14);
  ask(s, "job", job);
  while (--times > 0) {
    co_await after(1.5);
    ask(s, "job", job);
  }
  s.windows->open("goals");
}

Task<> call_pet(Screen& s, i64 pet) {
  co_await TrialHands::playing(s, 30);
  ask(s, "pet", pet);
  s.windows->open("goals");
  say("AUTOTEST pet %d", pet);
  co_await after(3);
  s.windows->shut("goals");
}

Task<> cook_and_eat(Screen& s) {
  co_await TrialHands::playing(s, 14);
  ask(s, "cook", 0);
  co_await TrialHands::playing(s, 16);
  ask(s, "eat", 0);
}
}  // namespace

void add_request_trials(Screen& s) {
  const Arguments& args = s.main.args;
  if (args.has("--mount")) s.tasks.run(get_on(s));
  if (args.has("--cookeat")) s.tasks.run(cook_and_eat(s));
  if (const std::string pet = args.text("--pet="); !pet.empty()) s.tasks.run(call_pet(s, to_whole(pet)));
  if (const std::string job = args.text("--job="); !job.empty()) s.tasks.run(take_jobs(s, to_whole(job), 1));
  const std::string jobs = args.text("--jobs=");
  if (const auto parts = split(std::string_view(jobs), ','); parts.size() == 2) s.tasks.run(take_jobs(s, to_whole(parts[0]), to_whole(parts[1])));
  s.test->carry_out(DO, 0, [&s](const std::string& what) {
    const auto parts = split(std::string_view(what), ':');
    ask(s, parts[0], to_whole(parts.back()));
  });
  s.test->carry_out(BUY_MOUNT, 0, [&s](const std::string& n) { ask(s, "buy_mount", to_whole(n)); });
}
