// The Academy's terminal without its picture: what it knows of the platform's challenges, and what it asks the server for.
//
//   terminal.open(AcademyTerminal::AT_TERMINAL, 1);
//   for (const Challenge* c : terminal.rows()) ...
//   terminal.start("open");                    // its target; once that runs, its page is opened
#pragma once
#include <deque>
#include <functional>
#include "game/academy/link/messages.h"

class AcademyTerminal {
 public:
  enum Mode : u8 { AT_TERMINAL, POCKET, OPEN_DAY };
  enum State : u8 { IDLE, LOADING, READY, FAILED };
  enum Tone : u8 { PLAIN, GOOD, BAD };
  struct Said { std::string text; Tone tone = PLAIN; };
  struct Target {
    enum Status : u8 { STARTING, RUNNING, OFF } status = OFF;
    double since = 0, asked = 0;               // on the terminal's clock
    int polls = 0;
    std::string then{};                        // what he wants once it runs: "open", "copy"
    std::string host{};                        // where it runs, as far as that may be shown
  };
  static constexpr double PAUSE = 1.6;         // seconds between two requests: the server drops what comes sooner

  explicit AcademyTerminal(Calls& calls);
  std::function<void(const std::string& url)> opens, copies;
  std::string site;                            // the platform's address for people

  void open(Mode mode, int branch);
  void refresh();                              // asks for the list again
  void step(double dt);                        // while it is shown

  // ---- what he does
  void turn_to(int branch);
  void pick(const std::string& slug);
  void send_flag();
  void start(std::string then = {});
  void link();
  void unlink();

  // ---- what there is to see
  static constexpr int BRANCHES = academy::BRANCH_COUNT + 1;   // the first one is all of them
  static const char* branch_name(int branch) { return branch ? academy::BRANCHES[branch - 1].name : "Toate"; }
  std::vector<const Challenge*> rows() const;                  // of the branch, in their order
  std::array<int, BRANCHES> counts{};                          // of each branch
  const Challenge* picked() const;
  const Target* target() const;                // of the picked one; null: nobody knows of any
  bool is_spot(const Challenge& c) const { return !now.spot.empty() && c.slug == now.spot; }
  std::string message(const std::string& code) const;
  bool away() const { return mode != AT_TERMINAL; }

  Mode mode = AT_TERMINAL;
  State state = IDLE;
  int branch = 0;
  std::string error;                           // why there is no list
  s_ctf_catalog now;
  std::string slug;                            // of the picked one
  std::string flag, code;                      // what he writes: a flag, a link code
  Said said, account_said;
  double clock = 0;

 private:
  void ask(std::string what, std::string arg);
  void poll();
  void take(const s_ctf_catalog& m);
  void take(const s_ctf_solve& m);
  void take(const s_ctf_start& m);
  const Challenge* find(std::string_view slug) const;
  void pick_first();

  Calls& calls;
  std::deque<c_ctf> due;
  double asked_at = -PAUSE;
  std::string checked;                         // the flag that the platform looks at now
  double checked_at = 0;
  std::map<std::string, Target> targets;       // by slugs
};
