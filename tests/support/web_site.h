// A small web server of our own: each link is served by one function, one after the other.
#pragma once
#include <arpa/inet.h>
#include <sys/socket.h>
#include <unistd.h>
#include <functional>
#include <string>
#include <thread>

class WebSite {
 public:
  explicit WebSite(std::function<void(int link)> serve) {
    sockaddr_in at{AF_INET, 0, {htonl(INADDR_LOOPBACK)}, {}};
    socklen_t n = sizeof at;
    bind(socket, reinterpret_cast<sockaddr*>(&at), n);
    listen(socket, 10);
    getsockname(socket, reinterpret_cast<sockaddr*>(&at), &n);
    port = ntohs(at.sin_port);
    thread = std::thread([this, serve = std::move(serve)] { for (int s; (s = accept(socket, nullptr, nullptr)) >= 0; close(s)) serve(s); });
  }
  WebSite(const WebSite&) = delete;
  ~WebSite() {
    shutdown(socket, SHUT_RDWR);
    thread.join();
    close(socket);
  }
  int port;

 private:
  const int socket = ::socket(AF_INET, SOCK_STREAM, 0);
  std::thread thread;
};
