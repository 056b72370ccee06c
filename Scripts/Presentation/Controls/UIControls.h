#pragma once
// What nearly every screen works with.
#include "Presentation/Animation/ZintAnimScript.h"
#include "Presentation/Controls/UIZintButton.h"
#include "Presentation/Controls/UIZintImage.h"
#include "Presentation/Controls/UIZintLayout.h"
#include "Presentation/Controls/UIZintScrollviewPooled.h"
#include "Presentation/Controls/UIZintText.h"
#include "Presentation/Controls/UIZintToggle.h"
#include "Presentation/Screens/RectInfo.h"
#include "UI/Canvas.h"
