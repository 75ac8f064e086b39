// What the program finds in its page (src/engine/page/page.cpp is its side).
const game = {
  phone: /Android|iPhone|iPad|iPod/.test(navigator.userAgent) || (navigator.platform == "MacIntel" && navigator.maxTouchPoints > 1),

  /// Fetches a file of the program, or a bundle (.tar) with all that is in it. Answers whether it is here.
  async bring(name) {
    if (FS.analyzePath("/" + name).exists) return true;
    if (SITE[name]?.endsWith(".tar")) return this.bring(SITE[name]);  // it lies in there
    const asked = this.asked[name] ??= (name == "world.wasm" ? this.join() : this.fetched(name).then(bytes => {
      if (name.endsWith(".tar")) this.unpack(bytes);
      else this.put(name, bytes);
      delete this.asked[name];  // the program may let it go, and ask again
    })).then(() => true).catch(why => {
      console.error(`${name}: ${why}`);
      delete this.asked[name];
      return false;
    });
    return asked;
  },
  asked: {},

  /// The program comes in two parts, made by web/split.py: ulmaro.wasm shows the door, and the world needs this one, too.
  join() { return this.part("world.wasm", { primary: this.program }); },
  async part(name, imports) {
    for (;; await new Promise(later => setTimeout(later, 2500))) try {
      const made = await WebAssembly.instantiateStreaming(wasm(name), imports);
      fell(false);
      return made;
    } catch (why) {
      console.error(`${name}: ${why}`);
      if (!(why instanceof TypeError)) fell();  // else the line is down
    }
  },
  join_now() {  // the door called something of it: rare, so it may wait
    console.warn("the door waits for world.wasm");
    const ask = new XMLHttpRequest();
    ask.open("GET", "world.wasm", false);
    ask.overrideMimeType("text/plain; charset=x-user-defined");
    ask.send();
    new WebAssembly.Instance(new WebAssembly.Module(Uint8Array.from(ask.response, c => c.charCodeAt(0))), { primary: this.program });
  },

  async fetched(name) {
    const here = {};
    for (;; await new Promise(later => setTimeout(later, 2500))) try {
      // Large ones lie there in parts: where the line breaks, only the last one is asked for anew. The addresses hold the file's sum:
      // what hasn't changed needn't be fetched again, and no two versions mix.
      const parts = PARTS[name] ?? [name + "?" + SITE[name]];
      for (const part of parts) here[part] ??= await this.received(part);
      return parts[1] ? new Uint8Array(await new Blob(parts.map(part => here[part])).arrayBuffer()) : here[parts[0]];
    } catch (why) {
      if (!SITE[name]) throw why;  // what it lists comes once the line, or the site, is up again
      if (why == 404) document.head.append(Object.assign(document.createElement("script"), { src: "files.js?" + Date.now() }));  // published anew
    }
  },
  received(address) {  // a reader of `fetch` would take in each part between two pictures, and hold up the rest
    return new Promise((good, bad) => {
      const ask = new XMLHttpRequest();
      const heard = unless_silent(() => ask.abort());
      ask.open("GET", address);
      ask.responseType = "arraybuffer";
      ask.onprogress = e => {
        heard();
        this.door(address, e.loaded);
      };
      ask.onload = () => ask.status == 200 ? good(new Uint8Array(ask.response)) : bad(ask.status);
      ask.onerror = ask.onabort = bad;
      ask.onloadend = () => heard(true);
      ask.send();
    });
  },
  /// Until the door shows, the page tells how much of it is here.
  door(name, bytes) {
    this.coming[name] = bytes;
    for (const line of document.querySelectorAll("#coming b")) line.textContent = this.percent("", line.closest("p").dataset.bytes) + "%";
  },
  coming: {},  // bytes of each file that are here
  percent(of = "valley.", all = VALLEY) {
    const here = Object.entries(this.coming).reduce((sum, [name, bytes]) => sum + (name.startsWith(of) && bytes), 0);
    return Math.min(99, Math.floor(100 * here / all));
  },
  unpack(tar) {
    const text = (at, size) => String.fromCharCode(...tar.subarray(at, at + size)).replace(/\0.*/s, "");
    for (let at = 0, size; tar[at]; at += 512 * Math.ceil(1 + size / 512)) {
      size = parseInt(text(at + 124, 12), 8);
      if (text(at + 156, 1) == "0") this.put(text(at, 100), tar.slice(at + 512, at + 512 + size));  // a copy: each can go by itself
    }
  },
  put(name, bytes) {
    FS.mkdirTree("/" + name.slice(0, name.lastIndexOf("/") + 1));
    FS.writeFile("/" + name, bytes, { canOwn: true });
  },

  /// The page's own lines, unseen over those that the canvas shows: phones open their keyboard only for such a line, letters are
  /// composed in it, and password managers fill it in. Answers what stands before and after its caret, if somebody wrote there.
  write(kind, place, focused, before, marked, after) {
    const own = this.lines[kind] ??= this.newLine(kind), text = before + marked + after, ends = [before.length, before.length + marked.length];
    own.told = true;
    if (own.place != place.join()) {
      own.place = place.join();
      ["left", "top", "width", "height"].forEach((side, i) => own.style[side] = 100 * place[i] + "%");
    }
    if (focused) this.writes = own;
    if (focused && document.activeElement != own) own.focus({ preventScroll: true });
    if (own.value != own.known && own.known != null) {
      own.known = own.value;
      return [own.value.slice(0, own.selectionEnd), own.value.slice(own.selectionEnd)];
    }
    if (own.value != text) own.value = text;
    own.known = own.value;
    if (focused && (own.selectionStart != ends[0] || own.selectionEnd != ends[1])) own.setSelectionRange(...ends);
  },
  lines: {},
  newLine(kind) {
    const own = document.createElement("input");
    Object.assign(own, { name: kind || "text", type: kind.includes("password") ? "password" : "text", autocomplete: kind.split(" ")[0] || "off", autocapitalize: "off", autocorrect: false, spellcheck: false, tabIndex: -1 });
    for (const does of ["mousedown", "mousemove", "wheel"]) own.addEventListener(does, e => Module.canvas.dispatchEvent(new e.constructor(does, e)));
    own.addEventListener("keydown", e => e.key == "Delete" && e.preventDefault());  // the program has done it
    (kind ? form : document.body).append(own);
    return own;
  },
  pictures: 0,
  linesTold() {
    if (!this.pictures++) {
      document.getElementById("coming").remove();
      addEventListener("keydown", e => {  // the program has heard of it by now, and moves on before the next letter comes
        if (this.wrote && /^(Tab|Enter)$/.test(e.key)) this.turn();
      });
    }
    for (const [kind, own] of Object.entries(this.lines)) {
      if (!own.told) own.remove(), delete this.lines[kind];
      own.told = false;
    }
    if (!this.writes && document.activeElement?.matches("input")) document.activeElement.blur();
    this.wrote = this.writes;
    this.writes = null;
  },
  cameIn(user, password) {
    if (history.state != "in") history.pushState("in", "");
    if (!password) return;
    if (window.PasswordCredential) return navigator.credentials.store(new PasswordCredential({ id: user, password })).catch(() => {});
    for (const [kind, text] of [["username", user], ["current-password", password]]) (this.lines[kind] ??= this.newLine(kind)).value = text;  // for one picture
    form.requestSubmit?.();
  },

  /// All of the page, for its lines belong to the canvas.
  full(on) {
    removeEventListener("pointerup", this.fill);
    if (!on) return document.fullscreenElement && document.exitFullscreen();
    this.fill().catch(() => addEventListener("pointerup", this.fill, { once: true }));
  },
  fill: async () => document.documentElement.requestFullscreen(),

  pasted: "",
  copy(text) {
    this.pasted = text;
    navigator.clipboard?.writeText(text).catch(() => {});
  },

  soundBegins() {
    const { audioCtx, gain } = AL.currentCtx, limiter = new DynamicsCompressorNode(audioCtx, { threshold: -3, knee: 0, ratio: 20, attack: 0.001, release: 0.2 });
    this.sound = audioCtx;
    AL.QUEUE_LOOKAHEAD = 2;  // seconds of music that are laid out, however long the page is at work
    gain.disconnect();
    gain.connect(limiter).connect(new GainNode(audioCtx, { gain: 0.82 })).connect(audioCtx.destination);  // it makes all louder by as much
    for (const does of ["touchend", "mousedown", "keydown", "visibilitychange"])  // browsers let nothing be heard before the player does something
      addEventListener(does, () => (document.hidden ? this.sound.suspend() : this.sound.resume()).catch(() => {}), true);
  },

  /// The program's turn comes at once, not with the next picture.
  turn() {
    const loop = window.MainLoop ?? window.Browser?.mainLoop;  // by Emscripten's version
    if (loop?.func) loop.runIter(loop.func);
  },

  /// Whoever finds the mark "runs" at the next visit knows that the browser ended the game, and "fell" that it ended by itself.
  store(name, text) {
    try { text == null ? localStorage.removeItem(name) : localStorage.setItem(name, text); } catch {}  // some browsers keep nothing
  },
  beginRun() {
    let stages = null;
    try { if (localStorage.runs || localStorage.fell) stages = localStorage.stages ?? ""; } catch {}
    this.store("fell");
    this.store("stages");
    this.running = true;
    this.mark();
    return stages;
  },
  endRun() {
    this.running = false;
    this.mark();
  },
  mark(leaves) { this.store("runs", this.running && !leaves && !document.hidden ? "yes" : null); },

  /// Writes the player's folder down. Several files often change together.
  keep() {
    clearTimeout(this.soon);
    this.soon = setTimeout(() => {
      if (this.writing) return this.keep();
      this.writing = true;
      FS.syncfs(false, why => {
        this.writing = false;
        if (why) console.error("the player's files: " + why);
      });
    }, 300);
  },
};

/// Whose address has changed would wait for ever for the rest of a file: after a minute without a byte it is given up, and asked for anew.
const unless_silent = give_up => {
  let late = setTimeout(give_up, 60000);
  return over => (clearTimeout(late), late = over || setTimeout(give_up, 60000));
};
const wasm = async name => {
  const line = new AbortController(), heard = unless_silent(() => line.abort(new TypeError("silence")));
  let here = 0;
  const count = new TransformStream({
    transform: (part, on) => (heard(), game.door(name, here += part.length), on.enqueue(part)),
    flush: () => heard(true),
  });
  const answer = await fetch(name, { signal: line.signal });
  return new Response(answer.body.pipeThrough(count), { headers: { "Content-Type": "application/wasm" } });  // whatever the server calls it
};

const form = document.querySelector("form");
form.addEventListener("submit", e => e.preventDefault());
if (navigator.vendor.startsWith("Apple")) for (const does of ["touchend", "mouseup"]) addEventListener(does, e => {
  // Safari opens another page, a keyboard or the whole screen only while it tells of a touch or a click: the program's turn comes in that.
  if (!e.touches?.length) game.turn();
});
addEventListener("touchend", () => game.wrote?.focus());  // some phones open their keyboard only while they are touched
addEventListener("gesturestart", e => e.preventDefault());  // Safari would enlarge the page
addEventListener("paste", e => {
  game.pasted = e.clipboardData.getData("text/plain");
  if (game.pastes) e.preventDefault();  // the program does it by its key; by a menu or a gesture the page's own line takes it
  game.pastes = false;
});
addEventListener("keydown", e => {  // Enter ends the word that is put together, not the line
  if (e.isComposing && e.keyCode == 229) e.stopImmediatePropagation();  // Android puts all words together, and its Enter has another number
}, true);
addEventListener("keydown", e => {  // the program would take these, too
  const command = e.ctrlKey || e.metaKey;
  const letter = command && (/^[a-z]$/i.test(e.key) ? e.key.toUpperCase() : e.code.replace("Key", ""));  // of its place, where it is no Latin one
  game.pastes = letter == "V";
  if (/^(F5|F12)$/.test(e.key) || /^[VR]$/.test(letter) || (command && /^[+=0-]$/.test(e.key))) e.preventDefault = () => {};
}, true);
addEventListener("pointerdown", e => e.target.matches("canvas") && e.target.setPointerCapture(e.pointerId));  // the camera turns on beyond the page's edge
for (const does of ["keydown", "keyup"]) addEventListener(does, e => {  // Android's keyboard has no places for its keys, and the program asks for them
  if (!e.code && e.key == "Enter") Object.defineProperty(e, "code", { value: "Enter" });
}, true);
addEventListener("contextmenu", e => e.preventDefault());  // the second button turns the camera
const letGo = () => ["blur", "focus"].forEach(look => dispatchEvent(new FocusEvent(look)));  // of all keys and fingers
addEventListener("keyup", e => e.key == "Meta" && letGo(), true);  // a Mac tells of no key that is let go while Command is held
addEventListener("touchcancel", e => e.touches.length || letGo(), true);  // a call, or the system's own gesture: that presses nothing
for (const does of ["mousedown", "mousemove", "keyup"]) addEventListener(does, e => {
  // With Shift Firefox opens its menu for that button all the same, and the keys that are let go there would stay down.
  if (game.menu && !e.shiftKey && e.key != "Shift") letGo();
  game.menu = e.shiftKey && (game.menu || e.button == 2);
}, true);
const able = chip => window.WebAssembly?.Tag && chip?.getParameter(chip.MAX_VARYING_VECTORS) >= 15;  // a browser that hides who it is has fewer than the standard asks for
if (able(document.createElement("canvas").getContext("webgl2"))) document.getElementById("old").remove();
else for (const what of ["canvas", "coming"]) document.getElementById(what).hidden = true;
const fell = (now = true) => {
  document.getElementById("fell").hidden = !now;
  game.store("fell", now ? "yes" : null);
};
addEventListener("visibilitychange", () => game.mark());  // a hidden page may be ended at any time
addEventListener("pagehide", () => game.mark(true));
addEventListener("pageshow", () => game.mark());
addEventListener("error", () => {  // some are small: the game goes on
  const then = game.pictures;
  setTimeout(() => then == game.pictures && !document.hidden && fell(), 5000);
}, true);  // also of a script that didn't come
addEventListener("pagehide", () => {  // a browser may keep the page, and its player would stand in the world
  const sockets = window.webSockets?.allocated ?? window.WS?.sockets;  // by Emscripten's version
  sockets?.forEach(s => s?.close());
});
addEventListener("popstate", () => {  // the button "back" asks whether he wants to leave
  history.pushState("in", "");
  for (const does of ["keydown", "keyup"]) dispatchEvent(new KeyboardEvent(does, { code: "BrowserBack" }));
});
const trial = ["localhost", "127.0.0.1"].includes(location.hostname);  // elsewhere a link could lead players astray
var Module = {
  canvas: document.getElementById("canvas"),
  onAbort: fell,
  arguments: trial ? decodeURIComponent(location.search.slice(1)).split("&").filter(Boolean) : [],
  instantiateWasm(imports, begin) {
    const later = number => (...all) => (game.join_now(), wasmTable.get(Number(number))(...all));
    game.part("ulmaro.wasm", { ...imports, placeholder: new Proxy({}, { get: (_, number) => later(number) }) })
      .then(({ instance }) => begin(instance, game.program = instance.exports));
    return {};
  },
  preRun() {
    this.canvas.addEventListener("webglcontextlost", () => {  // the browser shows a white ground in its place
      this.canvas.hidden = true;
      fell();
    });
    ENV.ULMARO_HOME = "/player";
    FS.mkdir("/player");
    FS.mount(IDBFS, {}, "/player");
    for (const wait of ["player", "first"]) addRunDependency(wait);
    FS.syncfs(true, () => removeRunDependency("player"));
    game.bring("first.tar").then(() => removeRunDependency("first"));
  },
};
