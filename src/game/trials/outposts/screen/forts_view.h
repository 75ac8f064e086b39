// The guilds' forts on a screen: a tower with its flag in the holders' colour, the ring in which it is taken, marks on the maps, a line of
// the tracker.
#pragma once
#include "engine/draw/scene.h"
#include "game/hub/screen/known.h"
#include "game/trials/outposts/outposts.h"

class Maps;
class MapView;

class FortsView {
 public:
  explicit FortsView(Screen& screen);

 private:
  static constexpr size_t COUNT = std::size(outposts::SITES);
  struct Look { draw::Material flag, ring; };
  void raise(const draw::ModelPtr& tower);
  void paint();                            // in their holders' colours
  void step();
  void mark(MapView& map) const;
  std::string told(size_t i, const s_outposts::View& fort) const;
  const s_outposts::View* view(size_t i) const { return forts && i < forts->forts.size() ? &forts->forts[i] : nullptr; }

  Screen& screen;
  draw::Piece place;
  std::array<Look, COUNT> looks;
  std::optional<Later<bool>> comes;        // what they are drawn with; a browser fetches it
  bool stand = false;
  Known<s_outposts> forts;
};
