// Server: the line to the platform that has the Academy's challenges. ctf.json in the data folder says where it is, and holds the secret
// with which every request is signed; docs/operators.md tells how.
//
//   const Platform::Answer a = platform.read(Platform::START, co_await platform.ask(Platform::START, {{"challenge", slug}, ...}));
//   if (!a.good) ...                           // a.why: "unreachable", "refused", or what the platform says
#pragma once
#include <filesystem>
#include <memory>
#include "engine/base/tasks.h"
#include "engine/base/value.h"
#include "engine/net/web.h"

class Platform {
 public:
  struct Settings {
    bool enabled = false;
    std::string secret, base, integration = "ulmaro";
    std::vector<std::string> domains{};  // whose addresses players may be sent to; the base's own when it names none
    static void fields(auto& r, auto&& f) {
      f("enabled", r.enabled); f("secret", r.secret, 4096); f("base", r.base, 400); f("integration", r.integration, 80);
      f("domains", r.domains, 8, 200);
    }
    bool on() const { return enabled && !secret.empty() && !base.empty(); }
    void tidy();                         // as they are used
  };
  enum Operation : u8 { CATALOGUE, SOLVE, LINK, UNLINK, START };
  struct Answer {
    bool good = false;
    int status = 0;                      // 0: there was no whole answer
    Value said{};
    std::string why{};
  };

  explicit Platform(const std::filesystem::path& data);
  Platform(Settings s) : settings(std::move(s)) { settings.tidy(); }
  bool on() const { return settings.on(); }
  /// `what`: its keys in alphabetical order.
  Later<WebAnswer> ask(Operation operation, const Map& what);
  Answer read(Operation operation, const WebAnswer& came) const;
  /// Whether a player may be sent to that address.
  bool url_ok(std::string_view url) const;

  WebRequest request(Operation operation, const Map& what, const std::string& time, const std::string& nonce) const;
  static bool succeeds(Operation operation, int status, const Value& said);
  static std::string why_not(int status, const Value& said);

 private:
  Settings settings;
  std::unique_ptr<Web> web;              // once it is needed
};
