// The program plays itself: switches walk a way, press keys, take pictures and print what happened. `--help` lists them.
#pragma once
#include "engine/base/joined.h"
#include "engine/base/ref.h"
#include "engine/base/switches.h"
#include "game/hub/screen/hands.h"
#include "game/people/player/screen/prediction.h"

class DrawnBody;
class Screen;

class SelfTest {
 public:
  explicit SelfTest(Screen& screen);

  // A feature's own trials have a switch of their own; its driver joins here, or a turn of the frame.
  enum Pilot { STILL, TOWER, WAY, RUN };               // who decides first; RUN: through a closed place
  Joined<std::function<bool(Wish&)>> pilots;           // true: it has decided the wish of the own body
  /// Once a frame, while he isn't on his way: presses keys, by `hands`. True: he has them full, and nobody after him is asked.
  enum Driver { DUEL, TASK, HUNT, LIFE };              // LIFE: a newcomer's whole first hour
  Joined<std::function<bool()>> drivers;
  TrialHands hands;
  enum Report { HUD, JUDDER, STOPS, PULLS, HINT };
  Joined<std::function<std::string(double)>> reports;  // what a line of each picture says, by its time
  /// Does what a switch asks for while he plays, each step in its turn once its second has come: `--say=hello@12;/w Ana hi@14`.
  /// `since`: where no second is said. The switch alone is one step without a text.
  void carry_out(const Switch& given_by, double since, std::function<void(const std::string& text)> does);

  /// Gives the wish of the own body instead of the keys; false when a person plays.
  bool pilot(Wish& wish);
  bool on_its_way() const { return !route.empty(); }
  std::function<std::string()> hint;  // what the screen says may follow a blow: `--hintshots=` takes pictures of it
  void skill_began();                 // the first one may bring a burst of pictures: `--burst=`
  /// For trials the camera begins as the switches say.
  void place_camera() const;
  /// With --watch the camera follows the first other player; with a kind of monster, the nearest of them.
  const DrawnBody* watched();
  void before_camera(double dt);
  void after_picture(double dt);

 private:
  void walk(Wish& wish);
  void look_around(double dt) const;
  std::string judder() const;
  std::string pulls() const;
  void picture_hint();
  void picture(double at);
  void save_picture(const std::string& name) const;

  Screen& screen;
  const bool automatic;
  std::vector<double> shots;         // clock times, taken in their order
  std::string folder;                // for pictures; none are written without
  i64 hint_shots, burst;             // pictures still to be taken
  std::string last_hint;
  std::vector<std::string> clicks;   // scripted input
  std::vector<double> look;          // a spot for the camera while nobody is in the world: x, z, distance, yaw, pitch, height
  std::vector<dvec2> route, whole_route;
  double sets_out_at = 0;            // on the server's clock
  bool loop = false, hop = false, strikes = false, struck = false, watches = false, ends = false;
  dvec3 progress_at{0};
  std::string watched_kind;
  Ref<const DrawnBody> followed;
  double progress_t = 0, side_until = 0;
  int side_n = 0;
  i64 pictures = 0;
  double pictures_t = 0;
};
