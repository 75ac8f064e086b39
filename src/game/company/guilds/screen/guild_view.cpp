#include "game/company/guilds/screen/guild_view.h"
#include "game/company/screen/name_line.h"
#include "game/hub/each_player.h"
#include "game/hub/screen/selftest.h"
#include "game/land/places/outposts/sites.h"
#include "game/people/player/classes.h"
#include "game/ui/hud/screen/hud.h"

namespace {
const Switch MAKE{"--guildmake=Vatra@8", "founds a guild"};
const Switch INVITE{"--guildinv=Ana@14", "invites to it"};
const Switch TRAVEL{"--guildtp=0@12", "goes to that fort of his guild"};
const Switch DO{"--gdo=split@9", "asks for any such deed of his guild"};
const Switch SWITCH{"--guildaccept", "says yes to whoever invites him to a guild"};

constexpr double BROAD = 620, NARROW = 400, ROW = 34, HIGH_ROW = 46, COLUMN = 290;  // in a narrow window a member has two lines
constexpr vec2 SIZE{790, 550}, SIZE_ALONE{520, 240};
constexpr Color ONLINE{0.55, 0.92, 0.55}, AWAY{0.35, 0.33, 0.3}, WAR{1, 0.72, 0.45};
constexpr std::string_view OUTPOST = "Avanpostul ";
constexpr const char* RANKS[] = {"Membru", "Ofițer", "Lider"};
Color color_of(vec3 c) { return {c.x, c.y, c.z}; }
}  // namespace

GuildView::GuildView(Screen& s)
    : screen(s),
      window(s.windows->add({
          .name = "guild",
          .action = "guild",
          .title = "Ghilda",
          .size = SIZE,
          .draw = [this](Room& room) { draw(room); },
          .opened = [this] { fit(), ask("info"); },
          .fills = true,
      })),
      guild(s), tags(s) {
  s.hud->tags.add(Hud::GUILD, [this](const Player& p) -> std::optional<Tag> {
    const auto* row = tags ? row_of(tags->rows, p.id) : nullptr;
    return row ? std::optional(Tag{phrase("[%s]", row->tag), color_of(row->color), 12}) : std::nullopt;
  });

  s.test->carry_out(MAKE, 8, [this](const std::string& name) { ask("create", name); });
  s.test->carry_out(INVITE, 14, [this](const std::string& name) { ask("invite", name); });
  s.test->carry_out(TRAVEL, 12, [this](const std::string& fort) {
    ask("tp", fort);
    screen.windows->open("guild");
  });
  s.test->carry_out(DO, 0, [this](const std::string& deed) {
    const size_t colon = std::min(deed.find(':'), deed.size());
    ask(deed.substr(0, colon).c_str(), deed.substr(std::min(colon + 1, deed.size())));
  });
  if (s.main.args.has("--guildaccept")) {
    s.steps[Screen::BEFORE_BODIES].add(Screen::TRIALS, [this](double) {
      if (!guild || guild->asked.empty()) return;
      ask("accept");
      screen.main.calls.flush();
    });
  }
}

void GuildView::ask(const char* what, std::string arg) { screen.main.calls.send(SERVER, c_guild{what, std::move(arg)}); }

void GuildView::fit() {
  window.fills = own();
  window.size = own() ? SIZE : SIZE_ALONE + vec2(0, guild && !guild->asked.empty() ? 116 : 0);
}
void GuildView::draw(Room& room) {
  fit();
  if (!own()) return draw_none(room);
  UI& ui = screen.ui;
  draw_head(room.top(68));
  const bool broad = room.w >= BROAD;
  if (broad) {
    const Rect forts = room.right(COLUMN);
    ui.scroll(forts, "forts", [this](Room& all) { draw_forts(all); });
  } else {
    const auto own = std::count_if(guild->forts.begin(), guild->forts.end(), [](const s_guild::Fort& f) { return f.own; });
    ui.tabs(room, page, {{"Membri", std::to_string(guild->members.size())}, {"Avanposturi", phrase("%d/%d", own, guild->forts.size())}});
    if (page == 1) return ui.scroll(room, "forts", [this](Room& all) { draw_forts(all); });
  }
  draw_members(room);
}

void GuildView::draw_none(Room& room) {
  UI& ui = screen.ui;
  const Pen muted{.size = UI::NORMAL, .color = UI::MUTED};
  ui.paragraph(room, "Nu ești în nicio ghildă. O ghildă are o bancă, un avanpost și oameni care vin când îi chemi.", muted, 20);
  room.skip(8);
  if (guild && !guild->asked.empty()) {
    const Rect card = room.top(92);
    ui.row(card, UI::GOLD, true);
    Room inside(card.in(12, 10), 8);
    Room answers(inside.bottom(36), 8);
    const Pen pen{.size = UI::NORMAL};
    ui.text({inside.x, inside.y + 16}, phrase("Te cheamă ghilda %s.", ui.canvas.shortened(guild->asked, pen, inside.w - 150)), pen);
    if (ui.button(answers.left((answers.w - 8) / 2), "Acceptă", {.style = &Theme::main})) ask("accept");
    if (ui.button(answers, "Refuză")) ask("refuse");
    room.skip(8);
  }
  ui.heading({room.x, room.y + 16}, "Întemeiază o ghildă", UI::HEAD);
  room.skip(30);
  Room lines(room.top(38), 8);
  const Rect last = lines.right(110);
  ui.line(lines, name, {.hint = "numele ghildei", .most = 24});
  ui.line(last, tag, {.hint = "TAG", .most = 4});
  const bool founds = ui.button(room.top(42), "Întemeiază (20.000 kreds)", {.style = &Theme::main, .off = length(trim(name)) < 3});
  if (founds) ask("create", phrase("%s|%s", trim(name), trim(tag)));
}

void GuildView::draw_head(const Rect& r) const {
  UI& ui = screen.ui;
  const Color color = color_of(guild->color);
  ui.canvas.box(r, {
      .fill = color.toward(black(1), 0.75).faded(0.9),
      .lower = color.toward(black(1), 0.86).faded(0.9),
      .edge = color.toward(black(1), 0.45),
      .line = 1,
      .radius = 4,
  });
  const Rect flag(r.x + 14, r.y, 44, r.h - 16);
  ui.canvas.box(flag, {.fill = color, .lower = color.toward(black(1), 0.25)});
  ui.canvas.text({flag.x, flag.y + 32}, part(guild->tag, 0, 1), {.face = TITLE, .size = 24, .align = CENTRE, .width = flag.w});
  const double x = flag.right() + 14, width = r.right() - x - 14;
  const bool narrow = r.w < BROAD;  // there the bank stands below the name
  const Pen title{.face = TITLE, .size = narrow ? 16.0 : 20};
  const std::string bank = phrase("%d kreds", guild->bank);
  const Pen sum{.face = STRONG, .size = 16, .color = UI::GOLD, .align = RIGHT, .width = width};
  ui.canvas.text({x, r.y + 28}, ui.canvas.shortened(guild->name, title, narrow ? width : width - ui.canvas.width(ui.t(bank), sum) - 12), title);
  if (!narrow || guild->war.tag.empty()) ui.text({x, r.y + (narrow ? 50 : 28)}, bank, sum);
  const s_guild::War& war = guild->war;
  const std::string below = war.tag.empty() ? phrase("[%s]", guild->tag) : war.line(guild.age());
  ui.text({x, r.y + 50}, below, {.size = UI::SMALL + 1, .color = war.tag.empty() ? color.toward(WHITE, 0.4) : WAR});
}

/// What he may do: lead it, or leave it.
void GuildView::draw_foot(const Rect& r) {
  UI& ui = screen.ui;
  Room row(r, 8);
  if (guild->rank > 0) {
    const bool all_here = std::all_of(guild->members.begin(), guild->members.end(), [](const auto& m) { return m.online; });
    if (shares() && ui.sure(r.w < NARROW ? row.top(36) : row.right(130), "Împarte banca", all_here ? "Sigur?" : "Celor din joc?")) ask("split");
    if (std::string whom = name_line(screen, row, guest, "Invită", 96); !whom.empty()) ask("invite", std::move(whom));
  } else if (ui.sure(row.right(150), "Ieși din ghildă", "Sigur?")) ask("leave");
}
void GuildView::draw_members(Room& room) {
  UI& ui = screen.ui;
  draw_foot(room.bottom(shares() && room.w < NARROW ? 80 : 36));
  ui.scroll(room, "members", [&](Room& all) {
    all.gap = 4;
    for (const auto& m : guild->members) draw_member(all.top(all.w < NARROW ? HIGH_ROW : ROW), m);
    if (guild->rank > 0 && chosen.empty()) {
      ui.paragraph(all, "Apasă pe un nume ca să vezi ce poți face; pe al tău, ca să ieși din ghildă.", {.size = UI::SMALL, .color = UI::MUTED}, 17);
    }
  });
}

void GuildView::draw_member(const Rect& r, const s_guild::Member& m) {
  UI& ui = screen.ui;
  const auto scope = ui.in(m.key);
  const bool open = chosen == m.key, own = m.key == guild->me;
  const Touch t = ui.area(r, "member");
  if (t.clicked) chosen = open ? "" : m.key;
  ui.row(r, open ? UI::GOLD : UI::GOLD_DIM, t.over);
  ui.canvas.box({r.x + 10, r.y + r.h / 2 - 4, 8, 8}, {.fill = m.online ? ONLINE : AWAY, .radius = 4});
  Room row(r.in(0, 3), 6);
  row.skip(0);
  row.right(4);
  if (open && !own && guild->rank > m.rank && ui.sure(row.right(74), "Scoate", "Sigur?")) ask("kick", m.key);
  if (open && !own && guild->rank == 2 && ui.sure(row.right(96), m.rank ? "Fă-l lider" : "Fă-l ofițer", "Sigur?")) ask("promote", m.key);
  const bool ends = guild->members.size() == 1 && guild->bank > 0;  // and its bank with it
  if (open && own && ui.sure(row.right(ends ? 180 : 130), "Ieși din ghildă", ends ? "Sigur? Pierzi banca" : "Sigur?")) ask("leave");
  const Pen name{.face = STRONG, .size = UI::NORMAL, .color = m.online ? UI::TEXT : UI::MUTED}, small{.size = UI::SMALL, .color = UI::MUTED};
  const bool high = r.h > ROW;
  const double wide = row.w - 26, taken = open ? 12 : 70, first = high ? wide - taken : std::min(150.0, wide * 0.45);
  ui.canvas.text({r.x + 26, r.y + (high ? 20 : 22)}, ui.canvas.shortened(m.name, name, first), name);
  const ClassRow* klass = find_class(m.klass);
  const std::string rest = phrase("%s · %s", ui.t(klass ? klass->name : ""), ui.t(phrase("Nv. %d", m.level)));
  if (high) ui.canvas.text({r.x + 26, r.y + 37}, ui.canvas.shortened(rest, small, wide - taken), small);
  else ui.canvas.text({r.x + 26 + first + 8, r.y + 22}, ui.canvas.shortened(rest, small, wide - first - taken), small);
  if (!open) ui.text({r.x, r.y + r.h / 2 + 5}, RANKS[m.rank], {.size = UI::SMALL, .color = m.rank ? UI::GOLD : UI::MUTED, .align = RIGHT, .width = r.w - 12});
}

void GuildView::draw_forts(Room& room) {
  UI& ui = screen.ui;
  ui.paragraph(room, "Avanposturile lumii (bonus +10% exp pentru ai tăi, 5% taxă de la ceilalți)", {.size = UI::SMALL, .color = UI::MUTED}, 17);
  for (size_t i = 0; i < std::min(guild->forts.size(), std::size(outposts::SITES)); ++i) {
    const s_guild::Fort& f = guild->forts[i];
    const auto scope = ui.in(i64(i));
    const Rect r = room.top(ROW);
    ui.row(r, f.own ? color_of(f.color) : UI::GOLD_DIM, f.own);
    ui.canvas.box({r.x + 10, r.y + r.h / 2 - 6, 12, 12}, {.fill = color_of(f.color), .radius = 2});
    const std::string shown = ui.t(outposts::SITES[i].name);
    ui.canvas.text({r.x + 30, r.y + 22}, shown.starts_with(OUTPOST) ? shown.substr(OUTPOST.size()) : shown, {.size = UI::NORMAL});
    if (f.own && ui.button({r.right() - 74, r.y + 4, 70, r.h - 8}, "Mergi")) ask("tp", std::to_string(i));
    if (f.own) continue;
    const Pen holder{.size = UI::SMALL, .color = f.tag.empty() ? UI::GREEN : UI::MUTED, .align = RIGHT, .width = r.w - 12};
    ui.text({r.x, r.y + 22}, f.tag.empty() ? "liber" : phrase("[%s]", f.tag), holder);
  }
}
