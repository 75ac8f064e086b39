// What lies over the world while one plays. The HUD knows no other feature: whoever has something to show there adds himself.
//
// A panel of one's own is a layer. It lays out by `places()` and tells what it covers, so that names and numbers keep off it:
//
//   ui.layers.add(UI::HUD, [this] {
//     if (!screen.player) return;
//     const auto held = screen.hud->scaled();    // HUD units from here on, for ui.size() too
//     const Rect r = screen.hud->places().minimap;
//     ...
//     screen.hud->take(r);
//   });
//
// What comes and goes has no place of its own. It joins UI::BETWEEN, after those that have one, and finds its room where they leave it:
//
//     if (const auto r = screen.hud->fit({200, 24}, screen.hud->places().free, {0.5, 1})) ...
//
// Words at a place of the world are asked for in each frame, and said as long as they hold:
//
//   hud.words.add(Hud::PLACES, [this, &hud](const Player& me) { if (near_table(me)) hud.say({spot, "G - joacă table sau remi"}); });
#pragma once
#include "engine/base/joined.h"
#include "engine/canvas/seldom.h"
#include "engine/canvas/taken.h"
#include "game/ui/hud/screen/names.h"
#include "game/ui/hud/screen/places.h"

class Player;
class Screen;
struct Room;

struct Banner {                     // of the place where one is: its name and what to do there
  std::string title, line;
};

class Hud {
 public:
  explicit Hud(Screen& screen);

  // ---- size
  std::vector<double> sizes() const;  // that may be chosen, and differ in this window
  void set_size(double size);
  double size() const { return chosen; }
  /// Makes HUD units hold until the result ends. They never grow so large that the window is too small for the HUD.
  [[nodiscard]] Canvas::Held scaled() const;
  const HudPlaces& places() const { return now; }  // of this frame, in HUD units
  /// The size of letters that people read, in HUD units: a small window's HUD makes them no smaller than can be read.
  double readable(double letters) const { return std::max(letters, 11 / scale()); }
  int frames_a_second() const { return fps; }

  // ---- what others show
  Joined<std::function<std::optional<Banner>()>> banners;   // the first that answers is shown
  /// Under the banner, one below another, in HUD units; each takes from the room what it covers. PLAYER, MONSTER: who is looked at.
  enum Top { RAID, FASTEST, CHIEF, INVITATION, PLAYER, MONSTER, STRIKES };
  Joined<std::function<void(Room&)>> top;
  /// Under what stands there already; false where it would come under a thumb.
  bool fits_top(const Room& room, double height) const;
  /// Who says his words earlier keeps their place. First come those who name none: people and graves.
  enum Words {
    ABOUT = 1,  // what lies about or is offered here
    TASKS,      // their places and signs
    CYBERCITY,
    PLACES,     // tables, entrances, devices
    DISTRICT,
    TOWER
  };
  Joined<std::function<void(const Player& me)>> words;
  void say(Word word) { names.say(std::move(word)); }
  /// Lines over a player's name, the lowest first, and the colour of his name, which the first that answers gives.
  enum Tags { GUILD, OWN_TITLE, RANK };
  enum Colors { FOE, GROUP, BOUGHT };
  Joined<std::function<std::optional<Tag>(const Player&)>> tags;
  Joined<std::function<std::optional<Color>(const Player&)>> colors;
  Joined<std::function<std::optional<Gem>(const Player&)>> gems;
  /// Whose name has its place before others' names.
  Joined<std::function<bool(const Player&)>> friends;
  /// What the key "talk" does with somebody of the village now, in place of his service.
  Joined<std::function<const char*(const Person&)>> customs;

  // ---- what is written where, in this frame; rectangles in the units that hold now
  void take(const Rect& r) { taken.add(pixels(r)); }
  bool free(const Rect& r, double apart = 0) const { return taken.free(pixels(r), apart); }
  /// Room for something so large within an area, as near as can be to where it would like to stand there: {0.5, 1} is the middle of
  /// its lower edge. It goes up or down before it leaves its column, and doesn't cover the own character; where it `was` he may walk under it.
  std::optional<Rect> fit(vec2 size, const Rect& within, vec2 wish, const Rect& was = {}) const;

  void drawn();                     // all of it, in this frame: takes the time

 private:
  void begin();
  void draw_top();
  void draw_banner(Room& room);
  void draw_points();               // that wait to be spent
  void draw_picture_line();
  Rect pixels(const Rect& r) const;
  double scale() const;
  double roomy() const;             // the size up to which all has its place in this window
  Screen& screen;
  Taken taken;
  double chosen = 1;
  double second = 0;                // of which the pictures are being counted
  int pictures = 0, fps = 0;
  i64 from = 0, spent = 0, timed = 0;  // when this frame's HUD began, what all cost so far, in microseconds; how many frames
  Seldom picture_line{0.25};
  Rect points_at;                   // in the last frame
  Names names;
  HudPlaces now;
};
