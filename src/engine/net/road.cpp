#include "engine/net/road.h"
#include <cstring>
#include "engine/base/clock.h"

constexpr i64 PATIENCE = 20'000'000;   // microseconds
constexpr i64 LATE = 60'000;           // microseconds for which orders wait before the thread counts as too slow
constexpr size_t WHILE_LATE = 4096;    // bytes of a turn that each peer then still gets of what needn't arrive
constexpr size_t MOST_UNREAD = 2 << 20;  // bytes of one screen: an honest one says less in three minutes
constexpr size_t USUAL_SIZE = 16 << 20;  // memory that is kept for the next turn

void Road::Batch::add(const Row& row, const void* data) {
  rows.push_back(row);
  const u8* b = static_cast<const u8*>(data);
  bytes.insert(bytes.end(), b, b + row.size);
}
void Road::Batch::add(Batch& other) {
  if (rows.empty()) { std::swap(*this, other); return; }
  rows.insert(rows.end(), other.rows.begin(), other.rows.end());
  bytes.insert(bytes.end(), other.bytes.begin(), other.bytes.end());
  other.clear();
}
void Road::Batch::clear() {
  rows.clear();
  bytes.clear();
  if (bytes.capacity() > USUAL_SIZE) bytes.shrink_to_fit();
}

Road::Road(const std::string& joins, bool browsers) : browsers(browsers), serves(joins.empty()), looked(microseconds()) {
  if (joins.empty()) return;
  own = NOBODY;
  linked[SERVER];
}

bool Road::next(Event& event) {
  Batch& heard = news.taken;
  for (;;) {
    if (next_row == heard.rows.size()) {
      heard.clear();
      next_row = next_byte = 0;
      looked = microseconds();
      std::lock_guard hold(lock);
      heard.add(news.waiting);
      if (heard.rows.empty()) return false;
    }
    const Batch::Row& r = heard.rows[next_row++];
    const u8* data = heard.bytes.data() + next_byte;
    next_byte += r.size;
    auto at = linked.find(r.peer);
    if (r.what == CAME) {
      if (at == linked.end()) at = linked.emplace(r.peer, Linked()).first;
      if (at->second.dropped) continue;
      at->second.about = {std::string(data, data + r.size), About().round_trip, browsers};
      own = Peer(r.number);
    }
    if (at == linked.end()) continue;
    if (r.what == ROUND_TRIP) { at->second.about.round_trip = r.number; continue; }
    if (r.what == SHARE) { at->second.share = r.number; continue; }
    if (r.what == SAID && at->second.dropped) continue;
    event.kind = r.what == CAME ? Event::CAME : r.what == SAID ? Event::SAID : Event::LEFT;
    event.peer = r.peer;
    event.mode = r.mode;
    if (r.what == SAID) event.data.assign(data, data + r.size);
    else event.data.clear();
    if (r.what == LEFT) linked.erase(at);
    return true;
  }
}

void Road::send(Peer to, Mode mode, const Bytes& data) {
  Batch& given = orders.filling;
  const Batch::Row* last = given.rows.empty() ? nullptr : &given.rows.back();
  const bool again = last && last->what == SEND && last->mode == mode && last->size == data.size() && !data.empty() &&
                     !std::memcmp(&given.bytes[given.bytes.size() - data.size()], data.data(), data.size());
  if (again) given.rows.push_back({SEND, mode, to, data.size(), 0, true});
  else given.add({SEND, mode, to, data.size()}, data.data());
}
void Road::flush() {
  if (orders.filling.rows.empty()) return;
  const i64 now = microseconds();
  bool late = false;
  {
    std::lock_guard hold(lock);
    if (orders.waiting.rows.empty()) waits_since = now;
    late = now - waits_since > LATE;
  }
  if (late) thin_out();
  {
    std::lock_guard hold(lock);
    orders.waiting.add(orders.filling);
  }
  wake();
}
/// The thread can't keep up: what was said first to each peer is kept, the rest would only make all that follows later still.
void Road::thin_out() {
  Batch kept;
  std::unordered_map<Peer, size_t> had;
  const u8* last = nullptr;  // the bytes of the row that was kept before
  orders.filling.each([&](const Batch::Row& r, const u8* data) {
    if (r.what == SEND && r.mode != RELIABLE && (had[r.peer] += r.size) > WHILE_LATE) return;
    Batch::Row row = r;
    row.again = r.again && data == last;
    if (row.again) kept.rows.push_back(row);
    else kept.add(row, data);
    last = data;
  });
  std::swap(orders.filling, kept);
}

void Road::drop(Peer peer, bool at_once) {
  const auto at = linked.find(peer);
  if (at == linked.end() || at->second.dropped) return;
  at->second.dropped = true;
  orders.filling.add({at_once ? CUT : CLOSE, RELIABLE, peer});
  news.taken.add({LEFT, RELIABLE, peer});
}

Peers::About Road::about(Peer peer) const {
  const auto at = linked.find(peer);
  return at == linked.end() ? About() : at->second.about;
}

bool Road::has_room(Peer peer) {
  const auto at = linked.find(peer);
  if (at == linked.end()) return true;
  double& owed = at->second.owed;
  owed += at->second.share;
  if (owed < 1) return false;
  --owed;
  return true;
}

bool Road::tell_said(Peer peer, Mode mode, const void* data, size_t size) {
  if (serves && (unread[peer] += size + sizeof(Batch::Row)) > MOST_UNREAD) return false;
  news.filling.add({SAID, mode, peer, size}, data);
  return true;
}
const Road::Batch& Road::exchange() {
  orders.taken.clear();
  std::lock_guard hold(lock);
  if (news.waiting.rows.empty()) unread.clear();
  news.waiting.add(news.filling);
  orders.taken.add(orders.waiting);
  return orders.taken;
}
bool Road::alive() const { return microseconds() - looked < PATIENCE; }
