// How a thing is seen, the same wherever it is shown: in the bag, at a counter, on an anvil, on the market.
//
//   const Touch t = ui.area(r, "cell", SIDEWAYS);
//   item_cell(screen, r, id, {.over = t.over});
//   if (t.over) item_tip(screen, id);            // its card beside the window
#pragma once
#include <unordered_map>
#include "game/things/items/bag.h"
#include "game/things/items/stats.h"
#include "game/ui/screen/ui.h"

class Screen;

struct CellLook {
  std::string_view label{};     // in an empty cell
  i64 count = 1;                // of the same, written from 2 on
  i64 durability = DURA_MAX;    // what is worn out shows how much is left
  bool over = false;            // the pointer is on it
  bool own = false;             // the player's: shows whether it is locked
  bool hidden = false;          // worn, but not shown on his body
  bool to_wear = false;         // for himself: what his class can't wear is marked
};
/// Its picture on light of its rarity, its refinement or stars, and a red veil when it is above the player's level.
void item_cell(Screen& screen, const Rect& r, std::string_view id, const CellLook& look = {});
/// Where the lock of a thing is drawn in its cell.
inline Rect lock_place(const Rect& cell) { return {cell.x + 2, cell.y + 2, 16, 16}; }

struct TipNote {
  std::string_view price{};     // in place of what a merchant pays for it
  bool own = false;             // names the key that locks it
  std::string more{};           // lines of the one who shows it
  double foot = 0;              // kept free at its end, for buttons; the card then stays where it is
};
/// While the pointer is on it: all numbers and what they change, its set, source and price. Nothing for no thing.
void item_tip(Screen& screen, std::string_view id, const TipNote& note = {});

/// The name of a thing's picture among the program's files; empty when there is none.
std::string item_icon(const ProgramFiles& files, std::string_view id);

/// What the painters remember, so that a full bag costs next to nothing.
class ItemLooks {
 public:
  struct Look {
    ItemView item;
    std::string file;  // of its icon; none without one
    Picture icon;
    i64 step;
  };
  const Look& of(UI& ui, std::string_view id);
  void show_card(Screen& screen, std::string_view id, const TipNote& note);  // in this frame
  Rect draw_card(UI& ui);                                                    // its foot
  bool shows_card(const UI& ui) const { return ui.seconds - card.seen < 1.5 * ui.step_time; }

  struct Line {
    std::string text, value{}, change{};  // from the left; at the right end; beyond it, better or worse
    Color color = UI::TEXT;
    double size = 13, above = 0;          // above: kept free
    bool number = false, better = false;
    double high = 0;                      // once it is laid out
  };

 private:
  struct Card {
    std::string key{};             // what it was made of
    std::vector<Line> lines{};
    double height = 0;
    double since = 0, seen = -1;   // seconds
    Color rarity{};
    Rect beside{};                 // the window
    vec2 at{0};                    // the pointer
    double foot = 0;
  } card;                          // the one that was shown last
  std::unordered_map<std::string, Look> known;
};
