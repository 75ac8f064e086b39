// Server, on the leading program: what the website asks for, whichever road it comes by: accounts made there, other passwords, purchases,
// sanctions. An answer is a text, empty when it was done.
//
//   main.services.need<SiteRequests>().on("rename", [this](Map r) { return rename(std::move(r)); });   // Task<std::string>
#pragma once
#include <functional>
#include <map>
#include "game/hub/realm/book.h"
#include "game/operator/site/link.h"
#include "game/things/wardrobe/premium.h"

class SiteRequests {
 public:
  SiteRequests(Main& main, SiteLink& link);
  using Answer = std::function<Task<std::string>(Map request)>;
  void on(std::string op, Answer answer) { answers[std::move(op)] = std::move(answer); }
  Task<std::string> apply(Map request);

  enum class Found : u8 { REQUEST, OLD, NOTHING };
  static Found kind_of(std::string_view file, i64 age);  // of a file in site_requests; seconds
  static bool is_token(const Value& token);              // of a file

 private:
  struct Done {
    std::string token, why;
    static void fields(auto& r, auto&& f) { f("token", r.token, 200); f("why", r.why, 400); }
  };
  static std::vector<std::string> take_files(const std::filesystem::path& folder);  // texts of files, which are gone
  static bool answer_file(const std::filesystem::path& folder, const std::string& token, const std::string& why);

  /// Applies it, but for one that was applied before: the site may have missed the answer, and a file can be laid down again.
  Task<std::string> apply_once(std::string token, Map request, const char* road);
  Task<> watch_folder();
  Task<> take_folder();
  Task<> watch_queue();
  Task<> pull();
  Task<std::string> register_account(Map r);
  Task<std::string> remove(Map r);
  Task<std::string> sanction(Map r);
  Task<std::string> set_admin(Map r);
  Task<std::string> premium(Map r);
  Task<Premium::Sale> sell(std::string account, std::string item, std::string number);

  Main& main;
  SiteLink& link;
  std::map<std::string, Answer> answers;
  List acks;                                  // that the site doesn't know yet
  Book<std::vector<Done>> done;               // the last ones
  double told_at = -1e9;                      // on the hub's clock: that the site is silent

 public:
  Tasks tasks;
};
