#include "game/company/screen/name_line.h"
#include "game/hub/screen/screen.h"

std::string name_line(Screen& s, Room& row, std::string& typed, const char* button, double width) {
  const bool off = s.connection.on_the_way() || trim(typed).empty();
  const bool pressed = s.ui.button(row.right(width), button, {.off = off});
  const bool entered = s.ui.line(row, typed, {.hint = "numele unui jucător", .most = 24}).entered;
  return (pressed || entered) && !off ? std::exchange(typed, {}) : std::string();
}
