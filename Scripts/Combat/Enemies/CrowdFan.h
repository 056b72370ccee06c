#pragma once

// Who would stand right behind another's head, or the fighter's, moves aside: only in the picture, and only a little.
void FanOutCrowd();
