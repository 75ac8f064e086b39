// What the program finds in its page (src/engine/page/page.cpp is its side).
const game = {
  phone: /Android|iPhone|iPad|iPod/.test(navigator.userAgent) || (navigator.platform == "MacIntel" && navigator.maxTouchPoints > 1),
  percent: 0,  // of the Valley

  /// Fetches a file of the program, or a bundle (.tar) with all that is in it. Answers whether it is here.
  async bring(name) {
    if (FS.analyzePath("/" + name).exists) return true;
    if (SITE[name]?.endsWith(".tar")) return this.bring(SITE[name]);  // it lies in there
    const asked = this.asked[name] ??= this.fetched(name).then(bytes => {
      if (name.endsWith(".tar")) this.unpack(bytes);
      else this.put(name, bytes);
      return true;
    }).catch(why => {
      console.error(`${name}: ${why}`);
      delete this.asked[name];
      return false;
    });
    return asked;
  },
  asked: {},

  async fetched(name) {
    for (;; await new Promise(later => setTimeout(later, 2500))) try {
      return await this.received(name, await fetch(name + "?" + SITE[name]));  // the sum: what hasn't changed needn't be fetched again
    } catch (why) {
      if (!(why instanceof TypeError)) throw why;  // else the line is down
    }
  },
  async received(name, answer) {
    if (!answer.ok) throw answer.status;
    if (name != "valley.tar") return new Uint8Array(await answer.arrayBuffer());
    const all = new Uint8Array(VALLEY), reader = answer.body.getReader();
    for (let at = 0, part; !(part = await reader.read()).done; at += part.value.length) {
      all.set(part.value, at);
      this.percent = Math.floor(100 * at / all.length);
    }
    return all;
  },
  unpack(tar) {
    const text = (at, size) => String.fromCharCode(...tar.subarray(at, at + size)).replace(/\0.*/s, "");
    for (let at = 0, size; tar[at]; at += 512 * Math.ceil(1 + size / 512)) {
      size = parseInt(text(at + 124, 12), 8);
      if (text(at + 156, 1) == "0") this.put(text(at, 100), tar.subarray(at + 512, at + 512 + size));
    }
  },
  put(name, bytes) {
    FS.mkdirTree("/" + name.slice(0, name.lastIndexOf("/") + 1));
    FS.writeFile("/" + name, bytes, { canOwn: true });  // it stays where it is: nothing is copied
  },

  /// A phone shows its keyboard only for a line of the page: there is one, unseen, and what is written in it goes to the program.
  keyboard(open) {
    this.writes = open;
    if (this.phone) open ? line.focus() : line.blur();
  },
  typed: "",
  take() {
    const text = this.typed;
    this.typed = "";
    return text;
  },

  pasted: "",
  copy(text) {
    this.pasted = text;
    navigator.clipboard?.writeText(text).catch(() => {});
  },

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

const line = document.getElementById("line"), EMPTY = " ";  // something to erase, or the key for it would say nothing
line.value = EMPTY;
line.addEventListener("input", () => {
  game.typed += line.value.length < EMPTY.length ? "\b" : line.value.slice(EMPTY.length);
  line.value = EMPTY;
});
for (const kind of ["keydown", "keypress", "keyup"]) line.addEventListener(kind, e => e.key != "Enter" && e.stopPropagation());
addEventListener("touchend", () => game.writes && line.focus());  // some phones open it only while they are touched
addEventListener("paste", e => game.pasted = e.clipboardData.getData("text/plain"));
addEventListener("contextmenu", e => e.preventDefault());  // the second button turns the camera
const trial = ["localhost", "127.0.0.1"].includes(location.hostname);  // elsewhere a link could lead players astray
var Module = {
  canvas: document.getElementById("canvas"),
  arguments: trial ? decodeURIComponent(location.search.slice(1)).split("&").filter(Boolean) : [],
  preRun() {
    ENV.ULMARO_HOME = "/player";
    FS.mkdir("/player");
    FS.mount(IDBFS, {}, "/player");
    for (const wait of ["player", "first"]) addRunDependency(wait);
    FS.syncfs(true, () => removeRunDependency("player"));
    game.bring("first.tar").then(() => removeRunDependency("first"));
  },
};
