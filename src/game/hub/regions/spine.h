// Server: this program's place in the land. With `--regions` the land is divided among several programs, each with a region and a
// channel; else this one has all of it.
#pragma once
#include "game/hub/regions/follower.h"
#include "game/hub/regions/leader.h"
#include "game/hub/regions/programs.h"

class Spine {
 public:
  explicit Spine(Main& main);
  void step(double dt) { if (end) end->step(dt); }

  const std::string own;                         // this program: "vale", "jungla2"
  const regions::Channels channels;
  i64 port_of(const std::string& program) const { return base_port + regions::offset_of(program); }

  bool split() const { return bool(end); }
  /// Whose a place is for somebody who stands there and plays here.
  std::string region_of(const vec3& place) const;
  /// Whether what stands there is this program's to run. Each thing of the land is run by one program of its channel.
  bool owns(const vec3& place) const;
  /// The same for what is one for all channels, such as a fort that somebody holds: the region's first channel runs it.
  bool owns_for_all(const vec3& place) const { return owns(place) && regions::chan_of(own) == 1; }

  // Null in a whole land; the second and third are the same line's end as seen from its side.
  std::unique_ptr<LineEnd> end;
  Leader* leader = nullptr;                      // on the main program
  bool follows() const { return end && !leader; }  // on the others

 private:
  Main& main;
  const i64 base_port;
};
