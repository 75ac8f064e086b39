#include "game/ui/screen/asks.h"

static Theme paler() {
  Theme t = VALLEY;
  for (Style* s : {&t.button, &t.main}) s->rest = s->over = s->off;
  return t;
}

bool asks(UI& ui, const Rect& r, std::string_view words, bool can, const ButtonOptions& options) {
  static const Theme PALE = paler();
  if (can) return ui.button(r, words, options);
  const auto worn = ui.wearing(PALE);
  return ui.button(r, words, options);
}
