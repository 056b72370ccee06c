/*
 * Holds the language window's widgets and two lists of its language buttons.
 */
#pragma once
#include "Presentation/Views/BaseRefs.h"

/* Only handles to the rows are stored here; code that uses a row's members must include
   UILanguageItemRefs.h. */
class UILanguageItemRefs;

class UILanguageMenuRefs : public BaseRefs {
public:
    Ref<UIZintButton> CloseButton;
    Ref<UIZintText> WindowTitle;
    Ref<UIZintImage> Selection;
    List<Ref<UILanguageItemRefs>> ItemRefs;
    /* Has the same type as ItemRefs, so the two fit AllocateUIRefs as the growing list and its
       templates. */
    NOT_COPIED List<Ref<UILanguageItemRefs>> ItemList;
};
