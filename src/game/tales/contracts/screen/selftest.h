// For trials, --contract: a character who takes a contract, goes by the arrows, fells whom it names and comes back to be paid.
#pragma once

class Screen;

void add_contract_trial(Screen& screen);
