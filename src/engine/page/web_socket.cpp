// The screen's end of the browser road, made by the browser itself.
#include "engine/net/web_socket.h"
#include <emscripten/websocket.h>
#include <cstring>
#include <deque>

namespace {
constexpr size_t STALE = 16 << 10;  // bytes: with more than that before it, input would come too late

class PageSocket final : public Peers {
 public:
  PageSocket(const WebSocket::Screen& with, int& error) : host(with.host) {
    const std::string url = (with.secure ? "wss://" : "ws://") + with.host + (with.port ? ":" + std::to_string(with.port) : "") + with.path;
    EmscriptenWebSocketCreateAttributes wanted{url.c_str(), nullptr, true};
    socket = emscripten_websocket_new(&wanted);
    error = socket > 0 ? 0 : socket;
    if (error) return;
    emscripten_websocket_set_onmessage_callback(socket, this, [](int, const EmscriptenWebSocketMessageEvent* e, void* self) -> EM_BOOL {
      static_cast<PageSocket*>(self)->hear(e->data, e->numBytes);
      return true;
    });
    emscripten_websocket_set_onclose_callback(socket, this, [](int, const EmscriptenWebSocketCloseEvent*, void* self) -> EM_BOOL {
      static_cast<PageSocket*>(self)->leave();
      return true;
    });
  }
  ~PageSocket() override {
    if (socket <= 0) return;
    emscripten_websocket_close(socket, 1000, nullptr);
    emscripten_websocket_delete(socket);
  }

  bool next(Event& event) override {
    if (heard.empty()) return false;
    event = std::move(heard.front());
    heard.pop_front();
    return true;
  }
  void send(Peer, Mode mode, const Bytes& data) override {
    if (!own || left || (mode != RELIABLE && waiting(emscripten_websocket_get_buffered_amount) >= STALE)) return;
    emscripten_websocket_send_binary(socket, const_cast<u8*>(data.data()), u32(data.size()));
  }
  void flush() override {}
  void drop(Peer, bool) override {
    if (left) return;
    emscripten_websocket_close(socket, 1000, nullptr);
    leave();
  }
  About about(Peer) const override { return {.address = host, .browser = true}; }
  Peer me() const override { return own; }

 private:
  void hear(const u8* data, size_t size) {
    if (left) return;
    u32 number = 0;
    if (own) heard.push_back({Event::SAID, SERVER, Bytes(data, data + size)});
    else if (size == sizeof number) {  // the server's greeting
      std::memcpy(&number, data, sizeof number);
      own = number;
      heard.push_back({Event::CAME, SERVER});
    }
  }
  void leave() {
    if (!std::exchange(left, true)) heard.push_back({Event::LEFT, SERVER});
  }
  /// Bytes. Which type counts them depends on Emscripten's version.
  template <class N> N waiting(EMSCRIPTEN_RESULT (*ask)(EMSCRIPTEN_WEBSOCKET_T, N*)) const {
    N bytes = 0;
    ask(socket, &bytes);
    return bytes;
  }

  std::string host;
  EMSCRIPTEN_WEBSOCKET_T socket = 0;
  Peer own = NOBODY;
  bool left = false;
  std::deque<Event> heard;
};
}  // namespace

std::unique_ptr<Peers> WebSocket::join(const Screen& with, int& error) {
  auto made = std::make_unique<PageSocket>(with, error);
  if (error) return nullptr;
  return made;
}
