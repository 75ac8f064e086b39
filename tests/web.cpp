// Web requests, against a small server of our own.
#include <gtest/gtest.h>
#include "engine/base/clock.h"
#include "engine/base/text.h"
#include "engine/net/web.h"
#include "engine/net/web_socket.h"
#include "support/web_site.h"

namespace {
/// Answers by path, one request after the other: /echo says back what it was asked.
struct Site {
  WebSite site{serve};
  std::string url(const std::string& path) const { return "http://127.0.0.1:" + std::to_string(site.port) + path; }

  static void serve(int s) {
    std::string asked;
    char part[4096];
    while (asked.find("\r\n\r\n") == asked.npos || (asked.find("length: 5") != asked.npos && !asked.ends_with("salut"))) {
      const ssize_t n = recv(s, part, sizeof part, 0);
      if (n <= 0) return;
      asked.append(part, size_t(n));
      for (char& c : asked) if (c == 'L') c = 'l';
    }
    const auto says = [&](const std::string& status, const std::string& body, const std::string& more = "") {
      const std::string all = "HTTP/1.1 " + status + "\r\nContent-Length: " + std::to_string(body.size()) + "\r\n" + more + "\r\n" + body;
      send(s, all.data(), all.size(), MSG_NOSIGNAL);
    };
    if (asked.find(" /echo") != asked.npos) says("404 Gone", asked, "X-SiGn: \xff a:b \r\n");
    else if (asked.find(" /long") != asked.npos) says("200 OK", std::string(300'000, '\0'));
    else if (asked.find(" /half") != asked.npos) { const char half[] = "HTTP/1.1 200 OK\r\nContent-Length: 50\r\n\r\nabc"; send(s, half, sizeof half - 1, MSG_NOSIGNAL); }
    else if (asked.find(" /slow") != asked.npos) recv(s, part, 1, 0);
  }
};
WebAnswer wait(Later<WebAnswer> later) {
  for (const double end = seconds_now() + 10; !later.here() && seconds_now() < end;) std::this_thread::sleep_for(std::chrono::milliseconds(1));
  return later.here() ? later.take() : WebAnswer{"no answer at all"};
}
}  // namespace

TEST(Web, AnswersComeAsTheyAre) {
  setenv("no_proxy", "*", 1);
  Site site;
  Web web;
  const WebAnswer a = wait(web.ask({site.url("/echo"), "DELETE", {"Range: bytes=5-", "X-Time: 3"}, "salut"}));
  EXPECT_EQ(a.error, "");
  EXPECT_EQ(a.status, 404);  // an answer, too
  EXPECT_EQ(a.header("x-sign"), "\xff a:b");
  EXPECT_EQ(a.header("y"), "");
  EXPECT_TRUE(a.body.starts_with("DElETE /echo HTTP/1.1\r\n")) << a.body;
  EXPECT_NE(a.body.find("Range: bytes=5-\r\nX-Time: 3\r\n"), a.body.npos) << a.body;
  EXPECT_TRUE(a.body.ends_with("\r\n\r\nsalut"));

  EXPECT_EQ(wait(web.ask({site.url("/long")})).body, std::string(300'000, '\0'));
  WebRequest parts{site.url("/long")};
  size_t got = 0;
  parts.take = [&](const WebAnswer& so_far, std::string_view part) { got += so_far.status == 200 && so_far.header("content-length") == "300000" ? part.size() : 0; return true; };
  EXPECT_EQ(wait(web.ask(parts)).error, "");
  EXPECT_EQ(got, 300'000u);
  parts.take = [](auto&, auto) { return false; };
  EXPECT_NE(wait(web.ask(parts)).error, "");
}

TEST(Web, FailuresAreTold) {
  setenv("no_proxy", "*", 1);
  Site site;
  int error = 0;
  const auto tls = WebSocket::serve({0, make_identity({"localhost", "Us", "RO", "20260101000000", "20460101000000"})}, error);
  WebRequest slow{site.url("/slow")}, large{site.url("/long")};
  slow.seconds = 0.2;
  large.most = 299'999;
  const WebRequest bad[] = {slow, large, {site.url("/half")}, {"http://127.0.0.1:9/"}, {"file:///etc/hostname"}, {""}, {"https://localhost:" + std::to_string(tls->port())}};
  auto web = std::make_unique<Web>();
  for (const WebRequest& r : bad) {
    const WebAnswer a = wait(web->ask(r));
    EXPECT_NE(a.error, "") << r.url;
    EXPECT_NE(a.error, "no answer at all") << r.url;
    EXPECT_EQ(a.timed_out, &r == bad) << r.url;
  }
  slow.seconds = 0;
  const auto unfinished = web->ask(slow);
  web.reset();
  EXPECT_TRUE(unfinished.here());
}
