// A player opens the game's page, signs up, walks through the village and must see it. Its picture goes to the folder that is named.
import { writeFileSync } from "node:fs";
import { open } from "./page.mjs";

const times = [...Array(100).keys()].map(n => 3 * n).join();  // seconds at which the program tells where he is
const game = await open({
  width: 480, height: 270,
  switches: ["--autotest", "--login=Proba:parola12", "--register", "--nodaily", "--nohud", "--folk=2027-07-05T12:00", "--quality=0",
             "--pitch=-0.3", "--goto=-30,20;-55,25", "--times=" + times],
});

/// How many shades the picture has, and how much of its lower half differs from what is above it: an empty page, a sky alone or a bare ground have next to none.
async function seen() {
  const data = await game.picture();
  if (process.argv[2]) writeFileSync(`${process.argv[2]}/walked.png`, data, "base64");
  return game.reckon(`(async () => {
    const W = 96, H = 54, small = new OffscreenCanvas(W, H).getContext("2d");
    small.drawImage(await createImageBitmap(await (await fetch("data:image/png;base64,${data}")).blob()), 0, 0, W, H);
    const p = small.getImageData(0, 0, W, H).data, light = i => p[i * 4] + p[i * 4 + 1] + p[i * 4 + 2];
    const shades = new Set(), lower = [...Array(W * H / 2).keys()].map(i => i + W * H / 2);
    for (let i = 0; i < W * H; ++i) shades.add(p[i * 4] >> 4 << 8 | p[i * 4 + 1] >> 4 << 4 | p[i * 4 + 2] >> 4);
    return { shades: shades.size, edges: lower.filter(i => Math.abs(light(i) - light(i - W)) > 24).length / lower.length };
  })()`);
}

try {
  const place = async () => (await game.hears(/pos=\((\S+), \S+, (\S+)\)/, 480)).slice(1).map(Number);
  const from = await place();
  for (let at = from; Math.hypot(at[0] - from[0], at[1] - from[1]) < 6;) at = await place();
  let { shades, edges } = await seen();
  for (let more = 0; more < 5 && edges < 0.02; ++more) await place(), { shades, edges } = await seen();  // he looked at a meadow
  console.log(`== he walked, and sees ${shades} shades and ${(100 * edges).toFixed(1)}% edges`);
  const broken = game.said.filter(line => /SHADER|can't be used|can't be read|the door waits/.test(line));
  if (shades < 40 || edges < 0.02 || broken.length) throw new Error("that is no village");

  // Browsers let a page be heard once its player has done something.
  for (const type of ["mousePressed", "mouseReleased"]) await game.tell("Input.dispatchMouseEvent", { type, x: 240, y: 90, button: "left", clickCount: 1 });
  const plays = await game.reckon("new Promise(later => { game.sound.onstatechange = later; setTimeout(later, 20000); }).then(() => game.sound.state == 'running')");
  if (!plays) throw new Error("it stays silent");

  // What a phone's keyboard or a password manager writes into the page's line must stay there: the program has taken it.
  await game.tell("Page.navigate", { url: await game.reckon(`location.origin + "/?--noauto"`) });
  const line = () => game.reckon(`document.activeElement?.name == "username" && document.activeElement.value`);
  const until = async good => {
    for (let i = 0; !good(await line()); ++i) {
      if (i == 300) throw new Error("the door takes no name");
      await new Promise(later => setTimeout(later, 200));
    }
  };
  await until(text => text !== false && text !== undefined);
  const before = await line(), pictures = await game.reckon("game.pictures");
  await game.tell("Input.insertText", { text: "Ilie" });
  await game.reckon(`new Promise(later => { const look = () => game.pictures > ${pictures} + 3 ? later() : setTimeout(look, 100); look(); })`);
  await until(text => text == before + "Ilie");
  // What is typed right after Tab belongs into the next line, however long the pictures take.
  const key = (type, more) => game.tell("Input.dispatchKeyEvent", { type, key: "Tab", code: "Tab", windowsVirtualKeyCode: 9, ...more });
  await Promise.all([key("rawKeyDown"), key("keyUp"), game.tell("Input.insertText", { text: "p" })]);
  const lines = await game.reckon("[document.activeElement, ...document.querySelectorAll('input')].map(line => line.name + ':' + line.value).join(' ')");
  if (!lines.startsWith("current-password:p ") || !lines.includes(`username:${before}Ilie`)) throw new Error("a letter went into the wrong line: " + lines);
  // A phone's keyboard puts all words together, and its Enter ends the line all the same.
  const shift = { key: "Shift", code: "ShiftLeft", windowsVirtualKeyCode: 16 };
  for (const [type, more] of [["rawKeyDown", shift], ["rawKeyDown"], ["keyUp"], ["keyUp", shift]]) await key(type, more);  // back to the name
  await until(text => text == before + "Ilie");
  await game.tell("Input.imeSetComposition", { text: "na", selectionStart: 2, selectionEnd: 2 });
  await until(text => text && text.endsWith("na"));
  for (const type of ["rawKeyDown", "keyUp"]) await key(type, { key: "Enter", code: "", windowsVirtualKeyCode: 13 });
  await until(text => text === false);
} catch (why) {
  console.log([...game.said.slice(-40), "== the game doesn't run in a browser: " + why.message].join("\n"));
  process.exitCode = 1;
}
await game.end();
