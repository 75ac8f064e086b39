// Effects before the camera, without a fight: an actor does each skill's move, and is told what the server would tell.
#pragma once
#include "game/fight/effects/screen/stage.h"
#include "game/people/player/screen/seen.h"

class EffectPreview;

/// A piece: what is shown, by a character of which class, and how long.
struct PreviewPiece {
  const char *name, *klass;
  double seconds;
  Task<> (*play)(EffectPreview&);
};
class EffectPreview {
 public:
  /// Plays what the switches name: `PROGRAMMES` in the source; none without.
  explicit EffectPreview(Stage& on);

  double length = 0;                               // seconds, all pieces together
  double began = -1;                               // on the hub's clock

  // For a piece that is played.
  Stage& on;
  int step = 0, turn = -1;                         // of his skills; how many pieces came before
  std::string piece;                               // its name, for one that has several
  Peer me = -80;
  vec3 at(double forward, double left = 0) const;  // on the ground, from where the actor began
  double facing() const { return ahead; }
  vec3 now() const;                                // where he stands
  void begin(i64 slot, const char* move = nullptr, double rate = 1);  // a skill
  void act(const std::string& move, double rate = 1);
  void stand(vec3 at, double facing);
  Task<> go(vec3 to, double seconds);
  template <Effect E> void tell(const E& e) { on.reports.play(e); }

  Tasks& tasks;

 private:
  struct Turn { std::string name; PreviewPiece piece; };
  Task<> play(double begins, double every);
  void hire(const char* klass);
  void hold(bool waits);
  bool plays = false;
  std::vector<Turn> programme;
  Ref<Player> actor;
  vec3 home{0};
  double ahead = 0;
};

// Each source that has some gives them here; `PIECES` in preview.cpp lists these.
std::span<const PreviewPiece> blow_pieces();
std::span<const PreviewPiece> spell_pieces();
