#include "engine/window/window.h"
#include <SDL.h>
#include <algorithm>
#include "engine/base/contains.h"
#include "engine/base/log.h"
#include "engine/base/machine.h"
#include "engine/base/text.h"
#include "engine/page/page.h"

namespace {

struct KeyRow { SDL_Keycode code; Key key; const char* name; };
constexpr KeyRow KEYS[] = {
    {SDLK_BACKSPACE, KEY_BACKSPACE, "Backspace"}, {SDLK_TAB, KEY_TAB, "Tab"}, {SDLK_RETURN, KEY_ENTER, "Enter"},
    {SDLK_ESCAPE, KEY_ESCAPE, "Esc"}, {SDLK_SPACE, KEY_SPACE, "Space"},
    {SDLK_F1, KEY_F1, "F1"}, {SDLK_F2, KEY_F2, "F2"}, {SDLK_F3, KEY_F3, "F3"}, {SDLK_F4, KEY_F4, "F4"},
    {SDLK_F5, KEY_F5, "F5"}, {SDLK_F6, KEY_F6, "F6"}, {SDLK_F7, KEY_F7, "F7"}, {SDLK_F8, KEY_F8, "F8"},
    {SDLK_F9, KEY_F9, "F9"}, {SDLK_F10, KEY_F10, "F10"}, {SDLK_F11, KEY_F11, "F11"}, {SDLK_F12, KEY_F12, "F12"},
    {SDLK_LEFT, KEY_LEFT, "←"}, {SDLK_RIGHT, KEY_RIGHT, "→"}, {SDLK_UP, KEY_UP, "↑"}, {SDLK_DOWN, KEY_DOWN, "↓"},
    {SDLK_HOME, KEY_HOME, "Home"}, {SDLK_END, KEY_END, "End"}, {SDLK_PAGEUP, KEY_PAGE_UP, "PgUp"}, {SDLK_PAGEDOWN, KEY_PAGE_DOWN, "PgDn"},
    {SDLK_INSERT, KEY_INSERT, "Ins"}, {SDLK_DELETE, KEY_DELETE, "Del"},
    {SDLK_LSHIFT, KEY_SHIFT, "Shift"}, {SDLK_RSHIFT, KEY_SHIFT, "Shift"}, {SDLK_LCTRL, KEY_CTRL, "Ctrl"}, {SDLK_RCTRL, KEY_CTRL, "Ctrl"},
    {SDLK_LALT, KEY_ALT, "Alt"}, {SDLK_RALT, KEY_ALT, "Alt"}, {SDLK_LGUI, KEY_SUPER, "Super"}, {SDLK_RGUI, KEY_SUPER, "Super"},
    {SDLK_CAPSLOCK, KEY_CAPS_LOCK, "Caps Lock"}, {SDLK_APPLICATION, KEY_MENU, "Menu"}, {SDLK_PAUSE, KEY_PAUSE, "Pause"},
    {SDLK_PRINTSCREEN, KEY_PRINT, "Print"}, {SDLK_AC_BACK, KEY_BACK, "Back"},
    {SDLK_KP_ENTER, KEY_PAD_ENTER, "Num Enter"}, {SDLK_KP_PLUS, KEY_PAD_PLUS, "Num +"}, {SDLK_KP_MINUS, KEY_PAD_MINUS, "Num −"},
    {SDLK_KP_MULTIPLY, KEY_PAD_TIMES, "Num ×"}, {SDLK_KP_DIVIDE, KEY_PAD_DIVIDE, "Num /"}, {SDLK_KP_PERIOD, KEY_PAD_POINT, "Num ."},
    {SDLK_KP_0, KEY_PAD_0, "Num 0"}, {SDLK_KP_1, KEY_PAD_1, "Num 1"}, {SDLK_KP_2, KEY_PAD_2, "Num 2"}, {SDLK_KP_3, KEY_PAD_3, "Num 3"},
    {SDLK_KP_4, KEY_PAD_4, "Num 4"}, {SDLK_KP_5, KEY_PAD_5, "Num 5"}, {SDLK_KP_6, KEY_PAD_6, "Num 6"}, {SDLK_KP_7, KEY_PAD_7, "Num 7"},
    {SDLK_KP_8, KEY_PAD_8, "Num 8"}, {SDLK_KP_9, KEY_PAD_9, "Num 9"},
};

/// A printable character's key: letters count as their capitals.
Key key_of_character(char32_t c) {
  std::string one;
  add_character(one, c);
  const std::string capital = upper(one);
  std::string_view rest = capital;
  return rest.empty() ? KEY_NONE : Key(take_character(rest));
}

Key key_of(const SDL_Keysym& pressed) {
  for (const KeyRow& row : KEYS) if (row.code == pressed.sym) return row.key;
  const Key key = pressed.sym > 32 && !(pressed.sym & SDLK_SCANCODE_MASK) ? key_of_character(char32_t(pressed.sym)) : KEY_NONE;
  // Who writes Cyrillic, Greek, Hebrew or Arabic finds W and Ctrl+V where the Latin letters stand on his keys, too.
  const bool latin = key < 0x370, letter = pressed.scancode >= SDL_SCANCODE_A && pressed.scancode <= SDL_SCANCODE_Z;
  return latin || !letter ? key : Key('A' + (pressed.scancode - SDL_SCANCODE_A));
}
}  // namespace

std::string key_name(Key key) {
  for (const KeyRow& row : KEYS) if (row.key == key) return row.name;
  std::string name;
  if (key > 32 && key < 0x110000) add_character(name, char32_t(key));
  return name;
}

struct Window::System {
  SDL_Window* window = nullptr;
  SDL_GLContext context = nullptr;
  SDL_Cursor* cursors[5] = {};
  std::vector<SDL_FingerID> fingers;  // their places in this list are the numbers that the game knows
  struct { vec2 at{-1e6f}; u32 since = 0; u8 count = 0; } tap;  // the last one
  u8 clicks(const SDL_TouchFingerEvent& finger, vec2 at, float unit) {
    constexpr u32 SOON = 400;   // milliseconds
    constexpr float NEAR = 30;  // units
    if (finger.type != SDL_FINGERDOWN) return std::max<u8>(tap.count, 1);
    const bool again = finger.timestamp - tap.since < SOON && glm::distance(at, tap.at) < NEAR * unit;
    tap = {at, finger.timestamp, again ? u8(std::min(tap.count + 1, 9)) : u8(1)};
    return tap.count;
  }
  ~System() {
    for (SDL_Cursor* c : cursors) if (c) SDL_FreeCursor(c);
    if (context) SDL_GL_DeleteContext(context);
    if (window) SDL_DestroyWindow(window);
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
  }
};

std::unique_ptr<Window> Window::open(const WindowSettings& s) {
  SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");  // `next` makes a finger's pointer events itself, so that made-up fingers have them too
  SDL_SetHint(SDL_HINT_MOUSE_TOUCH_EVENTS, "0");
  SDL_SetHint(SDL_HINT_ANDROID_TRAP_BACK_BUTTON, "1");
  SDL_SetHint(SDL_HINT_NO_SIGNAL_HANDLERS, "1");
  SDL_SetHint(SDL_HINT_IME_SHOW_UI, "1");
  SDL_SetHint(SDL_HINT_VIDEO_HIGHDPI_DISABLED, "0");
  const auto refused = [](const char* what) {
    say_error("WINDOW %s: %s", what, clean(SDL_GetError()));
    return nullptr;
  };
  if (SDL_InitSubSystem(SDL_INIT_VIDEO)) return refused("no display");
  auto system = std::make_unique<System>();
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
  SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE, 0);  // the scene has a depth of its own
  const u32 looks = SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI | (s.full ? SDL_WINDOW_FULLSCREEN_DESKTOP : 0) |
                    (s.hidden ? SDL_WINDOW_HIDDEN : 0);
  system->window = SDL_CreateWindow(s.title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, s.width, s.height, looks);
  if (!system->window) return refused("can't be opened");
  system->context = SDL_GL_CreateContext(system->window);
  if (!system->context) return refused("no OpenGL ES 3.0");
  SDL_GL_SetSwapInterval(s.sync);
  SDL_StopTextInput();
  return std::unique_ptr<Window>(new Window(std::move(system)));
}

Window::Window(std::unique_ptr<System> s) : system(std::move(s)) {}
Window::~Window() = default;

void Window::take_from_system() {
  const vec2 whole = size();
  const float k = float(density());
  for (SDL_Event s; SDL_PollEvent(&s);) {
    Event e;
    switch (s.type) {
      case SDL_QUIT: e.kind = Event::CLOSE; break;
      case SDL_WINDOWEVENT:
        if (s.window.event == SDL_WINDOWEVENT_SIZE_CHANGED) e.kind = Event::SIZE;
        else if (s.window.event == SDL_WINDOWEVENT_FOCUS_GAINED) e.kind = Event::FOCUS, e.down = true;
        else if (s.window.event == SDL_WINDOWEVENT_FOCUS_LOST) e.kind = Event::FOCUS;
        else continue;
        break;
      case SDL_KEYDOWN:
      case SDL_KEYUP:
        e.kind = Event::KEY, e.down = s.type == SDL_KEYDOWN, e.repeat = s.key.repeat;
        e.key = key_of(s.key.keysym);
        break;
      case SDL_TEXTINPUT: e.kind = Event::TEXT, e.text = s.text.text; break;
      case SDL_TEXTEDITING: e.kind = Event::WRITING, e.text = s.edit.text; break;
      case SDL_MOUSEMOTION: {
        e.kind = Event::MOVE;
        e.at = vec2(s.motion.x, s.motion.y) * k;
        e.by = vec2(s.motion.xrel, s.motion.yrel) * k;
      } break;
      case SDL_MOUSEBUTTONDOWN:
      case SDL_MOUSEBUTTONUP: {
        e.kind = Event::BUTTON;
        e.down = s.type == SDL_MOUSEBUTTONDOWN;
        e.button = Button(s.button.button);
        e.clicks = s.button.clicks;
      }
        e.at = vec2(s.button.x, s.button.y) * k;
        break;
      case SDL_MOUSEWHEEL: e.kind = Event::WHEEL, e.at = pointer_at, e.by = {s.wheel.preciseX, s.wheel.preciseY}; break;
      case SDL_FINGERDOWN:
      case SDL_FINGERMOTION:
      case SDL_FINGERUP: {
        auto& fingers = system->fingers;
        auto place = std::find(fingers.begin(), fingers.end(), s.tfinger.fingerId);
        if (place == fingers.end()) {
          if (s.type != SDL_FINGERDOWN) continue;
          place = std::find(fingers.begin(), fingers.end(), -1);
          if (place == fingers.end()) place = fingers.insert(place, -1);
          *place = s.tfinger.fingerId;
        }
        e.kind = Event::FINGER;
        e.finger = u8(place - fingers.begin());
        e.down = s.type != SDL_FINGERUP;
        e.repeat = s.type == SDL_FINGERMOTION;
        e.at = vec2(s.tfinger.x, s.tfinger.y) * whole;
        e.by = vec2(s.tfinger.dx, s.tfinger.dy) * whole;
        e.clicks = system->clicks(s.tfinger, e.at, k);
        if (!e.down) *place = -1;
        break;
      }
      case SDL_MULTIGESTURE:
        if (std::abs(s.mgesture.dDist) < 1e-4f) continue;
        e.kind = Event::PINCH;
        e.at = vec2(s.mgesture.x, s.mgesture.y) * whole;
        e.by.x = 1 + s.mgesture.dDist * 2;
        break;
      case SDL_DROPFILE: SDL_free(s.drop.file); continue;
      default: continue;
    }
    put(std::move(e));
  }
}

/// A thumb that only lies on the glass leaves the pointer to the next finger: after so many milliseconds, if it has moved no further.
static constexpr u32 LIES = 600;
static constexpr double SLIPS = 12;  // units

std::optional<Event> Window::next() {
  if (waiting.empty()) take_from_system();
  while (!waiting.empty() && waiting.front().from_finger && waiting.front().finger != pointing) waiting.pop_front();
  if (waiting.empty()) return {};
  Event e = std::move(waiting.front());
  waiting.pop_front();
  const bool press = e.kind == Event::BUTTON && e.button == LEFT_BUTTON && !e.from_finger;
  if (press) mouse_down = e.down;
  if (mouse_is_finger && (press || (e.kind == Event::MOVE && !e.from_finger && mouse_down)))
    e.repeat = e.kind == Event::MOVE, e.down |= e.repeat, e.finger = 0, e.kind = Event::FINGER;
  if (e.kind == Event::FINGER && e.down && !e.repeat) {
    if (pointing >= 0 && lies_since && SDL_GetTicks() - lies_since > LIES) {
      waiting.push_front(std::move(e));
      e = {.kind = Event::BUTTON, .from_finger = true, .finger = u8(pointing), .at = vec2(-1e6f)};  // it has pressed nothing
    } else if (pointing < 0) pointing = e.finger, lies_since = std::max(1u, SDL_GetTicks()), lies_at = e.at;
  } else if (e.kind == Event::FINGER && e.finger == pointing && glm::distance(e.at, lies_at) > SLIPS * density()) lies_since = 0;
  if (e.kind == Event::FINGER && e.finger == pointing) {
    Event twin = e;
    twin.kind = e.repeat ? Event::MOVE : Event::BUTTON, twin.button = LEFT_BUTTON, twin.from_finger = true;
    if (e.repeat) twin.down = twin.repeat = false;
    waiting.push_front(std::move(twin));
  }
  if (e.from_finger && e.kind == Event::BUTTON && !e.down) pointing = -1;
  follow(e);
  return e;
}

void Window::follow(const Event& e) {
  if (e.kind == Event::KEY) {
    std::erase(keys, e.key);
    if (e.down) keys.push_back(e.key);
  } else if (e.kind == Event::BUTTON) {
    buttons = e.down ? buttons | 1u << e.button : buttons & ~(1u << e.button);
  } else if (e.kind == Event::FOCUS) {
    focus = e.down;
    if (!focus) {  // what is let go elsewhere is never heard of here
      keys.clear();
      buttons = 0;
      pointing = -1;
      system->fingers.clear();
    }
  }
  if (e.kind == Event::MOVE || e.kind == Event::BUTTON) pointer_at = e.at;
}

void Window::put_key(Key key, bool down) {
  Event e;
  e.down = down, e.key = key;
  put(std::move(e));
}

void Window::put_text(std::string_view text) {
  while (!text.empty()) {
    const char32_t c = take_character(text);
    const Key key = key_of_character(c);
    put_key(key, true);
    if (c >= 32) {
      Event e;
      e.kind = Event::TEXT;
      add_character(e.text, c);
      put(std::move(e));
    }
    put_key(key, false);
  }
}

bool Window::held(Key key) const { return contains(keys, key); }
bool Window::has_touch() const { return mouse_is_finger || SDL_GetNumTouchDevices() > 0; }

vec2 Window::size() const {
  int w = 0, h = 0;
  SDL_GL_GetDrawableSize(system->window, &w, &h);
  return {w, h};
}
double Window::density() const {
  int w = 0, h = 0;
  SDL_GetWindowSize(system->window, &w, &h);
  return w > 0 ? double(size().x) / w : 1;
}
bool Window::shown() const { return !(SDL_GetWindowFlags(system->window) & (SDL_WINDOW_MINIMIZED | SDL_WINDOW_HIDDEN)); }

void Window::show_picture() {
  SDL_GL_SwapWindow(system->window);
  if constexpr (IN_BROWSER) page::lines_told();
}
void Window::title(const std::string& text) { SDL_SetWindowTitle(system->window, text.c_str()); }
void Window::resize(int width, int height) { SDL_SetWindowSize(system->window, width, height); }
void Window::full(bool on) {
  if constexpr (IN_BROWSER) page::full(on);
  else SDL_SetWindowFullscreen(system->window, on ? SDL_WINDOW_FULLSCREEN_DESKTOP : 0);
}
bool Window::full() const {
  if constexpr (IN_BROWSER) return page::full();
  return SDL_GetWindowFlags(system->window) & SDL_WINDOW_FULLSCREEN;
}
bool Window::may_be_full() const {
  if constexpr (IN_BROWSER) return page::may_be_full();
  return true;
}
void Window::sync(bool on) { SDL_GL_SetSwapInterval(on); }

void Window::icon(int width, int height, const u8* rgba) {
  SDL_Surface* picture = SDL_CreateRGBSurfaceWithFormatFrom(const_cast<u8*>(rgba), width, height, 32, width * 4, SDL_PIXELFORMAT_RGBA32);
  if (!picture) return;
  SDL_SetWindowIcon(system->window, picture);
  SDL_FreeSurface(picture);
}

void Window::pointer(Pointer looks) {
  SDL_ShowCursor(looks != Pointer::NONE);
  if (looks == Pointer::NONE) return;
  constexpr SDL_SystemCursor KINDS[] = {  // as Pointer has them
      SDL_SYSTEM_CURSOR_ARROW, SDL_SYSTEM_CURSOR_HAND, SDL_SYSTEM_CURSOR_IBEAM, SDL_SYSTEM_CURSOR_SIZEALL, SDL_SYSTEM_CURSOR_WAIT,
  };
  SDL_Cursor*& cursor = system->cursors[int(looks)];
  if (!cursor) cursor = SDL_CreateSystemCursor(KINDS[int(looks)]);
  if (cursor) SDL_SetCursor(cursor);
}

void Window::warp(vec2 to) {
  const float k = float(density());
  SDL_WarpMouseInWindow(system->window, int(to.x / k), int(to.y / k));
  pointer_at = to;
}
void Window::capture(bool on) {
  if (!IN_BROWSER) SDL_SetRelativeMouseMode(on ? SDL_TRUE : SDL_FALSE);  // pages get the pointer too late, and with a jump
}

void Window::write_at(vec2 at, vec2 size) {
  const float k = float(density());
  const SDL_Rect place{int(at.x / k), int(at.y / k), int(size.x / k), int(size.y / k)};
  SDL_SetTextInputRect(&place);
  if (!entry) SDL_StartTextInput();
  entry = true;
}
void Window::stop_writing() {
  if (entry) SDL_StopTextInput();
  entry = false;
}

bool Window::written(std::string_view kind, vec2 at, vec2 size, std::string& text, size_t& caret, size_t& from, bool focused) {
  if constexpr (IN_BROWSER) {
    const vec2 all = this->size();
    page::Line line{kind, at.x / all.x, at.y / all.y, size.x / all.x, size.y / all.y, focused, text, caret, from};
    if (!page::write(line)) return false;
    text = line.text, caret = line.caret, from = line.from;
    return true;
  }
  return false;
}

std::string Window::clipboard() const {
  if constexpr (IN_BROWSER) return page::clipboard();
  char* text = SDL_GetClipboardText();
  std::string copy = text ? text : "";
  SDL_free(text);
  return copy;
}
void Window::clipboard(const std::string& text) {
  if constexpr (IN_BROWSER) page::clipboard(text);
  else SDL_SetClipboardText(text.c_str());
}
void Window::open_page(const std::string& address) {
  if (!address.starts_with("http")) return;
  if constexpr (IN_BROWSER) page::open(address);
  else SDL_OpenURL(address.c_str());
}
