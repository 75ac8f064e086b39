#include "game/ui/keys/screen/keys.h"
#include "engine/base/text.h"

static constexpr Keys::Action TABLE[] = {
    {"up", "mers înainte", Key('W')},
    {"down", "mers înapoi", Key('S')},
    {"left", "mers la stânga", Key('A')},
    {"right", "mers la dreapta", Key('D')},
    {"jump", "săritură", KEY_SPACE},
    {"attack", "lovitură (pe lângă click)", Key('F')},
    {"shield", "scut / blocare (ține)", KEY_SHIFT},
    {"sk1", "skill 1", Key('1')},
    {"sk2", "skill 2", Key('2')},
    {"sk3", "skill 3", Key('3')},
    {"sk4", "skill 4", Key('4')},
    {"sk5", "skill 5 (drumul ales)", Key('5')},
    {"sk6", "skill 6 (drumul ales)", Key('6')},
    {"sk7", "subclasă: skill 1", Key('R')},
    {"sk8", "subclasă: skill 2", Key('T')},
    {"sk9", "subclasă: skill 3", Key('Y')},
    {"pot1", "poțiune de viață", Key('7')},
    {"pot2", "poțiune de energie", Key('8')},
    {"talk", "vorbește / folosește", Key('G')},
    {"take", "ridică de pe jos", Key('Z')},
    {"mount", "urcă / coboară de pe mount", Key('V')},
    {"bag", "inventar", Key('I')},
    {"skills", "skill-uri", Key('J')},
    {"stats", "puncte de status", Key('C')},
    {"group", "grupul", Key('P')},
    {"sub", "subclasa", Key('U')},
    {"market", "piața", Key('M')},
    {"goals", "scopuri, companioni, meserie", Key('O')},
    {"cook", "gătit", Key('X')},
    {"guild", "ghilda", Key('L')},
    {"faction", "facțiunea și PvP", KEY_F4},
    {"calendar", "calendarul evenimentelor", KEY_F6},
    {"wardrobe", "garderoba (cosmetice)", KEY_F7},
    {"map", "harta lumii", Key('B')},
    {"guide", "săgeți spre țintă", Key('N')},
    {"combos", "combinațiile de taste", Key('K')},
    {"graph", "Graful Academiei", KEY_F3},
    {"help", "toate tastele", Key('H')},
    {"cam_l", "rotește camera la stânga", Key('Q')},
    {"cam_r", "rotește camera la dreapta", Key('E')},
};
const std::span<const Keys::Action> Keys::ACTIONS = TABLE;

Keys::Keys(const Window& window, SettingsFile& settings) : window(window), settings(settings) { load_keys(); }

void Keys::load_keys() {
  for (const Action& a : TABLE) {
    const i64 kept = settings.get("keys", a.key).whole();
    map[a.key] = kept > KEY_NONE ? Key(kept) : a.start;
  }
}
void Keys::save_keys() {
  for (const Action& a : TABLE) settings.set("keys", a.key, i64(map[a.key]));
  settings.save();
}
Key Keys::code(std::string_view action) const {
  const auto at = map.find(action);
  if (at == map.end()) return KEY_NONE;
  awaited.insert(at->first);
  return at->second;
}
bool Keys::works(std::string_view action) const { return awaited.contains(action); }
bool Keys::down(std::string_view action) const {
  const Key key = code(action);
  if (key != KEY_NONE && window.held(key)) return true;
  const auto finger = held.find(std::string(action));
  return finger != held.end() && finger->second;
}
std::string Keys::name_of(std::string_view action) const {
  const auto at = map.find(action);
  return key_name(at == map.end() ? KEY_NONE : at->second);
}
std::string_view Keys::label(std::string_view action) const {
  for (const Action& a : TABLE) if (action == a.key) return a.label;
  return action;
}
std::string_view Keys::who_has(Key key, std::string_view but) const {
  for (const Action& a : TABLE) if (but != a.key && map.at(a.key) == key) return a.key;
  return {};
}
void Keys::reset() {
  for (const Action& a : TABLE) map[a.key] = a.start;
  save_keys();
}
std::string Keys::bind(std::string_view action, Key pressed) {
  const auto mine = map.find(action);
  if (pressed == KEY_ESCAPE || pressed == KEY_NONE || mine == map.end()) return {};  // none: a key without a name, as those for the volume
  for (const Key kept : {KEY_ENTER, KEY_PAD_ENTER, KEY_F2, KEY_F9, KEY_F10, KEY_F11})
    if (pressed == kept) return "Tasta aceea e păstrată pentru chat / grafică / canal / personaj / ecran.";
  std::string note;
  if (const std::string_view other = who_has(pressed, action); !other.empty()) {
    map[other] = mine->second;
    if (works(other)) note = phrase("„%s” trece pe %s.", label(other), name_of(other));
  }
  mine->second = pressed;
  save_keys();
  return note;
}
