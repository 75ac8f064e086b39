// Where the update service answers: at the operator's own host over HTTPS, if it has a certificate, at any other over plain HTTP. What
// comes from there is signed.
#pragma once
#include "engine/base/arguments.h"
#include "game/hub/operator.h"

struct UpdateRoutes {
  static constexpr i64 HTTP_PORT = 7778;
  std::string own;                   // the operator's host
  std::vector<std::string> servers;  // asked when the player names none
  std::vector<std::string> given;    // by --connect=
  i64 port = HTTP_PORT;

  UpdateRoutes() = default;
  UpdateRoutes(const Arguments& args, const Operator& op);

  /// Whom to ask, in order. Where a player named some, `preferred` counts only when it is one of them.
  std::vector<std::string> candidates(const std::string& preferred) const;
  bool secure(const std::string& host) const;
  std::string endpoint(const std::string& host, std::string_view path) const;
};

/// The server that this player's program goes to: the first of --connect=, or the first line of server.txt, the player's before the
/// program's own; else the operator's host.
struct FirstServer {
  std::string host;
  i64 port = 0;  // "host:port" names it; 0: the usual one
};
FirstServer first_server(const Arguments& args, const std::filesystem::path& player_folder, const ProgramFiles& files);
