// Words in the world: names over players, village people and monsters, what one can do or take there. What matters more gets its place
// first; what would lie on something else is left out.
#pragma once
#include <functional>
#include <optional>
#include <string>
#include <unordered_map>
#include <vector>
#include "engine/canvas/canvas.h"

class Hud;
class Player;
class Screen;
struct Mob;
struct Person;

struct Tag {                 // a line over a player's name
  std::string text;          // as it is shown
  Color color{0.75, 0.9, 1};
  double size = 12;
};

struct Gem {                 // a diamond beside a player's name
  Color color;
  bool left = false;
};

struct Word {                // at a place of the world
  vec3 at{0};
  std::string text;          // in Romanian
  Color color{1, 1, 0.7};
  double size = 14;
  double reach = 45;         // metres from the eye
  int weight = 300;          // of two that would overlap the greater one is shown
  bool key = false;          // what the key "talk" does where he stands: it does one thing, so only the first such word is shown
};

class Names {
 public:
  explicit Names(Screen& screen);
  void draw();
  void say(Word word);       // in this frame
  Rect own_figure() const;   // where the player's stands

 private:
  /// What is the same from frame to frame.
  struct Known {
    size_t made_of = 0;      // what the caption was made of
    std::string caption;
    double width = 0;
    double shown = 0;        // how much of it has faded in
    i64 frame = -1;          // in which it was drawn last
    vec2 aside{0};           // from where it belongs: of a picked foe, or whom one talks with
  };
  struct Label {
    const Mob* mob = nullptr;
    const Player* player = nullptr;
    const Person* person = nullptr;
    size_t word = 0;         // when it is none of these
    Known* known = nullptr;
    vec2 anchor{0};
    Rect place;
    Color color;
    double size = 14;        // of the letters
    int weight = 0;
    double distance = 0;     // metres from the own body
    bool strays = false;     // it stands too far from its owner to be taken for a name over his head
  };

  void gather();
  void player(const Player& p);
  void person(const Person& p);
  void monster(const Mob& m);
  void word(size_t n);
  void add(Label label);
  bool place(const Label& l, double apart = 2) const;  // whether it finds one
  /// Whom one fights or talks with at arm's length has his name over another one's, or on his side of the own figure.
  bool step_aside(Label& l, const Rect& own) const;
  bool give_way(Label& l) const;
  void draw(const Label& l);
  void tags(const Label& l);
  void gems(const Label& l) const;

  /// `who`: a number of its own; `made_of`: another one as soon as its caption changes.
  template <class Caption> Known& know(u64 who, size_t made_of, double size, Caption caption);
  /// Where a point of the world is on the screen; none behind the eye or farther from it than so many metres.
  std::optional<vec2> seen(const vec3& at, double reach) const;
  void line(vec2 middle, std::string_view text, double size, Color color) const;

  Screen& screen;
  const bool players_only;     // for trials
  std::unordered_map<u64, Known> known;
  std::vector<Label> labels;   // of this frame
  std::vector<Word> words;
  i64 frame = 0;
};
