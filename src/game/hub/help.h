#pragma once

/// What `--help` prints, in every build: all switches, whoever runs a server first.
void print_help();
