// Server: what a player does with one of his monsters. Whoever asks has looked whether he may: `Herds::change`.
#pragma once
#include "game/camps/camp/camp.h"
#include "game/camps/herd/gear.h"

namespace care {
using beast_gear::Said;
Said release(Player& p, i64 id);
Said put(Player& p, i64 n);   // the monster's number * 1000 + a place of the bag
Said take(Player& p, i64 n);  // * 10 + a slot
Said set_duty(Player& p, i64 n);
Said merge(Player& p, i64 id, const std::set<i64>& busy);  // busy: those who stand in his camp or at a gate
Said buy_scroll(Player& p);

/// The jellies with which he begins that he still has, and what is made of them.
std::vector<i64> first_ones(const Player& p);
Layout first_camp(const std::vector<i64>& monsters);
Layout first_gate(const std::vector<i64>& monsters, size_t gate);
}  // namespace care
