// Whom an address stands for where something is counted: one line has so many of IPv6 that only their first half tells it from others.
#pragma once
#include <string>

std::string household(const std::string& address);
