// Each season has its gift: experience, kreds, or a second find. Whoever comes in reads which.
#pragma once

class Main;
void serve_seasons(Main& main);
