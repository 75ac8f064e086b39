#include "game/hub/realm/book.h"
#include "engine/base/clock.h"
#include "engine/base/log.h"
#include "game/door/accounts/accounts.h"
#include "game/hub/main.h"
#include "game/hub/rounds.h"
#include "game/people/player/character_file.h"
#include "game/people/player/player.h"

BookFile::BookFile(Main& main, std::string file) : tasks(main.tasks), realm(*main.services.find<Realm>()), main(main), file(std::move(file)) {
  main.services.find<Rounds>()->ends.add(0, [this] { if (wanted != done && !closed()) this->main.data.keep(this->file, text()()); });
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
Task<> BookFile::write(BookFile& book) { co_await book.written(); }

/// Whoever changes it while it is being written shares the next write.
Task<bool> BookFile::written() {
  const i64 mine = wanted;
  const auto turn = co_await writing.turn();
  if (done >= mine) co_return true;
  if (closed()) co_return false;
  i64 these;
  std::string whole;
  do {  // what went to the disk with characters meanwhile is newer than this text
    these = wanted;
    whole = co_await main.workers.run(text());
  } while (together > these);
  const bool good = co_await main.data.keep(file, std::move(whole));
  if (good) done = these;
  co_return good;
}

bool BookFile::ready() const { return !closed() && !main.data.stuck(); }
Later<bool> BookFile::changed_with(const std::vector<Player*>& who) {
  Store::Files files{{file, text()()}};
  for (const Player* p : who)
    if (main.accounts->exists(p->account)) files[Accounts::character_file(p->account, p->slot)] = to_json(character_snapshot(*p), true);
  together = ++wanted;
  if (!shared.empty()) realm.changed(shared);
  return main.data.write_together(std::move(files));
}
