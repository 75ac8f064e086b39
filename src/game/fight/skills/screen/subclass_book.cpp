// The skill book's other window: the choice of a subclass, then its three skills.
#include "engine/base/text.h"
#include "game/fight/skills/screen/help.h"
#include "game/fight/skills/screen/skill_book.h"
#include "game/fight/skills/skills.h"
#include "game/fight/skills/subclasses.h"
#include "game/hub/screen/screen.h"

namespace {
constexpr int FIRST = 6;       // slot
constexpr i64 GIVE_UP = 99;    // what is asked for beside a number of the list

/// A finger's button has the slot's number on it.
std::string key_of(const Screen& screen, int slot) {
  const std::string number = std::to_string(slot + 1);
  return screen.ui.fingers() ? number : screen.keys.name_of("sk" + number);
}
}  // namespace

void SkillBook::draw_subclass(Room& room) {
  const SubclassRow* mine = find_subclass(screen.player->growth.subclass);
  room.gap = 6;
  if (mine) draw_craft(room, *mine);
  else draw_crafts(room);
}

void SkillBook::draw_crafts(Room& room) {
  UI& ui = screen.ui;
  const Player& me = *screen.player;
  const bool ready = me.level >= SUB_LEVEL && !me.growth.path.empty(), known = screen.player->pockets.of<KnowsHackers>().yes;
  const std::string how = ready                  ? "alege una (încă un click o confirmă)"
                          : me.level < SUB_LEVEL ? phrase("se deschid la nivelul %d", SUB_LEVEL)
                                                 : "alege-ți întâi drumul (J)";
  ui.paragraph(room, how, {.size = UI::NORMAL, .color = ready ? UI::GOLD : UI::MUTED});
  const double wide = (room.w - 8) / 2;
  std::string told;
  for (size_t k = 0; k < SUBS.size(); k += 2) {
    const Rect both = room.top(wide < 200 ? 190 : 158);
    for (size_t i = k; i < k + 2; ++i) {
      const SubclassRow& s = SUBS[i];
      const Rect card(both.x + double(i - k) * (wide + 8), both.y, wide, both.h);
      const bool open = !s.locked || known, lit = open && ready, armed = ui.armed(s.name);
      if (ui.twice(s.name, draw_card(card, s.name, s.color, lit, armed) && open)) ask("subclass", i64(i));
      Room inside(card.in(12, 0), 5);
      inside.skip(34);
      ui.paragraph(inside, s.about, {.size = UI::SMALL, .color = lit ? UI::TEXT : UI::MUTED});
      for (int n = 0; n < 3; ++n) {
        const Rect line = inside.top(15);
        const double cap = ui.key_cap({line.x, line.y - 1}, key_of(screen, FIRST + n), UI::TINY);
        ui.text({line.x + cap + 8, line.y + 12}, s.skills[n].name, UI::SMALL, lit ? s.color.toward(WHITE, 0.4) : UI::MUTED);
      }
      if (!open) ui.paragraph(inside, phrase("🔒 se deblochează pe cont în Cybercity (nv. %d+)", Lands::CYBER_LEVEL), {.size = UI::TINY, .color = UI::MUTED});
      if (armed) {
        const SkillRow& skill = s.skills[modulo(whole(screen.main.clock), 3)];
        told = phrase("%s: %s", ui.t(skill.name), help_of(ui, skill));
      }
    }
  }
  const Rect foot = room.top(36);
  ui.canvas.lines({foot.x, foot.y + 13}, told, {.size = UI::SMALL, .width = foot.w}, 17);
}

void SkillBook::draw_craft(Room& room, const SubclassRow& mine) {
  UI& ui = screen.ui;
  const Player& me = *screen.player;
  ui.paragraph(room, mine.about, {.size = UI::SMALL, .color = mine.color.toward(WHITE, 0.35)});
  for (int slot = FIRST; slot < Growth::SLOTS; ++slot) {
    const SkillRow* skill = me.skills->row(slot);
    if (!skill) continue;
    const auto scope = ui.in(slot);
    draw_skill(room.top(height(room)), slot, phrase("%s · %s", key_of(screen, slot), ui.t(skill->name)), false);
  }
  draw_points(room);
  const Rect r = room.top(32);
  const bool asked = ui.button({r.x, r.y, 270, r.h}, phrase("Renunță la subclasă (%d kreds)", 2000 * me.level),
                               {.style = at_smith() ? &Theme::danger : &Theme::button, .name = "give up"});
  if (asked && ui.calm()) ask("subclass", GIVE_UP);
  ui.paragraph(room, "Renunțarea: la Fierarul Toma, în sat (skill-urile subclasei o iau de la 1).", {.size = UI::SMALL, .color = UI::MUTED});
}
