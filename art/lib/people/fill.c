/* Fills triangles on a grid, the nearest on top: the slow part of strip.py, which builds and calls it. */
#include <math.h>

/* rows: x, y, nearness and k more numbers for each point; out: k numbers for each pixel, blended between the corners. */
void fill(const float* rows, int k, const int* tri, int count, int w, int h, float* depth, float* out) {
  for (int t = 0; t < count; ++t) {
    const float *a = rows + (long)tri[3 * t] * (k + 3), *b = rows + (long)tri[3 * t + 1] * (k + 3), *c = rows + (long)tri[3 * t + 2] * (k + 3);
    const float area = (b[0] - a[0]) * (c[1] - a[1]) - (b[1] - a[1]) * (c[0] - a[0]);
    if (fabsf(area) < 1e-9f) continue;
    const int left = fmaxf(0, ceilf(fminf(a[0], fminf(b[0], c[0])) - 0.5f)), right = fminf(w - 1, floorf(fmaxf(a[0], fmaxf(b[0], c[0])) - 0.5f));
    const int top = fmaxf(0, ceilf(fminf(a[1], fminf(b[1], c[1])) - 0.5f)), low = fminf(h - 1, floorf(fmaxf(a[1], fmaxf(b[1], c[1])) - 0.5f));
    for (int y = top; y <= low; ++y)
      for (int x = left; x <= right; ++x) {
        const float px = x + 0.5f - a[0], py = y + 0.5f - a[1];
        const float v = (px * (c[1] - a[1]) - py * (c[0] - a[0])) / area, u = (py * (b[0] - a[0]) - px * (b[1] - a[1])) / area;
        if (u < 0 || v < 0 || u + v > 1) continue;
        const long at = (long)y * w + x;
        const float near = a[2] + v * (b[2] - a[2]) + u * (c[2] - a[2]);
        if (near <= depth[at]) continue;
        depth[at] = near;
        for (int i = 0; i < k; ++i) out[at * k + i] = a[3 + i] + v * (b[3 + i] - a[3 + i]) + u * (c[3 + i] - a[3 + i]);
      }
  }
}
