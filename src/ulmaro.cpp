#include "engine/base/log.h"

int main() {
  say("Ulmaro");
  return 0;
}
