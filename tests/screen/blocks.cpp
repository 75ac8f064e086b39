// Pictures in blocks: what the chip reads of them is the picture that was given, in each kind and each of its sizes.
#include "engine/window/blocks.h"
#include <gtest/gtest.h>
#include <cmath>
#include "engine/draw/chip.h"
#include "engine/window/window.h"

TEST(Blocks, ShowThePicture) {
  setenv("SDL_VIDEODRIVER", "offscreen", 1);
  const auto window = Window::open({"test", 64, 64});
  ASSERT_TRUE(window);
  const u32 program = draw::make_program("read", "#version 300 es\nvoid main() { gl_Position = vec4(gl_VertexID == 1 ? 3 : -1, gl_VertexID == 2 ? 3 : -1, 0, 1); }",
                                         "#version 300 es\nprecision highp float;\nuniform sampler2D from;\nuniform int level, alpha;\nout vec4 seen;\n"
                                         "void main() { vec4 t = texelFetch(from, ivec2(gl_FragCoord.x, textureSize(from, level).y - 1 - int(gl_FragCoord.y)), level); seen = alpha > 0 ? t.aaaa : t; }");
  ASSERT_TRUE(program);
  u32 texture = 0, array = 0;
  glGenVertexArrays(1, &array);
  glBindVertexArray(array);
  glUseProgram(program);
  for (const int alpha : {0, 1}) {
    Pixels p{64, 32, std::vector<u8>(64 * 32 * 4)};
    for (int y = 0; y < 32; ++y)
      for (int x = 0; x < 64; ++x) {
        const u8 soft[] = {u8(90 + 2 * x), u8(200 - 3 * y), u8(128 + 50 * std::sin(0.1 * x)), u8(alpha ? 3 * x + 2 * y : 255)};
        std::copy_n(soft, 4, p.at(x, y));
      }
    for (const Blocks kind : {Blocks::S3TC, Blocks::ETC2}) {
      glGenTextures(1, &texture);
      glBindTexture(GL_TEXTURE_2D, texture);
      glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_NEAREST_MIPMAP_NEAREST);
      ASSERT_TRUE(send_in_blocks(p, false, kind));
      Pixels wanted = p;
      for (int level = 0; level < 4; ++level, wanted = halved(wanted)) {
        glViewport(0, 0, wanted.width, wanted.height);
        glUniform1i(glGetUniformLocation(program, "level"), level);
        glUniform1i(glGetUniformLocation(program, "alpha"), alpha);
        glDrawArrays(GL_TRIANGLES, 0, 3);
        const Pixels seen = drawn_pixels(wanted.width, wanted.height);
        double off = 0;
        for (size_t i = 0; i < wanted.rgba.size(); ++i) if (i % 4 < 3) off += std::abs(seen.rgba[i] - wanted.rgba[alpha ? i | 3 : i]);
        EXPECT_LT(off / double(wanted.rgba.size()), 2 << level) << "kind " << int(kind) << ", level " << level << (alpha ? ", alpha" : "");
      }
      EXPECT_EQ(glGetError(), 0u);
      glDeleteTextures(1, &texture);
    }
  }
  glDeleteVertexArrays(1, &array);
  glDeleteProgram(program);
}
