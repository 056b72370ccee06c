#pragma once
// What nearly every screen works with.
#include "Presentation/RectInfo.h"
#include "Presentation/UIZintButton.h"
#include "Presentation/UIZintImage.h"
#include "Presentation/UIZintLayout.h"
#include "Presentation/UIZintScrollviewPooled.h"
#include "Presentation/UIZintText.h"
#include "Presentation/UIZintToggle.h"
#include "Presentation/ZintAnimScript.h"
#include "UI/Canvas.h"
