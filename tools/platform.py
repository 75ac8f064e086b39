#!/usr/bin/env python3
"""A small challenge platform for trials: it checks each request's signature, starts targets, judges flags and links accounts.

  tools/platform.py --data=server_data     writes ctf.json there; a server that starts afterwards is linked

The flag of a challenge is V77UL{its_slug}; link codes are UL-ANNA-0001, UL-IOAN-0002 and so on, each good for once. --odd answers catalogues
without their list, --many=350 lists more challenges, --busy=3 wants a target to be asked for three times before it runs."""
import argparse, hashlib, hmac, http.server, json, os, re, secrets, time

NAMES = {
    "web": ["Formularul uitat", "Robots, dar nu toți", "Cookie-ul bunicii", "Coadă la pâine", "Șablonul care gândește", "Jetonul fără semnătură", "Cererea din umbră", "Poarta din spate a Pieței"],
    "crypto": ["Scrisoarea întoarsă", "Lacătul de la pivniță", "Zaruri măsluite", "Două chei, o ușă", "Peștele cel mic"],
    "network": ["Poștașul vorbește tare", "Vecinul de la 10.0.0.7", "Podul fără pază"],
    "forensics": ["Poza cu zăpada", "Ce a rămas pe stick", "Jurnalul șters"],
    "osint": ["Unde e fântâna?", "Același fular"],
    "reverse": ["Moara stricată", "Nuca tare", "Ceasul lui Root"],
}


class Platform(http.server.BaseHTTPRequestHandler):
    secret, odd, busy, port = "", False, 2, 0
    challenges, seen, accounts, starts, codes = [], set(), {}, {}, {}

    def account(self, name):
        return self.accounts.setdefault(name, {"solved": {}, "linked": None})

    def trusted(self, body):
        time_said, nonce = self.headers["X-V77-Time"] or "0", self.headers["X-V77-Nonce"] or ""
        message = "\n".join([self.command, self.path, time_said, nonce, hashlib.sha256(body).hexdigest()]).encode()
        wanted = hmac.new(self.secret.encode(), message, "sha256").hexdigest()
        good = hmac.compare_digest(wanted, self.headers["X-V77-Signature"] or "") and abs(time.time() - int(time_said)) < 300 and nonce not in self.seen
        self.seen.add(nonce)
        return good

    def answer(self, status, said):
        raw = json.dumps(said, ensure_ascii=False).encode()
        self.send_response(status)
        self.send_header("Content-Type", "application/json")
        self.send_header("Content-Length", str(len(raw)))
        self.end_headers()
        self.wfile.write(raw)
        print(self.command, self.path.rsplit("/v1/")[-1], status, raw.decode()[:100], flush=True)

    def do_GET(self):  # a target's page
        ticket = re.fullmatch(r"/p/([\w-]+)/\?ticket=(\w+)", self.path)
        good = ticket and self.starts.get(ticket[1], {}).get("tickets", set()) & {ticket[2]}
        if good:
            self.starts[ticket[1]]["tickets"].remove(ticket[2])
        self.answer(200 if good else 403, {"flag": "V77UL{%s}" % ticket[1]} if good else {"code": "expired"})

    def do_DELETE(self):
        self.do_POST()

    def do_POST(self):
        body = self.rfile.read(int(self.headers["Content-Length"] or 0))
        if not self.trusted(body):
            return self.answer(403, {})
        said = json.loads(body)
        name, who = said["external_account"], self.account(said["external_account"])
        doing = self.command + " " + self.path.split("/v1/")[1]
        one = next((c for c in self.challenges if c["slug"] == said.get("challenge")), None)
        if "challenge" in said and not one:
            return self.answer(404, {"code": "challenge_not_found"})
        if doing == "POST challenges/query":
            if self.odd:
                return self.answer(200, {"sorry": "maintenance"})
            listed = [{**c, "solved": c["slug"] in who["solved"], "solved_at": who["solved"].get(c["slug"]), "solves": self.solvers(c), "url": None} for c in self.challenges]
            points = sum(c["points"] for c in listed if c["solved"])
            self.answer(200, {"challenges": listed, "profile": {"points": points, "claimed": bool(who["linked"]), "display_name": who["linked"]}})
        elif doing == "POST solves":
            if one["game_verified"]:
                return self.answer(409, {"code": "not_game_verified"})
            right, before, first = said["flag"] == "V77UL{%s}" % one["slug"], one["slug"] in who["solved"], self.solvers(one) == 0
            if right and not before:
                who["solved"][one["slug"]] = time.strftime("%Y-%m-%dT%H:%M:%SZ", time.gmtime())
            self.answer(200, {"correct": right, "points": one["points"] if right and not before else 0,
                              "first_blood": right and first and not before, "already_solved": right and before})
        elif doing == "POST link":
            if who["linked"]:
                return self.answer(409, {"code": "already_linked"})
            if said["link_code"] not in self.codes:
                return self.answer(400, {"code": "invalid_code"})
            who["linked"] = self.codes.pop(said["link_code"])
            self.answer(200, {"display_name": who["linked"], "claimed_solves": len(who["solved"])})
        elif doing == "DELETE link":
            who["linked"] = None
            self.answer(200, {})
        elif doing == "POST challenges/start":
            if one["game_verified"]:
                return self.answer(409, {"code": "not_startable"})
            target = self.starts.setdefault(one["slug"], {"asked": 0, "tickets": set()})
            target["asked"] += 1
            if target["asked"] < self.busy:
                return self.answer(202, {"status": "starting"})
            ticket = secrets.token_hex(8)
            target["tickets"].add(ticket)
            self.answer(200, {"status": "running", "url": "http://127.0.0.1:%d/p/%s/?ticket=%s" % (self.port, one["slug"], ticket)})

    def solvers(self, challenge):
        return challenge["others"] + sum(challenge["slug"] in a["solved"] for a in self.accounts.values())

    def log_message(self, *_):
        pass


def main():
    ask = argparse.ArgumentParser(description=__doc__, formatter_class=argparse.RawDescriptionHelpFormatter)
    ask.add_argument("--data", required=True, help="the game server's data folder")
    ask.add_argument("--port", type=int, default=0)
    ask.add_argument("--odd", action="store_true")
    ask.add_argument("--busy", type=int, default=2)
    ask.add_argument("--many", type=int, default=0)
    a = ask.parse_args()
    for category, names in NAMES.items():
        for i, name in enumerate(names):
            tier = min(5, 1 + i * 5 // len(names) if category != "web" else 1 + max(0, i - 1) * 2 // 3)
            Platform.challenges.append({"slug": "%s-%d" % (category, i + 1), "name": name, "category": category, "tier": tier, "points": 50 * tier + 25 * (i % 2),
                                        "game_verified": category in ("osint", "web") and i == len(names) - 1, "others": max(0, 47 - 9 * i)})
    Platform.challenges += [{"slug": "more-%d" % i, "name": "Proba %d" % i, "category": "web", "tier": 1, "points": 5,
                             "game_verified": False, "others": 1} for i in range(a.many - len(Platform.challenges))]
    Platform.codes = {"UL-ANNA-0001": "anna_v", "UL-IOAN-0002": "ioan77", "UL-MIHA-0003": "miha"}
    Platform.odd, Platform.busy = a.odd, a.busy
    server = http.server.ThreadingHTTPServer(("127.0.0.1", a.port), Platform)
    Platform.port = server.server_port
    file = os.path.join(a.data, "ctf.json")
    known = json.load(open(file)) if os.path.exists(file) else {}
    Platform.secret = known.get("secret") or secrets.token_hex(24)
    os.makedirs(a.data, exist_ok=True)
    with os.fdopen(os.open(file, os.O_WRONLY | os.O_CREAT | os.O_TRUNC, 0o600), "w") as out:
        json.dump({"enabled": True, "secret": Platform.secret, "base": "http://127.0.0.1:%d" % Platform.port, "integration": "ulmaro"}, out)
    print("platform on port", Platform.port, "-", file, flush=True)
    server.serve_forever()


if __name__ == "__main__":
    main()
