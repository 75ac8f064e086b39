// What goes on in the crypt, on a screen: its gates, the banner over it, and who was fastest.
#pragma once
#include "game/hub/screen/known.h"
#include "game/trials/crypt/crypt.h"
#include "game/trials/crypt/screen/chests.h"
#include "game/trials/screen/place_voices.h"
#include "game/ui/hud/screen/hud.h"

class CryptView {
 public:
  explicit CryptView(Screen& screen);

 private:
  void told(const s_crypt* now);
  bool inside() const;  // the own character
  std::optional<Banner> banner() const;
  void draw_fastest(Room& room) const;

  Screen& screen;
  CryptChests chests;
  PlaceVoices voices;
  Known<s_crypt> known;
};

/// For trials: with --crypt the character fights his way through and walks out.
void add_crypt_trials(Screen& screen, const Known<s_crypt>& known);
