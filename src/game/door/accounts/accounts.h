// The players' accounts and their characters' files in the server's data folder. Knows nothing of the rest of the game.
#pragma once
#include <map>
#include <optional>
#include <set>
#include <unordered_set>
#include "engine/base/joined.h"
#include "engine/base/record.h"
#include "engine/base/turns.h"
#include "engine/base/workers.h"
#include "engine/files/store.h"

struct Account {
  struct Consent {
    i64 v = 0;  // of the terms
    bool age16 = true;
    std::string at;
    static void fields(auto& r, auto&& f) { f("v", r.v); f("age16", r.age16); f("at", r.at); }
  };
  struct Ticket {
    std::string h, rev, made;  // the ticket's sum, the account's revision when it was issued, when
    static void fields(auto& r, auto&& f) { f("h", r.h); f("rev", r.rev); f("made", r.made); }
  };
  std::string name, email;
  bool email_verified = false;
  std::string salt, hash;
  int rounds = 0;
  std::string made;
  std::optional<Consent> consent;
  std::optional<std::string> auth_revision;  // renewed at every change of the password
  std::optional<std::vector<Ticket>> tokens;
  static void fields(auto& r, auto&& f) {
    f("name", r.name); f("email", r.email); f("email_verified", r.email_verified); f("salt", r.salt); f("hash", r.hash);
    f("rounds", r.rounds); f("made", r.made); f("consent", r.consent); f("auth_revision", r.auth_revision); f("tokens", r.tokens);
  }

  Map rest;  // what this program doesn't know; written back as it came
};

/// A request of the website about an e-mail address.
struct EmailAction {
  std::string name, op, expected_hash, expected_email, salt, hash, email;
  i64 expires = 0, rounds = 0;
  static void fields(auto& r, auto&& f) {
    f("name", r.name); f("op", r.op); f("expected_hash", r.expected_hash); f("expected_email", r.expected_email);
    f("salt", r.salt); f("hash", r.hash); f("email", r.email); f("expires", r.expires); f("rounds", r.rounds);
  }
};

class Accounts {
 public:
  static constexpr int ROUNDS = 20000, SLOTS = 4;
  static constexpr size_t TOKENS_MAX = 8;
  static constexpr const char* TOKEN_MARK = "\x1ftok:";  // before a ticket in the password field of a login

  /// `keeps`: this program changes the book. The others of a split world only read it.
  Accounts(Store& files, Workers& workers, bool keeps = true);
  /// Why the server must not go on: there is a book, but it can't be read.
  const std::string& damaged() const { return trouble; }
  size_t size() const { return book.size(); }
  std::vector<std::string> names() const;  // the keys of all

  static bool name_ok(std::string_view name);
  static std::string normalize_email(std::string_view address);
  static bool email_ok(std::string_view address);
  static std::string key(std::string_view name) { return lower(name); }
  std::string email_error(std::string_view address) const;
  bool exists(std::string_view name) const { return book.count(key(name)); }
  const Account* find(std::string_view name) const;
  std::string display_name(std::string_view name) const;

  // Changes answer once they are on the disk: with nothing when done, else with the message. A failed write leaves all as it was.
  // Those that come while the book is being written share the next write.
  Task<std::string> create(std::string name, std::string password, std::string email, i64 consent = 0);
  Task<std::string> set_password(std::string name, std::string password);
  Task<std::string> create_hashed(std::string name, std::string salt, std::string hash, i64 rounds, i64 consent, std::string email);
  Task<std::string> set_hashed(std::string name, std::string salt, std::string hash, i64 rounds);
  Task<std::string> email_action(EmailAction request);
  Task<bool> set_consent(std::string name, i64 version);
  i64 consent_of(std::string_view name) const;
  Task<bool> delete_account(std::string name);

  Task<bool> check(std::string name, std::string password);
  Task<std::string> issue_token(std::string name);  // a new ticket; empty when it could not be kept
  bool check_token(std::string_view name, std::string_view ticket) const;
  Task<> drop_token(std::string name, std::string ticket);
  std::string revision(std::string_view name) const;
  /// Whether a login under this revision still holds, also when somebody else changed the file.
  bool auth_current(std::string_view name, std::string_view revision);

  bool unlocked(std::string_view name, std::string_view what);
  Task<bool> unlock(std::string name, std::string what);  // true when it is new and kept
  void read_unlocks_again() { unlocks.reset(); }

  static std::string character_file(std::string_view name, i64 place);
  static std::string character_key(std::string_view name, i64 place) { return phrase("%s#%d", key(name), place); }  // by which programs name him
  Later<bool> save_character(std::string_view name, const Value& record, i64 place);
  Later<bool> save_new_character(std::string_view name, const Value& record, i64 place);  // there is none when the disk refuses it
  struct Loaded {
    std::optional<Map> record;  // none when there is no file
    bool damaged = false;       // there is one, but it can't be read; it stays where it is
  };
  Later<Loaded> load_character(std::string name, i64 place);
  bool has_character(std::string_view name, i64 place) const;
  /// When one of its characters was last written down; none when there is none. For workers.
  static std::optional<std::filesystem::file_time_type> last_played(const std::filesystem::path& data, std::string_view name);
  Task<List> list_characters(std::string name);  // four entries, an empty map for an empty place
  Task<bool> delete_character(std::string name, i64 place);  // sets it aside
  int prune_deleted(int days = 7);  // removes what was set aside longer ago; how many. For workers
  /// Server, on the leading program: a character ("ana#0") is no more, or a new one begins in his place. Who keeps anything under that
  /// key forgets it, or the next one would have it.
  enum Order { BOOKS = -1 };  // for both: what they keep of a newer program's goes out before the others write them
  Joined<std::function<void(const std::string& character)>> forgotten;
  Joined<std::function<void(const std::string& account)>> deleted;  // the same for what an account has: its name may be taken again
  Joined<std::function<Task<bool>()>> forgets;  // whether the disk has forgotten it, too: until then nobody takes that name

 private:
  struct Change {
    std::string key;
    std::optional<Account> before;
    bool tickets;  // nothing else
    Later<bool> kept;
  };
  using Lines = std::map<std::string, std::string>;  // by account: its record as it stands in the file

  void read_book();
  void look();  // reads the book again when somebody else has changed it
  std::optional<Account> to_change(std::string_view name);
  std::optional<Account> put(const std::string& key, std::optional<Account> next);
  Later<bool> change(std::string key, std::optional<Account> next, bool tickets = false);
  Task<> write_down();
  Task<bool> write_book();
  Task<bool> write_tickets();
  Task<> free_name(std::string key);
  void set_aside_leftovers(const std::string& name);
  Map& all_unlocks();

  Store& files;
  Workers& workers;
  const bool keeps;
  std::map<std::string, Account> book;
  std::unordered_multiset<std::string> addresses;  // of all accounts
  std::string trouble;
  std::filesystem::file_time_type read_at{};
  std::vector<Change> changes;       // that aren't on the disk yet, in their order
  std::shared_ptr<Lines> lines = std::make_shared<Lines>();  // a worker's while the book is written
  std::set<std::string> leaving;     // names of deleted accounts that somebody still has on the disk
  std::set<std::string> newer;       // accounts that have changed since their lines were made
  std::set<std::string> loose;       // accounts whose tickets are newer than the book: they stand in a small file of their own
  std::optional<Map> unlocks;
  Turns unlocking;

 public:
  Tasks tasks;
};
