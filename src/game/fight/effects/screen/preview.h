// Effects before the camera, without a fight: an actor does each skill's move, and is told what the server would tell.
#pragma once
#include "game/fight/effects/screen/stage.h"
#include "game/people/player/screen/seen.h"

class EffectPreview {
 public:
  /// Plays what the switches name: `--playfx=heavy,cry@8` with `--fxstep=3`; none without.
  explicit EffectPreview(Stage& on);

  double length = 0;                               // seconds, all pieces together
  double began = -1;                               // on the hub's clock

  // For a piece that is played.
  Stage& on;
  int step = 0;
  Peer me = -80;
  vec3 at(double forward, double left = 0) const;  // on the ground, from where the actor began
  double facing() const { return ahead; }
  vec3 now() const;                                // where he stands
  void act(const char* move, double rate = 1);
  void stand(vec3 at, double facing);
  Task<> go(vec3 to, double seconds);
  template <Effect E> void tell(const E& e) { on.reports.play(e); }

  Tasks& tasks;

 private:
  Task<> play(std::vector<std::string> pieces);
  void hire(const char* klass);
  void hold();
  Ref<Player> actor;
  vec3 home{0};
  double ahead = 0;
};

/// A piece: what is shown, by a character of which class, and how long.
struct PreviewPiece {
  const char *name, *klass;
  double seconds;
  Task<> (*play)(EffectPreview&);
};
std::span<const PreviewPiece> later_pieces();  // of the protector, the hacker, the subclasses and the duties
