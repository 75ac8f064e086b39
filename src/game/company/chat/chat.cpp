#include "game/company/chat/chat.h"
#include "engine/base/log.h"
#include "game/company/chat/filter.h"
#include "game/company/chat/messages.h"
#include "game/fight/fights.h"
#include "game/hub/commands/commands.h"
#include "game/hub/main.h"
#include "game/hub/realm/realm.h"
#include "game/people/player/arrival.h"

namespace {
constexpr size_t LONGEST = 160, LONGEST_SEARCH = 120;  // characters
constexpr double BETWEEN_LINES = 0.8, BETWEEN_SEARCHES = 60, AFTER_A_BLOW = 10;  // seconds
constexpr dvec3 SQUARE{2, 0, 4};  // of the village

struct Spoken {  // the clock at his last line, and at his last search for a group
  double line = -9, search = -999;
};
}  // namespace

Chat::Chat(Main& main) : main(main), commands(main.services.need<Commands>()), realm(main.services.need<Realm>()) {
  main.calls.on<c_chat>([this](Peer from, const c_chat& m) {
    Player* p = this->main.player(from);
    if (!p) return;
    if (m.number) this->main.calls.send(from, s_chat_heard{m.number});
    hear(*p, m.text);
  });
  realm.on("whisper", [this](const Fellow& from, const std::string& to, const std::string& text) { bring(from, to, text); });
  commands.add({.words = {"w", "msg"}, .form = "NUME mesaj", .does = "șoptești cuiva", .silenced = Command::SPEAKS,
                .answer = [this](Player& p, std::string_view rest) { return whisper(p, rest); }});
  commands.add({.words = {"caut"}, .form = "ce cauți", .does = "cauți grup: te aude toată lumea", .begins = true, .silenced = Command::SPEAKS,
                .answer = [this](Player& p, std::string_view rest) { return look_for_group(p, rest); }});
  commands.add({.words = {"sat"}, .does = "te întorci în sat", .answer = [this](Player& p, std::string_view) { return to_village(p); }});
}

void Chat::hear(Player& p, std::string_view said) {
  const std::string text = clean(said), line = cut(trim(text), LONGEST);
  Spoken& spoken = p.pockets.of<Spoken>();
  if (line.empty() || main.clock - spoken.line < BETWEEN_LINES) return;
  spoken.line = main.clock;
  if (commands.take(p, line)) return;
  const bool orders = line.starts_with('/');
  if (std::string why = commands.silenced.first(p); !why.empty()) main.tell(p, orders ? Commands::NOT_NOW : std::move(why));
  else if (orders && line.size() > 1) main.tell(p, phrase("Nu există comanda %s. Scrie / și vezi ce poți folosi.", cut(split(line, ' ')[0], 20)));
  else say_to_all(p, line);
}

void Chat::say_to_all(Player& p, std::string text) {
  text = chat_filter::cleaned(p, std::move(text));
  if (text.empty()) return;
  say("CHAT %s: %s", p.label, text);
  chat_filter::note(p, "", "", text);
  realm.send_all(s_chat{p.label, text});
}

std::string Chat::whisper(Player& p, std::string_view rest) {
  const size_t blank = rest.find(' ');
  if (blank == rest.npos) return "Așa: /w NUME mesaj";
  const std::string text = chat_filter::cleaned(p, std::string(trim(rest.substr(blank))));
  if (text.empty()) return {};
  chat_filter::note(p, "", cut(rest.substr(0, blank), 40), text);
  realm.ask("whisper", p, cut(rest.substr(0, blank), 40), text);
  return {};
}
void Chat::bring(const Fellow& from, const std::string& to, const std::string& text) {
  const auto whom = realm.named(to);
  if (!whom) return realm.tell(from.key, phrase("%s nu e în joc acum.", to));
  realm.send(whom->key, s_whisper{from.label, text, false});
  realm.send(from.key, s_whisper{whom->label, text, true});
}

std::string Chat::look_for_group(Player& p, std::string_view rest) {
  if (rest.empty()) return "Așa: /caut ce cauți (de exemplu: /caut grup pentru turn, etajul 6)";
  Spoken& spoken = p.pockets.of<Spoken>();
  if (main.clock - spoken.search < BETWEEN_SEARCHES) return "Poți căuta grup o dată pe minut.";
  const std::string text = chat_filter::cleaned(p, cut(rest, LONGEST_SEARCH));
  if (text.empty()) return {};
  spoken.search = main.clock;
  chat_filter::note(p, "caut", "", text);
  realm.send_all(s_chat{p.label + " · caută grup", text});
  return {};
}

std::string Chat::to_village(Player& p) {
  if (p.dead || main.clock - p.hurt_at < AFTER_A_BLOW) return "/sat merge doar dacă nu ai fost lovit în ultimele 10 secunde.";
  if (std::string out = main.fights->goes_home.first(p); !out.empty()) return out;
  const vec3 at = p.position();
  const Ground& ground = main.world.ground;
  if (ground.tower.inside(at)) return "Din turn nu se poate; ieși pe poartă (sau folosește liftul).";
  const bool in_district = district::contains(at.x, at.z);
  p.put(arrival_of_land(ground, at).value_or(ground.on_ground(SQUARE, 0.3)));
  say("SERVER t=%.0f %s went back to the village (/sat)", main.clock, p.label);
  return in_district ? "Te-ai întors la Poarta Kernel." : "Te-ai întors în sat.";
}
