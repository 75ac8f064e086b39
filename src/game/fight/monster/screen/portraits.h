// Small pictures of each kind of monster, for windows that list them, and the trial that paints them.
#pragma once
#include "engine/draw/view.h"
#include "game/fight/monster/screen/figure.h"
#include "game/ui/screen/ui.h"

namespace portraits {
draw::Air studio();          // the light in which they are painted, before nothing
constexpr int SIZE = 192;  // pixels
struct Way { bool round = false, dim = false; };  // a token in place of a card; a kind that isn't there now
/// The picture of a kind in a frame of this colour; a kind without one keeps the frame.
void draw(UI& ui, const ProgramFiles& files, const Rect& r, std::string_view kind, Color edge, Way way = {});
}  // namespace portraits

/// `--portraits=folder`: paints every kind, one after the other, while the game goes on; PORTRAITS_ONLY names a few.
class PortraitPainter {
 public:
  PortraitPainter(draw::Art& art, std::string folder);
  void frame();
  bool done() const { return at > kinds.size(); }

 private:
  void aim();
  void keep(const Kind& kind);

  const std::string folder;
  std::vector<const Kind*> kinds;
  size_t at = 0;
  int frames = -1;      // since it stands there
  draw::Scene scene;
  draw::View view;
  MobArt art;
  std::unique_ptr<MobFigure> figure;
};
