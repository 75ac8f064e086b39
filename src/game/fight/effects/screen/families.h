// What draws the reports of each family of effects, and what they lend each other.
#pragma once
#include "game/fight/effects/screen/stage.h"

void draw_felt(Stage& on);
void draw_blows(Stage& on);
void draw_missiles(Stage& on);
void draw_spells(Stage& on);
void draw_skill_starts(Stage& on);
void draw_warrior(Stage& on);
void draw_assassin(Stage& on);
void draw_hunter(Stage& on);
void draw_mage(Stage& on);
void draw_protector(Stage& on);
void draw_hacker(Stage& on);
void draw_rewind(Stage& on);
void draw_subclasses(Stage& on);
void draw_duties(Stage& on);
void draw_runes(Stage& on);
void preview_runes(class EffectPreview& with);  // of `--runefx=`

/// How missiles, warnings and bursts of a kind are coloured; `otherwise` for one that has no colour.
Color spell_color(std::string_view what, Color otherwise);
void draw_burst(Stage& on, vec3 at, double radius, std::string_view what, int step);
void draw_missile(Stage& on, std::string what, vec3 from, vec3 to, double seconds, int step);
void show_arrow(Vfx& fx, vec3 at, vec3 way, double size = 1);  // in this frame; 1 m long, `at` is its middle
/// What a missile of a weapon's rune sheds on its way, and leaves where it lands; nothing for others.
void draw_rune_missile(Stage& on, std::string_view what, vec3 from, vec3 to, double seconds);
/// Somebody's double in light, a little behind him, that does his move, or another.
void draw_twin(Stage& on, DrawnBody& who, Color color, std::string move = {});
void draw_forge_dash(Stage& on, DrawnBody& who, int step);  // a charge: he glows as if fresh from the fire
