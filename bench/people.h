// Accounts with a character each, as a server finds them when it starts.
#pragma once
#include <functional>
#include "engine/base/crypto.h"
#include "engine/base/random.h"
#include "game/door/accounts/accounts.h"
#include "game/door/messages.h"

/// What all of them have in common: the password, and the consent to the terms.
inline Account account_with(const char* password) {
  const std::string salt = secret_hex(16), sum = slow_hash(password, from_hex(salt), Accounts::ROUNDS);
  Account a;
  a.salt = salt;
  a.hash = hex(sum);
  a.rounds = Accounts::ROUNDS;
  a.consent = Account::Consent{TERMS_VERSION};
  return a;
}
inline void write_people(const std::filesystem::path& folder, int count, std::string (*name)(int), const char* password, const std::function<Map(int)>& character) {
  Account a = account_with(password);
  Map book;
  for (int i = 0; i < count; ++i) {
    a.name = name(i);
    book.add(a.name, to_value(a));
    write_whole(folder / Accounts::character_file(a.name, 0), to_json(character(i)));
  }
  write_whole(folder / "accounts.json", to_json(book));
}
