#include "game/company/chat/filter.h"
#include <deque>
#include "engine/base/clock.h"
#include "engine/base/plain.h"
#include "game/hub/commands/commands.h"
#include "game/hub/main.h"
#include "game/hub/operator.h"
#include "game/hub/realm/realm.h"
#include "game/people/player/player.h"

namespace {
constexpr double SAME = 30, SOON = 10, INSULTS_WITHIN = 600, SILENT = 600;  // seconds
constexpr size_t LINES = 5, INSULTS = 3, SHOUT = 8;                          // SHOUT: letters
constexpr std::string_view ENDS[] = {"ro", "com", "net", "org", "io", "gg", "me", "ru", "tv"};
/// Whole words, without accents. Short ones that other words hold, names of people, and
/// what is said of things as well ("joc prost") don't belong here.
constexpr std::string_view INSULTING[] = {
    "idiot", "idiotule", "idioata", "idioato", "idioti", "idiotilor", "prostule", "proasto", "prostilor",
    "cretin", "cretinule", "cretina", "cretino", "cretini", "cretinilor", "tampit", "tampitule", "tampita", "tampito", "tampiti",
    "imbecil", "imbecilule", "imbecili", "dobitocule", "handicapat", "handicapatule", "retardat", "retardatule", "jegosule", "nenorocitule",
    "curva", "curvo", "pizda", "pizde", "pizdii", "pula", "pule", "pulii", "muie", "muist", "muistule", "fut", "futu", "futui", "fututi", "futut",
    "cacat", "cacanar", "bulangiu", "poponar", "labagiu", "coaie",
    "fuck", "fucked", "fucking", "fuckin", "fucker", "motherfucker", "shit", "bullshit", "bitch", "bitches", "asshole", "cunt", "whore", "slut",
    "retard", "retarded", "faggot", "nigger", "wanker", "dickhead", "moron", "morons", "idiots"};

struct Said {  // of one player
  std::string last;
  double last_at = -999;
  std::deque<double> lines, insults;
};
void keep(std::deque<double>& times, double now, double within) {
  while (!times.empty() && now - times.front() > within) times.pop_front();
}

/// A letter as insults are compared: without its accent, and what looks like one is one.
char32_t as_letter(char32_t c) {
  constexpr std::u32string_view LOOKS = U"@4135$0", LETTERS = U"aaiesso";
  const size_t at = LOOKS.find(c);
  return at == LOOKS.npos ? c : LETTERS[at];
}
bool is_letter(char32_t c) { return c >= 0x80 || std::isalnum(int(as_letter(c))); }
bool is_insult(std::string_view word) {  // whatever stands between its letters
  std::string bare;
  const std::string small = plain(word);
  for (std::string_view rest = small; !rest.empty();) if (const char32_t c = take_character(rest); is_letter(c)) add_character(bare, as_letter(c));
  return std::find(std::begin(INSULTING), std::end(INSULTING), bare) != std::end(INSULTING);
}
std::string stars(std::string_view word) {
  std::string out;
  for (std::string_view rest = word; !rest.empty();) {
    const char32_t c = take_character(rest);
    add_character(out, is_letter(c) ? U'*' : c);
  }
  return out;
}
/// A word as others hear it. Several may stand in it: "idiot,pleacă".
std::string polite(std::string_view word, bool& insult) {
  if (is_insult(word)) return insult = true, stars(word);
  std::string out, one;
  const auto ends = [&] {
    const bool bad = !one.empty() && is_insult(one);
    insult |= bad;
    out += bad ? stars(one) : one;
    one.clear();
  };
  for (std::string_view rest = word; !rest.empty();) {
    const char32_t c = take_character(rest);
    if (!is_letter(c)) ends();
    add_character(is_letter(c) ? one : out, c);
  }
  ends();
  return out;
}

bool is_address(std::string_view word) {
  const std::string w = lower(word);
  if (w.find("://") != w.npos || w.find("www.") != w.npos) return true;
  for (size_t dot = w.find('.'); dot != w.npos; dot = w.find('.', dot + 1)) {
    size_t end = dot + 1;
    while (end < w.size() && std::isalpha(u8(w[end]))) ++end;
    const bool sentence = dot + 2 < word.size() && std::isupper(u8(word[dot + 1])) && std::islower(u8(word[dot + 2]));  // "Ion.Me duc"
    const bool named = dot > 0 && std::isalnum(u8(w[dot - 1])) && !sentence, whole = end == w.size() || !std::isalnum(u8(w[end]));
    if (named && whole && std::find(std::begin(ENDS), std::end(ENDS), std::string_view(w).substr(dot + 1, end - dot - 1)) != std::end(ENDS)) return true;
  }
  return false;
}
/// The game's own site or a page of it, and no other address behind that.
bool is_own(std::string_view word, std::string_view site) {
  const std::string w = lower(word);
  std::string_view at = w;
  while (!at.empty() && !std::isalnum(u8(at.front()))) at.remove_prefix(1);
  while (!at.empty() && !std::isalnum(u8(at.back()))) at.remove_suffix(1);
  for (const std::string_view before : {"https://", "http://", "www."}) if (at.starts_with(before)) at.remove_prefix(before.size());
  if (site.empty() || !at.starts_with(site)) return false;
  at.remove_prefix(site.size());
  return at.empty() || (std::string_view("/?#").find(at[0]) != at.npos && !is_address(at));
}
bool is_shouted(std::string_view line) {
  size_t letters = 0, capitals = 0;
  for (std::string_view rest = line; !rest.empty();) {
    std::string one;
    add_character(one, take_character(rest));
    const bool small = upper(one) != one, capital = lower(one) != one;
    letters += small || capital, capitals += capital;
  }
  return letters >= SHOUT && capitals * 10 > letters * 7;
}
}  // namespace

chat_filter::Heard chat_filter::heard(std::string_view line, std::string_view site) {
  Heard h;
  const std::string quiet = is_shouted(line) ? lower(line) : std::string(line);
  for (const std::string_view word : split(std::string_view(quiet), ' ')) {
    if (!h.text.empty()) h.text += ' ';
    h.text += is_address(word) && !is_own(word, site) ? "[link ascuns]" : polite(word, h.insult);
  }
  return h;
}

chat_filter::OwnSite::OwnSite(const Main& main) : host(read_operator(main.files).site) {
  if (const size_t at = host.find("://"); at != host.npos) host = host.substr(at + 3);
}
std::string chat_filter::cleaned(Player& p, std::string text) {
  Main& main = p.main;
  Said& said = p.pockets.of<Said>();
  const double now = main.clock;
  const std::string same = lower(text);
  keep(said.lines, now, SOON);
  if (same == said.last && now - said.last_at < SAME) return main.tell(p, "Ai mai spus asta."), "";
  if (said.lines.size() + 1 >= LINES) return main.tell(p, "Mai rar, te rog."), "";
  said.last = same, said.last_at = now;
  said.lines.push_back(now);

  const Heard h = heard(text, main.services.need<OwnSite>().host);
  if (!h.insult) return h.text;
  main.data.append("chat_filter.log", phrase("%s\t%s\t%s", local_now(), p.account, text));
  keep(said.insults, now, INSULTS_WITHIN);
  said.insults.push_back(now);
  if (said.insults.size() >= INSULTS) {
    said.insults.clear();
    main.services.need<Commands>().silence(p, i64(SILENT / 60));
  }
  return h.text;
}

void chat_filter::note(const Player& p, std::string_view tag, std::string_view to, std::string_view text) {
  constexpr i64 DAYS = 7;
  Main& main = p.main;
  const Date now = local_date(unix_seconds());
  const auto day = [](const Date& d) { return date_text(d).substr(0, 10) + ".log"; };
  const std::string today = day(now);
  if (!main.data.exists("chatlog/" + today))
    for (const std::string& file : main.data.list("chatlog")) if (file < day(local_date(unix_seconds() - DAYS * 86400))) main.data.remove("chatlog/" + file);
  main.data.append("chatlog/" + today, phrase("%s\t%s\t%s\t%s\t%s\t%s", date_text(now).substr(11), main.services.need<Realm>().tag(), tag, p.label, to, text));
}
