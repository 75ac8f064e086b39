#include "game/door/updates/updates.h"
#include <fcntl.h>
#include <unistd.h>
#include "engine/base/log.h"
#include "engine/base/machine.h"

namespace fs = std::filesystem;
static constexpr i64 SPARE = i64(64) << 20;  // bytes that stay free

Updates::Updates(const Arguments& args, fs::path where, ProgramFiles f)
    : folder(std::move(where)), packs(folder / "packs"), files(std::move(f)), routes(args, read_operator(files)), host(first_server(args, folder, files).host),
      key(PublicKey::read(files.read("update_key.pub").text)), check(packs, args.has("--fullcheck")), platform(ON_PHONE ? "mobile" : "desktop") {}

Task<std::string> ask(Updates& u, std::string host, std::string path, double seconds) {
  WebAnswer a = co_await u.web.ask({.url = u.routes.endpoint(host, path), .seconds = seconds, .most = ModelIndex::LONGEST});
  co_return a.error.empty() && a.status == 200 ? std::move(a.body) : std::string();
}

Task<bool> is_sha(Updates& u, fs::path file, std::string sha) {
  if (u.check.known(file, sha)) co_return true;
  std::error_code e;
  if (!fs::exists(file, e)) co_return false;
  const std::string sum = co_await u.workers.run([file] { return FileCheck::sha_of(file); });
  if (sum == sha) u.check.remember(file, sha);
  co_return sum == sha;
}

// ---- one file

std::string Fetched::line() const { return phrase("%s, %d bytes, from %d on, %d kept", error.empty() ? "ok" : error, bytes, resumed, retained); }

Answer judge(i64 held, i64 total, int status, const std::string& range, const std::string& length) {
  if (status != 200 && status != 206) return {0, phrase("status_%d", status)};
  const i64 from = status == 206 ? held : 0;
  if (status == 206 && range != phrase("bytes %d-%d/%d", held, total - 1, total)) return {0, "range"};
  if (!length.empty() && to_whole(length) != total - from) return {0, "length"};  // a café's sign-in page empties nothing
  return {from};
}

fs::path part_of(const fs::path& target, const std::string& sha) { return phrase("%s.%s.part", target.string(), sha); }
i64 missing(const fs::path& target, i64 size, const std::string& sha) {
  std::error_code e;
  const auto held = fs::file_size(part_of(target, sha), e);
  return size - (e ? 0 : std::min(size, i64(held)));
}

namespace {
/// A file on its way: written by the web's thread, watched by the program's.
struct Transfer {
  const int file;
  const i64 total;
  std::atomic<i64> received, transferred = 0;
  std::atomic<bool> cancelled = false;
  i64 from;
  bool begun = false;
  std::string error{};  // read once the exchange is over

  Transfer(const fs::path& path, i64 total)
      : file(::open(path.c_str(), O_RDWR | O_CREAT | O_CLOEXEC | O_NOFOLLOW, 0600)), total(total),
        received(file < 0 ? 0 : i64(::lseek(file, 0, SEEK_END))) {
    if (received > total) empty();
    from = received;
  }
  Transfer(const Transfer&) = delete;
  ~Transfer() { if (file >= 0) ::close(file); }
  bool empty() {
    received = from = 0;
    return ::ftruncate(file, 0) == 0;
  }

  bool begin(const WebAnswer& a) {
    if (std::exchange(begun, true)) return error.empty();
    const Answer answer = judge(received, total, a.status, a.header("content-range"), a.header("content-length"));
    error = answer.error;
    if (error.empty() && answer.from != received && !empty()) error = "disk";
    return error.empty();
  }
  bool take(const WebAnswer& a, std::string_view part) {
    if (!begin(a) || cancelled) return false;
    transferred += i64(part.size());
    if (received + i64(part.size()) > total) return error = "oversize", false;
    while (!part.empty()) {
      const ssize_t n = ::pwrite(file, part.data(), part.size(), off_t(received));
      if (n < 0 && errno == EINTR) continue;
      if (n <= 0) return error = "disk", false;
      part.remove_prefix(size_t(n));
      received += n;
    }
    return true;
  }
};

/// Why an exchange that broke off did so.
std::string why(const WebAnswer& a, bool cancelled) {
  const bool late = a.timed_out || cancelled;
  if (a.status) return late ? "interrupted" : "incomplete";
  if (a.reached == WebAnswer::NOBODY_THERE) return late ? "connect_timeout" : "connect";
  if (a.reached == WebAnswer::LINKED) return late ? "headers_timeout" : "request";
  return late ? "headers_timeout" : "response";
}

/// The whole file moves to its place once it is what was signed.
std::string settle(Updates& u, const fs::path& part, const fs::path& target, const std::string& sum, const std::string& sha) {
  std::error_code e;
  if (sum != sha) return fs::remove(part, e), "hash";
  fs::rename(part, target, e);
  if (e) return "rename";
  u.check.remember(target, sha);
  return "";
}

Task<Fetched> fetch_from(Updates& u, std::string host, std::string remote, fs::path target, i64 size, std::string sha) {
  const fs::path part = part_of(target, sha);
  for (bool again = false;; again = true) {
    const auto t = std::make_shared<Transfer>(part, size);
    if (t->file < 0) co_return Fetched{"write"};
    if (t->from == size) {  // an earlier start was cut off just before its end
      const std::string sum = co_await u.workers.run([part] { return FileCheck::sha_of(part); });
      const std::string error = settle(u, part, target, sum, sha);
      if (error != "hash" || again) co_return Fetched{.error = error, .resumed = size};
      continue;
    }
    WebRequest request{
        .url = u.routes.endpoint(host, remote),
        .headers = {"Accept-Encoding: identity", "Connection: close"},
        .seconds = 0,
        .silence = u.patience,
    };
    if (t->from) request.headers.push_back(phrase("Range: bytes=%d-", t->from));
    request.take = [t](const WebAnswer& so_far, std::string_view piece) { return t->take(so_far, piece); };
    Later<WebAnswer> later = u.web.ask(std::move(request));
    for (i64 told = -1; !later.here(); co_await next_step()) {
      t->cancelled = u.cancelled;
      if (const i64 now = t->received; std::exchange(told, now) != now) u.progress(double(now), double(size));
    }
    const WebAnswer a = later.take();
    if (a.status) t->begin(a);  // one without a body
    Fetched f{.error = t->error, .bytes = t->transferred, .resumed = t->from};
    if (f.ok() && !a.error.empty()) f.error = why(a, u.cancelled);
    if (f.ok() && t->received < size) f.error = "incomplete";
    if (f.error == "interrupted" || f.error == "incomplete") f.retained = t->received;
    std::error_code e;
    if (f.error == "oversize") fs::remove(part, e);
    if (!f.ok()) co_return f;
    u.progress(double(size), double(size));
    const std::string sum = co_await u.workers.run([part] { return FileCheck::sha_of(part); });
    f.error = settle(u, part, target, sum, sha);
    co_return f;
  }
}
}  // namespace

Task<Fetched> fetch(Updates& u, std::string remote, fs::path target, i64 size, std::string sha) {
  if (size < 1 || size > Descriptor::MOST || !is_digest(sha)) co_return Fetched{"descriptor"};
  u.cancelled = false;
  const bool there = co_await is_sha(u, target, sha);
  if (there) {
    u.progress(double(size), double(size));
    co_return Fetched{};
  }
  std::error_code e;
  fs::create_directories(target.parent_path(), e);
  const i64 to_come = missing(target, size, sha);
  const fs::space_info space = fs::space(target.parent_path(), e);
  if (to_come && !e && i64(space.available) < to_come + SPARE) co_return Fetched{.error = "disk", .lacks = to_come + SPARE};
  Fetched last{"connect"};
  i64 bytes = 0;
  for (const std::string& host : u.routes.candidates(u.host)) {
    last = co_await fetch_from(u, host, remote, target, size, sha);
    last.bytes = bytes += last.bytes;
    if (last.ok()) u.host = last.host = host;
    const bool no_host_mends_it = last.error == "write" || last.error == "disk" || last.error == "rename";
    if (last.ok() || u.cancelled || no_host_mends_it) break;
  }
  co_return last;
}

// ---- models

struct AskedIndex {
  std::optional<ModelIndex> index{};
  bool kept = true;  // for a start without a line
};
static Task<AskedIndex> ask_index(Updates& u, Requirement want) {
  const fs::path kept = u.packs / "models" / phrase("index-%d.json", want.head);
  for (const std::string& host : u.routes.candidates(u.host)) {
    const std::string manifest = co_await ask(u, host, "manifest.json", 8);
    Value models = from_json(manifest).value_or(Value())["models"];
    if (!models.as<Map>()) continue;
    models.as<Map>()->operator[]("name") = "models";
    const auto meta = trusted(models, "models", *u.key);
    if (!meta || meta->version != want.head) continue;
    const std::string raw = co_await ask(u, host, phrase("models-%d.json", want.head), 8);
    const auto index = decode(raw, *meta, *u.key, want.head);
    if (!index || index->base != want.base) continue;
    u.host = host;
    co_return AskedIndex{index, write_whole(kept, to_json(Map{{"raw", Bytes(raw.begin(), raw.end())}, {"meta", to_value(*meta)}}))};
  }
  co_return AskedIndex{};
}
static std::optional<ModelIndex> kept_index(const Updates& u, Requirement want) {
  const Value v = from_json(read_file(u.packs / "models" / phrase("index-%d.json", want.head)).text).value_or(Value());
  const auto raw = from_base64(v["raw"].text());
  const auto meta = descriptor(v["meta"], "models");
  const auto index = raw && meta ? decode({reinterpret_cast<const char*>(raw->data()), raw->size()}, *meta, *u.key, want.head) : std::nullopt;
  return index && index->base == want.base ? index : std::nullopt;
}

Task<Ensured> ensure(Updates& u, Requirement want, Native native, bool mounts) {
  Ensured done{.head = want.head};
  const auto failed = [&done](std::string error) { return done.error = std::move(error), done; };
  if (want.head <= 0 || want.base <= 0) co_return failed("requirement");
  if (native.head == want.head && native.base == want.base && native.loaded_base == want.base) co_return done.native = true, done;
  const fs::path cache = u.packs / "models";
  std::error_code e;
  fs::create_directories(cache, e);
  if (!fs::is_directory(cache, e)) co_return failed("cache_directory");

  auto [index, kept] = co_await ask_index(u, want);
  if (!kept) co_return failed("cache_index");
  if (!index) done.offline = true, index = kept_index(u, want);
  if (!index) co_return failed("index_unavailable_or_invalid");
  const auto packs = needed(*index, native.delta, native.base == index->base ? native.head : 0, u.platform, native.loaded_base);
  if (!packs) co_return failed("installer_incompatible");

  for (const Descriptor& d : *packs) {
    if (!verify_pack(d, d.sha256, *u.key)) co_return failed("pack_signature");
    const bool delta = d.name == "delta";
    fs::path file = cache / phrase("%s-%d.pack", d.name, d.version);
    const bool beside = delta && co_await is_sha(u, u.packs / "delta.pack", d.sha256);
    if (beside) file = u.packs / "delta.pack";
    if (done.offline) {
      const bool there = co_await is_sha(u, file, d.sha256);
      if (!there) co_return failed("offline_incomplete");
    } else {
      const Fetched f = co_await fetch(u, phrase("/%s.pack", d.name), file, d.size, d.sha256);
      done.bytes += f.bytes;
      if (!f.ok()) co_return done.lacks = f.lacks, failed(f.error);
    }
    done.packs.push_back(file);
  }
  if (!mounts) co_return done;
  for (const fs::path& pack : done.packs) if (!u.files.mount(pack)) co_return failed("mount");
  co_return done;
}
