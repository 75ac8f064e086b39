// What somebody offers the player, one card after another: he accepts, or comes back later.
#pragma once

class Screen;

void add_offers(Screen& screen);
