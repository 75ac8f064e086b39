#include "engine/net/web.h"
#include <curl/curl.h>
#include "engine/base/text.h"

struct Web::Exchange {
  WebRequest request;
  Later<WebAnswer> later;
  WebAnswer answer{};
  CURL* curl = curl_easy_init();
  curl_slist* headers = nullptr;
  bool too_long = false;

  Exchange(WebRequest r) : request(std::move(r)) {}
  ~Exchange() {
    curl_easy_cleanup(curl);
    curl_slist_free_all(headers);
  }
  void finish(std::string error) {
    answer.error = std::move(error);
    later.give(std::move(answer));
  }

  static size_t hear_header(char* data, size_t, size_t size, void* self) {
    WebAnswer& a = static_cast<Exchange*>(self)->answer;
    const std::string_view line = trim({data, size});
    if (line.substr(0, 5) == "HTTP/") a.headers.clear();  // after a "100 Continue"
    else if (const size_t at = line.find(':'); at != line.npos) a.headers.emplace_back(trim(line.substr(0, at)), trim(line.substr(at + 1)));
    return size;
  }
  static size_t hear_body(char* data, size_t, size_t size, void* self) {
    Exchange& e = *static_cast<Exchange*>(self);
    e.read_status();
    if (e.request.take) return e.request.take(e.answer, {data, size}) ? size : 0;
    e.too_long = e.answer.body.size() + size > e.request.most;
    if (e.too_long) return 0;
    e.answer.body.append(data, size);
    return size;
  }
  void read_status() {
    long status = 0;
    curl_easy_getinfo(curl, CURLINFO_RESPONSE_CODE, &status);
    answer.status = int(status);
  }
  void read_reached() {
    curl_off_t connected = 0;
    long sent = 0;
    curl_easy_getinfo(curl, CURLINFO_CONNECT_TIME_T, &connected);
    curl_easy_getinfo(curl, CURLINFO_REQUEST_SIZE, &sent);
    answer.reached = sent > 0 ? WebAnswer::ASKED : connected > 0 ? WebAnswer::LINKED : WebAnswer::NOBODY_THERE;
  }

  void prepare() {
    const auto set = [this](CURLoption option, auto value) { curl_easy_setopt(curl, option, value); };
    set(CURLOPT_URL, request.url.c_str());
    set(CURLOPT_PROTOCOLS_STR, "http,https");
    set(CURLOPT_NOSIGNAL, 1L);
    if (!request.body.empty()) {
      set(CURLOPT_POSTFIELDSIZE_LARGE, curl_off_t(request.body.size()));
      set(CURLOPT_POSTFIELDS, request.body.c_str());
    }
    if (request.method == "HEAD") set(CURLOPT_NOBODY, 1L);
    else set(CURLOPT_CUSTOMREQUEST, request.method.c_str());
    headers = curl_slist_append(headers, "Expect:");  // no asking before a body
    for (const std::string& h : request.headers) headers = curl_slist_append(headers, h.c_str());
    set(CURLOPT_HTTPHEADER, headers);
    set(CURLOPT_TIMEOUT_MS, long(request.seconds * 1000));
    set(CURLOPT_CONNECTTIMEOUT_MS, long(request.silence * 1000));
    set(CURLOPT_LOW_SPEED_LIMIT, 1L);
    set(CURLOPT_LOW_SPEED_TIME, long(request.silence + 0.999));
    set(CURLOPT_HEADERFUNCTION, hear_header);
    set(CURLOPT_HEADERDATA, this);
    set(CURLOPT_WRITEFUNCTION, hear_body);
    set(CURLOPT_WRITEDATA, this);
    set(CURLOPT_PRIVATE, this);
  }
};

std::string WebAnswer::header(std::string_view name) const {
  for (auto& [key, value] : headers) if (lower(key) == lower(name)) return value;
  return {};
}

Web::Web() {
  static const CURLcode once = curl_global_init(CURL_GLOBAL_DEFAULT);
  (void)once;
  multi = curl_multi_init();
  thread = std::thread([this] { work(); });
}
Web::~Web() {
  ending = true;
  curl_multi_wakeup(multi);
  thread.join();
  for (auto& e : running) {
    curl_multi_remove_handle(multi, e->curl);
    e->finish("the program ends");
  }
  for (auto& e : fresh) e->finish("the program ends");
  curl_multi_cleanup(multi);
}

Later<WebAnswer> Web::ask(WebRequest request) {
  auto e = std::make_unique<Exchange>(std::move(request));
  Later<WebAnswer> later = e->later;
  { std::lock_guard hold(lock); fresh.push_back(std::move(e)); }
  curl_multi_wakeup(multi);
  return later;
}

void Web::work() {
  while (!ending) {
    std::vector<std::unique_ptr<Exchange>> begin;
    { std::lock_guard hold(lock); begin.swap(fresh); }
    for (auto& e : begin) {
      e->prepare();
      curl_multi_add_handle(multi, e->curl);
      running.push_back(std::move(e));
    }
    int going = 0, left = 0;
    curl_multi_perform(multi, &going);
    while (const CURLMsg* m = curl_multi_info_read(multi, &left)) {
      if (m->msg != CURLMSG_DONE) continue;
      Exchange* e = nullptr;
      const CURLcode code = m->data.result;
      curl_easy_getinfo(m->easy_handle, CURLINFO_PRIVATE, &e);
      curl_multi_remove_handle(multi, e->curl);
      e->read_status();
      e->read_reached();
      e->answer.timed_out = code == CURLE_OPERATION_TIMEDOUT;
      e->finish(code == CURLE_OK ? "" : e->too_long ? "the answer is too long" : curl_easy_strerror(code));
      std::erase_if(running, [e](auto& r) { return r.get() == e; });
    }
    curl_multi_poll(multi, nullptr, 0, 1000, nullptr);
  }
}
