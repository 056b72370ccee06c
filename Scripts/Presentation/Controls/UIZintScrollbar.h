/*
 * A scroll bar that adds nothing to the base ScrollBar.
 */
#pragma once
#include "UI/Controls.h"

class UIZintScrollbar : public ScrollBar { };
