#include "game/ui/keys/screen/interaction.h"
#include "game/hub/screen/screen.h"
#include "game/people/villagers/roster.h"

Interaction::Interaction(Screen& s) : screen(s) {
  s.wants.add(Screen::DEEDS, [this](const Event& e) {
    if (!screen.player || e.kind != Event::KEY || !e.down || e.repeat || e.key != screen.keys.code("talk")) return false;
    use();
    return true;
  });
}

void Interaction::Places::add(int order, Rule rule) {
  there.insert(order);
  Joined::add(order, std::move(rule));
}

void Interaction::use() {
  if (!screen.player) return;
  const Player& me = *screen.player;
  if (at_places.first(me)) return;
  const Person* person = person_near(me.position());
  if (!person) {
    alone.first(me);
    return;
  }
  greeting(*person);
  if (const auto talk = talks.find(person->role); talk != talks.end()) talk->second(*person);
  else screen.notices.show(phrase("%s n-are încă nimic pentru tine. Vino mai târziu.", person->name));
}
