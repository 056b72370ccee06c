#pragma once
#include "Presentation/Views/BaseRefs.h"

class UIEventSummaryRefs : public BaseRefs {
public:
    Ref<UIZintText> EventCompleteText;
    Ref<UIZintText> EventCompleteSubText;
    Ref<UIZintText> EventConversionText;
    Ref<UIZintButton> LeaveEventButton;
    Ref<UIZintText> ContinueText;
    List<Ref<UIZintImage>> Icons;
    List<Ref<UIZintImage>> Locks;
    List<Ref<UIZintImage>> Frames;
    List<Ref<UIZintImage>> Dimmers;
    Ref<UIZintButton> ArrowLeftButton;
    Ref<UIZintButton> ArrowRightButton;
    Ref<UIZintText> TokensAmountText;
    Ref<UIZintText> JadeAmountText;
};
