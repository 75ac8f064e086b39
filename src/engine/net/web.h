// Requests to web servers. They never block: `WebAnswer a = co_await web.ask({"https://..."});`
#pragma once
#include <functional>
#include <mutex>
#include <string>
#include <thread>
#include <vector>
#include "engine/base/numbers.h"
#include "engine/base/tasks.h"

struct WebAnswer {
  std::string error;  // why the exchange failed; empty when a whole answer came, whatever its status
  bool timed_out = false;
  enum Reached : u8 { NOBODY_THERE, LINKED, ASKED } reached = NOBODY_THERE;  // how far a failed one came
  int status = 0;  // 0 when not even that has come
  std::string body;  // the bytes as they came
  std::vector<std::pair<std::string, std::string>> headers;
  std::string header(std::string_view name) const;  // in any letter case; empty when absent
};

struct WebRequest {
  std::string url;
  std::string method = "GET";
  std::vector<std::string> headers{};  // "Range: bytes=100-", sent in this order
  std::string body{};                  // sent with any method, unless empty
  double seconds = 15;                 // for the whole exchange; 0: as long as something comes
  double silence = 30;                 // seconds without a byte
  size_t most = 1 << 20;               // bytes in the answer's body
  /// For long answers: gets each part, on another thread, once status and headers are known; false ends the exchange. The body
  /// stays empty then, and `most` doesn't count.
  std::function<bool(const WebAnswer& so_far, std::string_view part)> take{};
};

class Web {
 public:
  Web();
  ~Web();  // what is on its way fails
  Later<WebAnswer> ask(WebRequest request);

 private:
  struct Exchange;
  void work();

  void* multi;  // curl's
  std::mutex lock;
  std::vector<std::unique_ptr<Exchange>> fresh;
  std::vector<std::unique_ptr<Exchange>> running;
  std::atomic<bool> ending = false;
  std::thread thread;
};
