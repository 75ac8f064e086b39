// What a publisher signs: descriptors of files, and the chain of model packs that leads from an asset base to the newest models.
#pragma once
#include "engine/base/record.h"
#include "engine/base/signatures.h"

/// A file that the update service offers. Its signature covers name, version and digest.
struct Descriptor {
  std::string name;
  i64 version = 0, size = 0;
  std::string sha256, sig;  // hexadecimal, in small letters; Base64
  static void fields(auto& r, auto&& f) { f("name", r.name, 80); f("version", r.version); f("size", r.size); f("sha256", r.sha256, 64); f("sig", r.sig, 4096); }
  static constexpr i64 MOST = i64(16) << 30;  // bytes
};
bool is_digest(std::string_view text);
/// Read from a file; none when it isn't well formed, or isn't what that name stands for.
std::optional<Descriptor> descriptor(const Value& d, std::string_view name);
std::string signed_text(const Descriptor& d);
/// Whether `sha` is the digest that was signed.
bool verify_pack(const Descriptor& d, std::string_view sha, const PublicKey& key);
/// The same for what is in hand already.
bool verify_bytes(const Descriptor& d, std::string_view bytes, const PublicKey& key);
/// Well formed, and signed by the publisher; what it describes is checked once it is there.
std::optional<Descriptor> trusted(const Value& d, std::string_view name, const PublicKey& key);

/// An anchor, then small steps, each with a pack for computers and one for phones.
struct ModelIndex {
  struct Step {
    i64 parent = 0, id = 0;
    Descriptor desktop, mobile;
    static void fields(auto& r, auto&& f) { f("parent", r.parent); f("id", r.id); f("desktop", r.desktop); f("mobile", r.mobile); }
  };
  i64 base = 0, head = 0;
  Descriptor anchor;  // "assets": the base itself; "delta": all that has changed since
  std::vector<Step> steps;
  static constexpr size_t LONGEST = 1 << 20;  // bytes of its file
};
std::optional<ModelIndex> decode(std::string_view raw, const Descriptor& meta, const PublicKey& key, i64 required);
/// The packs that a program still lacks, in their order; none when it can't get there this way. `native_head` is 0 when its models were
/// made for another base; `loaded_base`: the assets that it has.
std::optional<std::vector<Descriptor>> needed(const ModelIndex& index, i64 native_delta, i64 native_head, std::string_view platform, i64 loaded_base);
