#pragma once
#include "Frame/ZintScript.h"

class Canvas;
class CanvasGroup;
class RectTransform;
class Sprite;
class UIZintButton;
class UIZintImage;
class UIZintLayout;
class UIZintScrollview;
class UIZintScrollviewPooled;
class UIZintText;
class ZintAnimScript;

// Base of all views. A view holds the parts of its template that code works with. The build binds each member to the object
// of the same name below it, and a list to Name_1, Name_2 and so on. Copies of a view refer to their own parts.
class BaseRefs : public ZintScript {
public:
    Ref<Transform> T; // the view's own place
};
