// What a server makes when it begins to serve, in order.
#include "engine/base/log.h"
#include "game/door/account_end.h"
#include "game/door/accounts/accounts.h"
#include "game/door/characters/characters.h"
#include "game/door/door.h"
#include "game/fight/monster/told.h"
#include "game/fight/elements/gift.h"
#include "game/fight/fights.h"
#include "game/fight/monster/placing.h"
#include "game/fight/skills/messages.h"
#include "game/hub/performance/messages.h"
#include "game/hub/commands/commands.h"
#include "game/hub/guard/guard.h"
#include "game/hub/falls/reports.h"
#include "game/hub/journey/journey.h"
#include "game/hub/main.h"
#include "game/hub/messages.h"
#include "game/hub/realm/realm.h"
#include "game/hub/regions/hops.h"
#include "game/hub/regions/resume.h"
#include "game/hub/regions/spine.h"
#include "game/hub/rooms.h"
#include "game/hub/rounds.h"
#include "game/operator/admin/admin.h"
#include "game/operator/bots/bots.h"
#include "game/operator/site/mirror.h"
#include "game/operator/site/requests.h"
#include "game/people/player/player.h"
#include "game/things/market/market.h"
#include "game/things/presents/presents.h"
#include "game/hub/snapshots/intake.h"
#include "game/hub/snapshots/sender.h"

std::string Main::serve(std::unique_ptr<Peers> p) {
  const bool leads = args.text("--region=").empty();
  if (leads && !data.finish_together())
    return phrase("SERVER a sale or the like was cut short, and its journal in %s can't be read: mend it, or put a backup back",
                  data.folder().string());
  accounts = &services.make<Accounts>(data, workers, leads);
  if (!accounts->damaged().empty()) return accounts->damaged();
  guard = &services.make<RateGuard>(*this);
  calls.admit = [this](Peer from, const Wire& wire, size_t) { return guard->allow(from, wire); };
  services.make<MobsTold>(*this);
  characters = &services.make<Characters>(*this);
  door = &services.make<Door>(*this);
  services.make<Realm>(*this);
  services.make<Commands>(*this);
  services.make<Resume>(*this);
  services.make<Spine>(*this);
  services.make<Hops>(*this);
  services.make<Journey>(*this);
  services.make<FallReports>(*this);
  hear_performance(*this);
  serve_people(*this);
  snapshots = &services.make<Snapshots>(*this);
  take_input(*this);
  take_fight_requests(*this);
  fights->before_blow.add([this](Player& p, Monster&, i64) { door->leave_stop(p, "Ai atacat."); });
  fights->hurt.add([this](Player& p, Fighter* by) { door->leave_stop(p, phrase("Ai fost lovit%s.", by && !by->title().empty() ? " de " + by->title() : "")); });
  serve_things(*this);
  if (std::string damaged = services.need<Market>().damaged(); !damaged.empty()) return damaged;
  serve_tales(*this);
  give_element_threads(*this);
  serve_company(*this);
  services.make<AccountEnd>(*this);
  if (const std::string& damaged = services.make<Admin>(*this).damaged(); !damaged.empty()) return damaged;
  services.make<Presents>(*this);
  place_monsters(*this);
  serve_trials(*this);
  serve_camps(*this);
  serve_academy(*this);
  bots = &services.make<Bots>(*this);
  SiteLink& site = services.make<SiteLink>(*this);
  services.make<SiteRequests>(*this, site);
  services.make<Mirror>(*this, site);
  calls.on<c_diag>([this](Peer from, const c_diag& m) {
    const Player* him = player(from);
    if (!him) return;
    const vec3 at = him->position();
    say("SERVER t=%.0f DIAG %s backs=%d back_m=%.2f worst_gap=%.2f jumps=%d rtt=%dms fps=%d%s at (%.1f, %.1f, %.1f)", clock, him->label, m.backs, m.back_m,
        m.worst_gap, m.snaps, m.rtt_ms, m.fps, m.mounted ? " mounted" : "", at.x, at.y, at.z);
  });
  gone.add([this](Peer peer) { guard->forget(peer); snapshots->forget(peer); });
  link(std::move(p));
  return {};
}

void Main::stop() {
  if (ended) return;
  ended = true;
  if (Realm* realm = services.find<Realm>()) realm->ends = true;
  std::vector<Later<bool>> saves;
  if (characters) saves = characters->save_all();
  if (bots) bots->save();
  services.need<Rounds>().ends();
  for (const Peer peer : std::vector(linked)) drop(peer);
  deliver();
  link(nullptr);
  const size_t lost = data.wait();
  if (characters) characters->tasks.step(0);  // whoever couldn't be saved is named
  if (lost) say_error("SERVER stopping: files that the disk refused, and whose older state it keeps: %d", lost);
  const i64 written = lost ? std::count_if(saves.begin(), saves.end(), [](Later<bool>& kept) { return kept.take(); }) : i64(saves.size());
  say("SERVER stopping: %d warriors written down", written);
}
