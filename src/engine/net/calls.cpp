#include "engine/net/calls.h"
#include <cstring>
#include <stdexcept>
#include "engine/base/log.h"

// A packet is a row of messages: the sum of the name (4 bytes), the length (4 bytes), the packed record.

namespace {
u32 sum(std::string_view name) {
  u32 s = 2166136261u;
  for (const char c : name) s = (s ^ u8(c)) * 16777619u;
  return s;
}
}  // namespace

void Calls::add(const Wire& wire, Take take) {
  if (wire.way != hears) throw std::logic_error(std::string(wire.name) + " is not heard on this side");
  const auto [at, fresh] = answers.try_emplace(sum(wire.name), Answer{wire, std::move(take)});
  if (!fresh) throw std::logic_error(std::string(wire.name) + " is answered twice, or shares its sum with " + at->second.wire.name);
}

void Calls::post(std::span<const Peer> to, const Wire& wire) {
  if (!peers) return;
  Bytes& message = writing.bytes;
  const u32 head[2] = {sum(wire.name), u32(message.size() - HEAD)};
  std::memcpy(message.data(), head, HEAD);
  for (const Peer p : to) {
    if (wire.mode != RELIABLE) { peers->send(p, wire.mode, message); continue; }
    Bytes& all = gathered[p];
    all.insert(all.end(), message.begin(), message.end());
  }
}
void Calls::pass_on(Peer to, const Wire& wire, const Bytes& record) {
  writing.bytes.resize(HEAD);
  writing.bytes.insert(writing.bytes.end(), record.begin(), record.end());
  post({&to, 1}, wire);
}
void Calls::flush() {
  if (!peers) return;
  for (auto at = gathered.begin(); at != gathered.end();) {
    auto& [peer, bytes] = *at;
    if (bytes.empty()) { at = gathered.erase(at); continue; }  // told nothing for a turn: he may have left
    peers->send(peer, RELIABLE, bytes);
    bytes.clear();
    ++at;
  }
  peers->flush();
}

void Calls::take(Peer from, const Bytes& data) {
  for (size_t at = 0; at < data.size();) {
    u32 head[2];
    if (data.size() - at < sizeof head) return;
    std::memcpy(head, &data[at], sizeof head);
    at += sizeof head;
    if (head[1] > data.size() - at) return;
    const u8* raw = data.data() + at;
    at += head[1];
    const auto found = answers.find(head[0]);
    if (found == answers.end()) continue;
    const Wire& wire = found->second.wire;
    if (admit && !admit(from, wire, head[1])) continue;
    Unpacker u(raw, head[1], most_values);
    try {
      if ((head[1] > wire.longest || !found->second.take(from, u)) && refused) refused(from, wire.name, "damaged or outside its limits");
    } catch (const std::exception& e) {  // nobody else's game ends by it
      say_error("%s from %d: %s", wire.name, from, e.what());
    }
  }
}

std::vector<Wire> Calls::known() const {
  std::vector<Wire> all;
  for (auto& [unused, a] : answers) all.push_back(a.wire);
  return all;
}
