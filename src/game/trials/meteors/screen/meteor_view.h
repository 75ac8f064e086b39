// Neon from the sky, on a screen: its streak, the blow, burnt ground round the stone, the sheen of its beasts, a sign on both maps.
#pragma once

class Screen;
void add_meteors(Screen& s);
