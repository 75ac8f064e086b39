// Cybercity's terminal, where one becomes a hacker.
#pragma once

class Screen;

/// The key "talk" asks first and acts when it is pressed again soon.
void add_terminal(Screen& screen);
