// The help line of a skill, in the player's language, with the numbers that the skill works by.
#pragma once
#include "game/people/player/classes.h"
#include "game/ui/screen/ui.h"

std::string help_of(const UI& ui, const SkillRow& skill);
