// The terms of use and the privacy policy, and the page on which they are read.
#pragma once
#include "game/ui/screen/ui.h"

/// "terms" or "privacy" in the language that the game speaks now, else in the other one, or the "notices" of those whose work is in the
/// program; empty when there is none at all.
std::string legal_text(const UI& ui, const std::string& kind);

/// One text with a button that closes it, or both with the two answers.
class LegalReader {
 public:
  explicit LegalReader(UI& ui) : ui(ui) {}
  void open(const std::string& kind);
  void ask(std::function<void(bool yes)> on_answer);  // both texts; he is asked once
  void close() { text.clear(), asking = false; }      // unanswered
  bool shown() const { return !text.empty() || asking; }
  void draw();                                        // over all that was drawn before

 private:
  void fill_in();
  UI& ui;
  std::string kind, text, before;  // before: what he reads on once he shuts the notices
  std::function<void(bool)> on_answer;
  bool asking = false, complete = false, english = false;
  int opened = 0;
};
