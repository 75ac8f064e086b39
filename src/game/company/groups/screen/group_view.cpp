#include "game/company/groups/screen/group_view.h"
#include "engine/base/contains.h"
#include "game/company/friends/screen/friends_view.h"
#include "game/company/groups/messages.h"
#include "game/company/screen/invitations.h"
#include "game/company/screen/name_line.h"
#include "game/fight/screen/bars.h"
#include "game/hub/screen/screen.h"
#include "game/hub/screen/selftest.h"
#include "game/people/player/screen/seen.h"
#include "game/ui/guide/screen/guide.h"
#include "game/ui/hud/screen/hud.h"

namespace {
const Switch INVITE{"--groupinvite=name@12", "invites a player to the group"};
const Switch SWITCH{"--groupaccept", "says yes to whoever invites him to a group"};

constexpr double HIGH = 32, STEP = 36, NARROW = 150;  // of a member's strip; in a narrow one his name comes before his level
constexpr double SILENCE = 4, CROSSING = 5;  // seconds
constexpr Color LIFE{0.28, 0.78, 0.3}, DEAD{0.4, 0.4, 0.4}, MEMBER{0.6, 1, 0.65};
}  // namespace

GroupView::GroupView(Screen& s, Invitations& invitations, FriendsView& friends)
    : screen(s), friends(friends),
      window(s.windows->add({
          .name = "group",
          .action = "group",
          .title = "Grupul",
          .size = {380, 180},
          .stands = LEFT,
          .draw = [this](Room& room) { draw_window(room); },
          .opened = [&friends] { friends.ask(); },
          .fits = true,
      })) {
  s.main.calls.on<s_group>([this](Peer, const s_group& m) {
    members = m.members, names = m.names;
    // Who said yes just as he went over to another land was heard by nobody. There he is told that he is in no group.
    if (members.empty() && screen.ui.seconds < yes_at + CROSSING) accept(yes_to);
  });
  s.main.calls.on<s_group_invite>([this, &invitations](Peer, const s_group_invite& m) {
    const auto answer = [this, from = m.from](bool yes) {
      if (!yes) return screen.main.calls.send(SERVER, c_group{"refuse", from});
      yes_to = from;
      yes_at = screen.ui.seconds;
      accept(from);
    };
    if (screen.main.args.has("--groupaccept")) answer(true);
    else invitations.ask(m.from, "%s te invită în grupul lui.", answer);
  });
  s.ui.layers.add(UI::HUD, [this] { if (screen.player && !(screen.ui.fingers() && screen.ui.writing())) draw_strips(); });  // what is said stands there
  s.guide->goals.add(Guide::GROUP, [this](Guide::Goals& goals) {
    for (const i64 id : members) {
      const Player* p = other(id);
      if (!p) continue;
      goals.push_back({
          .id = "group:" + p->label,
          .name = phrase("Din grup: %s", p->label),
          .at = dvec2(p->position().x, p->position().z),
          .arrived = 5,
          .state = phrase("Nv. %d", p->level),
      });
    }
  });
  s.hud->colors.add(Hud::GROUP, [this](const Player& p) { return has(p.id) ? std::optional(MEMBER) : std::nullopt; });
  s.hud->friends.add([this](const Player& p) { return has(p.id); });

  s.test->carry_out(INVITE, 12, [&s](const std::string& name) { s.main.calls.send(SERVER, c_group{"invite", name}); });
}

void GroupView::accept(const std::string& from) { screen.main.calls.send(SERVER, c_group{"accept", from}); }

bool GroupView::has(i64 player) const { return contains(members, player); }
const Player* GroupView::other(i64 id) const {
  const Player* p = screen.main.player(id);
  return p == screen.player ? nullptr : p;
}

void GroupView::member(const Rect& r, const std::string& label, const Player* p, double letters) const {
  UI& ui = screen.ui;
  const Reported* reported = p ? p->pockets.find<Reported>() : nullptr;
  const bool far = !reported || screen.main.clock - reported->arrived > SILENCE;  // nobody tells this screen how he fares
  std::string level = ui.t(far ? "departe" : phrase("Nv. %d", p->level));
  const Pen name{.size = letters, .color = far || p->dead ? UI::MUTED : UI::TEXT};
  const Pen small{.size = letters - 2, .color = UI::MUTED.toward(WHITE, 0.25), .rim = 1.5, .align = RIGHT, .width = r.w - 16};
  const double room = r.w - 24 - ui.canvas.width(level, small);
  if (r.w < NARROW && ui.canvas.width(label, name) > room) level.clear();
  ui.canvas.text({r.x + 8, r.y + 15}, ui.canvas.shortened(label, name, level.empty() ? r.w - 16 : room), name);
  ui.canvas.text({r.x + 8, r.y + 15}, level, small);
  ui.bar({r.x + 8, r.y + 20, r.w - 16, 7}, p ? FightBars::share(p->hp, p->max_hp) : 0, far || p->dead ? DEAD : LIFE);
}
void GroupView::draw_strips() const {
  const auto held = screen.hud->scaled();
  const Rect& place = screen.hud->places().group;
  Rect r(place.x, place.y, place.w, HIGH);
  for (const i64 id : members) {
    const Player* p = other(id);
    if (!p) continue;
    screen.ui.glass(r, UI::GREEN);
    member(r, p->label, p, screen.hud->readable(UI::SMALL));
    screen.hud->take(r);
    r.y += float(STEP);
  }
}

void GroupView::draw_window(Room& room) {
  UI& ui = screen.ui;
  const auto ask = [this](const char* what, std::string arg = {}) { screen.main.calls.send(SERVER, c_group{what, std::move(arg)}); };
  for (const std::string& who : names) {
    if (who == screen.player->label) continue;
    const Player* seen = nullptr;
    for (const i64 id : members) if (const Player* p = other(id); p && p->label == who) seen = p;
    const Rect r = room.top(32);
    ui.row(r);
    member(r, who, seen, UI::SMALL);
  }
  const bool alone = members.empty();
  if (alone) {
    ui.paragraph(room, "Nu ești în niciun grup. Cine vânează împreună împarte ce câștigă, și fiecare primește mai multă experiență.",
                 {.size = UI::NORMAL, .color = UI::MUTED}, 20);
  }
  Room row(room.top(36));
  if (std::string whom = name_line(screen, row, name, "Invită", 110); !whom.empty()) ask("invite", std::move(whom));
  if (!alone && ui.button(room.top(36), "Ieși din grup", {.off = screen.connection.on_the_way()})) ask("leave");
  friends.draw(room);
  window.size = {380, room.y + 8};
}
