// The picture's quality: a preset, and the steps that make it lighter. The player's choice is kept in his settings.
#pragma once
#include "engine/base/arguments.h"
#include "engine/base/machine.h"
#include "engine/files/settings.h"
#include "game/land/scenery/screen/preset.h"

class PictureQuality {
 public:
  struct Build { bool light = false, browser = IN_BROWSER; };  // light: a phone or a browser
  static constexpr double DOTS[] = {1, 0.85, 0.72, 0.6};  // shares of a phone's points at which the world is drawn

  /// `changed` hears of each new preset.
  PictureQuality(draw::View& view, draw::Scene& scene, SettingsFile& settings, const Arguments& args, Build build, std::function<void(const Preset&)> changed);

  int quality = 1, shadow_step = 0;    // in force
  bool phone_safe = false;             // a phone's last run ended in a fall: the lightest picture
  const Preset& preset() const { return Preset::of(quality, build.light); }

  void load_quality();
  void set_quality(int q);             // 0 to 2
  void set_shadow_step(int n);         // 0 to 3
  double phone_dots();                 // 0.6 to 1
  void set_dots(double share);
  /// Small things are not drawn far away on light builds, from now on and for as long as the program runs.
  void phone_reach();

 private:
  void apply();
  void keep(const char* section, const char* key, Value value);

  draw::View& view;
  draw::Scene& scene;
  SettingsFile& settings;
  const Arguments& args;
  const Build build;
  const std::function<void(const Preset&)> changed;
  double dots = -1;                    // below 0 until it was read
};
