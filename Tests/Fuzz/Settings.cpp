// Reads any text as the unencrypted settings file. The game uses accepted settings without further checks, so they must be safe.
#include "Data/Defs/PetDef.h"
#include "Data/GameData.h"
#include "Fuzz.h"
#include "Online/Server/GameServer.h"
#include "Online/Settings/ZintServerSettings.h"

void Start()
{
    MakeBareSession();
}

static void UsePeriods(const Ref<ZintServerSettings>& settings, DateTime now)
{
    const Ref<GameServer> server = New<GameServer>();
    server->Settings = settings;
    server->CurrentTimeUTC = now;
    server->FindActiveItem(settings->StoreSales, now)->GetSaleAmount(eStoreItemSubtype::GemBundle_5);
    server->FindActiveItem(settings->SpecialEvents, now, GameServer::IsPlayable)->ToString();
    server->FindActiveItem(settings->CurrentPlatform().DevNotes, now)->GetId();
    Require(std::isfinite(server->DiscountOfCurrentFeaturedSale()), "a discount is a number");
}

void Run(std::span<const uint8_t> bytes)
{
    Ref<ZintServerSettings> settings;
    try {
        settings = ZintServerSettings::Read(AsText(bytes));
    } catch (const std::exception&) {
        return;
    }
    settings->PickPlatform(eZintPlatform::Google);
    settings->Ads();
    Require(settings->Revive->Id() == settings->Revive.Id(), "a record keeps its number");
    Require(settings->Misc->GameAds->EnabledLocations.size() == 5, "the places of the ads are not the file's");
    Require(std::isfinite(settings->Misc->AdChestTimes_v2[size_t(eAdChest::Super)]), "both chests have a time");
    for (const Ref<FeaturedSidekickItem>& item : settings->FeaturedPetSettings->PetRotation)
        Require(PetDef::Get(item->PetType)->Type == item->PetType, "featured pets exist");
    for (const Ref<BundleDefGroup>& group : settings->StoreBundles->BundleList)
        for (const Ref<BundleDef>& bundle : group->Items())
            Require(bool(GameCode::Datas->GetStoreItem(bundle->Type)), "bundles exist");
    for (const DateTime now : {DateTime(), DateTime::From(2027, 3, 5, 12), DateTime{DateTime::LastTick}})
        UsePeriods(settings, now);
}
