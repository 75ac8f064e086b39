#pragma once
#include "engine/net/calls.h"

/// What a screen asks by the word "subnet".
enum class ExpeditionAsk : i64 { ALONE = 1, GROUP, JOIN, LEAVE, BEGIN, TAKE, DEVICE, GIVE_UP };

struct s_expedition {  // the run that he takes part in, or may join
  i64 slot = -1;       // its copy; -1: none
  i64 room = 0, left = 0;  // left: monsters
  i64 called = 0, joined = 0;
  bool begun = false, fights = false, done = false, device = false, leads = false;
  bool over() const { return slot < 0; }
  static constexpr Wire wire{"s_subnet", TO_SCREEN};
  static void fields(auto& m, auto&& f) {
    f("slot", m.slot, -1, 23); f("stage", m.room, 0, 2); f("left", m.left, 0, 100); f("members", m.called, 0, 5); f("joined", m.joined, 0, 5);
    f("started", m.begun); f("active", m.fights); f("done", m.done); f("term", m.device); f("leader", m.leads);
  }
};
