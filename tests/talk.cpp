// A server and its screens talk: declared messages, checked where they enter.
#include <gtest/gtest.h>
#include "engine/net/calls.h"
#include "support/direct.h"

namespace {
struct c_offer {
  std::string item;
  i64 price = 1;
  static constexpr Wire wire{"c_offer", TO_SERVER, RELIABLE, rate(4, 8)};
  static void fields(auto& m, auto&& f) { f("item", m.item, 16); f("price", m.price, 1, 1000); }
};
struct s_board {
  std::map<std::string, i64> prices;
  static constexpr Wire wire{"s_board", TO_SCREEN};
  static void fields(auto& m, auto&& f) { f("prices", m.prices, 100); }
};
struct c_cheap {  // the same message as an old or hostile program would send it
  std::string item;
  Value price;
  static constexpr Wire wire{"c_offer", TO_SERVER};
  static void fields(auto& m, auto&& f) { f("item", m.item); f("price", m.price); }
};

struct c_any {
  Value what;
  static constexpr Wire wire{"c_any", TO_SERVER, RELIABLE, rate(4, 8), nullptr, 20};
  static void fields(auto& m, auto&& f) { f("what", m.what); }
};

struct End {
  std::unique_ptr<Direct> peers;
  Calls calls;
  std::vector<Peer> linked;
  End(std::unique_ptr<Direct> p, Way hears) : peers(std::move(p)), calls(hears) { calls.through(peers.get()); }
  void turn() {
    for (Peers::Event e; peers->next(e);) switch (e.kind) {
        case Peers::Event::CAME: linked.push_back(e.peer); break;
        case Peers::Event::SAID: calls.take(e.peer, e.data); break;
        case Peers::Event::LEFT: std::erase(linked, e.peer); calls.forget(e.peer); break;
      }
    calls.flush();
  }
};
}  // namespace

TEST(Talk, AServerAndTwoScreens) {
  End server(std::make_unique<Direct>(), TO_SERVER);
  s_board board;
  int refusals = 0;
  server.calls.refused = [&](Peer, const char*, const char*) { ++refusals; };
  server.calls.on<c_offer>([&](Peer, const c_offer& m) { board.prices[m.item] = m.price; server.calls.send(server.linked, board); });

  End ana(server.peers->link(), TO_SCREEN), ion(server.peers->link(), TO_SCREEN);
  std::map<std::string, i64> seen;
  ion.calls.on<s_board>([&](Peer from, const s_board& m) { EXPECT_EQ(from, SERVER); seen = m.prices; });
  EXPECT_THROW(ion.calls.on<c_offer>([](Peer, const c_offer&) {}), std::logic_error);

  auto turn = [&] { ana.turn(); ion.turn(); server.turn(); ion.turn(); };
  turn();
  ana.calls.send(SERVER, c_offer{"pâine", 3});
  ana.calls.send(SERVER, c_cheap{"sabie", -5});
  ana.calls.send(SERVER, c_cheap{"sabie", "3"});
  ana.calls.send(SERVER, c_cheap{"sabia lui Ștefan cel Mare", 5});
  ana.calls.send(SERVER, s_board{{{"aur", 1}}});  // from the wrong side
  ana.calls.send(SERVER, c_offer{"sare", 1000});
  turn();
  EXPECT_EQ(seen, (std::map<std::string, i64>{{"pâine", 3}, {"sare", 1000}}));
  EXPECT_EQ(refusals, 3);
  server.calls.take(5, Bytes(40, 0xff));  // noise
  std::vector<size_t> heard;
  server.calls.on<c_any>([&](Peer, const c_any& m) { heard.push_back(m.what.list().size()); });
  for (const size_t length : {5, 50}) ana.calls.send(SERVER, c_any{List(length, 7)});
  turn();
  EXPECT_EQ(heard, std::vector<size_t>{5}) << "what is too long isn't even read";

  ana.peers.reset();  // gone without a word: the others go on
  server.turn();
  EXPECT_EQ(server.linked.size(), 1u);
  server.calls.send(101, board);
  server.turn();
}
