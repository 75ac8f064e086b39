#include "game/operator/site/requests.h"
#include "engine/base/clock.h"
#include "engine/base/log.h"
#include "engine/files/folder.h"
#include "game/door/accounts/accounts.h"
#include "game/door/door.h"
#include "game/hub/main.h"
#include "game/hub/rounds.h"
#include "game/operator/admin/admin.h"
#include "game/people/player/player.h"
#include "game/things/rewards/rewards.h"

namespace fs = std::filesystem;

namespace {
constexpr const char *FOLDER = "site_requests", *ASKED = "game_requests";  // of the site; of the game
constexpr const char* BAD_REQUEST = "Cererea nu e bună.";
constexpr double LOOK_EVERY = 2, FIRST_PULL = 0.5, PULL_EVERY = 1.5, TELL_EVERY = 60, FAREWELL = 1;  // seconds
constexpr i64 A_DAY = 86400;
constexpr size_t REMEMBERED = 2000, LONGEST_REASON = 160;
constexpr uintmax_t LONGEST = 1 << 20;  // bytes of a request

std::string unknown(const std::string& name) { return phrase("Nu există contul %s.", name); }
/// Nothing for a pipe, a link or an endless file: whoever may lay requests down can't hold up those of others.
std::string text_of(const fs::path& file) {
  std::error_code e;
  const bool plain = fs::is_regular_file(fs::symlink_status(file, e)) && fs::file_size(file, e) <= LONGEST;
  return plain ? read_file(file).text : "";
}
/// Whoever may read the folder may read the file.
void open_to_readers(const fs::path& file) {
  std::error_code e;
  const auto readers = fs::status(file.parent_path(), e).permissions() & (fs::perms::group_read | fs::perms::others_read);
  fs::permissions(file, readers, fs::perm_options::add, e);
}
bool lay_down(const fs::path& folder, const std::string& name, const std::string& text) {
  const fs::path fresh = folder / ("." + name + ".tmp");
  std::error_code e;
  if (!write_whole(fresh, text)) return false;
  open_to_readers(fresh);
  fs::rename(fresh, folder / (name + ".json"), e);
  return !e;
}
std::string told(const std::string& answer) { return answer.empty() ? "ok" : answer; }
}  // namespace

SiteRequests::SiteRequests(Main& m, SiteLink& link) : main(m), link(link), done(m, "site_done.json") {
  main.services.need<Rounds>().owns(tasks);
  on("register", [this](Map r) { return register_account(std::move(r)); });
  on("delete", [this](Map r) { return remove(std::move(r)); });
  on("sanction", [this](Map r) { return sanction(std::move(r)); });
  on("admin", [this](Map r) { return set_admin(std::move(r)); });
  on("premium", [this](Map r) { return premium(std::move(r)); });
  on("password", [this](Map r) { return main.accounts->set_hashed(r["name"].text(), r["salt"].text(), r["hash"].text(), r["rounds"].whole()); });
  for (const char* op : {"email_verify", "email_reset", "email_set"}) on(op, [this](Map r) {
    EmailAction action;
    from_value(r, action);
    return main.accounts->email_action(std::move(action));
  });
  if (!main.services.need<Realm>().leading()) return;
  main.services.need<Premium>().shop = [this](std::string account, std::string item, std::string number) {
    return sell(std::move(account), std::move(item), std::move(number));
  };
  tasks.run(watch_folder());
  tasks.run(watch_queue());
}

Task<std::string> SiteRequests::apply(Map r) {
  const auto answer = answers.find(r["op"].text());
  if (answer == answers.end()) co_return BAD_REQUEST;
  co_return co_await answer->second(std::move(r));
}

Task<std::string> SiteRequests::apply_once(std::string token, Map r, const char* road) {
  const auto before = std::find_if(done.now.begin(), done.now.end(), [&](const Done& d) { return d.token == token; });
  if (before != done.now.end()) co_return before->why;
  const std::string what = clean(r["op"].text()), whom = clean(r["name"].text());
  std::string why = co_await apply(std::move(r));
  done.now.push_back({token, why});
  if (done.now.size() > REMEMBERED) done.now.erase(done.now.begin());
  done.changed();
  say("SERVER t=%.0f site request%s %s %s -> %s", main.clock, road, what, whom, told(why));
  co_return why;
}

// ---- what it may ask

Task<std::string> SiteRequests::register_account(Map r) {
  const std::string name = r["name"].text(), code = r["ref"].text();
  std::string why = co_await main.accounts->create_hashed(
      name, r["salt"].text(), r["hash"].text(), r["rounds"].whole(), r["consent"].whole(), r["email"].text());
  if (!why.empty() || code.empty()) co_return why;
  const std::string invited = co_await main.services.need<Rewards>().invited(Accounts::key(name), code);
  say("SERVER %s registered, invited: %s", clean(name), invited);
  co_return "";
}

Task<std::string> SiteRequests::remove(Map r) {
  const std::string name = r["name"].text(), key = Accounts::key(name);
  if (!main.accounts->exists(key)) co_return unknown(name);
  if (main.services.need<Admin>().sanctions.is_admin(key)) co_return "Conturile de administrator nu se pot șterge de pe site.";
  const bool gone = co_await main.accounts->delete_account(key);  // from here on nobody of it is written down
  if (!gone) co_return "Serverul nu a putut șterge contul acum. Încearcă mai târziu.";
  for (const Player& p : main.players) if (p.account == key) main.door->show_out(p.id, "Contul tău a fost șters de pe site. La revedere!", FAREWELL);
  co_return "";
}

Task<std::string> SiteRequests::sanction(Map r) {
  Admin& admin = main.services.need<Admin>();
  const std::string name = r["name"].text(), key = Accounts::key(name), by = Accounts::key(r["by"].text()), what = r["what"].text();
  const i64 minutes = r["minutes"].whole();
  if (!admin.sanctions.is_admin(by)) co_return "Doar un admin poate da sancțiuni.";
  if (what != "ban" && what != "mute") co_return BAD_REQUEST;
  if (!main.accounts->exists(key)) co_return unknown(name);
  if (minutes && admin.sanctions.is_admin(key)) co_return "Un admin nu poate fi sancționat de pe site.";
  co_await admin.sanction(key, what, minutes, cut(clean(r["why"].text()), LONGEST_REASON), by + " (site)");  // it holds, whenever the disk takes it
  co_return "";
}

Task<std::string> SiteRequests::set_admin(Map r) {
  Admin& admin = main.services.need<Admin>();
  const std::string name = r["name"].text(), key = Accounts::key(name), by = Accounts::key(r["by"].text());
  const bool yes = r["on"].flag();
  if (!admin.sanctions.is_admin(by)) co_return "Doar un admin poate numi admini.";
  if (!main.accounts->exists(key)) co_return unknown(name);
  if (admin.sanctions.is_admin(key) == yes) co_return "";
  std::string why = co_await admin.sanctions.set_admin(key, yes, by);
  if (why.empty()) admin.log(phrase("%s (site): %s %s", by, yes ? "made admin" : "no longer admin", key));
  co_return why;
}

/// All that an account has, after each purchase.
Task<std::string> SiteRequests::premium(Map r) {
  const std::string name = r["name"].text(), key = Accounts::key(name);
  if (!main.accounts->exists(key)) co_return unknown(name);
  Wardrobe::Word word;
  from_value(r, word);
  const bool kept = co_await main.services.need<Premium>().take(key, std::move(word));
  co_return kept ? "" : "Serverul nu a putut scrie contul.";
}

/// The other way round: the game asks the site. Where both share a folder the site's word comes later, like any other.
Task<Premium::Sale> SiteRequests::sell(std::string account, std::string item, std::string number) {
  using Sale = Premium::Sale;
  if (!link.readable()) co_return Sale{Sale::NO_WAY};
  if (!link.net()) {
    const std::string text = link.wrap({{"op", "buy"}, {"acc", account}, {"item", item}, {"ref", number}, {"at", unix_seconds()}});
    const bool laid = co_await main.workers.run([folder = main.data.folder() / ASKED, number, text] { return lay_down(folder, number, text); });
    co_return Sale{laid ? Sale::LATER : Sale::NO_WAY};
  }
  const SiteLink::Reply reply = co_await link.buy(account, item, number);
  Sale sale{Sale::SILENT};
  if (!reply.good || !reply.answer["state"].as<Map>()) co_return sale;
  sale.how = Sale::DONE;
  from_value(reply.answer["state"], sale.word);
  sale.word.note = reply.answer["note"].text();
  co_return sale;
}

// ---- as files in the data folder

SiteRequests::Found SiteRequests::kind_of(std::string_view file, i64 age) {
  if (file.ends_with(".done") || (file.starts_with(".") && file.ends_with(".tmp"))) return age > A_DAY ? Found::OLD : Found::NOTHING;
  return file.ends_with(".json") ? Found::REQUEST : Found::NOTHING;
}
bool SiteRequests::is_token(const Value& token) { return token.text().size() == 24 && is_hex(token.text()); }

/// Each is gone before it is applied: what can't be taken away would be done again and again.
std::vector<std::string> SiteRequests::take_files(const fs::path& folder) {
  std::error_code e;
  std::vector<std::string> texts;
  for (const fs::path& file : paths_in(folder)) {
    const auto age = std::chrono::duration_cast<std::chrono::seconds>(fs::file_time_type::clock::now() - fs::last_write_time(file, e));
    const Found kind = kind_of(file.filename().string(), e ? 0 : age.count());
    if (kind == Found::OLD) fs::remove(file, e);
    if (kind != Found::REQUEST || fs::is_directory(fs::symlink_status(file, e))) continue;
    std::string text = text_of(file);
    if (fs::remove(file, e)) texts.push_back(std::move(text));
    else say_error("%s can't be taken away, so it isn't done: may this program's user write there?", clean(file.string()));
  }
  return texts;
}
bool SiteRequests::answer_file(const fs::path& folder, const std::string& token, const std::string& why) {
  const fs::path file = folder / (token + ".done");
  if (!write_whole(file, to_json(Map{{"ok", why.empty()}, {"why", why}}))) return false;
  open_to_readers(file);
  return true;
}

Task<> SiteRequests::watch_folder() {
  for (;;) {
    co_await after(LOOK_EVERY);
    if (!link.net() && link.readable()) co_await take_folder();
  }
}
Task<> SiteRequests::take_folder() {
  const fs::path folder = main.data.folder() / FOLDER;
  const std::vector<std::string> texts = co_await main.workers.run([folder] { return take_files(folder); });
  for (const std::string& text : texts) {
    const std::optional<Map> r = link.unwrap(text);
    if (!r) {
      say("SERVER t=%.0f a site request with a wrong signature: thrown away", main.clock);
      continue;
    }
    const std::string token = (*r)["token"].text();
    if (!is_token((*r)["token"])) continue;
    const std::string why = co_await apply_once(token, *r, "");
    co_await main.workers.run([=] { return answer_file(folder, token, why); });
  }
}

// ---- from its queue

Task<> SiteRequests::watch_queue() {
  co_await after(FIRST_PULL);
  for (;;) {
    const double began = main.clock;
    if (link.net()) co_await pull();
    co_await after(std::max(0.0, PULL_EVERY - (main.clock - began)));
  }
}
Task<> SiteRequests::pull() {
  const size_t sent = acks.size();
  const SiteLink::Reply reply = co_await link.ask("/bridge/pull", {{"ack", acks}});
  if (!reply.good) {
    if (main.clock - told_at < TELL_EVERY) co_return;
    told_at = main.clock;
    say("BRIDGE the site does not answer: %s", reply.why);
    co_return;
  }
  acks.erase(acks.begin(), acks.begin() + i64(sent));
  for (const Value& one : reply.answer["reqs"].list()) {
    const std::string token = one["token"].text();
    if (!is_hex(token)) continue;
    const std::string why = co_await apply_once(token, one.map(), " (net)");
    acks.push_back(Map{{"token", token}, {"ok", why.empty()}, {"why", why}});
  }
}
