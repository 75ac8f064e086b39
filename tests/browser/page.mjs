// The game in Chromium, without a window: build-web/site as a web server gives it out, a game's server beside it, and a page of it.
import { spawn } from "node:child_process";
import { createReadStream, existsSync, mkdtempSync, rmSync, statSync } from "node:fs";
import { createServer } from "node:http";
import { tmpdir } from "node:os";
import { extname, join } from "node:path";
import { Readable } from "node:stream";

const SITE = "build-web/site", KINDS = { ".html": "text/html", ".js": "text/javascript", ".wasm": "application/wasm" };
const wait = seconds => new Promise(later => setTimeout(later, seconds * 1000));
const listening = (server, port = 0) => new Promise(later => server.listen(port, "127.0.0.1", () => later(server.address().port)));

/// `switches` are the program's; `mbit` makes the line as slow; `first` is a script that the page runs before its own.
export async function open({ switches = [], mbit = 0, width = 960, height = 540, touch = false, first = "", log = () => {} }) {
  const home = mkdtempSync(join(tmpdir(), "browser-")), began = performance.now(), programs = [], answers = new Map(), hear = {};
  const start = (name, args, ...pipes) => programs[programs.push(spawn(name, args, { stdio: ["ignore", "ignore", "ignore", ...pipes] })) - 1];
  const game = { said: [], sent: 0, asked: new Map(), hear, seconds: () => (performance.now() - began) / 1000 };

  /// The line carries `mbit`, with what the network adds. The browser's own brake lets only three quarters through.
  let busy = 0;  // until then it carries what was sent
  async function* sent(file, answer) {
    let left = 1.1e6;  // bytes until the line breaks, as on a train: what is larger would never come
    for await (const part of file) {
      if ((left -= part.length) < 0) return answer.destroy();
      if (mbit) {
        busy = Math.max(busy, performance.now() - 20) + part.length * 1.04 * 8 / (mbit * 1000);
        await wait((busy - performance.now()) / 1000);
      }
      yield part;
    }
  }
  const site = createServer((ask, answer) => {
    const file = join(SITE, new URL(ask.url, "http://site").pathname.replace(/\/$/, "/index.html")), pressed = existsSync(file + ".br");
    if (!existsSync(file)) return answer.writeHead(404).end();
    game.asked.set(file.slice(SITE.length + 1), { at: game.seconds(), before: game.sent });
    game.sent += statSync(pressed ? file + ".br" : file).size;
    answer.writeHead(200, { "Content-Type": KINDS[extname(file)] ?? "application/octet-stream", ...(pressed && { "Content-Encoding": "br" }) });
    Readable.from(sent(createReadStream(pressed ? file + ".br" : file, { highWaterMark: 16384 }), answer)).pipe(answer);
  });
  const free = createServer(), port = await listening(free), address = `http://localhost:${await listening(site)}/`;
  await new Promise(later => free.close(later));
  start("build/ulmaro", ["--server", "--web", "--folk=2027-07-05T12:00", `--port=${port}`, `--data=${home}/server`]);
  const chromium = start("chromium", ["--headless=new", "--no-sandbox", "--remote-debugging-pipe", `--user-data-dir=${home}/browser`,
                                      "--enable-unsafe-swiftshader", "--use-angle=swiftshader"], "pipe", "pipe");

  let count = 0, sessionId, rest = "";
  chromium.stdio[4].setEncoding("utf8").on("data", data => {
    const whole = (rest + data).split("\0");
    rest = whole.pop();
    for (const m of whole.map(JSON.parse)) m.id ? answers.get(m.id)(m) : hear[m.method]?.(m.params);
  });
  /// A word of the devtools' protocol.
  game.tell = (method, params = {}) => new Promise((good, bad) => {
    answers.set(++count, m => m.error ? bad(new Error(`${method}: ${m.error.message}`)) : good(m.result));
    chromium.stdio[3].write(JSON.stringify({ id: count, method, params, sessionId }) + "\0");
  });
  game.reckon = async expression => (await game.tell("Runtime.evaluate", { expression, awaitPromise: true, returnByValue: true })).result.value;
  game.picture = async () => (await game.tell("Page.captureScreenshot")).data;
  game.end = async () => {
    site.close();
    site.closeAllConnections();
    for (const p of programs) p.kill();
    await Promise.all(programs.map(p => p.exitCode ?? p.signalCode ?? new Promise(later => p.on("exit", later))));
    try { rmSync(home, { recursive: true, force: true, maxRetries: 5, retryDelay: 200 }); } catch {}  // the browser may still write there
  };
  /// Waits until the program has said something like it, and answers with what was found.
  game.hears = async (wanted, seconds) => {
    for (let at = game.heard ?? 0, until = game.seconds() + seconds; ; await wait(0.05)) {
      for (; at < game.said.length; ++at) {
        const found = game.said[at].match(wanted);
        if (found) return game.heard = at + 1, found;
      }
      if (game.failed) throw new Error(game.failed);
      if (game.seconds() > until) throw new Error(`nothing like ${wanted} was said in ${seconds} s`);
    }
  };

  const say = line => game.said.push(line) && log(`${game.seconds().toFixed(1).padStart(6)}  ${line}`);
  hear["Runtime.consoleAPICalled"] = ({ args }) => say(args.map(a => a.value ?? a.description).join(" "));
  hear["Runtime.exceptionThrown"] = ({ exceptionDetails: e }) => say(game.failed = `the page failed: ${e.exception?.description ?? e.text}`);
  hear["Inspector.targetCrashed"] = () => say(game.failed = "the page crashed");
  const { targetId } = await game.tell("Target.createTarget", { url: "about:blank" });
  ({ sessionId } = await game.tell("Target.attachToTarget", { targetId, flatten: true }));
  for (const part of ["Runtime", "Page", "Network", "Inspector"]) await game.tell(part + ".enable");
  await game.tell("Emulation.setDeviceMetricsOverride", { width, height, deviceScaleFactor: 1, mobile: touch });
  if (touch) await game.tell("Emulation.setTouchEmulationEnabled", { enabled: true, maxTouchPoints: 5 });
  if (mbit) await game.tell("Network.emulateNetworkConditions", { offline: false, latency: 20, downloadThroughput: -1, uploadThroughput: -1 });
  const stalls = "stalls = []; new PerformanceObserver(l => stalls.push(...l.getEntries().map(e => [e.startTime, e.duration]))).observe({ type: 'longtask' });";
  await game.tell("Page.addScriptToEvaluateOnNewDocument", { source: stalls + first });
  await game.tell("Page.navigate", { url: address + "?" + [`--port=${port}`, ...switches].map(encodeURIComponent).join("&") });
  return game;
}
