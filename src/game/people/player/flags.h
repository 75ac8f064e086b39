// Small marks that a character's file keeps for several features: what he was given once, what he was told.
#pragma once
#include "engine/base/value.h"

struct Flags {
  Map all;
  static Flags clean(const Value& from) { return {from.map()}; }
  Value written() const { return all; }

  bool has(std::string_view key) const { return all[key].flag(); }
  void set(const std::string& key) { all[key] = true; }
};
