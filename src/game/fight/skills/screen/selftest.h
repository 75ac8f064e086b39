// The skill windows press themselves: --book, --pathclick=0, --subclick=2, --plusclick=3:2.
#pragma once

class Screen;
void add_skill_trials(Screen& screen);
