// What the game costs in a browser, on a line of 10 Mbit/s: `node bench/browser.mjs [switches of the program ...]`, beside build/ulmaro and build-web/site.
import { open } from "../tests/browser/page.mjs";

/// Runs in the page: counts what lies on the graphics chip.
function count_chip() {
  const chip = window.chip = { pictures: 0, targets: 0, buffers: 0 }, sizes = new Map(), bound = {};
  const TEXEL = { 0x8814: 16, 0x881a: 8, 0x8229: 1, 0x822b: 2, 0x81a5: 2 };  // all others have 4 bytes
  const keep = (what, kind, bytes, more) => {
    const old = sizes.get(what);
    chip[kind] += bytes - (old && !more ? old.bytes : 0);
    sizes.set(what, { kind, bytes: bytes + (old && more ? old.bytes : 0) });
  };
  const forget = what => {
    if (sizes.has(what)) chip[sizes.get(what).kind] -= sizes.get(what).bytes;
    sizes.delete(what);
  };
  const hear = (name, f) => {
    const own = WebGL2RenderingContext.prototype[name];
    WebGL2RenderingContext.prototype[name] = function (...a) { f(...a); return own.apply(this, a); };
  };
  for (const name of ["bindTexture", "bindBuffer", "bindRenderbuffer"]) hear(name, (target, what) => bound[target] = what);
  for (const name of ["deleteTexture", "deleteBuffer", "deleteRenderbuffer"]) hear(name, forget);
  const texels = (format, width, height) => width * height * (TEXEL[format] ?? 4);
  hear("texImage2D", (target, level, format, width, height) => keep(bound[target], "pictures", texels(format, width, height), level > 0));
  hear("compressedTexImage2D", (target, level, format, width, height, border, data, at, length) => keep(bound[target], "pictures", length || data.byteLength || data, level > 0));
  hear("generateMipmap", target => {
    const { kind, bytes, whole } = sizes.get(bound[target]);
    if (whole) return;  // its smaller versions are made anew
    keep(bound[target], kind, bytes / 3, true);
    sizes.get(bound[target]).whole = true;
  });
  hear("texStorage2D", (target, levels, format, width, height) => keep(bound[target], "targets", texels(format, width, height)));
  hear("texStorage3D", (target, levels, format, width, height, depth) => keep(bound[target], "targets", texels(format, width, height) * depth));
  hear("renderbufferStorage", (target, format, width, height) => keep(bound[target], "targets", texels(format, width, height)));
  hear("renderbufferStorageMultisample", (target, samples, format, width, height) => keep(bound[target], "targets", texels(format, width, height) * samples));
  hear("bufferData", (target, data, use, at, length) => keep(bound[target], "buffers", length || (data?.byteLength ?? data)));
}

/// Runs in the page: bytes of the program's files that it holds outside its own memory.
function files_size() {
  const stores = new Set(), walk = node => node.contents?.buffer ? stores.add(node.contents.buffer) : Object.values(node.contents ?? {}).forEach(walk);
  walk(FS.root);
  return [...stores].reduce((sum, s) => sum + s.byteLength, 0);
}

const seconds = Number(process.env.SECONDS ?? 40);  // that he walks about
const game = await open({
  mbit: 10, first: `(${count_chip})()`, log: process.env.LOG ? console.log : () => {},
  switches: ["--autotest", "--login=Proba:parola12", "--register", "--nodaily", "--quality=0", "--goto=-30,20;-55,25;0,0", "--loop",
             "--times=" + [...Array(999).keys()].map(n => 0.5 * n).join(), ...process.argv.slice(2)],
});
const MB = bytes => `${(bytes / 1e6).toFixed(1)} MB`.padStart(9);
const tell = (what, ...figures) => console.log(what.padEnd(34), ...figures);
const weigh = async when => {
  const m = await game.reckon(`(${files_size})() + "," + [4 * HEAPU32.findLastIndex(n => n), chip.pictures, chip.targets, chip.buffers, performance.memory.usedJSHeapSize]`);
  const [files, heap, pictures, targets, buffers, js] = m.split(",").map(Number);
  tell(when + ": the program", MB(heap), "its files", MB(files), "script", MB(js));
  tell(when + ": on the chip", MB(pictures + targets + buffers), "pictures", MB(pictures), "targets", MB(targets), "triangles and tables", MB(buffers));
};
/// What the page's thread did at one piece, by the processor's time: a busy machine makes none longer.
const tasks = [], pages = new Set();
const stands = (from, to) => {
  const all = tasks.filter(t => t.ts >= from && t.ts < to && pages.has(`${t.pid} ${t.tid}`)).sort((a, b) => b.tdur - a.tdur);
  return `longest at one piece: ${all.slice(0, 6).map(t => `${(t.tdur / 1e6).toFixed(2)} s`).join(", ")}; in all ${(all.reduce((sum, t) => sum + t.tdur, 0) / 1e6).toFixed(1)} s`;
};
const now = () => Number(process.hrtime.bigint() / 1000n);  // the same clock as the browser's
const begun = now();
try {
  game.hear["Tracing.dataCollected"] = ({ value }) => {
    for (const e of value)
      if (e.name == "RunTask" && e.tdur) tasks.push(e);
      else if (e.name == "thread_name" && e.args.name == "CrRendererMain") pages.add(`${e.pid} ${e.tid}`);
  };
  await game.tell("Tracing.start", { transferMode: "ReportEvents", traceConfig: { includedCategories: ["disabled-by-default-devtools.timeline"] } });
  await game.hears(/pos=/, 300);
  const there = now(), door = game.asked.get("world.wasm"), shown = there - (game.seconds() - door.at) * 1e6;
  await weigh("there");
  await new Promise(later => setTimeout(later, seconds * 1000));
  await weigh("later");
  const collected = new Promise(later => game.hear["Tracing.tracingComplete"] = later);
  await game.tell("Tracing.end");
  await collected;
  tell("the door", MB(door.before), `after ${((shown - begun) / 1e6).toFixed(1)} s,`, stands(0, shown));
  tell("in the Valley", MB([...game.asked].find(([name]) => name.startsWith("rest."))[1].before), `after ${((there - begun) / 1e6).toFixed(1)} s,`, stands(shown, there));
  tell(`${seconds} s later`, MB(game.sent), stands(there, Infinity));
} catch (why) {
  console.log([...game.said.slice(-20), why.message].join("\n"));
  process.exitCode = 1;
}
await game.end();
