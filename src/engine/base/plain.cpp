#include "engine/base/plain.h"
#include "engine/base/text.h"

std::string plain(std::string_view text) {
  constexpr std::u32string_view MARKED = U"ăâàáãäåāąîìíïīįıșşśšțţťèéêëēęěòóôõöøōőùúûüūůűųçćčñńňýÿźżžłďřğß";
  constexpr std::u32string_view PLAIN = U"aaaaaaaaaiiiiiiissssttteeeeeeeoooooooouuuuuuuucccnnnyyzzzldrgs";
  static_assert(MARKED.size() == PLAIN.size());
  const std::string small = lower(text);
  std::string out;
  for (std::string_view left = small; !left.empty();) {
    const char32_t c = take_character(left);
    const size_t at = MARKED.find(c);
    add_character(out, at == MARKED.npos ? c : PLAIN[at]);
  }
  return out;
}

std::string composed(std::string_view text) {
  constexpr struct { char32_t mark; std::string_view apart, whole; } MARKS[] = {
      {0x300, "aeiou", "àèìòù"}, {0x301, "aeiouycnsz", "áéíóúýćńśź"}, {0x302, "aeiou", "âêîôû"}, {0x303, "ano", "ãñõ"}, {0x306, "ag", "ăğ"}, {0x308, "aeiouy", "äëïöüÿ"},
      {0x30A, "au", "åů"}, {0x30B, "ou", "őű"}, {0x30C, "cdenrstz", "čďěňřšťž"}, {0x326, "st", "șț"}, {0x327, "cst", "çşţ"}, {0x328, "ae", "ąę"},
  };
  std::string out, letter;  // letter: the last one, which a mark may follow
  while (!text.empty()) {
    const char* at = text.data();
    const char32_t c = take_character(text);
    const std::string small = lower(letter);
    for (const auto& m : MARKS) {
      const size_t place = m.mark == c && small.size() == 1 ? m.apart.find(small) : std::string::npos;
      if (place == std::string::npos) continue;
      const std::string whole = part(m.whole, place, 1);
      letter = small == letter ? whole : upper(whole);
      at = nullptr;
    }
    if (!at) continue;
    out += letter;
    letter.assign(at, text.data());
  }
  return out + letter;
}
