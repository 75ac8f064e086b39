// For trials, --take: a character who takes up what lies about and tries on each thing that he finds in his bag.
#pragma once

class BagWindow;
class Screen;

void add_bag_trial(Screen& screen, BagWindow& bag);
