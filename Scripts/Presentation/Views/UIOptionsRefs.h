/*
 * Holds the widgets of the options window: its buttons, their captions, and the texts for account,
 * id and version.
 */
#pragma once
#include "Presentation/Views/BaseRefs.h"

class UIOptionsRefs : public BaseRefs {
public:
    Ref<UIZintButton> CloseButton;
    Ref<UIZintButton> MusicButton;
    Ref<UIZintButton> SoundButton;
    Ref<UIZintButton> LeaderboardButton;
    Ref<UIZintButton> LikeButton;
    Ref<UIZintButton> SupportButton;
    Ref<UIZintButton> LanguageButton;
    /* A field of its own beside LanguageButton, so the shown language can change without touching
       the button. */
    Ref<UIZintText> LanguageName;
    Ref<UIZintButton> PrivacyButton;
    Ref<UIZintButton> TermsButton;
    Ref<UIZintButton> SignButton;
    Ref<UIZintButton> SyncButton;
    Ref<UIZintButton> IdButton;
    Ref<UIZintButton> VersionButton;
    /* The caption on the sign button; SignText is a second, independent text, so a change of the
       sign-in state may concern both. */
    Ref<UIZintText> SignButtonText;
    Ref<UIZintText> SignText;
    Ref<UIZintText> IdText;
    Ref<UIZintText> VersionText;
    Ref<UIZintText> BuildNumberText;
    Ref<UIZintText> WindowTitle;
    /* Separate from MusicButton, so the mark can be shown or hidden while the button stays usable. */
    Ref<UIZintImage> MusicOff;
    Ref<UIZintImage> SoundOff;
    Ref<UIZintText> LeaderboardText;
    Ref<UIZintText> SyncText;
    Ref<UIZintText> LikeText;
    Ref<UIZintText> SupportText;
    Ref<UIZintText> PrivacyText;
    Ref<UIZintText> TermsText;
};
