// What `--help` tells of the switches of the command line. Each stands beside what reads it, so that a feature brings its own:
//
//   const Switch SWITCH{"--take", "he takes up what lies about and tries things on"};
#pragma once
#include <string_view>
#include <vector>

struct Switch {
  std::string_view form, does;  // form: with an example of its value; kin share a line: "--book --plusclick=3:2"
  std::string_view source;      // where it stands

  Switch(std::string_view form, std::string_view does, const char* source = __builtin_FILE()) : form(form), does(does), source(source) {
    all().push_back(*this);
  }
  std::string_view name() const { return form.substr(0, form.find_first_of("= ")); }
  /// Of the whole program, before its main function begins.
  static std::vector<Switch>& all() {
    static std::vector<Switch> rows;
    return rows;
  }
};
