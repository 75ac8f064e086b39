// The way into the game, under a player's hands.
#include "game/door/screen/login.h"
#include <gtest/gtest.h>
#include "game/door/accounts/accounts.h"
#include "game/door/messages.h"
#include "support/person.h"

struct AtTheDoor : Person {
  std::unique_ptr<Login> login;
  std::vector<Login::Asked> asked;
  std::vector<std::string> forgotten;
  explicit AtTheDoor(int width = 1024, int height = 720) : Person(width, height) {
    ui->layers.add(0, [this] { login->draw(); });
    open();
  }
  void open() {
    login = std::make_unique<Login>(*ui, store, arguments);
    login->asked = [this](const Login::Asked& a) { asked.push_back(a); };
    login->forget = [this](const std::string& user, const std::string&) { forgotten.push_back(user); };
    frame(2);
  }
  bool shows(std::string_view words) { return ui->find(words).has_value(); }
};

TEST(Login, MakesAnAccountByKeyboardAndReadsTheTerms) {
  AtTheDoor p;
  ASSERT_TRUE(p.press("Nu ai cont?  Creează unul"));
  p.write(" Ana_din_Deal-și-mai-departe");
  p.key(KEY_ENTER);
  p.write("ana@deal");
  p.key(KEY_ENTER);
  p.write("dorul");
  p.key(KEY_TAB);
  p.write("dorul");
  // Each fault is told alone, and the keyboard goes where it is.
  const std::string tries[][2] = {{"Ana_din_Deal", "un nume bun"}, {"ana@deal.ro", "o adresă bună"}, {"dorul meu", "o parolă lungă"}, {"dorul meu", "de două ori"}};
  for (const auto& [text, what] : tries) {
    p.key(KEY_ENTER);
    EXPECT_FALSE(p.shows("Creează contul")) << what;
    p.key(Key('A'), KEY_CTRL);
    p.write(text);
  }
  p.press("Continuă  →");
  ASSERT_TRUE(p.shows("Creează contul"));
  p.press("Creează contul");
  EXPECT_TRUE(p.asked.empty()) << "without consent";
  p.press("terms");
  ASSERT_TRUE(p.shows("Închide"));
  EXPECT_TRUE(p.ui->find("scroll bar")) << "a text worth reading";
  p.press("Închide");
  p.press("Orc");
  p.press("mag");
  p.press("hacker");
  p.press("consent");
  p.key(KEY_ENTER);
  p.press("Creează contul");
  ASSERT_EQ(p.asked.size(), 1u) << "a second press while waiting sends nothing";
  const Login::Asked& a = p.asked[0];
  EXPECT_TRUE(a.create);
  EXPECT_EQ(a.user + " " + a.email + " " + a.password + " " + a.race + " " + a.klass, "Ana_din_Deal ana@deal.ro dorul meu orc mag");
  p.login.reset();
  p.open();
  p.write("dorul meu");
  p.key(KEY_ENTER);
  ASSERT_EQ(p.asked.size(), 2u) << "the name is remembered, the keyboard waits in the password";
  EXPECT_FALSE(p.asked[1].create);
  for (const auto& file : std::filesystem::directory_iterator(p.folder.path)) EXPECT_EQ(read_file(file.path()).text.find("dorul"), std::string::npos) << "a password on the disk";
}

TEST(Login, SavedAccountsEnterByOnePressAndOnlyBadTicketsAreForgotten) {
  AtTheDoor p(400, 700);
  SavedAccounts saved(p.store);
  for (const char* name : {"Unu", "Doi", "Trei", "Patru", "Cinci", "ana", "Ana"}) saved.put(name, std::string(64, name[0]));
  ASSERT_EQ(saved.list().size(), 5u);
  EXPECT_EQ(saved.list()[0].name + saved.auto_name(), "AnaAna");
  EXPECT_EQ(saved.token_of("unu"), "") << "the one used longest ago made room";
  EXPECT_EQ(saved.token_of("ANA"), std::string(64, 'A'));
  saved.touch("Patru");
  EXPECT_EQ(saved.auto_name(), "Patru");
  saved.set_auto("");
  EXPECT_EQ(saved.auto_name(), "");

  p.open();
  const vec2 row = p.ui->find("▶   Ana")->middle();
  p.finger(row, true);
  p.finger(row, false);
  p.frame(2);
  ASSERT_EQ(p.asked.size(), 1u);
  EXPECT_EQ(p.asked[0].password, Accounts::TOKEN_MARK + std::string(64, 'A'));
  p.login->saved_failed("Ana", "Contul acesta este deja în joc.");
  EXPECT_NE(saved.token_of("Ana"), "") << "the ticket is still good";
  p.frame(2);
  p.press("▶   Ana");
  p.login->saved_failed("Ana", TICKET_REFUSED);
  EXPECT_EQ(saved.token_of("Ana"), "");
  p.frame(2);
  p.write("parola");
  p.key(KEY_ENTER);
  ASSERT_EQ(p.asked.size(), 3u);
  EXPECT_EQ(p.asked[2].user + p.asked[2].password, "Anaparola");
  p.login->busy(false);
  p.frame(2);
  p.press("×");
  EXPECT_EQ(p.forgotten.size(), 1u);
  EXPECT_EQ(saved.list().size(), 3u);
}

TEST(Login, TermsAreAcceptedOnlyWhenTheyCanBeRead) {
  Person p;
  LegalReader reader(*p.ui);
  std::vector<bool> answers;
  p.ui->layers.add(0, [&] { reader.draw(); });
  reader.ask([&](bool yes) { answers.push_back(yes); });
  p.frame(2);
  p.press("Am cel puțin 16 ani și accept");
  p.press("Am cel puțin 16 ani și accept");
  EXPECT_EQ(answers, std::vector<bool>{true});
  EXPECT_NE(legal_text(*p.ui, "terms").find("Versiunea 2"), std::string::npos);
  EXPECT_EQ(legal_text(*p.ui, "terms").find('{'), std::string::npos);
  p.ui->L.choose("en");
  EXPECT_NE(legal_text(*p.ui, "privacy").find("Privacy policy"), std::string::npos);
  reader.open("terms");
  p.frame(2);
  EXPECT_TRUE(p.press("Licențe"));
  EXPECT_FALSE(p.ui->find("Licențe")) << "he reads them";
  p.press("Închide");
  EXPECT_TRUE(p.ui->find("Licențe")) << "and goes on with the terms";
  EXPECT_NE(legal_text(*p.ui, "notices").find("Permission is hereby granted"), std::string::npos);

  const ProgramFiles nothing(p.folder.path);  // a copy of the game without its texts
  UI bare(*p.window, nothing, p.settings, p.arguments);
  LegalReader empty(bare);
  bare.layers.add(0, [&] { empty.draw(); });
  empty.ask([&](bool yes) { answers.push_back(yes); });
  for (const char* words : {"Am cel puțin 16 ani și accept", "Refuz (ies din joc)"}) {
    bare.frame(0.1);
    const vec2 at = bare.find(words)->middle();
    p.move(at);
    p.button(at, true);
    p.button(at, false);
    bare.listen([](const Event&) {});
    bare.frame(0.1);
  }
  EXPECT_EQ(answers, (std::vector<bool>{true, false}));
}
