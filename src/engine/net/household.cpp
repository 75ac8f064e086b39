#include "engine/net/household.h"
#include <arpa/inet.h>
#include <netinet/in.h>
#include <algorithm>

std::string household(const std::string& address) {
  in6_addr a;
  if (inet_pton(AF_INET6, address.c_str(), &a) != 1 || IN6_IS_ADDR_V4MAPPED(&a) || IN6_IS_ADDR_LOOPBACK(&a)) return address;
  std::fill(a.s6_addr + 8, a.s6_addr + 16, 0);
  char text[INET6_ADDRSTRLEN];
  return inet_ntop(AF_INET6, &a, text, sizeof text);
}
