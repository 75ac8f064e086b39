// Each room's own list of its features: a new one is a line there, and changes nobody else's. What only screens add: screen/rooms.h.
#pragma once

class Main;

// Both roles: what they keep on a character. `kept.keep<Fishing>("fishing", Audience::OWNER);`
void keep_people(Main& main);
void keep_things(Main& main);
void keep_tales(Main& main);
void keep_company(Main& main);
void keep_trials(Main& main);
void keep_camps(Main& main);
void keep_academy(Main& main);

// The server's services, in this order.
void serve_people(Main& main);
void serve_things(Main& main);
void serve_tales(Main& main);
void serve_company(Main& main);
// These find the open world's monsters in their places.
void serve_trials(Main& main);
void serve_camps(Main& main);
void serve_academy(Main& main);
