// The account book: who may come in, and what survives a full disk.
#include <gtest/gtest.h>
#include "engine/base/clock.h"
#include "engine/base/crypto.h"
#include "game/door/accounts/accounts.h"
#include "support/folder.h"

namespace {
struct Book {
  Folder folder;
  Store files{folder.path};
  Workers workers{2};
  Accounts accounts{files, workers};
  Tasks tasks;

  /// Runs a request to its end, as the server's turns would.
  template <class T> T end(Task<T> task) {
    std::optional<T> result;
    tasks.run(hold(&result, std::move(task)));
    for (int i = 0; i < 20000 && !result; ++i) {
      tasks.step(0.01);
      accounts.tasks.step(0.01);
      std::this_thread::sleep_for(std::chrono::microseconds(200));
    }
    return result.value();
  }
  template <class T> struct To { std::optional<T>* at; };
  template <class T> Task<> hold(To<T> to, Task<T> task) { *to.at = co_await std::move(task); }
  template <class T> Task<> hold(std::optional<T>* to, Task<T> task) { return hold(To<T>{to}, std::move(task)); }

  std::string create(std::string name, std::string password = "parola1", std::string email = "") {
    return end(accounts.create(name, password, email.empty() ? name + "@sat.ro" : email));
  }
};
}  // namespace

TEST(Accounts, RulesForNamesPasswordsAndAddresses) {
  Book b;
  struct { const char *name, *password, *email, *why; } rows[] = {
      {"An", "parola1", "a@b.ro", "Numele: 3-16 caractere, doar litere, cifre și _."},
      {"Ana-Maria", "parola1", "a@b.ro", "Numele: 3-16 caractere, doar litere, cifre și _."},
      {"Anna", "scurt", "a@b.ro", "Parola: între 6 și 64 de caractere."},
      {"Anna", "parola1", "", "Introdu o adresă de email validă."},
      {"Anna", "parola1", "a@b.c1", "Introdu o adresă de email validă."},
      {"Anna", "parola1", "a..b@c.ro", "Introdu o adresă de email validă."},
      {"Anna", "țțțțțț", " Anna@Sat.RO ", ""},
      {"anna", "parola1", "b@b.ro", "Numele acesta este luat."},
      {"Ioana", "parola1", "ANNA@sat.ro", "Adresa de email este deja folosită."},
  };
  for (auto& r : rows) EXPECT_EQ(b.end(b.accounts.create(r.name, r.password, r.email)), r.why) << r.name << ' ' << r.email;
  EXPECT_EQ(b.accounts.display_name("ANNA"), "Anna");
  EXPECT_TRUE(b.end(b.accounts.check("anna", "țțțțțț")));
  EXPECT_TRUE(b.end(b.accounts.check("anna", "ţţţţţţ"))) << "the same key on an older keyboard";
  EXPECT_FALSE(b.end(b.accounts.check("anna", "tttttt")));
  EXPECT_EQ(b.create("Ilie", "pa\u0306duri"), "");
  EXPECT_TRUE(b.end(b.accounts.check("ilie", "păduri"))) << "a phone that sends letters and their marks made this account";
  EXPECT_EQ(b.create("Maria", "parola12  "), "");
  EXPECT_TRUE(b.end(b.accounts.check("maria", "parola12"))) << "the blanks were the end of a line, which no program writes any more";
  EXPECT_FALSE(b.end(b.accounts.check("nobody", "parola1")));

  b.files.wait();
  Accounts again(b.files, b.workers);  // what a new program finds
  EXPECT_EQ(again.find("anna")->email, "anna@sat.ro");
}

TEST(Accounts, TicketsEndWithThePassword) {
  Book b;
  b.create("Vlad");
  std::vector<std::string> tickets;
  for (int i = 0; i < 9; ++i) tickets.push_back(b.end(b.accounts.issue_token("vlad")));
  EXPECT_FALSE(b.accounts.check_token("vlad", tickets[0]));  // the ninth pushed it out
  EXPECT_TRUE(b.accounts.check_token("VLAD", tickets[1]));
  EXPECT_EQ(b.files.read("accounts.json").text.find(tickets[1]), std::string::npos);
  const std::string revision = b.accounts.revision("vlad");
  Accounts region(b.files, b.workers, false);
  EXPECT_EQ(b.end(b.accounts.set_password("Vlad", "alta parola")), "");
  b.files.wait();
  EXPECT_FALSE(b.accounts.check_token("vlad", tickets[8]));
  EXPECT_FALSE(b.accounts.auth_current("vlad", revision));
  EXPECT_FALSE(region.auth_current("vlad", revision));
}

TEST(Accounts, AFullDiskChangesNothing) {
  Book b;
  b.create("Vlad");
  b.files.full = true;
  EXPECT_EQ(b.create("Ana"), "Serverul nu a putut scrie contul.");
  EXPECT_FALSE(b.accounts.exists("ana"));
  EXPECT_EQ(b.end(b.accounts.issue_token("vlad")), "");
  EXPECT_EQ(b.end(b.accounts.set_password("vlad", "alta parola")), "Serverul nu a putut scrie contul.");
  EXPECT_TRUE(b.end(b.accounts.check("vlad", "parola1")));
  EXPECT_FALSE(b.end(b.accounts.unlock("vlad", "hacker")));
  b.files.full = false;
  EXPECT_TRUE(b.end(b.accounts.unlock("vlad", "hacker")));
  EXPECT_FALSE(b.end(b.accounts.unlock("vlad", "hacker")));
}

TEST(Accounts, ChangesThatComeTogetherFailTogether) {
  Book b;
  b.create("Vlad");
  std::vector<std::string> heard;
  struct Many {
    Book& b;
    std::vector<std::string>& heard;
    Tasks tasks;
    Task<> make(std::string name) {
      const std::string why = co_await b.accounts.create(name, "parola1", name + "@sat.ro");
      heard.push_back(why);
    }
  } many{b, heard, {}};
  const auto all_make = [&] {
    heard.clear();
    for (int i = 0; i < 30; ++i) many.tasks.run(many.make("om" + std::to_string(i)));
    for (int i = 0; i < 20'000 && heard.size() < 30; ++i) {
      b.accounts.tasks.step(0.01);
      many.tasks.step(0.01);
      std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    return std::count(heard.begin(), heard.end(), "");
  };
  b.files.full = true;
  EXPECT_EQ(all_make(), 0);
  EXPECT_EQ(b.accounts.size(), 1u);
  b.files.full = false;
  EXPECT_EQ(all_make(), 30);
  b.files.wait();
  EXPECT_EQ(Accounts(b.files, b.workers).size(), 31u);
}

TEST(Accounts, TheBookIsNotWrittenForATicketButTakesItAlong) {
  Book b;
  b.create("Vlad");
  b.create("Ana");
  const std::string before = b.files.read("accounts.json").text;
  const std::string ticket = b.end(b.accounts.issue_token("vlad"));
  EXPECT_EQ(b.files.read("accounts.json").text, before);
  EXPECT_TRUE(Accounts(b.files, b.workers).check_token("vlad", ticket));
  EXPECT_TRUE(b.end(b.accounts.set_consent("ana", 2)));
  b.files.wait();
  EXPECT_FALSE(b.files.exists("tickets.json"));
  EXPECT_TRUE(Accounts(b.files, b.workers).check_token("vlad", ticket));
}

TEST(Accounts, AnOperatorMayMendTheBookWhileTheServerRuns) {
  Book b;
  b.create("Vlad");
  b.create("Ana");
  const auto by_hand = [&](const std::string& text) {
    std::this_thread::sleep_for(std::chrono::milliseconds(20));  // files' times are coarse
    write_whole(b.folder.path / "accounts.json", text);
  };
  Value book = *from_json(b.files.read("accounts.json").text);
  (*book.as<Map>())["vlad"] = 7;
  by_hand(to_json(book));
  EXPECT_TRUE(b.accounts.auth_current("ana", ""));
  EXPECT_FALSE(b.end(b.accounts.check("vlad", "parola1")));
  by_hand("{\"vlad\"");
  EXPECT_EQ(b.create("Ion"), "");
  EXPECT_TRUE(b.accounts.exists("ana"));
  (*book.as<Map>()).erase("ana");
  by_hand(to_json(book));
  EXPECT_FALSE(b.accounts.auth_current("ana", ""));
  b.files.write("characters/ana.json", "{\"level\": 50}");
  EXPECT_EQ(b.create("Ana"), "");
  EXPECT_FALSE(b.accounts.has_character("ana", 0));  // whoever takes a free name doesn't get the characters of who had it
  EXPECT_EQ(b.files.list("characters").size(), 1u);
}

TEST(Accounts, AnUnreadableBookIsNotWrittenOver) {
  Folder folder;
  Store files(folder.path);
  Workers workers(1);
  files.write("accounts.json", "{\"ana\": {\"name\"");
  EXPECT_NE(Accounts(files, workers).damaged(), "");
  EXPECT_TRUE(files.exists("accounts.json"));
}

TEST(Accounts, CharactersAreSetAsideAndPruned) {
  Book b;
  b.create("Ana");
  b.create("ana_b");
  for (i64 place : {0, 2}) b.accounts.save_character("Ana", Map{{"level", place + 3}, {"equip", 5}}, place);
  b.accounts.save_character("ana_b", Map{{"level", 9}}, 0);
  b.files.write("characters/ana@1.json", "broken");
  const List places = b.end(b.accounts.list_characters("ana"));
  ASSERT_EQ(places.size(), 4u);
  EXPECT_EQ(places[2]["level"].whole(), 5);
  EXPECT_EQ(places[2]["race"].text(), "om");
  EXPECT_TRUE(places[1]["damaged"].flag() && places[3].map().empty());
  Later<Accounts::Loaded> broken = b.accounts.load_character("ana", 1);
  while (!broken.here()) std::this_thread::yield();
  EXPECT_TRUE(broken.take().damaged && b.accounts.has_character("ana", 1));

  std::string forgotten;
  b.accounts.forgotten.add([&](const std::string& character) { forgotten += character + " "; });
  EXPECT_TRUE(b.end(b.accounts.delete_character("ana", 2)));
  EXPECT_EQ(forgotten, "ana#2 ");
  EXPECT_FALSE(b.accounts.has_character("ana", 2));
  b.files.write("characters/ana@3.json.deleted-" + date_for_file(local_date(unix_seconds() - 8 * 86400)), "{}");
  EXPECT_EQ(b.accounts.prune_deleted(), 1);
  EXPECT_TRUE(b.end(b.accounts.delete_account("ANA")));
  EXPECT_EQ(b.files.list("characters"), std::vector<std::string>{"ana_b.json"});
  EXPECT_EQ(forgotten, "ana#2 ana#0 ana#1 ana#2 ana#3 ");
}

TEST(Accounts, EmailLinksServeOnce) {
  Book b;
  b.create("Ana");
  const Account& a = *b.accounts.find("ana");
  EmailAction r{"Ana", "email_verify", a.hash, a.email};
  const std::string old = "Linkul a expirat sau a fost deja folosit. Solicită un email nou.";
  for (auto [left, answer] : {std::pair<i64, std::string>{0, old}, {86500, old}, {3600, ""}, {3600, old}}) {
    r.expires = unix_seconds() + left;
    EXPECT_EQ(b.end(b.accounts.email_action(r)), answer) << left;
  }
  r.op = "email_reset";
  r.salt = std::string(32, 'a');
  r.hash = std::string(64, 'b');
  r.rounds = 999;
  EXPECT_EQ(b.end(b.accounts.email_action(r)), "Cererea nu e bună.");
  r.rounds = 1000;
  EXPECT_EQ(b.end(b.accounts.email_action(r)), "");
  EXPECT_EQ(b.end(b.accounts.email_action(r)), old);
}
