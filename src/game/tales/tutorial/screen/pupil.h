// For trials: somebody who has never seen the game. He does what the cards ask and goes where the arrows lead, by keys alone.
#pragma once

class Screen;

void add_pupil(Screen& screen);  // --firsthour
