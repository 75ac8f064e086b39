// Places that are closed off from the open land, though they lie in the same world. Of expeditions and raids there are copies, far in the
// east: who is in one sees, hears and strikes nobody outside it.
#pragma once
#include "engine/base/numbers.h"

class Ground;

struct Closed {
  enum Kind : u8 { NONE, EXPEDITION, RAID, CRYPT, TOWER } kind = NONE;
  int copy = 0;
  explicit operator bool() const { return kind != NONE; }
  bool operator==(const Closed&) const = default;
};
/// The one that holds a point; of copies at any height.
Closed closed_at(const Ground& ground, const dvec3& at);
/// The same for copies alone, which need no ground.
Closed copy_at(const dvec3& at);
/// One stands in a copy, the other doesn't stand in it.
bool apart(const dvec3& a, const dvec3& b);
/// Where somebody comes out whom it holds when what he was in is over, x and z.
dvec2 way_out(const Ground& ground, const Closed& from);
/// The eye of who is there stays between its walls; elsewhere walls open to it.
bool keeps_eye_in(const Closed& place);
/// How far one gets on a way in such a place before a wall comes nearer than `round`: metres, at most the way's length.
double free_way(const Ground& ground, const Closed& place, const dvec3& from, const dvec3& way, double round);
