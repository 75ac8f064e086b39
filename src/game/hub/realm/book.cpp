#include "game/hub/realm/book.h"
#include "engine/base/clock.h"
#include "engine/base/log.h"
#include "engine/files/together.h"
#include "game/door/accounts/accounts.h"
#include "game/hub/main.h"
#include "game/hub/rounds.h"
#include "game/people/player/character_file.h"
#include "game/people/player/player.h"

BookFile::BookFile(Main& main, std::string file) : tasks(main.tasks), realm(main.services.need<Realm>()), main(main), file(std::move(file)) {
  main.services.need<Rounds>().ends.add([this] { if (wanted != done && !closed()) this->main.data.keep(this->file, text()()); });
  if (!main.accounts) return;
  main.accounts->forgets.add([this] { return forgotten(*this); });
  const auto gone = [this](const std::string& key) { if (!unknown.empty()) unknown.forget(key); };
  main.accounts->forgotten.add(Accounts::BOOKS, gone);
  main.accounts->deleted.add(Accounts::BOOKS, gone);
}

void BookFile::open() {
  const Content c = realm.leading() ? main.data.read(file) : Content();
  if (c.state == Content::MISSING) return;
  const auto value = c ? from_json(c.text) : std::nullopt;
  damaged = !value || !is_one(*value);
  if (damaged) {
    say_error("SERVER %s can't be read: nobody changes it until it is mended or a backup is put back, and the server started anew", file);
  } else if (!read(*value)) {
    const std::string whole = file + "." + date_for_file(local_date(unix_seconds()));
    say_error("SERVER %s holds something that can't be read: it stays in %s", file, whole);
    main.data.keep(whole, c.text);
  }
}

void BookFile::changed() {
  ++wanted;
  copy();
  if (!closed()) tasks.run(write(*this));
}
void BookFile::copy() { if (!shared.empty()) realm.changed(shared); }
Task<bool> BookFile::forgotten(BookFile& book) { co_return book.closed() || co_await book.written(); }
/// Nobody waits for this one: after a write of many megabytes the next takes its time, and has all that changes meanwhile.
Task<> BookFile::write(BookFile& book) {
  if (std::exchange(book.due, true)) co_return;
  if (const double rest = book.rests_until - book.main.clock; rest > 0) co_await after(rest);
  book.due = false;
  co_await book.written();
}

/// Whoever changes it while it is being written shares the next write.
Task<bool> BookFile::written() {
  const i64 mine = wanted;
  const auto turn = co_await writing.turn();
  if (done >= mine) co_return true;
  if (closed()) co_return false;
  co_await next_step();  // this change may be one half of what changed_with() is about to write
  i64 these;
  std::string whole;
  do {  // what went to the disk with characters meanwhile is newer than this text
    these = wanted;
    whole = co_await main.workers.run(text());
  } while (together > these);
  constexpr double PACE = 1 << 20, LONGEST = 25;  // bytes in a second; seconds: a power cut costs at most the last half minute
  rests_until = main.clock + (double(whole.size()) < PACE ? 0 : std::min(LONGEST, double(whole.size()) / PACE));
  const bool good = co_await main.data.keep(file, std::move(whole));
  if (good) done = these;
  co_return good;
}

bool BookFile::ready() const {
  constexpr uintmax_t ENOUGH = 16 << 20;  // bytes
  std::error_code e;
  const auto disk = std::filesystem::space(main.data.folder(), e);
  return !closed() && !main.data.stuck() && !main.data.full && (e || disk.available > ENOUGH);
}

// ---- what changes with others: of characters "market.txn.json" holds it until every file has it

namespace {
constexpr i64 SCHEMA = 1;
std::string stem(const std::string& file) { return file.substr(0, file.find('.')); }
std::string journal_of(const std::string& file) { return stem(file) + TOGETHER_JOURNAL; }
}  // namespace

// Only copies are made here: the thread that writes puts the texts together.
Later<bool> BookFile::changed_with(const std::vector<Player*>& who) {
  const LateText whole = text();
  Store::LateFiles files{{file, whole}};
  std::vector<std::pair<std::string, LateText>> characters;  // how each one's row in the journal begins, and the rest of it
  for (const Player* p : who) {
    if (!main.accounts->exists(p->account)) continue;
    const LateText data([snapshot = character_snapshot(*p)] { return to_json(snapshot, true); });
    files.emplace(Accounts::character_file(p->account, p->slot), data);
    characters.emplace_back(phrase(R"("account": %s, "slot": %d)", to_json(Accounts::key(p->account)), p->slot), data);
  }
  const auto journal = [name = stem(file), whole, characters] {
    std::string rows;
    for (auto& [whose, data] : characters) rows += phrase(R"(%s{%s, "data": %s})", rows.empty() ? "" : ", ", whose, *data);
    return phrase(R"({"schema": %d, %s: %s, "characters": [%s]})", SCHEMA, to_json(name), *whole, rows);
  };
  if (!characters.empty()) files.emplace(journal_of(file), journal);
  together = ++wanted;
  copy();
  return main.data.write_together(std::move(files));
}

Later<bool> BookFile::changed_with(BookFile& other) {
  Store::LateFiles files;
  for (BookFile* b : {this, &other}) {
    files.emplace(b->file, b->text());
    b->together = ++b->wanted;
    b->copy();
  }
  return main.data.write_together(std::move(files));
}

std::optional<Store::Files> BookFile::files_in(const Value& journal, const std::string& file) {
  constexpr size_t MOST = 8;
  const List& characters = journal["characters"].list();
  const Value& book = journal[stem(file)];
  if (journal["schema"].whole() != SCHEMA || !book.as<Map>() || characters.empty() || characters.size() > MOST) return {};
  Store::Files files{{file, to_json(book, true)}};
  for (const Value& c : characters) {
    const i64 slot = c["slot"].whole(-1);
    if (!Accounts::name_ok(c["account"].text()) || slot < 0 || slot >= Accounts::SLOTS || !c["data"].as<Map>()) return {};
    files[Accounts::character_file(c["account"].text(), slot)] = to_json(c["data"], true);
  }
  return files;
}
bool BookFile::finish(Main& main, const std::string& file, const std::function<bool(const Value& book)>& sound) {
  const std::string name = journal_of(file);
  const Content c = read_file(main.data.folder() / name);
  if (c.state == Content::MISSING || !main.services.need<Realm>().leading()) return true;
  const auto journal = c ? from_json(c.text) : std::nullopt;
  auto files = journal ? files_in(*journal, file) : std::nullopt;
  if (!files || !sound((*journal)[stem(file)])) return false;
  say("SERVER %s: a change over %d files that a stop cut short is carried out", name, files->size());
  files->emplace(name, c.text);
  main.data.write_together(std::move(*files));
  return true;
}
