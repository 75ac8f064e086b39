// What the hints under a fight tell: the keys that were pressed, and what may follow.
#include "game/ui/combos/screen/chain.h"
#include <gtest/gtest.h>
#include "engine/base/text.h"

namespace {
/// Presses one key after another: c a click, w s d one while steering there, ^ the shield, _ a jump, . half a second without any.
std::string told(std::string_view klass, std::string_view keys, bool shield, i64 in_time = -1) {
  Chain chain;
  Chain::Keys now;
  chain.step(now, 0.1);
  for (const char key : keys) {
    now = {.on_floor = true, .clicks = now.clicks};
    if (key == 'w') now.direction = {0, 1};
    if (key == 's') now.direction = {0, -1};
    if (key == 'd') now.direction = {1, 0};
    now.shield = key == '^';
    now.jump = key == '_';
    now.clicks += key != '^' && key != '_' && key != '.';
    chain.step(now, key == '.' ? 0.5 : 0.1);
  }
  if (in_time >= 0) chain.shot(klass, in_time);
  const Chain::Hint hint = chain.hint(klass, shield);
  std::string s;
  for (const auto key : hint.lit) s += phrase("[%s]", key);
  if (!hint.done.empty()) s += phrase(" %s!", hint.done);
  for (const Chain::Way& way : hint.ways) {
    s += ";";
    for (const auto key : way.keys) if (!key.empty()) s += phrase(" %s", key);
    s += phrase(" = %s", way.name);
  }
  return s;
}
}  // namespace

TEST(Combos, TellWhatMayFollow) {
  const struct { const char *klass, *keys; bool shield; i64 in_time; const char* told; } CASES[] = {
      {"razboinic", "", true, -1, ""},
      {"razboinic", "^", false, -1, "[Shift]; (la timp) = Parare"},
      {"razboinic", "^", true, -1, "[Shift]; click = Izbitura cu scutul; W + click = Năpustirea cu scutul; (la timp) = Parare"},
      {"razboinic", "_", true, -1, "[Space]; click = Lovitura din salt"},
      {"razboinic", "cc", true, -1, "[click][click]; W + click = Furtuna de oțel; S + click = Tăietura în retragere; A/D + click = Rotirea; click = Lovitură de final (la sclipire)"},
      {"razboinic", "cw", true, -1, "[click][W + click]"},
      {"razboinic", "cwc", true, -1, "[click]; click W + click = Furtuna de oțel; click S + click = Tăietura în retragere; click A/D + click = Rotirea; click click = Lovitură de final (la sclipire)"},
      {"razboinic", "cc...", true, -1, ""},
      {"vanator", "c", false, 0, "[click]; click la sclipire click la sclipire = Săgeata triplă; S (de la țintă) + click = Saltul înapoi; Shift + click = Săgeata de recul"},
      {"vanator", "c", false, 1, "[click][click]; click la sclipire = Săgeata triplă"},
      {"vanator", "c", false, 2, "[click][click][click] Săgeata triplă!"},
      {"hacker", "c", false, 0, "[click]; click la sclipire click la sclipire = Discul zero-day"},
      {"asasin", "cc", false, -1, "[click][click]; W + click = Lovitura din spate; S + click = Salt înapoi și pumnal; A/D + click = Dansul lamelor; click = Lovitură de final (la sclipire)"},
  };
  for (const auto& c : CASES) EXPECT_EQ(told(c.klass, c.keys, c.shield, c.in_time), c.told) << c.klass << " " << c.keys;
}
