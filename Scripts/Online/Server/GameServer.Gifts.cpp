#include "Online/Server/GameServer.h"
#include "Combat/Player/PlayerInst.h"
#include "Core/Text.h"
#include "Data/Defs/GameGearData.h"
#include "Data/Defs/GameXPData.h"
#include "Data/Defs/GiftDef.h"
#include "Data/Defs/StoreItemDef.h"
#include "Data/GameData.h"
#include "Data/ePet.h"
#include "Data/eRewardSource.h"
#include "Frame/Diagnostics.h"
#include "Game/GameInst.h"
#include "Online/Server/ForeignTexts.h"
#include "Online/Server/ServerRequests.h"
#include "Presentation/Screens/GameUI.h"
#include "Save/Records/SavedData.h"
#include "UI/Run/UIHud.h"
#include "Util/ZintStringExtensions.h"

using namespace ServerRequests;
using GameCode::Datas;
using GameCode::Game;

constexpr size_t LongestGiftText = 16 << 10;
constexpr size_t LongestInLog = 100;
constexpr int MostEntries = 100;
constexpr int MostGearPieces = 1000; // in one entry

// Reading

// Splits the text, and leaves out empty parts.
static List<std::string_view> Split(std::string_view text, char separator)
{
    List<std::string_view> parts;
    while (!text.empty()) {
        const std::string_view part = text.substr(0, text.find(separator));
        if (!part.empty())
            parts.push_back(part);
        text.remove_prefix(std::min(part.size() + 1, text.size()));
    }
    return parts;
}

Routine GameServer::CheckDevGiftCR(Ref<SavedData> data)
{
    if (data->PlayerId <= 0)
        co_return;
    const WebRequest request = WebRequest::Post(PlayerServerURL(PlayerScript),
        {{"Table", GetTableName(PLAYER_TABLE)}, {"PlayerId", std::to_string(data->PlayerId)}, {"CheckingDevGift", "1"}});
    co_await Answered(request);
    if (!request.Error().empty()) {
        GameCode::fatal("[Server] Gifting Error: " + request.Error());
        co_return;
    }
    try {
        TakeGifts(request.Body());
    } catch (const std::exception& error) {
        GameCode::fatal(fmt::format("[Server] Error gifting: {}", error.what()));
    }
}

// Gives all gifts in the text, or none if one of them cannot be read.
void GameServer::TakeGifts(std::string_view giftText)
{
    const List<std::string_view> entries = Split(giftText.substr(0, LongestGiftText), '|');
    if (giftText.size() > LongestGiftText || entries.Count() > MostEntries)
        throw GameError("the text is too long");
    if (entries.Count() <= 1)
        return;
    std::string title, message;
    List<Ref<GiftDef>> gifts;
    bool areAllRead = true;
    for (const std::string_view entry : entries) {
        Ref<GiftDef> gift;
        if (!TryParseGift(entry, gift)) {
            GameCode::fatal("Failed to parse gift: " + (gift ? gift->ToString() : ""));
            Log::Error("[Server] Nothing of the gift is given, for this cannot be read: " + Text::Printable(entry, LongestInLog));
            areAllRead = false;
        } else if (gift->Type == eGiftType::Title) {
            title = gift->ValueString;
        } else if (gift->Type == eGiftType::Message) {
            message = gift->ValueString;
        } else {
            gifts.push_back(gift);
        }
    }
    if (!areAllRead || title.empty() || message.empty() || gifts.empty())
        return;
    for (const Ref<GiftDef>& gift : gifts)
        RewardGift(*gift);
    GameCode::UI->ShowConfirm(ForeignTexts::Title(title), ForeignTexts::Message(message));
    UIHud::SetDirty();
}

static bool IsNumber(eGiftType type)
{
    using enum eGiftType;
    constexpr std::array others{Gear, Scroll, Pet, Title, Message};
    return std::ranges::find(others, type) == others.end();
}

// A gift begins with the name of its type, in any letter case.
bool GameServer::TryParseGift(std::string_view parameter, Ref<GiftDef>& gift)
{
    const size_t sign = parameter.find_first_of("=+");
    gift = sign == parameter.npos ? nullptr : New<GiftDef>();
    if (!gift)
        return false;
    gift->Operation = parameter[sign] == '=' ? eGiftOperation::Set : eGiftOperation::Add;
    gift->ValueString = Trimmed(parameter.substr(sign + 1));
    const bool hasNumber = TryParseInt(gift->ValueString, gift->ValueInt);
    for (int type = 0; type < int(eGiftType::Count); ++type)
        if (EqualsCI(Trimmed(parameter.substr(0, sign)), EnumName(eGiftType(type)))) {
            gift->Type = eGiftType(type);
            return hasNumber || !IsNumber(gift->Type);
        }
    return false;
}

bool GameServer::TryParseGiftValues(const GiftDef& gift, int expectedSplits, List<int>& values)
{
    const List<std::string_view> parts = Split(gift.ValueString, ':');
    values.assign(parts.size(), 0);
    if (parts.Count() != expectedSplits) {
        GameCode::fatal(
            fmt::format("Cannot reward gift. Invalid string. Expected {} splits: {}", expectedSplits, gift.ValueString));
        return false;
    }
    for (size_t i = 0; i < parts.size(); ++i)
        if (!TryParseInt(parts[i], values[i])) {
            GameCode::fatal("Cannot reward gift. Failed to parse subvalues. Expected integers: " + gift.ValueString);
            return false;
        }
    return true;
}

// Granting

static bool IsKnown(bool exists, const GiftDef& gift)
{
    if (!exists)
        GameCode::fatal(fmt::format("Cannot reward gift. Unknown {}: {}", gift.ToString(), gift.ValueString));
    return exists;
}

static void GiveCurrency(const GiftDef& gift, eCurrency currency)
{
    if (gift.Operation != eGiftOperation::Add || gift.ValueInt <= 0)
        return;
    const uint64_t amount = currency == eCurrency::Gold ? Game->GetAverageGearCost(float(gift.ValueInt))
        : currency == eCurrency::MP                     ? Game->GetAverageMasteryCost(float(gift.ValueInt))
                                                        : uint64_t(gift.ValueInt);
    Game->IncreaseCurrency(currency, amount, eRewardSource::DevGift);
}

static void GiveLevels(const GiftDef& gift, const GameXPData& ladder, int& level, int& xp)
{
    const bool isAdded = gift.Operation == eGiftOperation::Add;
    if (gift.ValueInt <= 0 || (isAdded && ladder.IsMaxLevel(level)))
        return;
    level = int(std::min<int64_t>(int64_t(isAdded ? level : 0) + gift.ValueInt, ladder.GetMaxLevel()));
    xp = ladder.GetDef(level)->ReqXPTotal;
}

static void GiveGear(const GiftDef& gift)
{
    List<int> values; // id, level, count
    if (!GameServer::TryParseGiftValues(gift, 3, values) || values[2] <= 0 || !IsKnown(Datas->Gears->IsValid(values[0]), gift))
        return;
    for (int piece = 0; piece < std::min(values[2], MostGearPieces); ++piece)
        Game->SaveData->AddGear(Game->GenerateGear(values[0], values[1]), eRewardSource::DevGift);
}

static void GiveScrolls(const GiftDef& gift)
{
    List<int> values; // type, count
    if (!GameServer::TryParseGiftValues(gift, 2, values) || values[1] <= 0
        || !IsKnown(values[0] >= 0 && values[0] < int(eScroll::Count), gift))
        return;
    const int owned = std::max(Game->SaveData->GetScroll(eScroll(values[0]))->Count, 0);
    Game->SaveData->AddScroll(eScroll(values[0]), std::min(values[1], std::numeric_limits<int>::max() - owned));
}

static void GivePet(const GiftDef& gift)
{
    List<int> values; // type, levels
    if (!GameServer::TryParseGiftValues(gift, 2, values) || !IsKnown(values[0] > 0 && values[0] < int(ePet::Count), gift))
        return;
    SavedData& data = *Game->SaveData;
    const ePet pet = ePet(values[0]);
    if (!data.IsPetUnlocked(pet)) {
        data.UnlockPet(pet);
        data.SetDirtyPet(pet);
    }
    if (data.UpgradePet(pet, std::max(values[1], 1)))
        Game->Player->RebuildAttribsCache();
}

static void GiveStoreItem(const GiftDef& gift)
{
    const auto subtype = eStoreItemSubtype(gift.ValueInt);
    const Ref<StoreItemDef> item = Datas->GetStoreItem(subtype);
    if (!IsKnown(bool(item), gift))
        return;
    Game->RewardItem(item, eRewardSource::DevGift);
    if (SavedBundle& bundle = *Game->SaveData->Bundle; bundle.IncPurchaseCount(subtype)) {
        bundle.KillSelf();
        GameCode::UI->RemoveActionItem(eActionItem::SpecialOffer);
    }
}

// A gift whose operator does not fit its type gives nothing.
void GameServer::RewardGift(const GiftDef& gift)
{
    SavedProgressXP& progress = *Game->SaveData->ProgressXP;
    const bool isSet = gift.Operation == eGiftOperation::Set;
    switch (gift.Type) {
    case eGiftType::Gold:
        return GiveCurrency(gift, eCurrency::Gold);
    case eGiftType::Gems:
        return GiveCurrency(gift, eCurrency::Gems);
    case eGiftType::MP:
        return GiveCurrency(gift, eCurrency::MP);
    case eGiftType::Tokens:
        return GiveCurrency(gift, eCurrency::Tokens);
    case eGiftType::PlayerLevel:
        return GiveLevels(gift, *Datas->PlayerLevels, progress.PlayerLevel, progress.PlayerXP);
    case eGiftType::BeltLevel:
        return GiveLevels(gift, *Datas->BeltLevels, progress.BeltLevel, progress.BeltXP);
    case eGiftType::Gear:
        return GiveGear(gift);
    case eGiftType::Scroll:
        return GiveScrolls(gift);
    case eGiftType::Pet:
        if (isSet)
            GivePet(gift);
        return;
    case eGiftType::Ads:
        if (isSet)
            Game->SaveData->DisableAds = gift.ValueInt <= 0;
        return;
    case eGiftType::StoreItem:
        if (isSet)
            GiveStoreItem(gift);
        return;
    case eGiftType::Costume:
        if (isSet && IsKnown(gift.ValueInt > 0 && gift.ValueInt < int(eCostume::Count), gift))
            Game->GiveCostume(eCostume(gift.ValueInt));
        return;
    case eGiftType::Title:
    case eGiftType::Message:
    case eGiftType::Count:
        return;
    }
}
