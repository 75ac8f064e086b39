#include "game/door/accounts/accounts.h"
#include "engine/base/clock.h"
#include "engine/base/contains.h"
#include "engine/base/crypto.h"
#include "engine/base/log.h"
#include "engine/base/plain.h"
#include "engine/base/random.h"
#include "engine/files/folder.h"
#include "game/door/refusals.h"

namespace {
constexpr const char* BOOK = "accounts.json";
constexpr const char* TICKETS = "tickets.json";  // those that the book doesn't have yet
constexpr size_t MOST_LOOSE = 200;               // accounts with such tickets, before the book is written for them
constexpr const char* UNLOCKS = "unlocks.json";
constexpr const char* NO_WRITE = "Serverul nu a putut scrie contul.";
constexpr const char* BAD_NAME = "Numele: 3-16 caractere, doar litere, cifre și _.";
constexpr const char* BAD_LENGTH = "Parola: între 6 și 64 de caractere.";
constexpr const char* BAD_REQUEST = "Cererea nu e bună.";
constexpr const char* OLD_LINK = "Linkul a expirat sau a fost deja folosit. Solicită un email nou.";
constexpr i64 A_DAY = 86400;

bool is_small(char c) { return c >= 'a' && c <= 'z'; }
bool is_digit(char c) { return c >= '0' && c <= '9'; }
template <class F> bool all_of(std::string_view text, F f) { return std::all_of(text.begin(), text.end(), f); }
bool good_length(std::string_view password) { const size_t n = length(password); return n >= 6 && n <= 64; }
bool good_hash(std::string_view salt, std::string_view hash, i64 rounds) {
  return salt.size() == 32 && is_hex(salt) && hash.size() == 64 && is_hex(hash) && rounds >= 1000 && rounds <= 200000;
}
/// Today's keyboards write Ș and Ț with a comma, older ones with a cedilla: who types his password elsewhere can't see which it is.
/// Nor does he see the blanks that older programs made of a line's end, which was copied with the password as he signed up.
std::vector<std::string> spellings(const std::string& password) {
  std::string comma = composed(password), cedilla = comma;
  for (const auto& [now, once] : {std::pair("ș", "ş"), {"ț", "ţ"}, {"Ș", "Ş"}, {"Ț", "Ţ"}}) {
    comma = replaced(comma, once, now);
    cedilla = replaced(cedilla, now, once);
  }
  std::vector<std::string> all{password};
  for (const std::string& other : {comma, cedilla, password + " ", password + "  "}) if (!contains(all, other)) all.push_back(other);
  return all;
}
std::string utc_now() { return date_text(utc_date(unix_seconds())); }

/// What a kill left of a write. Other programs of the same folder may be writing now.
void remove_torn(const std::filesystem::path& folder) {
  std::error_code e;
  const auto now = std::filesystem::file_time_type::clock::now();
  for (const auto& path : paths_in(folder))
    if (path.extension() == ".new" && now - std::filesystem::last_write_time(path, e) > std::chrono::minutes(1)) std::filesystem::remove(path, e);
}
}  // namespace

// ---- the book

Accounts::Accounts(Store& files, Workers& workers, bool keeps) : files(files), workers(workers), keeps(keeps) {
  if (keeps) for (const char* folder : {"", "characters"}) remove_torn(files.folder() / folder);
  read_book();
}

void Accounts::read_book() {
  std::error_code e;
  read_at = std::filesystem::last_write_time(files.folder() / BOOK, e);
  const Content c = files.read(BOOK);
  if (c.state == Content::MISSING) return;
  const auto json = c ? from_json(c.text) : std::nullopt;
  if (!json || !json->as<Map>()) {
    trouble = (files.folder() / BOOK).string() + " can't be read: mend it or put back a backup";
    return;
  }
  book.clear();
  addresses.clear();
  lines = std::make_shared<Lines>();
  trouble.clear();
  for (auto& [key, record] : json->map()) {
    Account a;
    from_value(record, a);
    if (!good_hash(a.salt, a.hash, a.rounds)) say_error("%s: nobody can log in as '%s', the record can't be read", BOOK, clean(key));
    a.rest = record.map();
    Account::fields(a, [&](const char* name, auto&&...) { a.rest.erase(name); });
    put(key, std::move(a));
    lines->emplace(key, to_json(record, true, 1));
  }
  newer.clear();
  if (!keeps) return;
  const Value tickets = files.read_json(TICKETS).value_or(Value());
  for (auto& [key, list] : tickets.map()) {
    const auto a = book.find(key);
    if (a == book.end() || !from_value(list, a->second.tokens)) continue;
    loose.insert(key);
    newer.insert(key);
  }
}
void Accounts::look() {
  if (!changes.empty()) return;  // what is in memory goes to the file just now
  std::error_code e;
  const auto at = std::filesystem::last_write_time(files.folder() / BOOK, e);
  if (e || at == read_at) return;
  read_book();  // unreadable: the last good state stays
  if (!keeps) return;
  if (trouble.empty()) { say("SERVER %s was changed by hand: %d accounts", BOOK, book.size()); return; }
  const std::string aside = std::string(BOOK) + ".unreadable-" + date_for_file(local_date(unix_seconds()));
  say_error("%s was changed by hand and can't be read: the server goes on with what it knew, and keeps that text as %s", BOOK, aside);
  files.write(aside, files.read(BOOK).text);
  trouble.clear();
}

/// An account's record to work on; none when there is no such account.
std::optional<Account> Accounts::to_change(std::string_view name) {
  look();
  const Account* a = find(name);
  return a ? std::optional(*a) : std::nullopt;
}
/// Gives what the book said before.
std::optional<Account> Accounts::put(const std::string& key, std::optional<Account> next) {
  std::optional<Account> before;
  if (const auto a = book.find(key); a != book.end()) {
    before = std::move(a->second);
    addresses.erase(addresses.find(normalize_email(before->email)));
    book.erase(a);
  }
  if (next) {
    addresses.insert(normalize_email(next->email));
    book.emplace(key, std::move(*next));
  }
  newer.insert(key);
  return before;
}

/// The book says so at once; true when it is on the disk. If it doesn't get there, it is taken back.
Later<bool> Accounts::change(std::string key, std::optional<Account> next, bool tickets) {
  const Later<bool> kept;
  std::optional<Account> before = put(key, std::move(next));
  changes.push_back({std::move(key), std::move(before), tickets, kept});
  if (changes.size() == 1) tasks.run(write_down());
  return kept;
}
Task<> Accounts::write_down() {
  while (!changes.empty()) {
    const size_t count = changes.size();
    for (const Change& c : changes) if (c.tickets) loose.insert(c.key);
    const bool small = loose.size() <= MOST_LOOSE && std::all_of(changes.begin(), changes.end(), [](const Change& c) { return c.tickets; });
    bool good = false;
    try {
      if (small) good = co_await write_tickets();
      else good = co_await write_book();
    } catch (const std::exception& e) { say_error("%s: %s", BOOK, e.what()); }
    std::vector<Change> done;
    if (good) {
      done.assign(std::move_iterator(changes.begin()), std::move_iterator(changes.begin() + i64(count)));
      changes.erase(changes.begin(), changes.begin() + i64(count));
    } else {  // later ones may stand on those that failed
      done = std::exchange(changes, {});
      for (size_t i = done.size(); i-- > 0;) put(done[i].key, std::move(done[i].before));
      newer.insert(loose.begin(), loose.end());
    }
    for (const Change& c : done) c.kept.give(good);
  }
}
Task<bool> Accounts::write_book() {
  Lines news;  // an empty one: the account is gone
  for (const std::string& key : std::exchange(newer, {})) {
    std::string& line = news[key];
    const auto a = book.find(key);
    if (a == book.end()) continue;
    Map record = to_value(a->second).map();
    for (auto& [name, value] : a->second.rest) record.add(name, value);
    line = to_json(record, true, 1);
  }
  std::string text = co_await workers.run([news = std::move(news), lines = lines] {
    for (const auto& [key, line] : news) if (line.empty()) lines->erase(key); else (*lines)[key] = line;
    std::string all = "{";
    for (const auto& [key, line] : *lines) all += (all.size() > 1 ? ",\n " : "\n ") + to_json(key) + ": " + line;
    return all + "\n}";
  });
  const bool good = co_await files.write(BOOK, std::move(text));
  if (!good) co_return false;
  std::error_code e;
  read_at = std::filesystem::last_write_time(files.folder() / BOOK, e);
  if (files.exists(TICKETS)) files.remove(TICKETS);
  loose.clear();
  co_return true;
}
/// The book of a large server has many megabytes, and somebody asks to be remembered every minute.
Task<bool> Accounts::write_tickets() {
  Map all;
  for (const std::string& key : loose) if (const Account* a = find(key)) all.add(key, to_value(a->tokens.value_or(std::vector<Account::Ticket>())));
  co_return co_await files.write_json(TICKETS, all);
}

const Account* Accounts::find(std::string_view name) const {
  const auto a = book.find(key(name));
  return a == book.end() ? nullptr : &a->second;
}
std::vector<std::string> Accounts::names() const {
  std::vector<std::string> all;
  all.reserve(book.size());
  for (const auto& [name, account] : book) all.push_back(name);
  return all;
}
std::string Accounts::display_name(std::string_view name) const { const Account* a = find(name); return a ? a->name : std::string(name); }

// ---- names and addresses

bool Accounts::name_ok(std::string_view name) {
  return name.size() >= 3 && name.size() <= 16 && all_of(name, [](char c) { return is_small(char(c | 32)) || is_digit(c) || c == '_'; });
}
std::string Accounts::normalize_email(std::string_view address) { return lower(trim(address)); }

/// What stands between the points of a host's name.
static bool is_label(std::string_view text) {
  if (text.empty() || text.size() > 63 || text.front() == '-' || text.back() == '-') return false;
  return all_of(text, [](char c) { return is_small(c) || is_digit(c) || c == '-'; });
}
bool Accounts::email_ok(std::string_view address) {
  const std::string a = normalize_email(address);
  const size_t at = a.find('@');
  if (a.size() > 254 || at == a.npos || a.find('@', at + 1) != a.npos) return false;
  const std::string_view who = std::string_view(a).substr(0, at), where = std::string_view(a).substr(at + 1);
  if (who.empty() || who.size() > 64 || who.front() == '.' || who.back() == '.' || who.find("..") != who.npos) return false;
  constexpr std::string_view SIGNS = ".!#$%&'*+/=?^_`{|}~-";
  if (!all_of(who, [&](char c) { return is_small(c) || is_digit(c) || SIGNS.find(c) != SIGNS.npos; })) return false;
  const auto labels = split(where, '.');
  if (labels.size() < 2 || !std::all_of(labels.begin(), labels.end(), is_label)) return false;
  return labels.back().size() >= 2 && all_of(labels.back(), is_small);
}
std::string Accounts::email_error(std::string_view address) const {
  if (!email_ok(address)) return "Introdu o adresă de email validă.";
  return addresses.count(normalize_email(address)) ? "Adresa de email este deja folosită." : "";
}

// ---- making accounts, passwords

Task<std::string> Accounts::create(std::string name, std::string password, std::string email, i64 consent) {
  if (!name_ok(name)) co_return BAD_NAME;
  if (!good_length(password)) co_return BAD_LENGTH;
  if (exists(name) || leaving.contains(key(name))) co_return NAME_TAKEN;
  if (std::string why = email_error(email); !why.empty()) co_return why;
  const std::string salt = secret_hex(16);
  const std::string sum = co_await workers.run([password, salt] { return hex(slow_hash(composed(password), from_hex(salt), ROUNDS)); });
  co_return co_await create_hashed(name, salt, sum, ROUNDS, consent, email);
}
Task<std::string> Accounts::create_hashed(std::string name, std::string salt, std::string hash, i64 rounds, i64 consent, std::string email) {
  if (!name_ok(name)) co_return BAD_NAME;
  if (to_change(name) || leaving.contains(key(name))) co_return NAME_TAKEN;
  if (std::string why = email_error(email); !why.empty()) co_return why;
  if (!good_hash(salt, hash, rounds)) co_return BAD_REQUEST;
  Account a;
  a.name = name;
  a.email = normalize_email(email);
  a.salt = salt;
  a.hash = hash;
  a.rounds = int(rounds);
  a.made = local_now();
  if (consent > 0) a.consent = Account::Consent{consent, true, utc_now()};
  set_aside_leftovers(name);
  const bool kept = co_await change(key(name), std::move(a));
  co_return kept ? "" : NO_WRITE;
}
/// Characters of an account that is no longer in the book belong to whoever had it, not to who takes its name now.
void Accounts::set_aside_leftovers(const std::string& name) {
  for (i64 place = 0; place < SLOTS; ++place) {
    if (!has_character(name, place)) continue;
    const std::string file = character_file(name, place), aside = file + ".left-" + date_for_file(local_date(unix_seconds()));
    say("SERVER the new account %s finds an older one's character: set aside as %s", name, aside);
    files.move(file, aside);
  }
}

Task<std::string> Accounts::set_password(std::string name, std::string password) {
  if (!exists(name)) co_return phrase("Nu există contul %s.", name);
  if (!good_length(password)) co_return BAD_LENGTH;
  const std::string salt = secret_hex(16);
  const std::string sum = co_await workers.run([password, salt] { return hex(slow_hash(composed(password), from_hex(salt), ROUNDS)); });
  co_return co_await set_hashed(name, salt, sum, ROUNDS);
}
/// A new password ends every earlier login and ticket.
Task<std::string> Accounts::set_hashed(std::string name, std::string salt, std::string hash, i64 rounds) {
  std::optional<Account> a = to_change(name);
  if (!a) co_return phrase("Nu există contul %s.", name);
  if (!good_hash(salt, hash, rounds)) co_return BAD_REQUEST;
  a->salt = salt;
  a->hash = hash;
  a->rounds = int(rounds);
  a->auth_revision = secret_hex(16);
  a->tokens.reset();
  const bool kept = co_await change(key(name), std::move(a));
  co_return kept ? "" : NO_WRITE;
}

Task<bool> Accounts::check(std::string name, std::string password) {
  if (length(password) > 64) co_return false;
  const Account* a = find(name);
  // an unknown name takes as long as a known one, or the time would tell which names exist
  const std::string salt = a ? a->salt : std::string(32, '0'), hash = a ? a->hash : "";
  const int rounds = a ? a->rounds : ROUNDS;
  const bool right = co_await workers.run([=] {
    const auto is = [&](const std::string& one) { return same_secret(hex(slow_hash(one, from_hex(salt), rounds)), hash); };
    const std::vector<std::string> all = spellings(password);
    return std::any_of(all.begin(), all.end(), is);
  });
  co_return a && right;
}

// ---- the website's requests

Task<std::string> Accounts::email_action(EmailAction r) {
  std::optional<Account> found = to_change(r.name);
  const i64 now = unix_seconds();
  if (!found || r.expires <= now || r.expires > now + A_DAY || r.expected_hash != found->hash || r.expected_email != found->email) co_return OLD_LINK;
  Account& a = *found;
  if (r.op == "email_reset") {
    if (!a.email_verified) co_return OLD_LINK;
    co_return co_await set_hashed(r.name, r.salt, r.hash, r.rounds);
  }
  if (r.op == "email_verify") {
    if (a.email_verified || !email_ok(a.email)) co_return OLD_LINK;
    a.email_verified = true;
  } else if (r.op == "email_set") {
    if (!a.email.empty()) co_return OLD_LINK;
    if (std::string why = email_error(r.email); !why.empty()) co_return why;
    a.email = normalize_email(r.email);
    a.email_verified = false;
  } else co_return OLD_LINK;
  const bool kept = co_await change(key(r.name), std::move(found));
  co_return kept ? "" : NO_WRITE;
}

// ---- terms

i64 Accounts::consent_of(std::string_view name) const {
  const Account* a = find(name);
  return a && a->consent ? a->consent->v : 0;
}
Task<bool> Accounts::set_consent(std::string name, i64 version) {
  std::optional<Account> a = to_change(name);
  if (!a) co_return false;
  a->consent = Account::Consent{version, true, utc_now()};
  co_return co_await change(key(name), std::move(a));
}

// ---- tickets

Task<std::string> Accounts::issue_token(std::string name) {
  std::optional<Account> a = to_change(name);
  if (!a) co_return "";
  const std::string ticket = secret_hex(32);
  if (!a->tokens) a->tokens.emplace();
  a->tokens->push_back({hex(sha256(ticket)), a->auth_revision.value_or(""), local_now()});
  if (a->tokens->size() > TOKENS_MAX) a->tokens->erase(a->tokens->begin());
  const bool kept = co_await change(key(name), std::move(a), true);
  co_return kept ? ticket : "";
}
bool Accounts::check_token(std::string_view name, std::string_view ticket) const {
  const Account* a = find(name);
  if (!a || ticket.size() != 64 || !a->tokens) return false;
  const std::string sum = hex(sha256(ticket));
  const std::string revision = a->auth_revision.value_or("");
  return std::any_of(a->tokens->begin(), a->tokens->end(), [&](const Account::Ticket& t) { return same_secret(t.h, sum) && t.rev == revision; });
}
Task<> Accounts::drop_token(std::string name, std::string ticket) {
  std::optional<Account> a = to_change(name);
  if (!a || !a->tokens) co_return;
  const std::string sum = hex(sha256(ticket));
  if (std::erase_if(*a->tokens, [&](const Account::Ticket& t) { return t.h == sum; })) co_await change(key(name), std::move(a), true);
}
std::string Accounts::revision(std::string_view name) const {
  const Account* a = find(name);
  return a ? a->auth_revision.value_or("") : "";
}
bool Accounts::auth_current(std::string_view name, std::string_view revision) {
  look();
  return exists(name) && this->revision(name) == revision;
}

// ---- what an account has opened for all its characters

Map& Accounts::all_unlocks() {
  if (!unlocks) unlocks = files.read_json(UNLOCKS).value_or(Map()).map();
  return *unlocks;
}
bool Accounts::unlocked(std::string_view name, std::string_view what) {
  for (const Value& v : all_unlocks()[key(name)].list()) if (v.text() == what) return true;
  return false;
}
Task<bool> Accounts::unlock(std::string name, std::string what) {
  const auto mine = co_await unlocking.turn();  // what a failed write takes back must not be in the next one
  if (unlocked(name, what)) co_return false;
  Value& list = all_unlocks()[key(name)];
  if (!list.as<List>()) list = List();
  list.as<List>()->push_back(what);
  const bool kept = co_await files.write_json(UNLOCKS, all_unlocks());
  if (!kept) std::erase(*all_unlocks()[key(name)].as<List>(), Value(what));
  co_return kept;
}

// ---- characters

std::string Accounts::character_file(std::string_view name, i64 place) {
  return "characters/" + key(name) + (place ? "@" + std::to_string(place) : "") + ".json";
}
Later<bool> Accounts::save_character(std::string_view name, const Value& record, i64 place) {
  return files.keep(character_file(name, place), to_json(record, true));
}
Later<bool> Accounts::save_new_character(std::string_view name, const Value& record, i64 place) {
  forgotten(character_key(name, place));
  return files.write_json(character_file(name, place), record);
}
Later<Accounts::Loaded> Accounts::load_character(std::string name, i64 place) {
  return workers.run([file = character_file(name, place), &files = files] {
    const Content c = files.read(file);
    auto v = c ? from_json(c.text) : std::nullopt;
    if (c.state == Content::MISSING) return Loaded{};
    if (v && v->as<Map>()) return Loaded{std::move(*v->as<Map>())};
    say_error("%s can't be read", file);
    return Loaded{{}, true};
  });
}
bool Accounts::has_character(std::string_view name, i64 place) const { return place >= 0 && place < SLOTS && files.exists(character_file(name, place)); }
std::optional<std::filesystem::file_time_type> Accounts::last_played(const std::filesystem::path& data, std::string_view name) {
  std::optional<std::filesystem::file_time_type> last;
  for (i64 place = 0; place < SLOTS; ++place) {
    std::error_code e;
    const auto at = std::filesystem::last_write_time(data / character_file(name, place), e);
    if (!e) last = std::max(last.value_or(at), at);
  }
  return last;
}

Task<List> Accounts::list_characters(std::string name) {
  co_return co_await workers.run([name, &files = files] {
    List all;
    for (i64 place = 0; place < SLOTS; ++place) {
      const Content c = files.read(character_file(name, place));
      const Value file = (c ? from_json(c.text) : std::nullopt).value_or(Value());
      if (c.state != Content::MISSING && !file.as<Map>()) { all.push_back(Map{{"damaged", true}}); continue; }
      if (file.map().empty()) { all.push_back(Map()); continue; }
      auto text = [&](const char* key, const char* otherwise) { const Value& v = file[key]; return v.as<std::string>() ? v.text() : std::string(otherwise); };
      all.push_back(Map{{"class", text("class", "razboinic")}, {"race", text("race", "om")}, {"level", file["level"].whole(1)},
                        {"saved", text("saved", "")}, {"equip", file["equip"].map()}, {"hidden", file["hidden"].list()}});
    }
    return all;
  });
}
Task<bool> Accounts::delete_character(std::string name, i64 place) {
  if (!has_character(name, place)) co_return false;
  const std::string file = character_file(name, place);
  const bool gone = co_await files.move(file, file + ".deleted-" + date_for_file(local_date(unix_seconds())));
  if (gone) forgotten(character_key(name, place));
  co_return gone;
}

Task<bool> Accounts::delete_account(std::string name) {
  const std::string k = key(name);
  if (!to_change(k)) co_return false;
  const bool gone = co_await change(k, std::nullopt);
  if (!gone) co_return false;
  leaving.insert(k);
  for (i64 place = 0; place < SLOTS; ++place) forgotten(character_key(k, place));
  deleted(k);
  if (all_unlocks().erase(k)) files.write_json(UNLOCKS, all_unlocks());
  const std::vector<std::string> his = co_await workers.run([k, &files = files] {
    std::vector<std::string> all = files.list("characters");
    std::erase_if(all, [&](const std::string& f) { return f != k + ".json" && !f.starts_with(k + "@") && !f.starts_with(k + ".json."); });
    return all;
  });
  for (const std::string& f : his) files.remove("characters/" + f);
  tasks.run(free_name(k));
  co_return true;
}

/// Or whoever takes it after a fall would have what waited for the one before him.
Task<> Accounts::free_name(std::string key) {
  constexpr double AGAIN = 5;  // seconds, while the disk refuses it
  std::vector<std::function<Task<bool>()>> all;
  forgets.each([&](const auto& one) { all.push_back(one); });
  for (const auto& forgotten : all)
    for (bool yes = false; !yes;) {
      yes = co_await forgotten();
      if (!yes) co_await after(AGAIN);
    }
  leaving.erase(key);
}

int Accounts::prune_deleted(int days) {
  const Date then = local_date(unix_seconds() - days * A_DAY);
  int gone = 0;
  for (const std::string& f : files.list("characters")) {
    const size_t at = f.find(".deleted-");  // the moment stands in the name, and such texts sort by time
    if (at == f.npos || f.substr(at + 9) >= date_for_file(then)) continue;
    files.remove("characters/" + f);
    ++gone;
  }
  return gone;
}
