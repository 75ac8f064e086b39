// A player's program: the world, and everything that shows it.
#pragma once
#include "engine/base/loop.h"
#include "engine/draw/figure.h"
#include "engine/draw/view.h"
#include "engine/sound/sound.h"
#include "game/ui/camera/screen/rig.h"
#include "game/hub/main.h"
#include "game/hub/screen/bodies.h"
#include "game/hub/screen/connection.h"
#include "game/hub/screen/notices.h"
#include "game/ui/keys/screen/interaction.h"
#include "game/ui/keys/screen/keys.h"
#include "game/ui/music/screen/music.h"
#include "game/people/player/screen/prediction.h"
#include "game/ui/screen/ui.h"

class CompanyView;
class Companions;
class Entry;
class FightView;
class Guide;
class Hud;
class LoadScreen;
class Maps;
class PictureQuality;
class ShadowWatch;
class QuitWindow;
class Scenery;
class SelfTest;
class ThingsView;
class Tracker;
class Villagers;
class Windows;

class Screen {
 public:
  Screen(const Arguments& args, std::filesystem::path data, Window& window, ProgramFiles files = ProgramFiles());
  ~Screen();

  void deliver();                           // takes in what the server said and what the player did
  void step(double dt);                     // one physics step: the own body
  void frame(double dt, double fraction);   // everything that happens between two pictures, in order
  bool hud_shown = true;                    // trials may leave it out of the picture
  double most_frames = 60;                  // pictures a second; 0: as many as go
  i64 stepped = 0;                          // physics steps so far
  double pace = 1;                          // of the game's time: a trial may slow it
  void quit() { over = true; }              // at once; a player is asked first, by the quit window
  bool ended() const { return over; }

  /// Who hears first of an event that no control took; true ends it.
  enum Want {
    SETTINGS,  // keys and presses that do nothing while that window is open
    WINDOWS,   // their keys
    CHAT,
    PLAYERS,   // whom he clicks
    DEEDS,     // what he does: strikes, skills, talk, potions
    MONSTERS,  // whose card he asks for
    PROGRAM    // another channel, another character
  };
  Joined<std::function<bool(const Event&)>> wants;

  // Each needs those above it.
  Main main;
  Window& window;
  SettingsFile settings;
  Keys keys;
  UI ui;
  draw::Art art;
  draw::Scene scene;
  draw::View view;
  std::unique_ptr<Scenery> scenery;
  std::unique_ptr<PictureQuality> picture;
  std::unique_ptr<ShadowWatch> shadow_watch;
  std::unique_ptr<Villagers> villagers;
  Bodies bodies;                            // whom it draws
  std::unique_ptr<Hud> hud;                 // what lies over the world
  std::unique_ptr<FightView> fight;
  std::unique_ptr<ThingsView> things;
  std::unique_ptr<CompanyView> company;     // chat, groups, other players
  std::unique_ptr<Maps> maps;
  std::unique_ptr<Tracker> tracker;         // what he is after
  std::unique_ptr<Guide> guide;             // the way there
  std::unique_ptr<Companions> companions;   // mounts and pets
  CameraRig rig;
  Connection connection;
  Notices notices;
  std::unique_ptr<Windows> windows;
  Interaction interaction;                  // what the key "talk" does here
  Sound sound;
  Music music;

  Ref<Player> player;                       // the own body; none at the door
  Prediction prediction;
  Wish wish;                                // of this step, by keys or by the pilot
  i64 clicks = 0;                           // of attack, since the own body was made
  vec3 drawn_at{0};                         // where the own body is drawn in this frame
  double least_night = 0;                   // a feast's dark: a feature's, each frame
  double night() const { return std::max(main.night(), least_night); }  // as one sees it; rules go by the hub's

  /// Where in a frame a feature has its turn.
  enum Turn : int {
    BEFORE_BODIES,  // messages and keys have been heard
    AFTER_BODIES,   // everybody stands where he is drawn: what follows him
    AFTER_CAMERA,   // what depends on the view
    TURNS
  };
  /// Places in such a turn. Most features need none and name none: they come after FIRST, in the order in which they joined.
  enum Order : int {
    FIRST = -1,   // what the others go by: the own bag, a view in place of the camera's
    // BEFORE_BODIES
    SPEECH = 1,   // what is said to the server
    GIFT,         // the window of the day
    // AFTER_BODIES
    MOVERS,       // what moves by itself and lets out effects: pets, a feast, the anvil
    EFFECTS,      // what adds to this frame's effects
    FIGHT,        // monsters and all effects
    FOE,          // whom he has picked; a raid
    NEAR,         // what shows or shuts by who and what is near: cards, counters, chests
    FEAST,        // what it offers him here
    PANEL,        // another player's, which gives way to a monster's card
    SIGNS,        // on the ground: arrows and places of tasks
    FISHING,
    // AFTER_CAMERA
    LESSONS,      // a newcomer's
    CHARMS,       // the enchantress's table
    // in each of them
    TRIALS,       // what a switch does
    LAST          // measures what the others have done
  };
  Joined<std::function<void(double dt)>> steps[TURNS];

  std::unique_ptr<SelfTest> test;                        // once the world is there
  std::unique_ptr<LoadScreen> loading;                   // while the program prepares itself
  std::unique_ptr<QuitWindow> quit_window;
  std::unique_ptr<Entry> entry;                          // the door: sign-up, login, choice of the character
  void forget_world();                                   // he is out of it: no program stands behind the screen any more
  /// What the server's program has told of its land is over: another one stands behind the screen now, or none.
  Joined<std::function<void()>> forgets;
  /// Opens a page of the game's website in the person's browser; `path` begins with "/".
  void open_site(const std::string& path);
  Services features;                                     // of what shows the world: `features.make<BountyView>(*this)`
  Tasks tasks;

 private:
  void choose_quality();
  void make_world();
  void prepare_picture();
  Task<> fetch_world();                     // in a browser, while the player is at the door already
  void hear_snapshots();
  void know(const struct PlayerRecord& r);  // makes the body at its first record
  void come_in(Player& p, const PlayerRecord& r);  // that body is the own one
  void read_keys();
  void press(const Event& key);             // keys that nobody else took
  void report_corrections();

  double jump_left = 0, strike_left = 0;    // seconds for which a tap still counts
  double report_at = 10, fps = 60;
  int warming = 2;                          // what its picture still needs: programs (2), those of things that open for the eye (1)
  bool press_taken = false;                 // the left button went down on something: while it is held it strikes nobody
  bool over = false, in_world = false;      // in_world: the own body was there once
};
