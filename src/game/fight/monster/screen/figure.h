// A monster's drawn body: made from its kind's look, posed by what the server reports of it.
#pragma once
#include <map>
#include "engine/draw/figure.h"
#include "game/fight/monster/kinds.h"
#include "game/people/player/screen/finish.h"

/// What a body does in this frame.
struct MobPose {
  std::string move = "idle";
  i64 seq = 0;           // grows with each move that is begun
  double rate = 1;
  bool alive = true, offline = false;  // offline: a machine without power
  double pace = 0;       // metres a second over the ground, which its feet keep to; 0: as fast as `rate` says
};

class MobFigure {
 public:
  virtual ~MobFigure() = default;
  /// To place, turn and hide it, to lay something over it.
  virtual draw::Thing thing() = 0;
  virtual draw::Figure* figure() { return nullptr; }  // its bones, when it has any
  virtual void pose(const MobPose& p, double dt) = 0;

 protected:
  static double nearer(double x, double goal, double k) { return x + (goal - x) * std::min(1.0, k); }
};

/// What monsters are drawn from: read in the background, kept and shared by all of them.
class MobArt {
 public:
  explicit MobArt(draw::Scene& scene);

  struct Who {
    const Kind& kind;
    i64 level = 1, number = 0;
    bool elite = false;
    const Map* tags = nullptr;  // what makes this one special
  };
  /// Asks for everything it is made of. True when all of it is here, so that making it reads nothing.
  bool ready(const Who& who);
  void forget();                                                     // models of kinds for which nobody has asked for some minutes
  bool missing(const Who& who) { return parts_of(who).none; }  // its model isn't made yet
  /// None while it isn't ready, and for a kind whose model isn't made yet.
  std::unique_ptr<MobFigure> make(const Who& who);

  /// A shape that the game itself draws, made at its first use.
  const draw::ShapePtr& shape(const std::string& name, const std::function<draw::ShapePtr(draw::Art&)>& make) { return scene.art.once("monster: " + name, make); }
  /// A thin colour to lay over a figure.
  const draw::Material& film(const Color& color) { return scene.art.alike("film", {{"tint", color}}); }

  draw::Scene& scene;

 private:
  struct Parts {
    std::vector<std::string> files;  // body, clothes, head, weapon, then what is its own; empty names for what it hasn't
    std::vector<draw::ModelPtr> models;
    bool none = false;               // its model isn't made yet
    double asked = 0;                // seconds_now()
  };
  Parts& parts_of(const Who& who);
  std::map<std::string, Parts> parts;  // by kind, elites apart
  const PeoplePictures pictures;        // here before the first figure needs them: they are large
};

/// The shapes of a program of District 77: black glass, the light in it, and a leg for who walks. Empty for a model's file.
struct ProgramForm { draw::ShapePtr body, light, leg; };
ProgramForm program_form(MobArt& art, const std::string& model);
draw::ShapePtr program_ring(MobArt& art, bool great = false);  // what it throws on the ground, 1 m wide to each side
/// District 77's programs. `model`: for those that have a file.
std::unique_ptr<MobFigure> make_program(MobArt& art, const MobArt::Who& who, const draw::ModelPtr& model);
/// Who fell twice in one place, as he stood there: `look` tells his class, species and things.
std::unique_ptr<MobFigure> make_risen(MobArt& art, const Value& look);
/// Bodies of plain shapes, moved by formula instead of clips; none for a look that has a model. `own`: what only this kind has on it.
std::unique_ptr<MobFigure> make_shape_figure(MobArt& art, const MobArt::Who& who, const draw::ModelPtr& own);
