// How long the hero's moves last: skills are over when they are. art/check.py holds the model to these lengths.
#pragma once
#include <string_view>

namespace clips {
struct Clip {
  const char* name;
  double frames;  // thirtieths of a second
};
// clang-format off
constexpr Clip HERO[] = {
    {"shout", 36}, {"throw", 41}, {"sk_heavy", 61}, {"sk_spin", 40}, {"sk_leap", 40}, {"sk_shout", 44}, {"sk_call", 44},
    {"sk_flurry", 60}, {"sk_dash", 41}, {"sk_block", 40}, {"sk_execute", 40}, {"sk_bastion", 60}, {"h_shot", 28},
    {"h_volley", 34}, {"h_trap", 84}, {"h_roll", 45}, {"h_summon", 40}, {"h_pack", 40}, {"h_charge", 47}, {"h_mark", 29},
    {"m_cast", 27}, {"m_enter", 40}, {"m_hold", 48}, {"m_exit", 24}, {"m_nova", 29}, {"m_storm", 40}, {"m_phoenix", 35},
    {"m_fire", 27}, {"m_blink", 16}, {"m_freeze", 25}, {"m_wall", 29}, {"p_drink", 50}, {"p_heal", 39}, {"p_bless", 76},
    {"p_cross", 35}, {"p_beam", 57}, {"p_sanctum", 33}, {"p_last", 41}, {"p_hammer", 35}, {"p_chains", 33}, {"a_jab", 16},
    {"a_hook", 20}, {"a_cross", 31}, {"a_slide", 32}, {"a_leap", 36}, {"a_crouch", 90}, {"a_sneak", 18}, {"a_step", 21},
    {"a_whirl", 29}, {"a_coat", 28}, {"a_behind", 23}, {"a_clones", 29}, {"a_vial", 29}, {"a_burst", 33}, {"hk_flood", 40},
    {"hk_rollback", 27}, {"hk_phone", 39}, {"hk_laptop", 46}, {"hk_intercept", 37}, {"ev_guard", 33}, {"ev_rift", 38},
    {"ev_wheel", 39}, {"se_scythe", 38}, {"se_harvest", 38}, {"se_pact", 36}, {"to_war", 38}, {"to_bind", 34},
    {"to_life", 42},
};
// clang-format on
constexpr double seconds(std::string_view name) {
  for (const Clip& c : HERO) if (name == c.name) return c.frames / 30;
  return 1;
}
}  // namespace clips
