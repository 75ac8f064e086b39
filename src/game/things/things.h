// Server: what changes hands. Makes the services of this room and lets its counters join.
#pragma once

class Main;

void serve_things(Main& main);
