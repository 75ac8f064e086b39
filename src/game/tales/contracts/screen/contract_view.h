// The broker's contract on a screen: the talk with him and a line of the tracker.
#pragma once

class Screen;

void add_contracts(Screen& screen);
