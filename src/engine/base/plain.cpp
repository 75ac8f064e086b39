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
