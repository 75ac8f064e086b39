// Who may pass the tunnel, and what the first to come through wins. Server.
#pragma once

class Main;

/// Every tenth tick: turns back who is below the tunnel's level, and unlocks the Hacker for whoever reaches Cybercity.
void watch_tunnel(Main& main);
/// Server: what accounts have unlocked is written by the main program of a land, and known to all.
void keep_unlocks(Main& main);
