#include "game/hub/commands/commands.h"
#include "engine/base/text.h"
#include "game/door/characters/characters.h"
#include "game/hub/main.h"
#include "game/people/player/player.h"

Commands::Commands(Main& main) : main(main) {
  main.characters->entered.add(Characters::HELLO, [this](Player& p) { show(p); });
}

void Commands::show(const Player& p) const {
  if (p.is_bot()) return;
  s_commands all;
  for (const Command& c : rows) if (!c.whose || c.whose(p)) all.rows.push_back({c.words.front(), c.form, c.does});
  main.calls.send(p.id, all);
}

/// What follows the word when the line is this command.
static std::optional<std::string_view> after_word(const Command& c, std::string_view line) {
  const size_t blank = std::min(line.find(' '), line.size());
  const std::string word = lower(line.substr(0, blank));
  for (const std::string& w : c.words) {
    if (word == w) return trim(line.substr(blank));
    if (c.begins && word.starts_with(w)) return trim(line.substr(w.size()));
  }
  return {};
}

/// What he typed begins like an order with a password in it: nobody else may read that.
static bool hides(const Command& c, std::string_view typed) {
  constexpr size_t ALIKE = 3;  // characters
  const std::string begins = lower(cut(typed, ALIKE));
  return c.form.find("PAROL") != c.form.npos && std::any_of(c.words.begin(), c.words.end(), [&](const std::string& w) { return cut(w, ALIKE) == begins; });
}

bool Commands::take(Player& p, std::string_view line) const {
  if (!line.starts_with('/')) return false;
  line.remove_prefix(1);
  for (const Command& c : rows) {
    const auto rest = after_word(c, line);
    if (!rest) continue;
    std::string text;
    if (c.whose && !c.whose(p)) text = c.others_hear;
    else if (c.silenced == Command::SPEAKS) text = silenced.first(p);
    else if (c.silenced == Command::MAY_NOT && !silenced.first(p).empty()) text = NOT_NOW;
    if (text.empty()) text = c.answer(p, *rest);
    if (!text.empty()) main.tell(p, std::move(text));
    return true;
  }
  line.remove_prefix(std::min(line.find_first_not_of("/ "), line.size()));
  for (const Command& c : rows) {
    if ((c.whose && !c.whose(p)) || !hides(c, line)) continue;
    main.tell(p, fill("Așa: /%s %s", c.words.front(), c.form));
    return true;
  }
  return false;
}
