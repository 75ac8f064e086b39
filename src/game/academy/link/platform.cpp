#include "game/academy/link/platform.h"
#include "engine/base/clock.h"
#include "engine/base/crypto.h"
#include "engine/base/log.h"
#include "engine/base/random.h"
#include "engine/base/record.h"
#include "engine/files/secret.h"
#include "engine/files/store.h"

namespace {
constexpr double PATIENCE = 12;       // seconds
constexpr size_t LONGEST = 1 << 20;   // bytes of an answer
constexpr const char* FILE_NAME = "ctf.json";
struct Road { const char* method; const char* path; };
constexpr Road ROADS[] = {{"POST", "challenges/query"}, {"POST", "solves"}, {"POST", "link"}, {"DELETE", "link"}, {"POST", "challenges/start"}};

/// An address in its parts; none when it isn't one of the web.
struct Address { std::string_view scheme, host, rest; };
std::optional<Address> read_address(std::string_view url) {
  const size_t mark = url.find("://");
  if (mark == url.npos) return {};
  const std::string_view after = url.substr(mark + 3);
  const size_t end = std::min(after.find_first_of(":/?#"), after.size());
  return Address{url.substr(0, mark), after.substr(0, end), after.substr(end)};
}
/// What may follow a host: a port, then a path without blanks.
bool is_port_and_path(std::string_view rest) {
  if (rest.starts_with(":")) {
    const size_t end = std::min(rest.find_first_not_of("0123456789", 1), rest.size());
    if (end == 1) return false;
    rest.remove_prefix(end);
  }
  return rest.empty() || (rest[0] == '/' && std::none_of(rest.begin(), rest.end(), [](unsigned char c) { return c <= ' ' || c == 127; }));
}
bool is_label(std::string_view label) {
  return !label.empty() && std::all_of(label.begin(), label.end(), [](char c) { return (c >= 'a' && c <= 'z') || (c >= '0' && c <= '9') || c == '-'; });
}
}  // namespace

void Platform::Settings::tidy() {
  while (base.ends_with("/")) base.pop_back();
  if (const auto own = read_address(base); domains.empty() && own) domains.emplace_back(own->host);
  for (std::string& domain : domains) domain = lower(domain);
}

Platform::Platform(const std::filesystem::path& data) {
  const std::filesystem::path file = data / FILE_NAME;
  const Content c = read_file(file);
  const auto json = c ? from_json(c.text) : std::nullopt;
  if (c.state != Content::MISSING && (!json || !from_value(*json, settings)))
    say_error("%s can't be read whole: what it lacks is as if it weren't said", FILE_NAME);
  settings.tidy();
  if (!settings.secret.empty() && is_open_to_all(file))
    say_error("everybody on this machine can read the platform's secret: chmod o-rwx %s", clean(file.string()));
  say("CTF link %s (%s)", on() ? "on" : "off", settings.base.empty() ? "-" : clean(settings.base));
}

WebRequest Platform::request(Operation operation, const Map& what, const std::string& time, const std::string& nonce) const {
  const Road& road = ROADS[operation];
  const std::string path = phrase("/api/integrations/%s/v1/%s", settings.integration, road.path), body = to_json(what);
  const std::string message = phrase("%s\n%s\n%s\n%s\n%s", road.method, path, time, nonce, hex(sha256(body)));
  return {.url = settings.base + path,
          .method = road.method,
          .headers = {"Content-Type: application/json", "X-V77-Integration: " + settings.integration, "X-V77-Time: " + time, "X-V77-Nonce: " + nonce,
                      "X-V77-Signature: " + hex(hmac_sha256(settings.secret, message))},
          .body = body,
          .seconds = PATIENCE,
          .most = LONGEST};
}

bool Platform::succeeds(Operation operation, int status, const Value& said) {
  if (operation == UNLINK) return status >= 200 && status < 300;
  return said.as<Map>() && (status == 200 || (status == 202 && operation == START));
}
std::string Platform::why_not(int status, const Value& said) {
  if (const Value& code = said["code"]; !code.none()) return cut(code.as<std::string>() ? code.text() : to_json(code), 40);
  return status == 0 ? "unreachable" : status == 429 ? "rate_limited" : status == 401 || status == 403 ? "refused" : phrase("http_%d", status);
}

Later<WebAnswer> Platform::ask(Operation operation, const Map& what) {
  if (!web) web = std::make_unique<Web>();
  return web->ask(request(operation, what, std::to_string(unix_seconds()), secret_hex(16)));
}
Platform::Answer Platform::read(Operation operation, const WebAnswer& a) const {
  Answer answer{.status = a.error.empty() ? a.status : 0};
  if (auto json = answer.status ? from_json(a.body) : std::nullopt) answer.said = std::move(*json);
  answer.good = succeeds(operation, answer.status, answer.said);
  if (!answer.good) answer.why = why_not(answer.status, answer.said);
  if (answer.status == 0 || answer.status >= 400)
    say("CTF %s %s -> %d %s", ROADS[operation].method, ROADS[operation].path, answer.status, clean(cut(to_json(answer.said), 160)));
  return answer;
}

bool Platform::url_ok(std::string_view url) const {
  const std::string small = lower(url);
  const auto at = read_address(small);
  if (!at || !is_port_and_path(at->rest)) return false;
  if (at->scheme == "http" && at->host == "127.0.0.1") return true;  // a platform for trials
  if (url.size() >= 400 || (at->scheme != "http" && at->scheme != "https")) return false;
  return std::any_of(settings.domains.begin(), settings.domains.end(), [&](const std::string& domain) {
    if (!at->host.ends_with(domain)) return false;
    std::string_view before = at->host.substr(0, at->host.size() - domain.size());
    if (before.empty()) return true;
    if (!before.ends_with(".")) return false;
    before.remove_suffix(1);
    const auto labels = split(before, '.');
    return std::all_of(labels.begin(), labels.end(), is_label);
  });
}
