#pragma once

class Main;

/// Server: the open world's monsters, from the spawn table.
void place_monsters(Main& main);
