#include "game/ui/lang/screen/lang.h"
#include <fstream>
#include <gtest/gtest.h>
#include "game/things/items/price.h"
#include "support/folder.h"

struct English {
  Folder folder;
  Store store{folder.path};
  SettingsFile settings{store, "settings.cfg"};
  ProgramFiles files;
  std::string missing = (folder.path / "missing.txt").string();
  Arguments arguments{"--langmiss=" + missing};
  Lang L{files, settings, arguments};
  English() {
    L.setup();
    L.load({{"Nivel", "Level"}, {"Nivel %d", "Level %d"}, {"Atac %d%%", "Attack %d%%"}, {"Ai %s și %s", "You have %s and %s"}, {"lup bătrân", "the old wolf"},
            {"%s: %s", "%s - %s"}, {"%s %d/%d", "%s %d of %d"}, {"un măr", "an apple"}, {"o pară", "a pear"}, {"tot 100%%", "all 100%%"}, {"gol", ""},
            {"Știma Apelor", "Water Wraith"}, {"%d lupi din %d", "of %d wolves, %d"}, {"Ucide %s", "Kill %s"}, {"Ucide %s lângă %s", "Kill %s near %s"}, {"Moară", "Mill"}, {"Creastă", "The Ridge"},
            {"%s %d / %d", "%s %d / %d"}, {"Ai vândut %s pentru %d kreds.", "You sold %s for %d kreds."},
            {"Foc", "Fire"}, {"%s a ajuns %s.", "%n has reached %s."}});
    L.choose("en");
  }
};

TEST(Lang, TakesTextsApart) {
  English e;
  static constexpr std::pair<const char*, const char*> CASES[] = {
      {"Nivel", "Level"}, {"NIVEL", "LEVEL"}, {"  Nivel  ", "  Level  "}, {"Nivel 12", "Level 12"}, {"Nivel -3", "Level -3"}, {"Nivel 2,5", "Level 2,5"},
      {"Nivel 2,5 · un măr", "Level 2,5 · an apple"}, {"un măr\no pară", "an apple\na pear"}, {"Atac 5%", "Attack 5%"},
      {"Ai un măr și o pară", "You have an apple and a pear"}, {"tot 100%", "all 100%"}, {"", ""}, {"12 / 30", "12 / 30"}, {"gol", "gol"}, {"Greuceanu", "Greuceanu"},
      {"Lup bătrân", "Lup bătrân"}, {"ȘTIMA APELOR", "ȘTIMA APELOR"}, {"Ucide lup bătrân lângă Moară", "Kill the old wolf near Mill"}, {"Ucide un măr lângă Creastă", "Kill an apple near the Ridge"},
      {"Nivel 3, Nivel 4, o pară", "Level 3, Level 4, a pear"}, {"7 lupi din 12", "of 7 wolves, 12"},
      {"un măr 5 / 6", "an apple 5 / 6"}, {"Ai vândut un măr · Nivel 3 pentru 5 kreds.", "You sold an apple · Level 3 for 5 kreds."},
      {"Foc a ajuns Foc.", "Foc has reached Fire."}, {"Foc a ajuns un măr · Nivel 3.", "Foc has reached an apple · Level 3."}};
  for (const auto& [ro, en] : CASES) {
    EXPECT_EQ(e.L.t(ro), en);
    EXPECT_EQ(e.L.t(ro), en) << "the second time";
  }
  EXPECT_EQ(e.L.t("Un lup bătrân"), "Un lup bătrân");
  EXPECT_EQ(e.L.t("Moară, lup necunoscut"), "Mill, lup necunoscut");
  EXPECT_EQ(e.L.t("Moară, strigoi știut"), "Mill, strigoi știut");
  EXPECT_EQ(e.L.t("Ai vândut un măr pentru 1234567 kreds."), "You sold an apple for 1,234,567 kreds.");
  e.L.choose("ro", true);
  EXPECT_EQ(e.L.t("Ana1234: +3387 exp; ai 999, 6.000, 2.5000"), "Ana1234: +3.387 exp; ai 999, 6.000, 2.5000");
  EXPECT_EQ(e.L.t("Lup: 57247 XP de bază"), "Lup: 57.247 XP de bază");
  EXPECT_EQ(e.L.t("Codul 123456 a expirat"), "Codul 123456 a expirat") << "no sum";
  EXPECT_EQ(e.L.t("Nivel 12"), "Nivel 12");
  EXPECT_EQ(e.L.t("0.005% din 6.000, ×1.5"), "0,005% din 6.000, ×1,5");
  EXPECT_EQ(e.settings.get("lang", "locale").text(), "ro");
  std::ifstream noted(e.missing);
  const std::string lines((std::istreambuf_iterator<char>(noted)), {});
  EXPECT_EQ(lines, "Lup bătrân\nȘTIMA APELOR\nUn lup bătrân\nMoară, strigoi știut   =>   Mill, strigoi știut\n");
}

TEST(Lang, SaysNoKeysToFingers) {
  const ProgramFiles files;
  const Value fingers = files.read_json("lang/fingers.json"), english = files.read_json("lang/en.json");
  ASSERT_GT(fingers.map().size(), 30u);
  for (const auto& [keys, touch] : fingers.map()) {
    EXPECT_TRUE(english.map().find(keys)) << keys << ": nobody says this any more";
    EXPECT_TRUE(english.map().find(touch.text())) << touch.text() << ": has no English";
  }
  English e;
  e.L.load(english.map());
  e.L.load_fingers();
  EXPECT_EQ(e.L.t("G - Liftul turnului"), "🗨 The tower's lift");
  EXPECT_EQ(e.L.t("Scop atins: Vârful Turnului! Primești 300000 kreds, companionul Drăcușorul turnului (O)."), "Goal reached: Top of the Tower! You receive 300,000 kreds, the companion the Tower's Imp (Goals).");
  e.L.choose("ro");
  EXPECT_EQ(e.L.t("G - Liftul turnului"), "🗨 Liftul turnului");
  EXPECT_EQ(e.L.t("\1M\1 deschide harta lumii. O tragi, o mărești și îi pui semne."), "Atinge Meniu, apoi Hartă. O tragi, o mărești cu două degete și îi pui semne.");
}

TEST(Lang, NamesWhatOneIsPaid) {
  English e;
  e.L.load(e.files.read_json("lang/en.json").map());
  EXPECT_EQ(e.L.t(items::listed({{"cip", 12}, {"otel_neon", 1}})), "12× Microchip, 1× Photonic Steel");
  EXPECT_EQ(e.L.t("Căpitanul Radu: Bravo! (+400 exp, +150 kreds, Coif de piele, 2× Fier brut)  Următoarea: Vulpile ne fură găinile. Vânează 5 vulpi la miazăzi de sat.\nFierarul Toma e la câțiva pași de fântână: cu fierul primit îți întărești coiful la +1, sigur."),
            "Captain Radu: Well done! (+400 exp, +150 kreds, Leather Cap, 2× Raw Iron)  Next: Foxes steal our hens. Hunt 5 foxes south of the village.\nToma the Smith is a few steps from the well: with this iron he raises your helmet to +1, for certain.");
  EXPECT_EQ(e.L.t("Lumina vie!"), "Living Light!");
}
