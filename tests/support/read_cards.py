#!/usr/bin/env python3
"""Solves memory cards from what a screen shows of them, as a player would: JSON lines [kind, text] come in, answers go out."""
import base64, codecs, json, re, sys

WORDS = "kernel router modem pachet firewall protocol terminal circuit octet binar botnet script token registru semnal jurnal oracol nucleu monolit sector sigiliu cartela".split()


def plain(b64):
    return base64.b64decode(b64, validate=True).decode()


def caesar(text):
    for back in range(1, 10):
        tried = "".join(chr((ord(c) - 97 - back) % 26 + 97) if c.isalpha() else c for c in text)
        if tried.rstrip("0123456789") in WORDS:
            return tried


def broken_into(log):
    rows = re.findall(r"sshd  (FAIL|OK)\s+user=(\w+)  from ([\d.]+)", log)
    for i in range(5, len(rows)):
        if rows[i][0] == "OK" and all(r == ("FAIL", rows[i][1], rows[i][2]) for r in rows[i - 5:i]):
            return rows[i][1]


def scanner(log):
    ports = {}
    for source, port in re.findall(r"src=([\d.]+)  dpt=(\d+)", log):
        ports.setdefault(source, set()).add(port)
    return max(ports, key=lambda source: len(ports[source]))


def xored(text):
    key, data = re.fullmatch(r"key=0x(\w\w)  data=([\w ]+)", text).groups()
    return "".join(chr(int(b, 16) ^ int(key, 16)) for b in data.split())


SOLVE = {
    "b64": plain,
    "rot13": lambda t: codecs.decode(t, "rot13"),
    "hex": lambda t: bytes.fromhex(t).decode(),
    "rev": lambda t: t[::-1],
    "b64x2": lambda t: plain(plain(t)),
    "caesar": caesar,
    "bin": lambda t: "".join(chr(int(b, 2)) for b in t.split()),
    "log_user": broken_into,
    "xor": xored,
    "chain": lambda t: codecs.decode(plain(t), "rot13")[::-1],
    "log_ip": scanner,
}
for line in open(sys.argv[1]):
    kind, text = json.loads(line)
    print(SOLVE[kind](text), flush=True)
print("done", flush=True)
