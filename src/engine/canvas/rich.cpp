// Texts with bold words, colours and links.
#include "engine/base/text.h"
#include "engine/canvas/controls.h"

namespace {
struct Manner { bool bold = false; Color color{}; std::string_view link{}; };
struct Piece { std::string_view words; Manner manner; double x, width; };

std::optional<Color> read_color(std::string_view hex) {
  if (!hex.starts_with('#') || hex.size() != 7 || !is_hex(hex.substr(1))) return {};
  const u32 c = u32(std::stoul(std::string(hex.substr(1)), nullptr, 16));
  return Color((c >> 16) / 255.0, (c >> 8 & 255) / 255.0, (c & 255) / 255.0);
}
}  // namespace

std::string Controls::rich(Room& room, std::string_view words, const Pen& pen, double step, bool raw) {
  const std::string all = raw ? std::string(words) : t(words);
  if (step <= 0) step = std::round(pen.size * 1.5);
  std::string pressed;
  std::vector<Piece> line;
  std::vector<Manner> manners{{false, pen.color, {}}};
  double x = 0, y = room.y + std::round(pen.size * 1.05);
  size_t since_blank = 0;  // the pieces that belong to the word being written
  const auto pen_of = [&](const Manner& m) {
    Pen p = pen;
    p.face = m.bold ? STRONG : pen.face, p.color = m.color, p.width = -1, p.align = LEFT;
    return p;
  };
  const auto draw = [&](size_t count) {
    const double wide = count ? line[count - 1].x + line[count - 1].width : 0;
    const double from = room.x + (pen.align == CENTRE ? (room.w - wide) / 2 : pen.align == RIGHT ? room.w - wide : 0);
    for (size_t i = 0; i < count; ++i) {
      const Piece& p = line[i];
      if (!p.manner.link.empty()) {
        const Rect r(from + p.x, y - pen.size * 1.1, p.width, pen.size * 1.5);
        const Touch touched = area(r.in(0, -3), p.manner.link);  // a finger needs more room
        if (touched.over) looks = Pointer::HAND;
        if (touched.clicked) pressed = p.manner.link;
        canvas.fill({r.x, y + 3, r.w, 1}, p.manner.color.faded(touched.over ? 1 : 0.45));
      }
      canvas.text({from + p.x, y}, p.words, pen_of(p.manner));
    }
    line.erase(line.begin(), line.begin() + long(count));
    const double back = line.empty() ? x : line[0].x;
    for (Piece& p : line) p.x -= back;
    x -= back, y += step, since_blank = 0;
  };
  for (std::string_view rest = all; !rest.empty();) {
    if (rest[0] == '\n') {
      draw(line.size());
      x = 0;
      rest.remove_prefix(1);
      continue;
    }
    const size_t close = rest[0] == '[' ? rest.find(']') : rest.npos;
    if (close != rest.npos) {
      const std::string_view tag = rest.substr(1, close - 1);
      Manner m = manners.back();
      bool known = true;
      if (tag == "b") m.bold = true;
      else if (tag.starts_with("color=")) m.color = read_color(tag.substr(6)).value_or(m.color);
      else if (tag.starts_with("url=")) {
        m.link = tag.substr(4);
        m.color = theme->link_ink;
      } else if (tag == "/b" || tag == "/color" || tag == "/url") {
        if (manners.size() > 1) manners.pop_back();
      } else
        known = false;
      if (known) {
        if (!tag.starts_with('/')) manners.push_back(m);
        rest.remove_prefix(close + 1);
        continue;
      }
    }
    // One word with the blanks after it, or a row of them.
    size_t end = rest.find_first_of(" \n[", 1);
    if (end == rest.npos) end = rest.size();
    std::string_view word = rest.substr(0, end);
    const Pen p = pen_of(manners.back());
    double wide = canvas.width(word, p);
    if (wide > room.w) {  // longer than a line: broken where it must be
      word = word.substr(0, canvas.letters.fitting(p.face, p.size * canvas.unit(), word, std::max(room.w - x, 20.0) * canvas.unit()));
      wide = canvas.width(word, p);
    }
    if (word[0] == ' ') since_blank = line.size();
    if (x + wide > room.w + 0.01 && (since_blank > 0 || word[0] == ' ')) {
      draw(word[0] == ' ' ? line.size() : since_blank);
      if (word[0] == ' ') {  // the blank ends with its line
        word.remove_prefix(1);
        rest.remove_prefix(1);
        wide = canvas.width(word, p);
        x = 0;
        if (word.empty()) continue;
      } else if (!line.empty() && line[0].words.starts_with(' ')) {
        Piece& first = line[0];
        const double blank = canvas.width(" ", pen_of(first.manner));
        first.words.remove_prefix(1);
        first.width -= blank;
        x -= blank;
        for (size_t i = 1; i < line.size(); ++i) line[i].x -= blank;
      }
    }
    if (x + wide > room.w + 0.01) draw(line.size());  // the rest of a word that was broken
    line.push_back({word, manners.back(), x, wide});
    x += wide;
    rest.remove_prefix(word.size());
  }
  if (!line.empty()) draw(line.size());
  room.skip(y - std::round(pen.size * 1.05) - room.y + room.gap);
  return pressed;
}
