// Titles over the heads of those who have one.
#pragma once
#include "game/hub/screen/known.h"
#include "game/people/titles/titles.h"
#include "game/ui/hud/screen/hud.h"

class TitleView {
 public:
  explicit TitleView(Screen& s) : titles(s) {
    s.hud->tags.add(Hud::OWN_TITLE, [this, &s](const Player& p) -> std::optional<Tag> {
      const auto* row = titles ? row_of(titles->rows, p.id) : nullptr;
      return row ? std::optional(Tag{s.ui.t(row->title), {0.72, 1, 0.6}, 12}) : std::nullopt;
    });
  }

 private:
  Known<s_titles> titles;
};
