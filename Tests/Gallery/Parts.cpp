/*
 * Registers samples of an ad break and of the till.
 */
#include "Data/Defs/StoreItemDef.h"
#include "Data/GameData.h"
#include "Frame/Globals.h"
#include "Gallery.h"
#include "Phone/RewardedAds.h"
#include "Phone/Store.h"
#include "UI/Parts/Till.h"

static void ShowAd()
{
    // The ad is loaded and updated before it is shown.
    RewardedAds::Load();
    RewardedAds::Update();
    RewardedAds::Show();
}

static void ShowTill()
{
    // The store's answer is set before the till asks.
    Store::AnswerWith({});
    Till::Ask(*GameCode::Datas->GetStoreItem(eStoreItemSubtype::GemBundle_100), {});
}

static const Gallery::Samples samples({{"AdBreak", ShowAd}, {"Till", ShowTill}});
