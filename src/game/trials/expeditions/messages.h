#pragma once
#include "engine/net/calls.h"
#include "game/trials/expeditions/hazards.h"

/// What a screen asks by the word "subnet".
enum class ExpeditionAsk : i64 { ALONE = 1, GROUP, JOIN, LEAVE, BEGIN, TAKE, DEVICE, GIVE_UP, SUN, LEAF, MOON };  // the last light the temple's seals

struct s_expedition {  // the run that he takes part in, or may join
  i64 slot = -1;       // its copy; -1: none
  i64 room = 0, left = 0;  // left: monsters
  i64 called = 0, joined = 0;
  bool begun = false, fights = false, done = false, device = false, leads = false;  // device: it is on; in the temple: its seals are lit
  i64 seals = 0;       // that are lit, in their order
  i64 bolts = 0;       // that the rod has led into the ground
  std::vector<Hazard> hazards;
  bool over() const { return slot < 0; }
  static constexpr Wire wire{"s_subnet", TO_SCREEN};
  static void fields(auto& m, auto&& f) {
    f("slot", m.slot, -1, 23);
    f("stage", m.room, 0, 2);
    f("left", m.left, 0, 100);
    f("members", m.called, 0, 5);
    f("joined", m.joined, 0, 5);
    f("started", m.begun);
    f("active", m.fights);
    f("done", m.done);
    f("term", m.device);
    f("leader", m.leads);
    f("seal_progress", m.seals, 0, 3);
    f("charges", m.bolts, 0, 10000);
    f("pending", m.hazards, 20);
  }
};
