#pragma once
#include "Core/DateTime.h"
#include "Data/GameParams.h"
#include "Frame/ZintObject.h"

enum class ePromoImage : int { Promo_Horizontal1, Promo_Horizontal2, Promo_Horizontal3 };

// A popup that pays gems for following a link.
struct GamePromoDef : ZintObject {
    std::string Title = "cross_promo_title"; // tokens
    std::string Desc = "cross_promo_desc";
    std::string Confirm = "cross_promo_confirm";
    std::string StartTime; // empty: no popup
    std::string EndTime;
    int MinimumWave = 0;
    int MinimumTimeMins = 5;
    ePromoImage PopupImage = ePromoImage::Promo_Horizontal1;
    int GemReward = 50;
    std::string FollowURL = GameParams::WebSite; // also the key under which the player's answer is saved
    NOT_FROM_FILE bool IsActive = false;
    NOT_FROM_FILE TimeSpan RemainingTime;
    NOT_FROM_FILE TimeSpan TimeUntil;

    // Only web addresses are opened, whatever a server sends.
    bool HasWebAddress() const { return FollowURL.starts_with("https://") || FollowURL.starts_with("http://"); }
};
