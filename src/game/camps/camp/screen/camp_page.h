// The page "Tabăra ta" of the Hotarnic's window: how one's camp stands, what waits in its vault, and the plot itself.
#pragma once
#include <map>
#include "game/camps/messages.h"
#include "game/fight/monster/screen/figure.h"
#include "game/hub/screen/known.h"
#include "game/ui/diorama/screen/diorama.h"

class CampPage {
 public:
  CampPage(Screen& screen, const Known<s_hotar>& camp);

 private:
  void draw(Room& room);
  void build();   // what stands there, when it is another camp than before
  void people();  // figures come when their models are here
  Screen& screen;
  const Known<s_hotar>& camp;
  Diorama plot;
  MobArt art;
  std::vector<Piece> shown;
  std::vector<draw::Piece> pieces;
  std::map<i64, std::unique_ptr<MobFigure>> figures;  // by the monster's number; 0: the Heart
};
