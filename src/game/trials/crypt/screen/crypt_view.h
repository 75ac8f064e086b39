// What goes on in the crypt, on a screen: its gates and the banner over it.
#pragma once
#include "game/hub/screen/known.h"
#include "game/trials/crypt/crypt.h"

class CryptView {
 public:
  explicit CryptView(Screen& screen);

 private:
  Known<s_crypt> known;
};
