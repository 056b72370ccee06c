#pragma once
#include "UI/Parts/Screen.h"

class UIOptionsRefs;
enum class eOptionFlags : int;
enum class eZintSocialLogin : int;
struct SavedOptions;

// Sound, music and language, the cloud's copy of the saved game, and links to the studio.
class UIOptions : public Screen<UIOptionsRefs> {
public:
    static constexpr float AppleHeight = 94;
    // A placeholder: Support opens the help page until it is replaced.
    static constexpr const char* contactEmail = "support@velvetquarter.example";

    // Taps on the player's id and on the game's version: after several, the screen offers to get data from support or send it.
    int UserIdTapCount = 0;
    int VersionTapCount = 0;

    void OnLoaded() override;
    void SetContent(Ref<Object> rawContent) override;
    void SetCallbacks() override;
    void OnLOCChanged(eLanguage oldLang, eLanguage newLang) override;

    void SetLoginState(eZintSocialLogin state);
    static std::string SupportMailLink();

    void ClickedMusicButton();
    void ClickedSoundButton();
    void ClickedLanguageButton();
    void ClickedLeaderboardButton();
    void ClickedSyncButton();
    void ClickedLikeButton();
    void ClickedSupportButton();
    void ClickedPrivacyButton();
    void ClickedTermsButton();
    void ClickedSignButton();
    void ClickedPlayerId();
    void ClickedGameVersion();

private:
    static SavedOptions& Options();
    static bool IsCloudEnabled();
    static void SetSocialButtonState(UIZintButton& button, eZintSocialLogin state);
    void HandleCloudData(std::optional<std::vector<uint8_t>> bytes);
    void Toggle(eOptionFlags flag);
    void ShowSwitches();
    void UpdateText();
    void SetLanguageText(eLanguage language);
};
