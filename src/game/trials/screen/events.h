// What a screen shows of the tide, a glitch and the guilds' forts.
#pragma once

class Screen;

void add_events(Screen& screen);
