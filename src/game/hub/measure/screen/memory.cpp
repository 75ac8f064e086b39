/*
 * Gathers what the art, the view and the machine say of their memory and writes it as two lines,
 * in megabytes and counts. It changes nothing.
 */
#include "engine/base/clock.h"
#include "engine/base/log.h"
#include "engine/base/machine.h"
#include "game/hub/measure/screen/measured.h"
#include "game/hub/screen/screen.h"

void tell_memory(Screen& screen) {
  // Divides by 1048576, so 3145728 bytes are told as 3. The division is in doubles, and the format
  // does the rounding.
  const auto mb = [](i64 bytes) { return double(bytes) / (1 << 20); };
  const draw::Art::TierMemory tiers = screen.art.tier_memory();
  say("LTMEM copies=%d originals_alive=%d est=%.0fMB lods=%.0fMB index=%.0fMB vertex=%.0fMB", tiers.meshes, tiers.readable,
      mb(tiers.kept), mb(tiers.simpler), mb(tiers.triangles), mb(tiers.corners));
  const draw::Art::Memory chip = screen.art.memory();
  // The view's own memory counts as textures. The video figure below is the sum of these two, so
  // nothing else is in it.
  const i64 textures = chip.pictures + screen.view.memory(), buffers = chip.triangles + chip.table;
  say("MEMINFO static=%.0fMB video=%.0fMB textures=%.0fMB buffers=%.0fMB nodes=%d resources=%d load_to_world=%.1fs",
      mb(memory_in_use()), mb(textures + buffers), mb(textures), mb(buffers),
      screen.scene.things(), screen.art.held(), seconds_now() - screen.main.clock);
}
