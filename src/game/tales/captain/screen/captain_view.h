// The captain's tasks on a screen: a talk with him, the line of the tracker, the sign over him when he has to pay.
#pragma once

class Screen;

void add_captain(Screen& screen);
