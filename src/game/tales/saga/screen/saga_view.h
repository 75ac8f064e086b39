// The main story on a screen: its line of the tracker, the way to its next step, the talk with Ilinca, and the choice.
#pragma once

class Screen;

void add_saga(Screen& screen);
