#include "engine/page/page.h"
#include <emscripten.h>
#include <emscripten/eventloop.h>
#include <emscripten/html5.h>
#include <GLES3/gl3.h>
#include <algorithm>
#include <cstdlib>
#include <cstring>
#include <map>
#include <memory>
#include "engine/base/crumbs.h"

// `game` is the page's own script, web/page.js.
EM_JS(char*, page_host, (), { return stringToNewUTF8(location.hostname); });
EM_JS(char*, page_door, (), { return stringToNewUTF8(location.host); });
EM_JS(char*, page_origin, (), { return stringToNewUTF8(location.origin); });
EM_JS(int, page_secure, (), { return location.protocol == "https:"; });
EM_JS(int, page_phone, (), { return game.phone; });
EM_JS(int, page_percent, (), { return game.percent(); });
EM_JS(int, page_offers, (const char* name), { return typeof SITE == "object" && UTF8ToString(name) in SITE; });
EM_JS(char*, page_write, (const char* kind, double x, double y, double w, double h, int focused, const char* text, int from, int to), {
  const before = UTF8ToString(text, from), chosen = UTF8ToString(text + from, to - from), after = UTF8ToString(text + to);
  const written = game.write(UTF8ToString(kind), [x, y, w, h], focused, before, chosen, after);
  return written ? stringToNewUTF8(written.join("\n")) : 0;
});
EM_JS(void, page_lines_told, (), { game.linesTold(); });
EM_JS(void, page_came_in, (const char* user, const char* password), { game.cameIn(UTF8ToString(user), UTF8ToString(password)); });
EM_JS(void, page_fill_screen, (int on), { game.full(on); });
EM_JS(int, page_fills_screen, (), { return !!document.fullscreenElement; });
EM_JS(int, page_may_fill, (), { return !!document.fullscreenEnabled; });
EM_JS(char*, page_pasted, (), { return stringToNewUTF8(game.pasted); });
EM_JS(void, page_copy, (const char* text), { game.copy(UTF8ToString(text)); });
// What opens there can't lead this page elsewhere.
EM_JS(void, page_open, (const char* address), { window.open(UTF8ToString(address), "_blank", "noopener"); });
EM_JS(void, page_over, (), { location.replace("over.html"); });
EM_JS(void, page_sound_begins, (), { game.soundBegins(); });
EM_JS(int, page_heard, (), { return game.sound.state == "running"; });
EM_JS(void, page_keep, (), { game.keep(); });
EM_JS(void, page_bring, (const char* name, int number), { game.bring(UTF8ToString(name)).then(good => _brought(number, good)); });

EM_JS(char*, page_begin_run, (), { const stages = game.beginRun(); return stages == null ? 0 : stringToNewUTF8(stages); });
EM_JS(void, page_keep_stages, (const char* all), { game.store("stages", UTF8ToString(all)); });
EM_JS(void, page_end_run, (), { game.endRun(); });
EM_JS(void, page_post, (const char* path, const char* text, int number), {
  fetch(UTF8ToString(path), { method: "POST", headers: { "Content-Type": "text/plain" }, body: UTF8ToString(text) })
    .then(a => _brought(number, a.status == 200), () => _brought(number, 0));
});

static std::map<int, Later<bool>> coming;
static int asked = 0;  // things of the site
extern "C" EMSCRIPTEN_KEEPALIVE void brought(int number, int good) {
  if (const auto at = coming.find(number); at != coming.end()) at->second.give(good), coming.erase(at);
}

/// SDL asks by name for the few functions of the graphics chip that it calls itself. Emscripten's own answer knows them all, and would
/// bring them all.
extern "C" void* eglGetProcAddress(const char* name) {
#define KNOWN(f) if (!std::strcmp(name, #f)) return reinterpret_cast<void*>(f)
  KNOWN(glGetString);
  KNOWN(glGetStringi);
  KNOWN(glGetIntegerv);
  KNOWN(glGetError);
  KNOWN(glBindFramebuffer);
  KNOWN(glGetFramebufferAttachmentParameteriv);
#undef KNOWN
  return nullptr;
}

namespace page {

static std::string taken(char* text) {
  std::string copy = text ? text : "";
  std::free(text);
  return copy;
}

About about() {
  return {taken(page_host()), taken(page_door()), taken(page_origin()), page_secure() != 0, page_phone() != 0};
}

static std::function<bool()> next_turn;  // a page has one program

void each_picture(std::function<bool()> turn) {
  next_turn = std::move(turn);
  const auto once = [] {
    if (next_turn()) return;
    emscripten_cancel_main_loop();
    page_over();
  };
  emscripten_set_main_loop(once, 0, false);
  emscripten_set_visibilitychange_callback(nullptr, false, [](int, const EmscriptenVisibilityChangeEvent* e, void*) -> EM_BOOL {
    crumb(e->hidden ? "paused" : "resumed");
    static int slowly = 0;  // nobody draws a hidden page, but its player is in the world
    emscripten_clear_interval(std::exchange(slowly, 0));
    if (e->hidden) slowly = emscripten_set_interval([](void*) { next_turn(); }, 1000, nullptr);
    return false;
  });
}

void soon(std::function<void()> job) {
  const auto run = [](void* p) { (*std::unique_ptr<std::function<void()>>(static_cast<std::function<void()>*>(p)))(); };
  emscripten_async_call(run, new std::function(std::move(job)), 0);
}

Later<bool> bring(const std::string& name) {
  const Later<bool> later = coming[++asked];
  page_bring(name.c_str(), asked);
  return later;
}
Later<bool> post(const std::string& path, const std::string& text) {
  const Later<bool> later = coming[++asked];
  page_post(path.c_str(), text.c_str(), asked);
  return later;
}
std::optional<std::string> begin_run() {
  char* stages = page_begin_run();
  return stages ? std::optional(taken(stages)) : std::nullopt;
}
void keep_stages(const std::string& all) { page_keep_stages(all.c_str()); }
void end_run() { page_end_run(); }
bool offers(const std::string& name) { return page_offers(name.c_str()) != 0; }
int percent() { return page_percent(); }
bool write(Line& l) {
  const std::string kind(l.kind);
  const auto [from, to] = std::minmax(l.from, l.caret);
  const std::string written = taken(page_write(kind.c_str(), l.x, l.y, l.width, l.height, l.focused, l.text.c_str(), int(from), int(to)));
  if (written.empty()) return false;
  l.caret = l.from = written.find('\n');  // where the page's caret stands
  l.text = written.substr(0, l.caret) + written.substr(l.caret + 1);
  return true;
}
void lines_told() { page_lines_told(); }
void came_in(const std::string& user, const std::string& password) { page_came_in(user.c_str(), password.c_str()); }
void full(bool on) { page_fill_screen(on); }
bool full() { return page_fills_screen() != 0; }
bool may_be_full() { return page_may_fill() != 0; }
std::string clipboard() { return taken(page_pasted()); }
void open(const std::string& address) { page_open(address.c_str()); }
void clipboard(const std::string& text) { page_copy(text.c_str()); }
void sound_begins() { page_sound_begins(); }
bool heard() { return page_heard() != 0; }
void keep_files() { page_keep(); }

}  // namespace page
