#pragma once
#include "Phone/Store.h"
#include "Presentation/Controls/UIControls.h"
#include "Presentation/Views/UIShopRefs.h"
#include "Scripts/Game/Scenes/SceneTest.h"
#include "UI/Parts/Shown.h"
#include "UI/Pointer.h"
#include "UI/Shop/UIShop.h"

struct ShopTest : SceneTest {
    static UIShop& Shop() { return Screen<UIShop>(eUIElement::Shop); }
    static UIShopRefs& Views() { return *Shop().Refs(); }
    static bool IsOnTop(eUIElement screen) { return UI().IsLastElementActive(screen) && UI().GetActiveElement()->IsOpened(); }
    static void WaitFor(eUIElement screen)
    {
        EXPECT_TRUE(PlayUntil([=] { return IsOnTop(screen); }, 3)) << UI().GetElementsLog();
        Play(PointerEvents::Glance);
    }

    static void Open(std::optional<eShopTab> tab = {})
    {
        UI().ShowElement(eUIElement::Shop);
        WaitFor(eUIElement::Shop);
        if (tab)
            Tap(Views().ShopTabButtons[int(*tab)]);
    }
    // Taps a second time before the screen has had a frame to answer the first tap.
    static void TapTwice(const Ref<UIZintButton>& button)
    {
        Tap(button);
        button->Click();
    }

    // Ends the game without a save, as if it had been killed, and starts it again from the file as it is.
    void KillAndStartAgain()
    {
        Game().IsSaveHeld = true;
        StartAgain(Situation::QuietDay());
        Play(0.1f);
    }
};
