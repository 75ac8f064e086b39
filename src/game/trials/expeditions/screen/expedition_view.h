#pragma once

class Screen;

/// The window at an entrance, what the key "talk" does in an expedition, and how far its run has come.
void add_expeditions(Screen& screen);
