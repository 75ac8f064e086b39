// Tools that feel out solid ground with rays and print what they meet.
#pragma once

struct World;

void probe_crypt(const World& world);
void probe_tower(const World& world);
