// The door into the game: sign-up, login, the account's four places.
#pragma once
#include "engine/net/calls.h"

constexpr i64 TERMS_VERSION = 2;  // of the terms and the privacy policy
constexpr const char* HACKER_LOCKED = "Hackerul se deblochează pentru tot contul când ajungi în Cybercity.";
constexpr const char* CHARACTER_DAMAGED = "Personajul acesta nu poate fi citit acum. Scrie-ne și îl recuperăm.";
constexpr const char* CHARACTER_DELETED = "Personajul a fost șters.";  // good news among the chooser's lines
/// The one refusal after which a screen forgets a saved account.
constexpr const char* TICKET_REFUSED = "Contul salvat nu mai e valabil (poate s-a schimbat parola). Scrie parola din nou.";

// clang-format off
struct c_race     { std::string race; static constexpr Wire wire{"c_race", TO_SERVER, RELIABLE, rate(2, 4)};
                    static void fields(auto& m, auto&& f) { f("race", m.race, 20); } };
struct c_class    { std::string k; static constexpr Wire wire{"c_class", TO_SERVER, RELIABLE, rate(2, 4)};
                    static void fields(auto& m, auto&& f) { f("k", m.k, 20); } };
struct c_consent  { i64 v = 0; static constexpr Wire wire{"c_consent", TO_SERVER, RELIABLE, rate(2, 4)};
                    static void fields(auto& m, auto&& f) { f("v", m.v); } };
struct c_login    { std::string user, password; bool create = false; i64 version = 0; std::string email;
                    static constexpr Wire wire{"c_login", TO_SERVER, RELIABLE, rate(1, 3)};
                    static void fields(auto& m, auto&& f) { f("user", m.user, 200); f("password", m.password, 200); f("create", m.create);
                                                            f("version", m.version); f("email", m.email, 300); } };
struct s_login    { bool ok = false; std::string why; static constexpr Wire wire{"s_login", TO_SCREEN};
                    static void fields(auto& m, auto&& f) { f("ok", m.ok); f("why", m.why); } };
struct s_terms    { i64 v = 0; static constexpr Wire wire{"s_terms", TO_SCREEN};
                    static void fields(auto& m, auto&& f) { f("v", m.v); } };
struct c_terms    { i64 v = 0; bool yes = false; static constexpr Wire wire{"c_terms", TO_SERVER, RELIABLE, rate(2, 4)};
                    static void fields(auto& m, auto&& f) { f("v", m.v); f("yes", m.yes); } };
struct c_remember { static constexpr Wire wire{"c_remember", TO_SERVER, RELIABLE, rate(0.2, 2)};
                    static void fields(auto&, auto&&) {} };
struct s_token    { std::string user, token; static constexpr Wire wire{"s_token", TO_SCREEN};
                    static void fields(auto& m, auto&& f) { f("user", m.user); f("token", m.token); } };
struct c_forget   { std::string user, token; static constexpr Wire wire{"c_forget", TO_SERVER, RELIABLE, rate(0.5, 3)};
                    static void fields(auto& m, auto&& f) { f("user", m.user, 200); f("token", m.token, 64); } };

struct s_chars      { List list; bool hacker = false; static constexpr Wire wire{"s_chars", TO_SCREEN};  // what each of the four places holds; whether a new one may be a Hacker
                      static void fields(auto& m, auto&& f) { f("list", m.list); f("hacker", m.hacker); } };
struct s_chars_note { std::string text; static constexpr Wire wire{"s_chars_note", TO_SCREEN};
                      static void fields(auto& m, auto&& f) { f("text", m.text); } };
struct c_pick       { i64 slot = 0; bool again = false; static constexpr Wire wire{"c_pick", TO_SERVER, RELIABLE, rate(1, 3)};  // again: by itself, after a broken link
                      static void fields(auto& m, auto&& f) { f("slot", m.slot); f("again", m.again); } };
struct c_newchar    { i64 slot = 0; std::string race, klass; static constexpr Wire wire{"c_newchar", TO_SERVER, RELIABLE, rate(0.5, 2)};
                      static void fields(auto& m, auto&& f) { f("slot", m.slot); f("race", m.race, 20); f("klass", m.klass, 20); } };
struct c_delchar    { i64 slot = 0; std::string password; static constexpr Wire wire{"c_delchar", TO_SERVER, RELIABLE, rate(0.5, 2)};
                      static void fields(auto& m, auto&& f) { f("slot", m.slot); f("password", m.password, 200); } };
struct c_back       { static constexpr Wire wire{"c_back", TO_SERVER, RELIABLE, rate(1, 3)};
                      static void fields(auto&, auto&&) {} };
struct c_leave      { bool go = false; static constexpr Wire wire{"c_leave", TO_SERVER, RELIABLE, rate(20, 40)};  // no hand is so quick: none of his words may be lost
                      static void fields(auto& m, auto&& f) { f("go", m.go); } };
struct s_leave_stop { std::string why; static constexpr Wire wire{"s_leave_stop", TO_SCREEN};
                      static void fields(auto& m, auto&& f) { f("why", m.why); } };
// clang-format on
