#include "game/hub/commands/commands.h"
#include "engine/base/plain.h"
#include "engine/base/text.h"
#include "game/door/accounts/accounts.h"
#include "game/door/characters/characters.h"
#include "game/hub/main.h"
#include "game/people/player/player.h"

Commands::Commands(Main& main) : main(main) {
  main.characters->entered.add(Characters::HELLO, [this](Player& p) { show(p); });
}

void Commands::show(const Player& p) const {
  if (p.is_bot()) return;
  s_commands all;
  for (const Command& c : rows) if (!c.does.empty() && (!c.whose || c.whose(p))) all.rows.push_back({c.words.front(), c.form, c.does});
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

static std::string letters(std::string_view line) {
  std::string out = plain(line);
  std::erase_if(out, [](char c) { return c < 'a' || c > 'z'; });
  return out;
}
/// Also with one letter too few or too many, another one, or two that changed places.
static bool begins_like(std::string_view line, std::string_view word) {
  const auto same = std::mismatch(word.begin(), word.end(), line.begin(), line.end());
  const std::string_view wanted = word.substr(size_t(same.first - word.begin())), typed = line.substr(size_t(same.second - line.begin()));
  const auto goes_on = [&](size_t skipped, size_t missed) { return typed.size() >= skipped && typed.substr(skipped).starts_with(wanted.substr(missed)); };
  return wanted.empty() || goes_on(0, 1) || goes_on(1, 0) || goes_on(1, 1) ||
         (wanted.size() > 1 && typed.size() > 1 && typed[0] == wanted[1] && typed[1] == wanted[0] && goes_on(2, 2));
}
/// What he typed begins like an order with a password in it, with a slash or without: nobody else may read that.
static bool hides(const Command& c, std::string_view typed) {
  constexpr size_t ALIKE = 3;  // letters after a slash
  const std::string said = letters(typed);
  return c.form.find("PAROL") != c.form.npos && std::any_of(c.words.begin(), c.words.end(), [&](const std::string& w) {
    const std::string word = letters(w);
    return begins_like(said, word) || (typed.starts_with('/') && said.starts_with(word.substr(0, ALIKE)));
  });
}

/// Words that begin like an order for somebody, but go on longer than it and name nobody: "Parola se schimbă din meniu".
bool Commands::is_talk(const Command& c, std::string_view typed) const {
  if (typed.starts_with('/') || !c.form.starts_with("NUME ")) return false;
  const auto words = split(typed, ' ');
  return words.size() > 1 + split(std::string_view(c.form), ' ').size() &&
         std::none_of(words.begin(), words.end(), [this](std::string_view w) { return main.accounts->exists(w); });
}

bool Commands::take(Player& p, std::string_view line) const {
  for (const Command& c : rows) {
    const auto rest = line.starts_with('/') ? after_word(c, line.substr(1)) : std::nullopt;
    if (!rest) continue;
    std::string text;
    if (c.whose && !c.whose(p)) text = c.others_hear;
    else if (c.silenced == Command::SPEAKS) text = silenced.first(p);
    else if (c.silenced == Command::MAY_NOT && !silenced.first(p).empty()) text = NOT_NOW;
    if (text.empty()) text = c.answer(p, *rest);
    if (!text.empty()) main.tell(p, std::move(text));
    return true;
  }
  for (const Command& c : rows) {
    if ((c.whose && !c.whose(p)) || !hides(c, line) || is_talk(c, line)) continue;
    main.tell(p, phrase("Așa: /%s %s", c.words.front(), c.form));
    return true;
  }
  return false;
}
