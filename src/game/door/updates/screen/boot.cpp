#include "game/door/updates/screen/boot.h"
#include "engine/base/log.h"
#include "game/door/updates/successor.h"

Boot::Boot(const Arguments& args, std::filesystem::path folder, Window& w)
    : updates(args, folder, ProgramFiles()), window(w), data(folder), settings(data, "settings.cfg"), ui(w, updates.files, settings, args) {
  ui.layers.add(UI::LOADING, [this] { if (loading) loading->draw(); });
  updates.say = [this](const std::string& line, const std::string& detail) { loading->say(line, detail); };
  updates.progress = [this](double done, double total) { loading->progress(done, total); };
}

Boot::End Boot::run() {
  show(std::make_unique<LoadScreen>(ui));
  tasks.run(begin(*this));
  loop.most_frames = 60;
  loop.deliver = [this] { ui.listen([this](const Event& e) { if (e.kind == Event::CLOSE) loop.stop(); }); };
  loop.frame = [this](double dt) {
    tasks.step(dt);
    if (end != CLOSED) loop.stop();
    ui.frame(dt);
    window.show_picture();
  };
  loop.run();
  updates.cancelled = true;
  tasks.clear();
  return end;
}
void Boot::show(std::unique_ptr<LoadScreen> next) { loading = std::move(next); }

Task<> Boot::begin(Boot& b) {
  if (bootstraps(b.updates.files)) {
    co_await get_world(b);
    co_return;
  }
  const bool newer = co_await update_step(b.updates);
  if (newer) b.end = NEWER;
  else co_await get_models(b);
}

Task<bool> Boot::again(Boot& b) {
  b.choice.reset();
  while (!b.choice) co_await next_step();
  co_return *b.choice;
}

Task<> Boot::get_world(Boot& b) {
  for (;;) {
    const Prepared p = co_await prepare(b.updates);
    if (p.trouble.empty()) {
      if (!p.newer) say("MOBILE BOOT READY");
      b.end = p.newer ? NEWER : WORLD;
      co_return;
    }
    say("MOBILE BOOT FAILED %s", p.trouble);
    b.loading->say("Pregătirea jocului nu s-a terminat", b.ui.t(p.trouble) + "\n" + b.ui.t("Descărcările întrerupte se reiau."));
    b.loading->offer([&b](bool retry) { b.choice = retry; });
    const bool retry = co_await again(b);
    if (!retry) break;
    b.loading->offer(nullptr);
  }
  b.loop.stop();
}

Task<> Boot::get_models(Boot& b) {
  if (b.updates.files.read_json("model_requirements.json").none()) {
    say_error("Missing model requirements");
    b.end = BROKEN;
    co_return;
  }
  auto made = std::make_unique<ModelUpdateScreen>(b.ui);
  ModelUpdateScreen& shown = *made;
  shown.choice = [&b](bool retry) { b.choice = retry; };
  b.updates.progress = [&shown](double done, double total) { shown.progress(done, total); };
  b.show(std::move(made));
  for (bool retry = true; retry;) {
    shown.working();
    const bool key = b.updates.key.has_value();
    Ensured models;
    if (key) models = co_await check_models(b.updates);
    if (key && models.ok()) {
      b.end = WORLD;
      co_return;
    }
    shown.failed();
    retry = co_await again(b);
    if (!key) {
      b.end = BROKEN;
      co_return;
    }
  }
  b.loop.stop();
}
