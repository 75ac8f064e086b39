#!/usr/bin/env python3
"""A small website for trials: it queues signed requests, a server takes them, and what came of each is printed.

  tools/site.py --data=server_data register Ana parola1 ana@sat.ro     a server that runs asks it within 30 s
  tools/site.py --data=server_data '{"op": "sanction", "by": "ana", "what": "ban", "name": "ion", "minutes": 60}'

Meanwhile bridge.json leads the server here; its own one lies beside it as bridge.json.kept, and comes back at the end. --files lays the
request into the data folder instead. --spoil changes one byte of each answer: a server must not believe it."""
import argparse, hashlib, hmac, http.server, json, os, secrets, signal, sys, threading, time

ROUNDS = 20000


def sum_of(password, salt, rounds=ROUNDS):
    value = salt + password.encode()
    for _ in range(rounds):
        value = hashlib.sha256(value + salt).digest()
    return value.hex()


def sign(key, *parts):
    raw = [p if isinstance(p, bytes) else p.encode() for p in parts]
    return hmac.new(key.encode(), b"\n".join(raw), hashlib.sha256).hexdigest()


def request_of(words):
    if words[0].startswith("{"):
        return json.loads(words[0])
    salt = secrets.token_bytes(16)
    if words[0] == "register":
        return {"op": "register", "name": words[1], "salt": salt.hex(), "hash": sum_of(words[2], salt), "rounds": ROUNDS, "consent": 1, "email": words[3]}
    if words[0] == "password":
        return {"op": "password", "name": words[1], "salt": salt.hex(), "hash": sum_of(words[2], salt), "rounds": ROUNDS}
    sys.exit("register NAME PASSWORD ADDRESS, password NAME PASSWORD, or a request as JSON")


class Site(http.server.BaseHTTPRequestHandler):
    key, spoil, queue, answered, seen = "", False, [], threading.Event(), set()

    def do_POST(self):
        body = self.rfile.read(int(self.headers["Content-Length"]))
        said, nonce = self.headers["X-UL-Time"], self.headers["X-UL-Nonce"]
        good = hmac.compare_digest(self.headers["X-UL-Sig"], sign(self.key, "POST", self.path, said, nonce, body))
        if not good or abs(time.time() - int(said)) > 300 or nonce in self.seen:
            return self.send_error(403)
        self.seen.add(nonce)
        asked = json.loads(body)
        for ack in asked.get("ack", []):
            self.queue[:] = [r for r in self.queue if r["token"] != ack["token"]]
            print(ack["token"], "done" if ack["ok"] else ack["why"], flush=True)
        if self.path == "/bridge/push":
            print("copies:", " ".join(asked["files"]) or "none", "- in the game:", asked["status"]["people"], flush=True)
        answer = json.dumps({"reqs": self.queue} if self.path == "/bridge/pull" else {}).encode()
        signature = sign(self.key, "RESP", self.path, nonce, answer)
        if self.spoil:
            answer = answer.replace(b"a", b"b", 1)
        self.send_response(200)
        self.send_header("Content-Length", str(len(answer)))
        self.send_header("X-UL-Sig", signature)
        self.end_headers()
        self.wfile.write(answer)
        if not self.queue:
            self.answered.set()

    def log_message(self, *_):
        pass


def main():
    ask = argparse.ArgumentParser(description=__doc__, formatter_class=argparse.RawDescriptionHelpFormatter)
    ask.add_argument("--data", required=True, help="the server's data folder")
    ask.add_argument("--port", type=int, default=0)
    ask.add_argument("--files", action="store_true")
    ask.add_argument("--spoil", action="store_true")
    ask.add_argument("--seconds", type=float, default=60, help="how long to wait for the answer")
    ask.add_argument("request", nargs="+")
    a = ask.parse_args()
    settings = os.path.join(a.data, "bridge.json")
    fresh, kept = settings + ".fresh", settings + ".kept"
    if os.path.exists(kept):  # an earlier run was killed
        os.rename(kept, settings)
    known = json.load(open(settings)) if os.path.exists(settings) else {}
    request = {"token": secrets.token_hex(12), **request_of(a.request)}
    if a.files:
        if known.get("mode") == "net":
            sys.exit(f'no answer would come: {settings} says "mode": "net", and so the server reads no files')
        return lay_down(a, known.get("key", ""), request)

    Site.key, Site.spoil, Site.queue = known.get("key") or secrets.token_hex(32), a.spoil, [request]
    server = http.server.ThreadingHTTPServer(("127.0.0.1", a.port), Site)
    with open(os.open(fresh, os.O_CREAT | os.O_WRONLY | os.O_TRUNC, 0o600), "w") as f:
        json.dump({"mode": "net", "url": f"http://127.0.0.1:{server.server_port}", "key": Site.key}, f)
    signal.signal(signal.SIGTERM, lambda *_: sys.exit(1))
    if os.path.exists(settings):
        os.rename(settings, kept)
    try:
        os.rename(fresh, settings)
        threading.Thread(target=server.serve_forever, daemon=True).start()
        sys.exit(not Site.answered.wait(a.seconds))
    finally:
        os.rename(kept, settings) if os.path.exists(kept) else os.remove(settings)


def lay_down(a, key, request):
    folder = os.path.join(a.data, "site_requests")
    os.makedirs(folder, exist_ok=True)
    body = json.dumps(request)
    text = json.dumps({"body": body, "sig": sign(key, "FILE", body)}) if key else body
    draft, done = (os.path.join(folder, name) for name in (f".{request['token']}.tmp", f"{request['token']}.done"))
    with open(draft, "w") as f:
        f.write(text)
    os.rename(draft, os.path.join(folder, request["token"] + ".json"))
    end = time.time() + a.seconds
    while not os.path.exists(done):
        if time.time() > end:
            sys.exit("no answer")
        time.sleep(0.1)
    answer = json.load(open(done))
    print("done" if answer["ok"] else answer["why"])
    sys.exit(not answer["ok"])


main()
