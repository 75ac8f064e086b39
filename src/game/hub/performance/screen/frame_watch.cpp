#include "game/hub/performance/screen/frame_watch.h"
#include <fstream>
#include <thread>
#include "engine/base/clock.h"
#include "engine/base/contains.h"
#include "engine/base/crumbs.h"
#include "engine/base/log.h"
#include "engine/base/machine.h"
#include "engine/base/profile.h"
#include "engine/base/switches.h"
#include "engine/base/words.h"
#include "engine/draw/chip.h"
#include "engine/draw/standing.h"
#include "game/fight/screen/fight_view.h"
#include "game/hub/performance/messages.h"
#include "game/hub/screen/screen.h"
#include "game/land/scenery/screen/quality.h"

namespace {
const Switch SWITCHES[] = {
    {"--perflog --hitchms=100", "every 8 s: how fast pictures come, and the longest of those that took longer than this"},
    {"--cpuslow=4", "as if the processor were so much slower: after 40 s he is told what helps"},
    {"--steps60", "always 60 physics steps a second, however slow the computer is"},
};

constexpr double WINDOW = 10, REPORT = 30, REPORT_SOON = 8, SETTLED = 3;  // seconds
constexpr size_t WORST = 8;
constexpr double USUAL = 1620;                                           // microseconds that the probe takes at full speed
constexpr i64 TOLD_AGAIN = 3 * 86400;

std::string processor_name() {
  std::ifstream in(IN_BROWSER ? "" : "/proc/cpuinfo");
  for (std::string line; std::getline(in, line);)
    if (line.starts_with("model name")) return std::string(trim(std::string_view(line).substr(line.find(':') + 1)));
  return "?";
}
/// A little work that is always the same, in microseconds; the best of three.
i64 probe_processor() {
  i64 best = INT64_MAX;
  for (int round = 0; round < 3; ++round) {
    const i64 from = microseconds();
    std::vector<vec3> places(256);
    std::unordered_map<int, double> sums;
    double sum = 0;
    for (int i = 0; i < 160'000; ++i) {
      sum += std::sin(i * 0.001) * 1.0001;
      sums[i % 256] = sum;
      places[size_t(i % 256)] = normalize(vec3(float(sum), float(i), 0.5f));
    }
    if (sums.size() + places.size() > 0) best = std::min(best, microseconds() - from);
  }
  return best;
}
}  // namespace

FrameWatch::FrameWatch(Screen& s)
    : screen(s),
      wordy(s.main.args.has("--perflog")),
      hitch_ms(s.main.args.real("--hitchms=", 100)),
      slower(s.main.args.real("--cpuslow=", 1)),
      processor(processor_name()) {
  s.steps[Screen::BEFORE_BODIES].add([this](double dt) {
    if (screen.player && screen.window.focused()) frame(dt);
    else last = 0, pace = {};  // nobody looks: what is slow now says nothing
  });
}

void FrameWatch::frame(double dt) {
  if (!std::exchange(began, true)) {
    Profile::on = true;
    Profile::report();
    hear_arrivals();
  }
  look_for_hitch();
  note_picture(dt);
  Profile::frame(dt * 1000, screen.main.clock > 12);
  since_report += dt, ++reported;
  if (since_report > (wordy ? REPORT_SOON : REPORT)) report();
  if (std::exchange(most, screen.most_frames) != screen.most_frames) pace = {};  // he wants another pace
  const double a_second = pace.over(dt, WINDOW);
  if (a_second <= 0) return;
  weigh_processor(a_second);
  judge(a_second);
}

/// What the last picture took, for the profile; scaled so that its report tells calls, things and thousands of triangles.
void FrameWatch::note_picture(double dt) const {
  const auto& drawn = screen.view.spent;
  Profile::add("ENGINE_frame", whole(dt * 1e6));
  Profile::add("ENGINE_draws_k", drawn.draws * 1000);
  Profile::add("ENGINE_objects_k", drawn.things * 1000);
  Profile::add("ENGINE_prims_M", drawn.triangles);
  if (chip.ms >= 0) Profile::add("ENGINE_gpu", whole(chip.ms * 1000));
  Profile::add("ENGINE_rcpu", whole((drawn.pick + drawn.send + drawn.draw) * 1000));
}

double FrameWatch::steps_now() const { return steps > 0 ? steps : screen.main.args.has("--phys30") || screen.ui.phone() ? 30 : 60; }

void FrameWatch::judge(double pace) {
  using namespace pace_rules;
  PictureQuality& picture = *screen.picture;
  const Arguments& args = screen.main.args;
  const Device device = IN_BROWSER ? Device::BROWSER : screen.ui.light() ? Device::PHONE : Device::COMPUTER;
  const double now = steps_now(), dots = picture.phone_dots();
  const Change c = pace_rules::judge({
      .device = device,
      .pace = pace,
      .clock = screen.main.clock,
      .quality = picture.quality,
      .dots = dots,
      .steps = now,
      .most = screen.most_frames,
      .steps_fixed = args.has("--phys30") || args.has("--steps60") || !args.text("--slowmo=").empty(),
      .fell_back = fell_back,
  });
  if (c.quality >= 0) {
    picture.set_quality(c.quality);
    picture.phone_reach();
    const char* name = c.quality ? "medie" : "scăzută";
    screen.notices.mention(screen.ui.fingers() ? phrase("Telefonul nu ținea pasul (%d cadre/s): grafica e acum %s.", pace, name)
                                               : phrase("Calculatorul nu ținea pasul (%d cadre/s): grafica e acum %s.", pace, name));  // in a browser
  }
  if (c.dots > 0 && !(picture.phone_safe && c.dots > dots)) {
    picture.set_dots(c.dots);
    crumb(phrase("dots %.2f at %d fps", c.dots, pace));
    if (dots >= 1) screen.notices.mention(phrase("Telefonul nu ținea pasul (%d cadre/s): lumea se desenează acum cu mai puține puncte.", pace));
  }
  const bool lighter = (c.dots > 0 && c.dots < dots) || (c.steps > 0 && c.steps < now);
  fell_back |= raised && lighter;  // what was too much isn't tried again in this run
  raised |= c.dots > dots || c.steps > now;
  if (c.steps > 0) {
    steps = c.steps;
    crumb(phrase("pc steps %d at %d fps", steps, pace));
  }
}

void FrameWatch::weigh_processor(double pace) {
  if (probe && probe->here()) {
    slow_now = double(probe->take()) / USUAL * slower;
    slow_best = std::min(slow_best, slow_now);
    probe.reset();
    if (wordy || screen.main.args.has("--prof")) say("CPUPROBE t=%.0f now=%.2f best=%.2f pace=%d", screen.main.clock, slow_now, slow_best, pace);
  }
  if (!probe && !(IN_BROWSER && slow_now > 0)) probe = screen.main.workers.run(probe_processor);  // a page has no other thread: once will do
  if (weighed || screen.ui.light() || !pace_rules::is_held_back(pace, screen.main.clock, slow_now, slow_best)) return;
  weighed = true;
  crumb(phrase("cpu slow %.1fx best %.1fx at %d fps", slow_now, slow_best, pace));
  const bool trial = slower != 1;
  const i64 now = unix_seconds();
  if (!trial && now - screen.settings.get("perf", "cpu_told").whole() < TOLD_AGAIN) return;
  if (!trial) {
    screen.settings.set("perf", "cpu_told", now);
    screen.settings.save();
  }
  const bool laptop = pace_rules::is_laptop(processor, draw::adapter());
  const std::string note = pace_rules::advice(int(pace), laptop, this_machine().system == "Windows");
  screen.notices.mention(note);
  say("CPUWARN ratio=%.2f best=%.2f laptop=%s %s", slow_now, slow_best, laptop ? "true" : "false", note);
}

FrameWatch::Counts FrameWatch::count() const {
  const draw::Art::Memory chip = screen.art.memory();
  const auto mb = [](i64 bytes) { return double(bytes) / (1 << 20); };
  return {
      .held = screen.art.held(),
      .things = screen.scene.things(),
      .programs = screen.art.looks.programs,
      .steps = screen.stepped,
      .textures = mb(chip.pictures + screen.view.memory()),
      .buffers = mb(chip.triangles + chip.table),
  };
}

void FrameWatch::look_for_hitch() {
  const double now = seconds_now(), gap = last > 0 ? (now - last) * 1000 : 0;
  last = now;
  std::vector<std::pair<i64, std::string>> grew;
  i64 all = 0;
  double process = 0, physics = 0;
  for (const Profile::Row& r : Profile::now()) {
    if (r.name.starts_with("ENGINE")) continue;
    i64& before = spent[r.name];
    const i64 more = r.spent >= before ? r.spent - before : r.spent;  // a report was taken meanwhile
    before = r.spent;
    all += more;
    if (r.name == "main_proc") process = double(more) / 1000;
    if (r.name == "main_phys") physics = double(more) / 1000;
    if (more > 2000) grew.emplace_back(-more, r.name);
  }
  const Counts is = count(), was = std::exchange(counts, is);
  const std::vector<std::string> fresh = std::exchange(arrived, {});
  if (gap <= hitch_ms || screen.main.clock < SETTLED) return;
  std::sort(grew.begin(), grew.end());
  std::string top;
  for (size_t i = 0; i < std::min<size_t>(3, grew.size()); ++i) top += phrase("%s%s:%d", i ? " " : "", grew[i].second, -grew[i].first / 1000);
  const auto& drawn = screen.view.spent;
  const double render = drawn.pick + drawn.send + drawn.draw;
  const vec3 at = screen.player->position();
  i64 seen = 0;
  screen.fight->mobs.each([&](const Mob& m) { seen += m.shape->thing().shown(); });
  const std::string line =
      phrase("t=%.0f %dms res%+d nodes%+d at=(%d,%d) mobs_seen=%d new=[%s] steps=%d proc=%.0f phys=%.1f scripts=%.1f rcpu=%.1f gpu=%.1f", screen.main.clock,
             gap, is.held - was.held, is.things - was.things, at.x, at.z, seen, joined(fresh, ","), is.steps - was.steps,
             process, physics, double(all) / 1000, render, chip.ms) +
      phrase(" top=[%s] pso=+%d up=tex%+.0f/buf%+.0f gap=%.0f fg=%d", top, is.programs - was.programs, is.textures - was.textures,
             is.buffers - was.buffers, std::max(0.0, gap - process - physics - render), screen.window.focused());
  hitches.push_back({gap, line});
  std::sort(hitches.begin(), hitches.end(), [](auto& a, auto& b) { return a.gap > b.gap; });
  if (hitches.size() > WORST) hitches.resize(WORST);
}

/// Models that come into the world: what a hitch often comes from.
void FrameWatch::hear_arrivals() {
  screen.scene.hear.push_back([this](draw::Thing thing) {
    constexpr size_t MOST = 6;
    const draw::ShapePtr shape = arrived.size() < MOST ? thing.shape() : nullptr;
    if (!shape) return;
    const std::string name = std::filesystem::path(draw::lodtiers_path(*shape)).stem().string();
    if (!name.empty() && !contains(arrived, name)) arrived.push_back(name);
  });
}

std::string FrameWatch::device() const {
  const Machine m = this_machine();
  return phrase("%s %s | %s | %s %dc", m.system, m.model, draw::adapter(), processor, std::thread::hardware_concurrency());
}

void FrameWatch::report() {
  const double pace = double(std::exchange(reported, 0)) / std::max(0.001, std::exchange(since_report, 0));
  const auto& drawn = screen.view.spent;
  c_perf m{
      .device = device(),
      .fps = whole(pace),
      .process = Profile::of_frame("main_proc"),
      .physics = Profile::of_frame("main_phys"),
      .draws = drawn.draws,
      .triangles = drawn.triangles,
      .things = drawn.things,
      .width = whole(screen.window.size().x),
      .height = whole(screen.window.size().y),
      .scale = screen.picture->phone_dots(),
      .quality = screen.picture->quality,
      .gpu = chip.ms,
      .render = drawn.pick + drawn.send + drawn.draw,
  };
  crumb(phrase("alive fps=%d quality=%d", m.fps, m.quality));
  if (wordy)
    say("PERFLOG fps=%d scale=%.2f q=%d process=%.1fms physics=%.1fms draws=%d prims=%d objects=%d", m.fps, m.scale, m.quality,
        m.process, m.physics, m.draws, m.triangles, m.things);
  if (!screen.main.args.has("--prof"))
    m.parts = phrase("steps=%d cpu=%.2f cpu_best=%.2f vram=%d tex=%d buf=%d ram=%d ", steps_now(), slow_now, slow_best < 1e9 ? slow_best : 0,
                     counts.textures + counts.buffers, counts.textures, counts.buffers, memory_in_use() >> 20) +
              Profile::report();
  screen.main.calls.send(SERVER, m);
  if (hitches.empty()) return;
  c_hitch h{.device = phrase("%s %s", this_machine().system, this_machine().model)};
  for (const Hitch& one : hitches) {
    if (wordy) say("HITCHLOG %s", one.line);
    h.lines.push_back(one.line);
  }
  screen.main.calls.send(SERVER, h);
  hitches.clear();
}
