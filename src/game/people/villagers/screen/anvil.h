#pragma once
class Screen;
/// Others see and hear the smith swing for a player at his anvil.
void watch_anvils(Screen& screen);
