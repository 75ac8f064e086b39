// Where effects play: what they are drawn with, who stands there, and what is felt of them.
#pragma once
#include "game/fight/effects/screen/effects.h"
#include "game/fight/effects/screen/vfx.h"
#include "game/hub/screen/bodies.h"

class Screen;
class Mobs;

/// What the start of a skill leaves on a character for a moment: others tint their effects by it. On the effects' clock.
struct SkillMark {  // in his pockets
  int step = 0;
  double step_until = -1;
  Color rune;
  double rune_until = -1;
};

class Stage {
 public:
  Stage(Screen& screen, Effects& reports, Mobs& mobs, Vfx& fx);

  Vfx& fx;
  Effects& reports;
  Mobs& mobs;
  Screen& screen;

  /// A character as he is drawn here. Who follows him for a while keeps a `Ref<DrawnBody>` and asks it in each frame.
  DrawnBody* body(Peer who) const;
  static draw::Figure* figure(const Ref<DrawnBody>& who) { return who ? who->figure() : nullptr; }
  double facing(const DrawnBody& who) const;
  vec3 ahead(const DrawnBody& who) const { return facing_of(facing(who)); }
  SkillMark& mark(const DrawnBody& who) const;
  int step_of(const DrawnBody& who) const;  // of the skill that he is at; 0 otherwise

  static Color step_color(int step);               // 0 plain to 3 perfect
  Color color_at(vec3 at, Color plain) const;      // a weapon's rune tints whatever happens round its bearer
  void jolt(vec3 at, double amount, double reach = 12) const;  // the camera, when the own character stands so near

  /// "swing", "hit" or "splash" from where it happens; what the own character feels he is told apart from that.
  void sound(vec3 at, const char* name, double db = 0, double deep = 1) const;

  Tasks& tasks;  // where effects that get a stage run
};

/// Somebody in light who moves by himself: a double, a spectral beast.
struct Spectre {
  Vfx::Image image;
  Vfx::Puppet bones;  // they play his clips
  Spectre(Vfx& fx, const draw::ModelPtr& skeleton) : Spectre(fx, skeleton, fx.image_of_light) {}
  Spectre(Vfx& fx, const draw::ModelPtr& skeleton, const draw::Material& worn) : image(fx.image(worn, skeleton.get())), bones(fx.puppet(skeleton)) {}
  void play(const std::string& clip, double rate = 1, double blend = 0, bool loop = false);
  /// Looks like `dressed`. Each frame.
  void show(const draw::Figure& dressed, const mat4& at, Color light, double dt);
};
