// The feasts' sounds, made by the program itself when they are first heard.
//
//   sounds.play("bell", at);
#pragma once
#include <map>
#include "engine/sound/sound.h"

struct FeastTone { double db = 0, pitch = 1, reach = 60; };  // reach: metres

class FeastSounds {
 public:
  explicit FeastSounds(Sound& sound) : sound(sound) {}
  /// "bell", "bark", "bird", "bang", "clack", "jingle", "note", "crackle", "rain" or "snort".
  void play(std::string_view name, const vec3& at, const FeastTone& how = {});
  /// The carol's tune, which goes on as long as its lines: its note of this half second.
  void carol(const vec3& at, i64 half_second);

 private:
  Sound& sound;
  std::map<std::string_view, Clip> clips;
};
