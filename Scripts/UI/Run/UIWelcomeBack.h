#pragma once
#include "UI/Parts/Screen.h"

class UIWelcomeBackRefs;
struct OfflineSimResult;

// Shows what the fighter has done while the game was closed. The gold is paid when the player closes the screen.
class UIWelcomeBack : public Screen<UIWelcomeBackRefs, OfflineSimResult> {
public:
    int SecretCounter = 0;

    void SetContent(Ref<Object> rawContent) override;
    void SetCallbacks() override;
    void SetState(eUIElementState newState) override;
    void Tick(float dt) override;
    void Close() override;
    void ClickedSecret();

private:
    void ShowRow(size_t row, bool isShown, const std::string& text);
    static void OfferAd();
};
