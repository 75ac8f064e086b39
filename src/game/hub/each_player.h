// What a name wears on all screens of this program: a guild's tag, a faction, a title. Each message has a row for whoever has one.
//
//   PostedEach<s_titles> titles{main, [](const Player& p) { return title_of(p); }};   // server; a row, or none. Its `peer` is filled in
//   if (const auto* row = row_of(titles->rows, p.id)) ...                              // on a screen, where it is a Known; null: he has none
#pragma once
#include "game/hub/posted.h"
#include "game/hub/rounds.h"

template <Message M> class PostedEach {
 public:
  using Row = typename decltype(M::rows)::value_type;
  PostedEach(Main& main, std::function<std::optional<Row>(const Player&)> of) : posted(main, [&main, of = std::move(of)] {
    M m;
    for (const Player& p : main.players)
      if (std::optional<Row> row = of(p)) {
        row->peer = p.id;
        m.rows.push_back(std::move(*row));
      }
    return m;
  }) {
    main.services.need<Rounds>().every(30, [this] { tell_if_new(); });
  }
  void tell_if_new() { posted.tell_if_new(); }

 private:
  Posted<M> posted;
};

template <class Row> const Row* row_of(const std::vector<Row>& rows, i64 peer) {
  const auto row = std::find_if(rows.begin(), rows.end(), [=](const Row& r) { return r.peer == peer; });
  return row == rows.end() ? nullptr : &*row;
}
