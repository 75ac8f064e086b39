#include "game/door/updates/model_index.h"
#include "engine/base/crypto.h"

constexpr size_t MOST_STEPS = 1024;

bool is_digest(std::string_view text) { return text.size() == 64 && text.find_first_not_of("0123456789abcdef") == text.npos; }

std::optional<Descriptor> descriptor(const Value& v, std::string_view name) {
  const Descriptor d{v["name"].text(), v["version"].whole(), v["size"].whole(), v["sha256"].text(), v["sig"].text()};
  if (d.name != name || d.version <= 0 || d.size <= 0 || d.size > Descriptor::MOST || !is_digest(d.sha256) || d.sig.empty()) return std::nullopt;
  return d;
}
std::string signed_text(const Descriptor& d) { return phrase("%s:%d:%s", d.name, d.version, d.sha256); }
bool verify_pack(const Descriptor& d, std::string_view sha, const PublicKey& key) {
  const auto sig = from_base64(d.sig);
  return sha == d.sha256 && sig && !sig->empty() && key.verify(signed_text(d), {reinterpret_cast<const char*>(sig->data()), sig->size()});
}
bool verify_bytes(const Descriptor& d, std::string_view bytes, const PublicKey& key) {
  const std::string sum = sha256(bytes);
  return i64(bytes.size()) == d.size && verify_pack(d, hex(sum), key);
}
std::optional<Descriptor> trusted(const Value& v, std::string_view name, const PublicKey& key) {
  const auto d = descriptor(v, name);
  return d && verify_pack(*d, d->sha256, key) ? d : std::nullopt;
}

std::optional<ModelIndex> decode(std::string_view raw, const Descriptor& meta, const PublicKey& key, i64 required) {
  if (raw.size() > ModelIndex::LONGEST || meta.name != "models" || meta.version != required || !verify_bytes(meta, raw, key)) return std::nullopt;
  const Value v = from_json(raw).value_or(Value());
  ModelIndex index{v["base"].whole(), v["head"].whole()};
  if (v["schema"].whole() != 1 || index.base <= 0 || index.head != required) return std::nullopt;

  const std::string& kind = v["anchor"]["name"].text();
  const auto anchor = kind == "delta" || kind == "assets" ? descriptor(v["anchor"], kind) : std::nullopt;
  if (!anchor || (kind == "assets" && anchor->version != index.base)) return std::nullopt;
  index.anchor = *anchor;

  const List* steps = v["steps"].as<List>();
  if (!steps || steps->size() > MOST_STEPS) return std::nullopt;
  i64 at = anchor->version;
  for (const Value& s : *steps) {
    const i64 id = s["id"].whole();
    const auto desktop = descriptor(s["desktop"], phrase("models-%d-desktop", id)), mobile = descriptor(s["mobile"], phrase("models-%d-mobile", id));
    if (s["parent"].whole() != at || id <= at || !desktop || !mobile || desktop->version != id || mobile->version != id) return std::nullopt;
    index.steps.push_back({at, id, *desktop, *mobile});
    at = id;
  }
  return at == required ? std::optional(index) : std::nullopt;
}

std::optional<std::vector<Descriptor>> needed(const ModelIndex& index, i64 native_delta, i64 native_head, std::string_view platform, i64 loaded_base) {
  const bool mobile = platform == "mobile", delta = index.anchor.name == "delta";
  const i64 anchor = index.anchor.version;
  if (!mobile && platform != "desktop") return std::nullopt;
  const bool in_chain = std::any_of(index.steps.begin(), index.steps.end(), [=](auto& s) { return s.id == native_head; });
  if (native_head && native_head != anchor && !in_chain) return std::nullopt;
  if (!delta && loaded_base != index.base) return std::nullopt;

  i64 from = native_head;
  if (!delta || native_delta >= anchor) from = std::max(from, anchor);
  std::vector<Descriptor> packs;
  if (from < anchor) {
    if (mobile || loaded_base != index.base) return std::nullopt;  // it tells what differs from that base
    packs.push_back(index.anchor);
  }
  for (const auto& s : index.steps) if (s.id > from) packs.push_back(mobile ? s.mobile : s.desktop);
  return packs;
}
