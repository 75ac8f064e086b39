#include "game/people/titles/titles.h"

Titles::Titles(Main& main) : main(main), posted(main, [](const Player& p) {
  const Titled* t = p.pockets.find<Titled>();
  return t && !t->title.empty() ? std::optional(s_titles::Row{.title = t->title}) : std::nullopt;
}) {}

void Titles::give(Player& p, const std::string& title) {
  Titled& t = p.pockets.of<Titled>();
  if (t.title == title) return;
  t.title = title;
  main.characters->save(p);
  posted.tell_if_new();
  main.mention(p, phrase("Ai primit titlul „%s”: îl poartă numele tău.", title));
  main.announce(phrase("%s poartă acum titlul „%s”!", p.label, title));
}
