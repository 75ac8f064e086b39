#include "game/ui/windows/screen/service.h"
#include "game/hub/screen/screen.h"
#include "game/people/player/player.h"
#include "game/people/villagers/roster.h"

const Person* who_serves(const Screen& screen, std::span<const char* const> roles, double more) {
  const Person* who = screen.player ? person_near(screen.player->position(), more) : nullptr;
  return who && std::any_of(roles.begin(), roles.end(), [&](const char* role) { return who->is(role); }) ? who : nullptr;
}

void serve(Screen& screen, Windows::Pane& pane, std::initializer_list<const char*> roles, double more) {
  pane.stays = [&screen, all = std::vector<const char*>(roles), more] { return who_serves(screen, all, more) != nullptr; };
  for (const char* role : roles) screen.interaction.with(role, [&screen, name = pane.name](const Person&) { screen.windows->open(name); });
}
