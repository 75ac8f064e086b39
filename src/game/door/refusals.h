// Refusals of the door after which a screen does more than show them.
#pragma once

constexpr const char* ALREADY_IN = "Contul acesta este deja în joc.";  // perhaps by a link that just broke: it tries again
constexpr const char* NAME_TAKEN = "Numele acesta este luat.";         // perhaps by himself: the line broke before he heard that it is his
