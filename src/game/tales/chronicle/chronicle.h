// What a character has done in the far lands, as his file keeps it.
#pragma once
#include <string>
#include "engine/base/value.h"

struct Hunt {  // of one region; without a kind there is none under way
  i64 serial = 0;  // how many were finished or given up
  std::string kind;
  i64 count = 0, got = 0, level = 0, xp = 0, kreds = 0;
  bool held() const { return !kind.empty(); }
  bool done() const { return held() && got >= count; }
  static void fields(auto& r, auto&& f) {
    f("serial", r.serial, 0, 1'000'000'000); f("k", r.kind, 40); f("n", r.count, 0, 1000); f("got", r.got, 0, 1000); f("level", r.level, 0, 1000);
    f("xp", r.xp, 0, INT64_MAX); f("kreds", r.kreds, 0, INT64_MAX);
  }
};

struct Chronicle {
  Hunt hunts[2];  // by region
  Map rest;       // of the story itself
  static Chronicle clean(const Value& from);
  Value written() const;
};
