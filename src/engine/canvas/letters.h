// Letters: faces with their fallbacks. Every glyph is drawn once for exactly the size and place it is asked for, all in one atlas.
#pragma once
#include <array>
#include <memory>
#include <string_view>
#include <unordered_map>
#include <vector>
#include "engine/base/numbers.h"

class ProgramFiles;

enum Face : u8 { BODY, STRONG, TITLE, MONO, MONO_STRONG, FACES };

class Letters {
 public:
  static constexpr int WIDE = 2048, HIGH = 2048;  // the atlas in pixels

  struct Spot { u16 x = 0, y = 0, w = 0, h = 0; std::int16_t left = 0, top = 0; bool made = false; };
  struct Letter {
    float step = 0, shift = 0;  // how far the pen goes on; how far a digit moves to its cell's middle
    char32_t code = 0;
    u32 glyph = 0;
    u8 font = 0;    // which font of the face has it
    Spot spots[4];  // drawn 0, 1/4, 1/2 and 3/4 pixel further right
  };
  /// One face in one size. With a rim, its letters are the plain ones grown by so many pixels, their edge softened.
  struct Cut {
    Face face;
    float size, rim;
    std::vector<Letter> letters{};
    std::array<std::int16_t, 0x250> latin{};  // where a letter is in `letters`; -1: not met yet
    std::unordered_map<char32_t, std::int16_t> others{};
  };

  using Faces = std::array<std::vector<std::string>, FACES>;
  /// Each face is a list of font files; what the first lacks comes from the next that has it. A missing file is one line in the
  /// log, a face without any takes the letters of the body.
  Letters(const ProgramFiles& files, const Faces& faces);
  Letters(const Letters&) = delete;
  ~Letters();
  /// Reads the faces again, between two frames: in a browser those for rare signs come later.
  void read(const ProgramFiles& files, const Faces& faces);

  Cut& cut(Face face, double size, double rim = 0);
  const Spot& spot(Cut& cut, Letter& letter, int quarter);
  /// Into how many places a pixel is divided for letters of a size: where a larger one stands matters less.
  static int places(float size) { return size < 20 ? 4 : size < 40 ? 2 : 1; }
  double width(Face face, double size, std::string_view text, double spacing = 0);
  /// How many bytes of a text fit in a width: up to a blank if there is one, always at least one letter.
  size_t fitting(Face face, double size, std::string_view text, double width, double spacing = 0);
  /// Draws letters ahead of time, so that the first window that shows them needn't.
  void warm(Face face, double size, double rim, std::string_view text);

  /// Walks along a text: calls `each(letter, x)` with the pen's place before each letter; returns where the pen ends.
  template <class Each> float walk(Cut& cut, std::string_view text, float spacing, Each&& each);

  void send();  // new glyphs to the graphics chip; a full atlas begins anew
  u32 atlas = 0;
  int age = 0;  // how often the atlas began anew: kept marks of an older age are void

 private:
  struct Font;
  struct Pair { u32 key = ~0u; float units = 0; };
  int find(Cut& cut, char32_t letter);
  float kern(const Cut& cut, const Letter& a, const Letter& b);
  bool place(Spot& spot, int w, int h);

  void* library = nullptr;
  std::vector<std::shared_ptr<Font>> fonts[FACES];
  std::unordered_map<u64, std::unique_ptr<Cut>> cuts;
  Cut* recent = nullptr;
  std::vector<Pair> pairs = std::vector<Pair>(1 << 14);
  int pairs_met = 0;
  struct Row { int y = 1, height = 0; bool changed = false; std::vector<u8> pixels{}; };
  std::vector<Row> rows{Row()};  // of the atlas, until they are full and on the chip
  int next_x = 1;                // in the last of them
  bool full = false;
};

char32_t take_character(std::string_view& text);
template <class Each> float Letters::walk(Cut& cut, std::string_view text, float spacing, Each&& each) {
  float x = 0;
  int last = -1;
  while (!text.empty()) {
    const u8 first = u8(text[0]);
    char32_t code = first;
    if (first < 0x80) text.remove_prefix(1);
    else code = take_character(text);
    const int now = code < cut.latin.size() && cut.latin[code] >= 0 ? cut.latin[code] : find(cut, code);
    if (last >= 0) x += kern(cut, cut.letters[size_t(last)], cut.letters[size_t(now)]);
    Letter& letter = cut.letters[size_t(now)];
    each(letter, x + letter.shift);
    x += letter.step + (letter.step > 0 ? spacing : 0);
    last = now;
  }
  return x;
}
