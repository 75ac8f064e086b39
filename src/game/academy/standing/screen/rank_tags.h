#pragma once

class Screen;

/// Over every player his rank at the Academy, and the title of its guest.
void add_rank_tags(Screen& screen);
