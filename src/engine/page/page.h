// The web page in which a browser's screen runs. What calls these stands behind `if constexpr (IN_BROWSER)`.
#pragma once
#include <functional>
#include <optional>
#include <string>
#include "engine/base/tasks.h"

namespace page {

struct About {
  std::string host;     // of the page's address
  std::string door;     // the same with its port, if it has one
  std::string origin;   // "https://" and the door
  bool secure = false;  // it came over TLS: then every link must, too
  bool phone = false;   // the browser is a phone's or a tablet's
};
About about();

/// Calls `turn` before each picture of the browser, once a second while the page is hidden. Once it answers false, another page
/// takes this one's place, and all that the program held is gone with it.
void each_picture(std::function<bool()> turn);
/// Calls it once, between two turns.
void soon(std::function<void()> job);
bool offers(const std::string& name);  // one of the program's files lies at the site
/// Fetches one of the program's files from the site, or one of the site's bundles ("valley.tar") with all that is in it.
Later<bool> bring(const std::string& name);
int percent();  // of the Valley, while it is on its way
/// The page's own line over one that the canvas shows, unseen. For it a phone opens its keyboard, letters are composed in it, and a
/// password manager fills it in by its kind, which is a word of HTML's `autocomplete`; empty for any other text.
struct Line {
  std::string_view kind;
  double x, y, width, height;  // as parts of the page
  bool focused;
  std::string text;
  size_t caret, from;          // bytes before it, and before the other end of what is selected
};
bool write(Line& line);  // told in each picture that shows it; true: somebody wrote in the page's
void lines_told();       // those that weren't are gone
/// Somebody came in. The browser may offer to remember his password, which is empty when he didn't type it.
void came_in(const std::string& user, const std::string& password);
void full(bool on);       // the whole screen, if need be from the next click on: browsers grant it to none but the player
bool full();
bool may_be_full();       // never on an iPhone
void open(const std::string& address);  // in a tab of its own
std::string clipboard();  // what was pasted last
void clipboard(const std::string& text);
void sound_begins();
bool heard();  // not before the player has touched the page, nor while it is hidden
/// What was written into the player's folder shall be there at the next visit.
void keep_files();
/// Base's crumbs.h on a page, where no file is written in time.
std::optional<std::string> begin_run();
void keep_stages(const std::string& all);
void end_run();
/// Sends a text to the page's own site; whether the site took it.
Later<bool> post(const std::string& path, const std::string& text);

}  // namespace page
