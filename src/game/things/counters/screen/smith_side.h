// What the bag shows at the smith's: mending, protections, and what refining a thing asks.
#pragma once

class BagWindow;
class Screen;

void add_smith_side(Screen& screen, BagWindow& bag);
