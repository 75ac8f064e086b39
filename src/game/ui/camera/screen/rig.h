// The camera behind the character: it follows, turns and zooms at the player's hand, and keeps out of walls and the ground.
#pragma once
#include "engine/draw/view.h"
#include "engine/window/window.h"

struct World;

class CameraRig {
 public:
  CameraRig(const World& world, draw::Camera& camera) : world(world), camera(camera) {}

  double yaw = 0, pitch = -0.42, dist = 9;  // radians, metres
  double focus_h = 1.35;                    // over the feet of whom it follows
  double angle = 55;                        // of the picture, from its top to its foot, in degrees
  double shake = 0, sens = 1;
  vec3 at{0, 1.4f, 2};                      // the point that it looks at

  /// By a hand that moved so far, in the system's units.
  void turn(dvec2 by);
  /// True when the event was for the camera.
  bool hear(const Event& e, const Window& window);
  /// While the mouse turns the camera the pointer is hidden and meets no edge.
  void hold_pointer(Window& window);
  /// `target`: where the followed body is drawn in this frame; none: it stays where it is. `turn`: keys, -1 to 1.
  void frame(const std::optional<vec3>& target, double turn, double dt);

  void settle();  // there at once, without a flight

  // For films.
  struct Flight { double turns = 0.05, follows = 2.2; };  // radians a second; how quickly it comes after him
  std::optional<Flight> flight;                           // it glides slowly round whom it follows
  struct Stand { dvec3 at, to; double angle = 55; };
  std::function<std::optional<Stand>()> stand;            // where it stands instead of behind him

  struct Judder { double camera = 0, him = 0; i64 n = 0; } judder;  // how unevenly the picture moves: sums

 private:
  dvec3 orbit(double elevation) const;
  dvec3 usable(dvec3 off) const;
  dvec3 nearer(dvec3 off) const;
  bool stands();
  void look(dvec3 eye, dvec3 focus);
  void fly(dvec3 him, double dt);
  bool clear(dvec3 at) const;
  dvec3 above_ground(dvec3 eye) const;
  dvec3 glided(dvec3 free, dvec3 place, double dt);
  void measure(dvec3 eye, dvec3 him, double dt);

  bool turning = false, holds_pointer = false;
  const World& world;
  draw::Camera& camera;
  dvec3 cur_off{0, 4, 8};           // from the focus to where it would be if nothing were in its way
  dvec3 aside{0}, aside_speed{0};   // from there to where it is
  double flies_at = 0;              // the pitch of its flight; 0: none yet
  struct { dvec3 eye{0}, apart{0}, eye_speed{0}, apart_speed{0}; bool known = false; } last;
};
