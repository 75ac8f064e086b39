#include "game/people/titles/titles.h"
#include "game/hub/rounds.h"

Titles::Titles(Main& main) : main(main), posted(main, [this] {
  s_titles m;
  for (const Player& p : this->main.players) if (const Titled* t = p.pockets.find<Titled>(); t && !t->title.empty()) m.rows.push_back({p.id, t->title});
  return m;
}) {
  main.services.find<Rounds>()->every(30, [this] { posted.tell_if_new(); });
}

void Titles::give(Player& p, const std::string& title) {
  Titled& t = p.pockets.of<Titled>();
  if (t.title == title) return;
  t.title = title;
  main.characters->save(p);
  posted.tell_if_new();
  main.tell(p, phrase("Ai primit titlul „%s”: îl poartă numele tău.", title));
  main.announce(phrase("%s poartă acum titlul „%s”!", p.label, title));
}
