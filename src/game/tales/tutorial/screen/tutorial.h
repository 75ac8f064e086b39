// A newcomer's first steps: one card after another asks for a deed, and passes once he has done it. Afterwards a tip comes now and
// then. What he has seen is kept in the screen's settings, for each character: who comes back goes on where he was.
#pragma once
#include <map>
#include <set>
#include "engine/canvas/canvas.h"
#include "game/tales/tutorial/screen/lessons.h"

class Player;
class Screen;

class Tutorial {
 public:
  explicit Tutorial(Screen& screen);
  const Lesson* now() const { return at < lessons.size() ? lessons[at] : nullptr; }

 private:
  static constexpr double SETTLES = 2, PRAISED = 1.2, READ = 3;       // seconds
  static constexpr double TIP_SHOW = 16, LOOKS = 1.5, BETWEEN_TIPS = 6;
  static constexpr size_t NONE = size_t(-1);

  void step(double dt);
  void change(std::string now);       // another character, or none
  void begin();
  void go(size_t to);
  bool has_done(Lesson::Deed deed) const;
  bool passed() const;
  bool plays_itself_on() const;       // in a trial nobody presses what a card asks for
  void end();
  void advise(double dt);
  void shut_tip();
  bool covered() const;               // something else is to be read first
  bool must_wait(const Tip& t) const;  // he fights, and it is no help in that

  void draw();
  void draw_lesson(const Lesson& lesson);
  void keep_place();
  Rect place_of(const Lesson& lesson) const;
  bool hangs() const;
  Rect find_place() const;
  double height_for(double wide, const Lesson& lesson) const;
  double draw_warning() const;
  void draw_tip();

  Screen& screen;
  const bool automatic;
  std::string who;                    // "ana@0"
  double waits = 0;                   // seconds until he is looked at
  std::map<std::string, size_t> left_at;  // where others stopped while this program runs

  std::vector<const Lesson*> lessons;
  size_t at = NONE;
  bool far = false;                   // he strikes from afar
  double seconds = 0, praise = 0;     // on this card; how long the last one is still praised
  struct {
    vec3 at{0};
    double yaw = 0;
    i64 clicks = 0;
  } from;                             // when the card came
  i64 felled = 0;                     // his kills as the first steps began
  double shielded = 0;                // seconds in all
  bool done = false;                  // what the card asks for; it stays until it could be read
  bool combined = false;              // a move of several keys has begun since

  const Tip* tip = nullptr;
  double tip_seconds = 0, looks_in = 0;
  struct Around {                     // what a card's place goes by
    vec2 size{0};
    bool dead = false, writes = false;
    std::vector<Rect> windows{};      // in pixels
    bool operator==(const Around&) const = default;
  } around;
  Rect stands;                        // room for the highest card of the first steps: all stand on its lower edge
  Rect card;                          // the one that is shown
  Rect tip_at;                        // in the last frame
};

bool fights_from_afar(const Player& p);
void add_tutorial(Screen& screen);
