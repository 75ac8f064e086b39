// Server: the line to the game's website. Either both share the data folder, and lay files there for each other, or the site is elsewhere
// and is asked over HTTPS. With a key in bridge.json, which only the two know, each believes nothing that the other hasn't signed.
//
//   const SiteLink::Reply reply = co_await link.ask("/bridge/buy", {{"acc", account}, ...});
//   if (!reply.good) ...                         // reply.why
#pragma once
#include <filesystem>
#include <memory>
#include "engine/base/tasks.h"
#include "engine/base/value.h"
#include "engine/net/web.h"

class Main;

namespace site {
enum class Road : u8 { FILES, NET, NONE };
struct Settings {
  std::string mode, url, key;
  static void fields(auto& r, auto&& f) { f("mode", r.mode, 20); f("url", r.url, 400); f("key", r.key, 4096); }
  /// NONE: the site should be asked, but the file doesn't say where and with which key.
  Road road() const;
};
std::string sign(std::string_view key, const std::vector<std::string_view>& parts);
/// Whether the site signed this answer to the request with that mark.
bool is_signed(std::string_view key, std::string_view path, std::string_view nonce, const WebAnswer& answer);
std::string wrap(std::string_view key, const Map& record);
/// What stands in a file of the site; none when it isn't signed as it must be.
std::optional<Map> unwrap(std::string_view key, std::string_view text);
}  // namespace site

class SiteLink {
 public:
  explicit SiteLink(Main& main);
  bool net() const { return road == site::Road::NET; }
  bool readable() const { return good; }  // bridge.json: else nobody knows which key the site signs with, and nothing is taken or laid down
  std::string wrap(const Map& record) const { return site::wrap(settings.key, record); }
  std::optional<Map> unwrap(std::string_view text) const { return good ? site::unwrap(settings.key, text) : std::nullopt; }

  struct Reply {
    bool good = false;
    Map answer{};
    std::string why{};
  };
  Task<Reply> ask(std::string path, Map request);
  /// A cosmetic for an account; the answer has its new `state`, and a `note` for him. `number`: of this purchase.
  Task<Reply> buy(std::string account, std::string item, std::string number);

 private:
  void look();  // whether somebody has changed bridge.json
  void read();

  Main& main;
  site::Settings settings;
  site::Road road = site::Road::FILES;
  bool good = true;
  std::filesystem::file_time_type read_at{};
  std::unique_ptr<Web> web;  // once it is needed

 public:
  Tasks tasks;
};
