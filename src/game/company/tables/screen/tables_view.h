// The window at the inn's tables: the board or the tiles large, what can be moved lit, and how long a turn still lasts.
#pragma once
#include "game/company/tables/messages.h"
#include "game/company/tables/remi.h"
#include "game/hub/screen/known.h"
#include "game/ui/windows/screen/windows.h"

class TablesView {
 public:
  explicit TablesView(Screen& screen);

 private:
  void draw(Room& room);
  void look_again();
  void draw_players(const Rect& r) const;
  void draw_choice(Room& room);
  void draw_ranks(Room& whole);
  void draw_tournament(Room& room);
  void draw_best(Room& room);
  void draw_board(Room& room);
  void draw_remi(Room& room);
  void draw_hand(const Rect& r);
  double step_of_tiles(double width) const;
  void draw_doing(const Rect& r);
  void tile(const Rect& r, std::string_view name, bool lifted = false, bool lit = false);
  void ask(c_tg wish) { screen.main.calls.send(SERVER, wish); }
  bool mine() const { return table && table->live && table->turn == table->seat; }
  remi::Tiles chosen_tiles() const;
  static const dvec2* near(const Player& me);  // the table that he can reach; null: none
  using Names = std::vector<std::string>;
  std::string next_press(const std::string& game) const;
  bool set_aside(size_t tile) const;

  Screen& screen;
  Known<s_tg> table;
  Known<s_tg_ranks> ranks;
  int page = 0;
  double looked = 0;                         // on the hub's clock: when a looker last asked how the game stands
  i64 from = 0;                              // the point whose piece he holds; 0: none
  std::vector<size_t> chosen;                // of his tiles, by their places
  std::vector<remi::Tiles> ready;            // formations that will be laid together
  Names hand;                                // as he has sorted it
};
