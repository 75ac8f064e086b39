#include "game/door/update_routes.h"
#include "engine/base/contains.h"

static constexpr std::string_view OPEN = "http://";  // before a host that is asked without a certificate

static std::vector<std::string> hosts_of(std::string_view list) {
  std::vector<std::string> hosts;
  for (const std::string_view host : split(list, ',')) if (!host.empty()) hosts.emplace_back(host);
  return hosts;
}

UpdateRoutes::UpdateRoutes(const Arguments& args, const Operator& op)
    : own(op.host), servers{op.host}, given(hosts_of(args.text("--connect="))), port(args.whole("--update-port=", HTTP_PORT)) {
  servers.insert(servers.end(), op.fallbacks.begin(), op.fallbacks.end());
}

std::vector<std::string> UpdateRoutes::candidates(const std::string& preferred) const {
  std::vector<std::string> all;
  if (!preferred.empty() && (given.empty() || contains(given, preferred))) all.push_back(preferred);
  for (const std::string& entry : given.empty() ? servers : given) {
    const std::string host(trim(entry));
    if (!host.empty() && !contains(all, host)) all.push_back(host);
  }
  const std::string open = std::string(OPEN) + own;
  if (secure(own) && contains(all, own) && !contains(all, open)) all.push_back(open);  // he may have no certificate
  return all;
}

bool UpdateRoutes::secure(const std::string& host) const {
  const bool address = host.find(':') != host.npos || host.find_first_not_of("0123456789.") == host.npos;  // nobody certifies one
  return host == own && port == HTTP_PORT && !address && host != "localhost";
}
std::string UpdateRoutes::endpoint(const std::string& host, std::string_view path) const {
  const std::string_view inner = path.starts_with('/') ? path.substr(1) : path;
  if (secure(host)) return phrase("https://%s/updates/%s", host, inner);
  if (host.starts_with(OPEN)) return phrase("%s:%d/%s", host, port, inner);
  const bool numbers = host.find(':') != host.npos;  // of IPv6
  return phrase("http://%s:%d/%s", numbers ? "[" + host + "]" : host, port, inner);
}

FirstServer first_server(const Arguments& args, const std::filesystem::path& player_folder, const ProgramFiles& files) {
  if (const auto given = hosts_of(args.text("--connect=")); !given.empty()) return {given[0]};
  for (const Content& c : {read_file(player_folder / "server.txt"), files.read("server.txt")}) {
    const std::string_view line = trim(split(std::string_view(c.text), '\n')[0]);
    const auto parts = split(line, ':');
    if (parts.size() == 2 && is_whole(parts[1])) return {std::string(parts[0]), to_whole(parts[1])};
    if (!line.empty()) return {std::string(line)};
  }
  return {read_operator(files).host};
}
