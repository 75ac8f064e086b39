// How people type who have no keys for Ș Ț Ă Â Î.
#pragma once
#include <string>
#include <string_view>

std::string plain(std::string_view text);  // small letters without their marks: what is typed is looked for in what is written
std::string composed(std::string_view text);  // some phones and Macs send Ă as a letter and its mark: one letter of both
