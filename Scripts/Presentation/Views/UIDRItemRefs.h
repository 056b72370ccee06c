#pragma once
#include "Presentation/Views/UIClaimCellRefs.h"

// One daily-reward cell of screen Shop.
class UIDRItemRefs : public UIClaimCellRefs { };
