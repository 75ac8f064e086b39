#include "game/operator/site/link.h"
#include "engine/base/clock.h"
#include "engine/base/crypto.h"
#include "engine/base/log.h"
#include "engine/base/random.h"
#include "engine/base/record.h"
#include "engine/files/secret.h"
#include "game/hub/main.h"
#include "game/hub/rounds.h"

namespace {
constexpr const char* FILE_NAME = "bridge.json";
constexpr i64 LOOK_EVERY = 1800;          // ticks
constexpr double PATIENCE = 15;           // seconds
constexpr size_t LONGEST = 16 << 20;      // bytes of an answer

/// What goes over an open line can be read by whoever carries it: passwords' sums, and everybody's addresses.
bool is_safe(std::string_view url) {
  if (url.starts_with("https://")) return true;
  constexpr std::string_view PLAIN = "http://";
  if (!url.starts_with(PLAIN)) return false;
  const std::string_view host = url.substr(PLAIN.size(), url.find_first_of("/?#", PLAIN.size()) - PLAIN.size());
  const std::string_view name = host.starts_with("[") ? host.substr(0, host.find(']') + 1) : host.substr(0, host.find(':'));
  return host.find('@') == host.npos && (name == "localhost" || name == "127.0.0.1" || name == "[::1]");
}
}  // namespace

namespace site {
Road Settings::road() const { return mode != "net" ? Road::FILES : url.empty() || key.empty() || !is_safe(url) ? Road::NONE : Road::NET; }

std::string sign(std::string_view key, const std::vector<std::string_view>& parts) {
  std::string message;
  for (size_t i = 0; i < parts.size(); ++i) (message += i ? "\n" : "") += parts[i];
  const std::string sum = hmac_sha256(key, message);
  return hex(sum);
}
bool is_signed(std::string_view key, std::string_view path, std::string_view nonce, const WebAnswer& answer) {
  return same_secret(answer.header("X-UL-Sig"), sign(key, {"RESP", path, nonce, answer.body}));
}
std::string wrap(std::string_view key, const Map& record) {
  const std::string body = to_json(record);
  return key.empty() ? body : to_json(Map{{"body", body}, {"sig", sign(key, {"FILE", body})}});
}
std::optional<Map> unwrap(std::string_view key, std::string_view text) {
  std::optional<Value> v = from_json(text);
  if (!v || !v->as<Map>()) return {};
  const bool envelope = v->map().find("body") && v->map().find("sig");
  if (envelope == key.empty()) return {};
  if (!envelope) return std::move(*v->as<Map>());
  const std::string& body = (*v)["body"].text();
  if (!same_secret((*v)["sig"].text(), sign(key, {"FILE", body}))) return {};
  std::optional<Value> record = from_json(body);
  return record && record->as<Map>() ? std::optional(std::move(*record->as<Map>())) : std::nullopt;
}
}  // namespace site

SiteLink::SiteLink(Main& m) : main(m) {
  read();
  Rounds& rounds = main.services.need<Rounds>();
  rounds.owns(tasks);
  rounds.every(LOOK_EVERY, [this] { look(); });
}

void SiteLink::look() {
  std::error_code e;
  const auto at = std::filesystem::last_write_time(main.data.folder() / FILE_NAME, e);
  if ((e ? std::filesystem::file_time_type() : at) != read_at) read();
}
void SiteLink::read() {
  std::error_code e;
  read_at = std::filesystem::last_write_time(main.data.folder() / FILE_NAME, e);
  if (e) read_at = {};
  settings = {};
  const Content c = read_file(main.data.folder() / FILE_NAME);
  const auto json = c ? from_json(c.text) : std::nullopt;
  good = c.state == Content::MISSING || (json && from_value(*json, settings));
  if (!good) {
    settings = {};
    road = site::Road::NONE;
    return say_error("%s can't be read: nothing is taken from the site until it is mended", FILE_NAME);
  }
  while (settings.url.ends_with("/")) settings.url.pop_back();
  road = settings.road();
  if (road == site::Road::NONE) {
    if (settings.url.empty() || settings.key.empty()) say("BRIDGE net mode without a url or a key: the site is not reached");
    else say("BRIDGE %s is no https address: the site is not reached", clean(settings.url));
  }
  if (!settings.key.empty() && is_open_to_all(main.data.folder() / FILE_NAME))
    say_error("everybody on this machine can read the site's key: chmod o-rwx %s", clean((main.data.folder() / FILE_NAME).string()));
  const char* mode = road == site::Road::NET ? "net" : road == site::Road::NONE ? "off" : "local";
  say("BRIDGE mode %s%s, %s", mode, net() ? " -> " + clean(settings.url) : "", settings.key.empty() ? "NOT signed (no key)" : "signed");
}

Task<SiteLink::Reply> SiteLink::ask(std::string path, Map request) {
  if (!net()) co_return Reply{.why = "off"};
  if (!web) web = std::make_unique<Web>();
  const std::string key = settings.key, body = to_json(request), time = std::to_string(unix_seconds()), nonce = secret_hex(16);
  const std::string signature = site::sign(key, {"POST", path, time, nonce, body});
  const WebAnswer a = co_await web->ask({
      .url = settings.url + path,
      .method = "POST",
      .headers = {"Content-Type: application/json", "X-UL-Time: " + time, "X-UL-Nonce: " + nonce, "X-UL-Sig: " + signature},
      .body = body,
      .seconds = PATIENCE,
      .most = LONGEST,
  });
  if (!a.error.empty() || a.status != 200) co_return Reply{.why = phrase("HTTP %s / %d", a.error.empty() ? "0" : a.error, a.status)};
  if (!site::is_signed(key, path, nonce, a)) {
    say("BRIDGE an answer from %s not signed by the site: not believed", path);
    co_return Reply{.why = "semnătură"};
  }
  std::optional<Value> json = from_json(a.body);
  if (!json || !json->as<Map>()) co_return Reply{.why = "JSON"};
  co_return Reply{true, std::move(*json->as<Map>())};
}
Task<SiteLink::Reply> SiteLink::buy(std::string account, std::string item, std::string number) {
  co_return co_await ask("/bridge/buy", {{"acc", account}, {"item", item}, {"ref", number}});
}
