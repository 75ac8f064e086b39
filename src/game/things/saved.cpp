#include "game/things/saved.h"
#include "game/door/characters/characters.h"
#include "game/hub/main.h"
#include "game/people/player/player.h"

static Task<> promise(Ref<Player> who, Later<bool> written, std::string text, decltype(&Main::tell) way) {
  const bool kept = co_await written;
  if (kept && who) (who->main.*way)(*who, text);
}

void tell_once(Player& p, const Later<bool>& written, std::string text) { p.main.tasks.run(promise(p, written, std::move(text), &Main::tell)); }
void mention_once(Player& p, const Later<bool>& written, std::string text) { p.main.tasks.run(promise(p, written, std::move(text), &Main::mention)); }
void mention_once_saved(Player& p, std::string text) {
  if (const auto written = p.main.characters->save(p)) mention_once(p, *written, std::move(text));
}
