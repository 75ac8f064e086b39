// What a screen shows of fights: the monsters, and what befalls them and their foes.
#pragma once
#include "game/fight/effects/screen/effects.h"
#include "game/fight/effects/screen/floats.h"
#include "game/fight/effects/screen/sounds.h"
#include "game/fight/effects/screen/vfx.h"
#include "game/fight/effects/screen/water.h"
#include "game/fight/monster/screen/card.h"
#include "game/fight/monster/screen/mobs.h"
#include "game/fight/screen/bars.h"
#include "game/fight/skills/screen/picked.h"
#include "game/fight/skills/screen/skill_book.h"
#include "game/people/player/screen/stats_window.h"

class Blades;
class EffectPreview;
class Fencer;
class PortraitPainter;
class Screen;
class Stage;

class FightView {
 public:
  explicit FightView(Screen& screen);  // joins the frame after all characters have moved
  ~FightView();
  /// Where the monster stands that the own character would strike or shoot at.
  std::optional<vec3> foe(const Player& me);

  Mobs mobs;
  Effects effects;
  Vfx vfx;
  const std::unique_ptr<Stage> stage;            // where effects play
  const std::unique_ptr<Blades> blades;          // what follows every character's weapon
  const std::unique_ptr<EffectPreview> preview;  // of `--playfx=`
  const std::unique_ptr<Fencer> fencer;          // for trials
  FightSounds sounds;
  Floats floats;
  FightBars bars;
  PickedFoe picked;
  MonsterCard card;
  SkillBar skills;
  SkillBook book;
  std::unique_ptr<PortraitPainter> painter;  // for trials
  StatsWindow stats;

 private:
  /// Water and rings round those who stand in them.
  void surround(double dt);
  double shades() const;
  Screen& screen;
  std::unordered_map<i64, Wading> wading;  // monsters by their numbers
};
