#include "engine/draw/view.h"
#include <algorithm>
#include <glm/gtc/matrix_transform.hpp>
#include "engine/base/clock.h"
#include "engine/base/log.h"
#include "engine/files/program.h"

namespace draw {

mat4 Camera::to_clip(double aspect) const {
  const mat4 turn = glm::lookAt(vec3(0), ahead(), up);
  mat4 lens;
  if (width > 0) {
    const float w = float(width / 2), h = float(width / 2 / aspect);
    lens = glm::ortho(-w, w, -h, h, float(near), float(far));
  } else {
    lens = glm::perspective(float(angle * PI / 180), float(aspect), float(near), float(far));
  }
  return glm::translate(mat4(1), vec3(float(shift), float(rise), 0)) * lens * turn;
}

struct View::World {  // as in shaders/frame.glsl
  vec4 sun_way, sun_light, sky_top, sky_rim, ground_light, fog_light, fog_shape, mist, beams, clock, tone, followed;
  mat4 to_sun;
  vec4 step_scale[4], step_move[4], lamp_corner, lamp_place[128], lamp_light[128], shared[Looks::SHARED];
  mat4 wholes[Scene::WHOLES];
};
struct ViewBlock { mat4 to_clip; vec4 eye, right, up; mat4 from_clip, to_picture; vec4 lens; };  // 256 bytes: every chip's alignment
static constexpr size_t LAMPS = 128;

View::View(Art& art, int width, int height, const Quality& quality, bool clear_ground)
    : art(art), wish(quality), width(width), height(height), clear_ground(clear_ground) {}
View::~View() { unmake(); }
void View::resize(int w, int h) {
  if (w == width && h == height) return;
  unmake();
  width = std::max(1, w);
  height = std::max(1, h);
}
void View::set(const Quality& quality) {
  unmake();
  wish = quality;
}

View::Target View::target(int w, int h, u32 format) const {
  Target t{0, make_store(GL_TEXTURE_2D, format, w, h, GL_LINEAR), w, h};
  glGenFramebuffers(1, &t.frame);
  glBindFramebuffer(GL_FRAMEBUFFER, t.frame);
  glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, t.picture, 0);
  return t;
}
void View::drop(Target& t) {
  if (t.frame) {
    glDeleteFramebuffers(1, &t.frame);
    glDeleteTextures(1, &t.picture);
  }
  t = {};
}

void View::make() {
  inner_width = std::max(8, int(width * wish.share));
  inner_height = std::max(8, int(height * wish.share));
  glActiveTexture(GL_TEXTURE0);
  lamp_grid = make_store(GL_TEXTURE_2D, GL_RG32UI, 64, 64, GL_NEAREST);
  glGenVertexArrays(1, &empty);
  bright = target(inner_width, inner_height, GL_RGBA16F);
  if (art.looks.bright && glCheckFramebufferStatus(GL_FRAMEBUFFER) != GL_FRAMEBUFFER_COMPLETE) {
    say("DRAW no colours above 1 on this chip: no glow");
    art.looks.bright = false;
  }
  const u32 format = art.looks.bright ? GL_RGBA16F : GL_RGBA8;
  if (!art.looks.bright) {
    drop(bright);
    bright = target(inner_width, inner_height, format);
  }
  toned = target(inner_width, inner_height, GL_RGBA8);
  screen = target(width, height, GL_RGBA8);
  if (wish.glow && art.looks.bright)
    for (int w = inner_width / 2, h = inner_height / 2; h >= 6 && glow.size() < 7; w /= 2, h /= 2) glow.push_back(target(w, h, format));

  if (glow.size() > 1) fan = target(glow[1].width, glow[1].height, GL_RGBA8);

  // What is seen in the picture itself needs colours above 1, and solid things all over it.
  const bool seen_into = art.looks.bright && !clear_ground;
  if (seen_into && (wish.hollows || wish.bounce || wish.mirrors || wish.beams)) {
    depths = make_store(GL_TEXTURE_2D, GL_DEPTH_COMPONENT24, inner_width, inner_height, GL_NEAREST);
    glBindFramebuffer(GL_FRAMEBUFFER, bright.frame);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_DEPTH_ATTACHMENT, GL_TEXTURE_2D, depths, 0);
    const auto half = [&](Target& t) { t = target((inner_width + 1) / 2, (inner_height + 1) / 2, GL_RGBA16F); };
    const auto of = [](const Target& t) { return std::make_shared<const Texture>(t.picture, t.width, t.height); };
    laid = Material("laid");
    if (wish.hollows || wish.bounce) {
      half(corners);
      hollows = Material("hollows");
      laid.set({"hollow", of(corners)});
    }
    if (wish.beams) {
      half(mists);
      beams = Material("beams");
      laid.set({"beam", of(mists)});
    }
    if (hollows || beams) {
      half(rough);
      calm = Material("calm", {{"rough", of(rough)}});
    }
    for (const Material* m : {&laid, &hollows, &beams, &calm}) if (*m) art.looks.wear(*m);
  }

  glGenFramebuffers(1, &bright_frame);
  glGenRenderbuffers(2, bright_buffers);
  for (samples = std::max(1, wish.samples);; samples /= 2) {  // some chips have fewer samples, or none for half floats
    glBindFramebuffer(GL_FRAMEBUFFER, bright_frame);
    for (const auto& [i, kind, place] : {std::tuple(0, format, GL_COLOR_ATTACHMENT0), std::tuple(1, u32(GL_DEPTH_COMPONENT24), GL_DEPTH_ATTACHMENT)}) {
      glBindRenderbuffer(GL_RENDERBUFFER, bright_buffers[i]);
      glRenderbufferStorageMultisample(GL_RENDERBUFFER, samples > 1 ? samples : 0, kind, inner_width, inner_height);
      glFramebufferRenderbuffer(GL_FRAMEBUFFER, u32(place), GL_RENDERBUFFER, bright_buffers[i]);
    }
    if (glCheckFramebufferStatus(GL_FRAMEBUFFER) == GL_FRAMEBUFFER_COMPLETE || samples == 1) break;
  }

  const int size = wish.shadow_steps ? wish.shadow_size : 1;
  shadows = make_store(GL_TEXTURE_2D_ARRAY, GL_DEPTH_COMPONENT24, size, size, GL_LINEAR, std::max(1, wish.shadow_steps));
  glTexParameteri(GL_TEXTURE_2D_ARRAY, GL_TEXTURE_COMPARE_MODE, GL_COMPARE_REF_TO_TEXTURE);
  glGenFramebuffers(4, shadow_frames);  // one for each: attaching layers anew in every frame is slow
  for (int i = 0; i < wish.shadow_steps; i++) {
    glBindFramebuffer(GL_FRAMEBUFFER, shadow_frames[i]);
    glFramebufferTextureLayer(GL_FRAMEBUFFER, GL_DEPTH_ATTACHMENT, shadows, 0, i);
  }
  glBindFramebuffer(GL_FRAMEBUFFER, 0);
}

void View::unmake() {
  if (!empty) return;  // the next `draw` makes it
  for (Target* t : {&bright, &toned, &screen, &fan, &rough, &corners, &mists}) drop(*t);
  for (Material* m : {&laid, &hollows, &beams, &calm}) *m = {};
  glDeleteTextures(1, &depths);
  depths = 0;
  for (Target& t : glow) drop(t);
  glow.clear();
  glDeleteFramebuffers(1, &bright_frame);
  glDeleteFramebuffers(4, shadow_frames);
  glDeleteRenderbuffers(2, bright_buffers);
  for (const u32 t : {shadows, lamp_grid}) glDeleteTextures(1, &t);
  for (u32* b : {&world_block, &view_block}) {
    glDeleteBuffers(1, b);
    *b = 0;
  }
  glDeleteVertexArrays(1, &empty);
  empty = 0;
}

void View::set_air(World& world, const Scene& scene) const {
  const Air& a = scene.air;
  world.sun_way = vec4(normal(a.sun_way), a.moon);
  world.sun_light = vec4(a.sun_light, a.shine);
  world.sky_top = vec4(a.sky_top, 0);
  world.sky_rim = vec4(a.sky_rim, a.rim_height);
  world.ground_light = vec4(a.ground_light, 0);
  world.fog_light = vec4(a.fog_light, a.fog_thick);
  world.fog_shape = vec4(a.fog_foot, a.fog_height, a.fog_sun, a.fog_clear);
  world.mist = vec4(a.mist, a.mist_height, a.mist_foot, bool(beams));
  world.beams = vec4(a.shafts * 0.003f, 12, hollows && wish.hollows, hollows && wish.bounce ? 4.f : 0);
  const bool sun = std::max({a.sun_light.x, a.sun_light.y, a.sun_light.z}) > 0.004f;  // where none shines nothing throws a shadow
  world.clock = vec4(float(std::fmod(scene.time, 3600.0)), a.stars, a.clouds, sun ? float(wish.shadow_steps) : 0.f);
  world.tone = vec4(a.exposure, a.contrast, wish.samples > 1, wish.samples > 1 && !clear_ground);
  world.followed = vec4(scene.followed - camera.at, scene.followed_size);
  std::copy_n(art.looks.shared_values, Looks::SHARED, world.shared);
  for (size_t i = 0; i < Scene::WHOLES; ++i) {
    mat4& m = world.wholes[i];
    if (i < scene.wholes.size()) m = glm::inverse(glm::translate(mat4(1), -camera.at) * scene.wholes[i].cube);
    m[3].w = i < scene.wholes.size() ? scene.wholes[i].open : -1;
  }
}

/// Each step is a box round its slice of the view, as large whichever way the camera turns and moved by whole texels: then
/// edges of shadows stand still.
void View::set_steps(World& world) {
  const vec3 sun = vec3(world.sun_way), eye = camera.at;
  const vec3 right = normal(glm::cross(std::abs(sun.y) < 0.99f ? vec3(0, 1, 0) : vec3(1, 0, 0), sun)), up = glm::cross(sun, right);
  world.to_sun = glm::transpose(mat4(vec4(right, 0), vec4(up, 0), vec4(-sun, 0), vec4(0, 0, 0, 1)));
  const double high = std::tan(camera.angle * PI / 360), wide = high * width / height, k = high * high + wide * wide;
  const double DEEP = 500, ends[] = {0, 0.04, 0.125, 0.36, 1};
  const int steps = int(world.clock.w);
  for (int i = 0; i < steps; i++) {
    const double a = i ? ends[i + 4 - steps] * wish.shadow_reach : 0, b = ends[i + 5 - steps] * wish.shadow_reach;
    const double middle = std::min(b, (a + b) / 2 * (1 + k));
    const double size = std::ceil(std::sqrt((b - middle) * (b - middle) + b * b * k)), texel = 2 * size / wish.shadow_size;
    // The middle of the box, brought to whole texels of the world, then seen from the eye.
    const vec3 axes[] = {right, up, -sun}, at = camera.ahead() * middle;
    vec3 centre;
    for (int n = 0; n < 3; ++n) {
      const double grid = n == 2 ? 1 : texel, own = double(axes[n].x) * eye.x + double(axes[n].y) * eye.y + double(axes[n].z) * eye.z;
      centre[n] = float(std::floor((own + glm::dot(axes[n], at)) / grid) * grid - own);
    }
    const vec3 scale = vec3(0.5 / size, 0.5 / size, 0.5 / DEEP), move = 0.5f - centre * scale;
    world.step_scale[i] = vec4(scale, wish.soft_shadows ? 1.2f / float(wish.shadow_size) : -1.f);
    world.step_move[i] = vec4(move, float(texel * 2.4));
    sights.emplace_back(glm::translate(mat4(1), move * 2.f - 1.f) * glm::scale(mat4(1), scale * 2.f) * world.to_sun, true, texel);
    sights.back().shades_only(sights[0], sun);
  }
}

/// Names at most eight lamps for each cell of 4 m round the camera; the strongest ones count.
void View::set_lamps(World& world, Scene& scene) {
  constexpr int SIDE = 64;
  constexpr float CELL = 4;
  lamp_names.assign(SIDE * SIDE * 8, 255);
  lamp_order.clear();
  for (const Scene::Lamp& l : scene.lamps()) {
    const float far = glm::distance(l.at, camera.at);
    if (far - l.reach < SIDE * CELL / 2) lamp_order.push_back({(l.light.r + l.light.g + l.light.b) * float(l.reach) / (far + 5), l});
  }
  std::sort(lamp_order.begin(), lamp_order.end(), [](const auto& a, const auto& b) { return a.first > b.first; });
  const vec2 eye(camera.at.x, camera.at.z), corner = glm::floor(eye / CELL) * CELL - vec2(SIDE * CELL / 2) - eye;
  const size_t all = std::min(lamp_order.size(), LAMPS);
  world.lamp_corner = vec4(corner, 1 / CELL, float(all));
  for (size_t i = 0; i < all; i++) {
    const Scene::Lamp& l = lamp_order[i].second;
    const vec3 seen = l.at - camera.at;
    world.lamp_place[i] = vec4(seen, float(l.reach));
    world.lamp_light[i] = l.light;
    const vec2 at = (vec2(seen.x, seen.z) - corner) / CELL;
    const float reach = float(l.reach) / CELL;
    for (int y = std::max(0, int(at.y - reach)); y <= std::min(SIDE - 1, int(at.y + reach)); y++)
      for (int x = std::max(0, int(at.x - reach)); x <= std::min(SIDE - 1, int(at.x + reach)); x++) {
        if (glm::distance(at, glm::clamp(at, vec2(x, y), vec2(x + 1, y + 1))) > reach) continue;
        u8* cell = &lamp_names[size_t(y * SIDE + x) * 8];
        if (u8* free = std::find(cell, cell + 8, 255); free != cell + 8) *free = u8(i);
      }
  }
  glActiveTexture(GL_TEXTURE2);
  glBindTexture(GL_TEXTURE_2D, lamp_grid);
  glTexSubImage2D(GL_TEXTURE_2D, 0, 0, 0, SIDE, SIDE, GL_RG_INTEGER, GL_UNSIGNED_INT, lamp_names.data());
}

void View::look_through(size_t i) const { glBindBufferRange(GL_UNIFORM_BUFFER, 1, view_block, GLintptr(i * sizeof(ViewBlock)), sizeof(ViewBlock)); }

void View::cover(u32 program, const Target& to, u32 picture, u32 second) const {
  glBindFramebuffer(GL_FRAMEBUFFER, to.frame);
  glViewport(0, 0, to.width, to.height);
  glActiveTexture(GL_TEXTURE1);
  glBindTexture(GL_TEXTURE_2D, second);
  glActiveTexture(GL_TEXTURE0);
  glBindTexture(GL_TEXTURE_2D, picture);
  glUseProgram(program);
  glDrawArrays(GL_TRIANGLES, 0, 3);
}

void View::draw(Scene& scene) {
  const double start = seconds_now();
  if (!empty) make();
  if (camera.width > 0) scene.followed_size = 0;  // with parallel rays nobody is followed
  World world{};
  set_air(world, scene);
  sights.clear();
  sights.emplace_back(camera.to_clip(double(width) / height));
  set_steps(world);
  scene.soft_holes = wish.samples > 1 && !clear_ground;
  scene.begin(camera.at, wish);
  for (size_t i = 0; i < sights.size(); i++) scene.pick(sights[i], seen[i]);
  const double listed = seconds_now();

  set_lamps(world, scene);
  ViewBlock blocks[6];  // the last one: the camera, once this frame's solid things are in the picture
  for (size_t i = 0; i < sights.size(); i++)
    blocks[i] = {
        sights[i].to_clip,
        vec4(camera.at, 1),
        vec4(camera.right(), 0),
        vec4(camera.top(), 0),
        glm::inverse(sights[i].to_clip),
        sights[i].to_clip,
        vec4(camera.near, camera.far, depths && wish.mirrors ? 48 : 0, 0),
    };
  blocks[5] = blocks[0];
  blocks[0].to_picture = last_to_clip * glm::translate(mat4(1), camera.at - last_at);
  last_to_clip = sights[0].to_clip, last_at = camera.at;
  put_into(view_block, GL_UNIFORM_BUFFER, blocks, sizeof blocks);
  put_into(world_block, GL_UNIFORM_BUFFER, &world, sizeof world);
  glBindBufferBase(GL_UNIFORM_BUFFER, 0, world_block);
  glActiveTexture(GL_TEXTURE0);
  art.send();
  scene.sent();
  const double sent = seconds_now();

  // The sun's depth pictures.
  scene.sparing ? glEnable(GL_SCISSOR_TEST) : glDisable(GL_SCISSOR_TEST);
  glDisable(GL_STENCIL_TEST);
  glDisable(GL_BLEND);
  glEnable(GL_DEPTH_TEST);
  glDepthMask(true);
  glDepthFunc(GL_LESS);
  glEnable(GL_POLYGON_OFFSET_FILL);
  glPolygonOffset(1.5f, 2);
  glViewport(0, 0, wish.shadow_size, wish.shadow_size);
  for (size_t i = 1; i < sights.size(); i++) {
    glBindFramebuffer(GL_FRAMEBUFFER, shadow_frames[i - 1]);
    if (!scene.dry) glClear(GL_DEPTH_BUFFER_BIT);
    look_through(i);
    scene.draw(seen[i].solid, DEPTH);
  }
  glDisable(GL_POLYGON_OFFSET_FILL);
  spent.shadow_triangles = scene.counted.triangles;

  // The bright picture: solid things, then clear ones from far to near.
  glBindFramebuffer(GL_FRAMEBUFFER, bright_frame);
  glViewport(0, 0, inner_width, inner_height);
  glClearColor(0, 0, 0, clear_ground ? 0 : 1);
  if (!scene.dry) glClear(GL_COLOR_BUFFER_BIT | GL_DEPTH_BUFFER_BIT);
  look_through(0);
  glActiveTexture(GL_TEXTURE1);
  glBindTexture(GL_TEXTURE_2D_ARRAY, shadows);
  glActiveTexture(GL_TEXTURE3);
  glBindTexture(GL_TEXTURE_2D, art.noise);
  for (const auto& [unit, picture] : {std::pair(4, bright.picture), std::pair(5, depths), std::pair(6, mists.picture)}) {
    glActiveTexture(u32(GL_TEXTURE0 + unit));
    glBindTexture(GL_TEXTURE_2D, picture);
  }
  scene.draw(seen[0].solid, 0);
  look_through(5);
  if (!scene.dry && (depths || scene.looks_behind(seen[0]))) {
    join_samples(depths ? GL_COLOR_BUFFER_BIT | GL_DEPTH_BUFFER_BIT : GL_COLOR_BUFFER_BIT);
    if (hollows || beams) see_into();
    glBindFramebuffer(GL_FRAMEBUFFER, bright_frame);
  }
  glEnable(GL_BLEND);
  glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
  glDepthMask(false);
  glDepthFunc(GL_LEQUAL);  // overlays lie exactly on what they cover
  scene.draw(seen[0].clear, 0);
  glDepthMask(true);
  glDepthFunc(GL_LESS);
  glDisable(GL_DEPTH_TEST);
  glDisable(GL_BLEND);

  finish(scene);
  if (!clear_ground) art.looks.make_expected(scene.programs());
  glBindFramebuffer(GL_FRAMEBUFFER, 0);
  glBindVertexArray(0);
  spent.draws = scene.counted.draws, spent.triangles = scene.counted.triangles, spent.things = scene.counted.things;
  spent.pick = (listed - start) * 1000;
  spent.send = (sent - listed) * 1000;
  spent.draw = (seconds_now() - sent) * 1000;
}

void View::prepare(Scene& scene) {
  scene.sparing = true;
  glScissor(0, 0, 1, 1);
  draw(scene);
  scene.sparing = false;
}

void View::join_samples(u32 what) const {
  glBindFramebuffer(GL_READ_FRAMEBUFFER, bright_frame);
  glBindFramebuffer(GL_DRAW_FRAMEBUFFER, bright.frame);
  glBlitFramebuffer(0, 0, inner_width, inner_height, 0, 0, inner_width, inner_height, what, GL_NEAREST);
}

/// Hollows, bounced light and beams are worked out half as large, smoothed, and laid over all that is solid.
void View::see_into() const {
  glDisable(GL_DEPTH_TEST);
  glBindVertexArray(empty);
  const auto cover = [&](const Material& m, u32 frame, int w, int h) {
    const Looks::Worn& worn = art.looks.wear(m);
    const u32 program = art.looks.program(worn, 0);
    if (!program) return;
    glUseProgram(program);
    art.looks.use(worn);
    glBindFramebuffer(GL_FRAMEBUFFER, frame);
    glViewport(0, 0, w, h);
    glDrawArrays(GL_TRIANGLES, 0, 3);
  };
  for (const auto& [m, to] : {std::pair(&hollows, &corners), std::pair(&beams, &mists)})
    if (*m) {
      cover(*m, rough.frame, rough.width, rough.height);
      cover(calm, to->frame, to->width, to->height);
    }
  glEnable(GL_BLEND);
  glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
  cover(laid, bright_frame, inner_width, inner_height);
  glEnable(GL_DEPTH_TEST);
}

/// Spreads light over ever smaller pictures and back as glow, and brings all to the finished picture.
void View::finish(const Scene& scene) {
  if (scene.dry) return;
  const Air& air = scene.air;
  glDisable(GL_CULL_FACE);
  join_samples(GL_COLOR_BUFFER_BIT);
  glBindVertexArray(empty);
  for (size_t i = 0; i < glow.size(); i++) cover(art.passes.down, glow[i], i ? glow[i - 1].picture : bright.picture);
  // Where the sun stands in the picture its light fans out, past whatever hides it.
  float shafts = 0;
  if (air.shafts > 0 && !beams && glow.size() > 1) {
    const vec4 sun = camera.to_clip(double(width) / height) * vec4(normal(air.sun_way) * 1000.f, 1);
    const vec2 at = vec2(sun) / std::max(sun.w, 1e-3f);
    shafts = sun.w > 0 ? 0.6f * air.shafts * float(smoothstep(2.2, 0.9, glm::length(at))) : 0;
    if (shafts > 0) {
      glUseProgram(art.passes.shafts);
      glUniform4f(glGetUniformLocation(art.passes.shafts, "sun"), at.x * 0.5f + 0.5f, at.y * 0.5f + 0.5f, float(width) / float(height), 0);
      cover(art.passes.shafts, fan, glow[1].picture);
    }
  }

  glEnable(GL_BLEND);
  glBlendFunc(GL_ONE, GL_ONE);
  for (size_t i = glow.size(); i-- > 1;) cover(art.passes.up, glow[i - 1], glow[i].picture);
  glDisable(GL_BLEND);

  const u32 program = art.passes.finish;
  glUseProgram(program);
  const auto set = [program](const char* name, vec4 v) { glUniform4f(glGetUniformLocation(program, name), v.x, v.y, v.z, v.w); };
  set("dark", vec4(air.dark_tint, air.exposure));
  set("light", vec4(air.light_tint, glow.empty() ? 0 : air.glow / float(glow.size())));
  set("curve", vec4(air.contrast, air.saturation, clear_ground ? 0 : air.corners, 0));
  const bool smooth = samples == 1 && !clear_ground;
  glUniform2f(glGetUniformLocation(program, "kind"), art.looks.bright, clear_ground ? 2 : smooth);
  set("fanned", vec4(air.sun_light / std::max(1e-3f, std::max(air.sun_light.x, air.sun_light.z)), shafts));
  glUniform1i(glGetUniformLocation(program, "third"), 2);
  glActiveTexture(GL_TEXTURE2);
  glBindTexture(GL_TEXTURE_2D, fan.picture);
  cover(program, smooth ? toned : screen, bright.picture, glow.empty() ? 0 : glow[0].picture);
  if (smooth) cover(art.passes.smooth, screen, toned.picture);
}

void View::show() const {
  glBindFramebuffer(GL_READ_FRAMEBUFFER, screen.frame);
  glBindFramebuffer(GL_DRAW_FRAMEBUFFER, 0);
  glBlitFramebuffer(0, 0, width, height, 0, 0, width, height, GL_COLOR_BUFFER_BIT, GL_NEAREST);
  glBindFramebuffer(GL_FRAMEBUFFER, 0);
}

Pixels View::pixels() const {
  glBindFramebuffer(GL_FRAMEBUFFER, screen.frame);
  Pixels p = drawn_pixels(width, height, clear_ground);
  glBindFramebuffer(GL_FRAMEBUFFER, 0);
  for (size_t i = 0; clear_ground && i < p.rgba.size(); i += 4)  // files keep colours whole beside their alpha
    for (size_t k = 0; k < 3 && p.rgba[i + 3]; ++k) p.rgba[i + k] = u8(std::min(255, p.rgba[i + k] * 255 / p.rgba[i + 3]));
  return p;
}

i64 View::memory() const {
  const i64 light = art.looks.bright ? 8 : 4, depth = 4;  // bytes of a pixel
  i64 all = i64(inner_width) * inner_height * (light + depth) * samples + i64(wish.shadow_size) * wish.shadow_size * depth * wish.shadow_steps;
  const auto add = [&](const Target& t, i64 bytes) { all += i64(t.width) * t.height * bytes; };
  for (const Target* t : {&toned, &screen, &fan}) add(*t, 4);
  for (const Target* t : {&bright, &rough, &corners, &mists}) add(*t, light);
  for (const Target& t : glow) add(t, light);
  return depths ? all + i64(inner_width) * inner_height * depth : all;
}

std::optional<vec2> View::project(vec3 at) const {
  const vec4 p = camera.to_clip(double(width) / height) * vec4(at - camera.at, 1);
  if (p.w <= 0) return {};
  return vec2((p.x / p.w * 0.5f + 0.5f) * float(width), (0.5f - p.y / p.w * 0.5f) * float(height));
}
vec3 View::way(vec2 pixel) const {
  const mat4 back = glm::inverse(camera.to_clip(double(width) / height));
  const vec2 at(pixel.x / float(width) * 2 - 1, 1 - pixel.y / float(height) * 2);
  const vec4 a = back * vec4(at, -1, 1), b = back * vec4(at, 1, 1);
  return normal(vec3(b) / b.w - vec3(a) / a.w);
}

}  // namespace draw
