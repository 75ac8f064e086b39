#include "engine/canvas/letters.h"
#include <GLES3/gl3.h>
#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_GLYPH_H
#include FT_OUTLINE_H
#include FT_STROKER_H
#include <hb.h>
#include "engine/base/log.h"
#include "engine/base/machine.h"
#include "engine/files/program.h"

static constexpr float TITLE_SPACING = 1.0f / 19;  // after each letter of the title face: a pixel at a window title's size

struct Letters::Font {
  std::string bytes;  // the face reads from them as long as it lives
  FT_Face face = nullptr;
  hb_font_t* shaper = nullptr;  // knows which pairs stand closer; asked once for each pair
  float size = 0;               // set at the moment
  float units = 1000;
  ~Font() {
    if (shaper) hb_font_destroy(shaper);
    if (face) FT_Done_Face(face);
  }
  void set(float pixels) {
    if (size != pixels) FT_Set_Char_Size(face, 0, FT_F26Dot6(std::lround(pixels * 64)), 72, 72);
    size = pixels;
  }
};

Letters::Letters(const ProgramFiles& files, const Faces& faces) {
  FT_Library made;
  if (FT_Init_FreeType(&made)) {
    say_error("no font library");
    return;
  }
  library = made;
  read(files, faces);
  glGenTextures(1, &atlas);
  glBindTexture(GL_TEXTURE_2D, atlas);
  glTexStorage2D(GL_TEXTURE_2D, 1, GL_R8, WIDE, HIGH);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
}

void Letters::read(const ProgramFiles& files, const Faces& faces) {
  const FT_Library made = FT_Library(library);
  full = !cuts.empty();  // what was drawn goes with the fonts that drew it
  cuts.clear();
  recent = nullptr;
  pairs.assign(pairs.size(), {});
  pairs_met = 0;
  std::map<std::string, std::shared_ptr<Font>> known;
  for (size_t f = 0; f < FACES; ++f) {
    fonts[f].clear();
    for (const std::string& name : faces[f]) {
      if (IN_BROWSER && !files.here(name)) continue;
      auto [at, fresh] = known.try_emplace(name);
      if (fresh) {
        auto font = std::make_shared<Font>();
        font->bytes = files.read(name).text;
        if (FT_New_Memory_Face(made, reinterpret_cast<const FT_Byte*>(font->bytes.data()), FT_Long(font->bytes.size()), 0, &font->face) ||
            !FT_IS_SCALABLE(font->face) || !font->face->units_per_EM) {
          say_error("the font %s can't be used", name);
          continue;
        }
        font->units = float(font->face->units_per_EM);
        hb_blob_t* blob = hb_blob_create(font->bytes.data(), unsigned(font->bytes.size()), HB_MEMORY_MODE_READONLY, nullptr, nullptr);
        hb_face_t* face = hb_face_create(blob, 0);
        font->shaper = hb_font_create(face);
        hb_face_destroy(face);
        hb_blob_destroy(blob);
        at->second = std::move(font);
      }
      if (at->second) fonts[f].push_back(at->second);
    }
    if (fonts[f].empty()) fonts[f] = fonts[BODY];
  }
}

Letters::~Letters() {
  for (auto& face : fonts) face.clear();
  if (library) FT_Done_FreeType(FT_Library(library));
  if (atlas) glDeleteTextures(1, &atlas);
}

Letters::Cut& Letters::cut(Face face, double pixels, double rim) {
  const float size = std::round(float(clamp(pixels, 1, 400)) * 4) / 4, edge = std::round(float(clamp(rim, 0, 32)) * 4) / 4;
  if (recent && recent->face == face && recent->size == size && recent->rim == edge) return *recent;
  auto& cut = cuts[u64(face) << 48 | u64(size * 4) << 16 | u64(edge * 4)];
  if (!cut) {
    cut = std::make_unique<Cut>(Cut{face, size, edge});
    cut->latin.fill(-1);
  }
  return *(recent = cut.get());
}

int Letters::find(Cut& cut, char32_t code) {
  std::int16_t& known = code < cut.latin.size() ? cut.latin[code] : cut.others.try_emplace(code, -1).first->second;
  if (known >= 0) return known;
  Letter letter;
  letter.code = code;
  const auto& faces = fonts[cut.face];
  // Control characters, joiners and the marks that only choose between two looks of a sign take no room.
  const bool silent = code < ' ' || (code >= 0x200B && code <= 0x200F) || (code >= 0xFE00 && code <= 0xFE0F) || faces.empty();
  if (!silent) {
    for (size_t i = 0; i < faces.size() && !letter.glyph; ++i) {
      letter.glyph = FT_Get_Char_Index(faces[i]->face, code);
      letter.font = letter.glyph ? u8(i) : 0;
    }
    Font& font = *faces[letter.font];
    const auto step = [&](u32 glyph) {
      return FT_Load_Glyph(font.face, glyph, FT_LOAD_NO_SCALE) ? 0 : float(font.face->glyph->advance.x) / font.units * cut.size;
    };
    letter.step = step(letter.glyph);
    if (code >= '0' && code <= '9' && cut.face != TITLE) {  // all digits as wide as the 0: a changing number stands still
      const float cell = step(FT_Get_Char_Index(font.face, '0'));
      letter.shift = (cell - letter.step) / 2;
      letter.step = cell;
    }
    if (cut.face == TITLE) letter.step += TITLE_SPACING * cut.size;
  } else letter.spots[0].made = letter.spots[1].made = letter.spots[2].made = letter.spots[3].made = true;
  if (cut.letters.size() >= 32000) return 0;  // nobody reads so many kinds of letters in one size
  cut.letters.push_back(letter);
  return known = std::int16_t(cut.letters.size() - 1);
}

float Letters::kern(const Cut& cut, const Letter& a, const Letter& b) {
  if (a.font != b.font || a.font > 1 || cut.face >= MONO || a.shift != 0 || b.shift != 0 || a.step <= 0 || b.step <= 0) return 0;
  const u32 key = u32(cut.face) << 29 | u32(a.font) << 28 | (a.glyph & 0x3fff) << 14 | (b.glyph & 0x3fff);
  size_t at = key * 2654435769u >> 18;  // 14 bits; from there on to the first free place
  while (pairs[at].key != key && pairs[at].key != ~0u) at = (at + 1) % pairs.size();
  Pair& pair = pairs[at];
  if (pair.key == key) return pair.units * cut.size;
  if (++pairs_met > int(pairs.size()) * 3 / 4) {
    pairs.assign(pairs.size(), {});
    pairs_met = 0;
    return 0;
  }
  const Font& font = *fonts[cut.face][a.font];
  const auto length = [&](std::initializer_list<hb_codepoint_t> codes) {
    static constexpr hb_feature_t PLAIN[] = {  // no letters that grow together
        {HB_TAG('l', 'i', 'g', 'a'), 0, 0, ~0u},
        {HB_TAG('c', 'a', 'l', 't'), 0, 0, ~0u},
        {HB_TAG('c', 'l', 'i', 'g'), 0, 0, ~0u},
    };
    hb_buffer_t* buffer = hb_buffer_create();
    hb_buffer_add_codepoints(buffer, codes.begin(), int(codes.size()), 0, int(codes.size()));
    hb_buffer_guess_segment_properties(buffer);
    hb_shape(font.shaper, buffer, PLAIN, 3);
    unsigned count = 0;
    float sum = 0;
    const hb_glyph_position_t* places = hb_buffer_get_glyph_positions(buffer, &count);
    for (unsigned i = 0; i < count; ++i) sum += float(places[i].x_advance);
    hb_buffer_destroy(buffer);
    return sum;
  };
  pair = {key, (length({a.code, b.code}) - length({a.code}) - length({b.code})) / font.units};
  return pair.units * cut.size;
}

/// Softens a picture's edges: each pixel takes half of itself and half of its neighbours, across and then down.
static void soften(std::vector<u8>& picture, int w, int h) {
  for (const int step : {1, w, 1, w}) {
    const std::vector<u8> from = picture;
    for (int i = step; i < w * h - step; ++i) picture[size_t(i)] = u8((from[size_t(i - step)] + 2 * from[size_t(i)] + from[size_t(i + step)]) / 4);
  }
}

/// Finds room in the atlas; the next frame begins an empty one when there is none.
bool Letters::place(Spot& spot, int w, int h) {
  if (w + 4 > WIDE || h + 4 > HIGH) return false;
  if (next_x + w + 2 > WIDE) {
    next_x = 1;
    rows.push_back({rows.back().y + rows.back().height});
  }
  Row& row = rows.back();
  full |= row.y > HIGH - 100;  // early enough that no letter misses a frame
  if (row.y + h + 2 > HIGH) return full = true, false;
  spot.x = u16(next_x);
  spot.y = u16(row.y);
  spot.w = u16(w);
  spot.h = u16(h);
  next_x += w + 2;  // room for the shadow, which looks two pixels further
  row.height = std::max(row.height, h + 2);
  row.pixels.resize(size_t(row.height) * WIDE);
  row.changed = true;
  return true;
}

const Letters::Spot& Letters::spot(Cut& cut, Letter& letter, int quarter) {
  Spot& spot = letter.spots[quarter];
  if (spot.made) return spot;
  spot = {};
  spot.made = true;
  Font& font = *fonts[cut.face][letter.font];
  font.set(cut.size);
  // Hinting upward and downward only: sharp tops and feet, while the letters keep their true distances.
  FT_Glyph glyph;
  if (FT_Load_Glyph(font.face, letter.glyph, FT_LOAD_TARGET_LIGHT | FT_LOAD_NO_BITMAP) || FT_Get_Glyph(font.face->glyph, &glyph)) return spot;
  if (cut.rim > 0) {
    FT_Stroker stroker;
    FT_Stroker_New(FT_Library(library), &stroker);
    FT_Stroker_Set(stroker, FT_Fixed(cut.rim * 64), FT_STROKER_LINECAP_ROUND, FT_STROKER_LINEJOIN_ROUND, 0);
    FT_Glyph_StrokeBorder(&glyph, stroker, false, true);
    FT_Stroker_Done(stroker);
  }
  FT_Vector shift{quarter * 16, 0};
  if (!FT_Glyph_To_Bitmap(&glyph, FT_RENDER_MODE_NORMAL, &shift, true)) {
    const auto drawn = FT_BitmapGlyph(glyph);
    const int room = cut.rim > 0 ? 2 : 0, inner = int(drawn->bitmap.width), w = inner + 2 * room, h = int(drawn->bitmap.rows) + 2 * room;
    if (inner > 0 && place(spot, w, h)) {
      std::vector<u8> picture(size_t(w) * size_t(h));
      for (int y = 0; y < h - 2 * room; ++y) std::copy_n(drawn->bitmap.buffer + y * drawn->bitmap.pitch, inner, &picture[size_t((y + room) * w + room)]);
      if (room) soften(picture, w, h);
      for (int y = 0; y < h; ++y) std::copy_n(&picture[size_t(y * w)], w, &rows.back().pixels[size_t(y * WIDE + spot.x)]);
      spot.left = std::int16_t(drawn->left - room);
      spot.top = std::int16_t(drawn->top + room);
    }
  }
  FT_Done_Glyph(glyph);
  return spot;
}

double Letters::width(Face face, double size, std::string_view text, double spacing) {
  return walk(cut(face, size), text, float(spacing), [](const Letter&, float) {});
}

size_t Letters::fitting(Face face, double size, std::string_view text, double width, double spacing) {
  Cut& letters = cut(face, size);
  float x = 0;
  int last = -1;
  size_t blank = 0;  // after the last one that let the line end there
  for (std::string_view rest = text; !rest.empty();) {
    const size_t at = text.size() - rest.size();
    const int now = find(letters, take_character(rest));
    const Letter& letter = letters.letters[size_t(now)];
    if (last >= 0) x += kern(letters, letters.letters[size_t(last)], letter);
    if (letter.code == ' ') blank = at + 1;
    else if (at > 0 && x + letter.step > width + 0.01) return blank ? blank : at;
    x += letter.step + float(spacing);
    last = now;
  }
  return text.size();
}

void Letters::warm(Face face, double size, double rim, std::string_view text) {
  Cut& letters = cut(face, size, rim);
  const int step = 4 / places(letters.size);
  walk(letters, text, 0, [&](Letter& letter, float) {
    for (int quarter = 0; quarter < 4; quarter += step) spot(letters, letter, quarter);
  });
}

void Letters::send() {
  for (Row& row : rows) {
    if (!std::exchange(row.changed, false)) continue;
    glActiveTexture(GL_TEXTURE0);
    glBindTexture(GL_TEXTURE_2D, atlas);
    glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
    glTexSubImage2D(GL_TEXTURE_2D, 0, 0, row.y, WIDE, row.height, GL_RED, GL_UNSIGNED_BYTE, row.pixels.data());
  }
  rows.erase(rows.begin(), rows.end() - 1);
  if (!full) return;
  for (auto& [key, cut] : cuts)
    for (Letter& letter : cut->letters)
      for (Spot& spot : letter.spots) spot.made = spot.made && letter.step <= 0 && !letter.glyph;
  rows.assign(1, {});
  next_x = 1;
  full = false;
  ++age;
}
