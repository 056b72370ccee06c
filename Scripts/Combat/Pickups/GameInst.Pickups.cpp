#include "Game/GameInst.h"
#include "Combat/Actors/CollisionBox.h"
#include "Combat/Battle/GameBattle.h"
#include "Combat/Player/PlayerAutoInst.h"
#include "Combat/Player/PlayerInst.h"
#include "Combat/Projectiles/SpawnableInst.h"
#include "Data/Colors.h"
#include "Data/CurvesAsset.h"
#include "Data/Defs/LevelDef.h"
#include "Data/Defs/PickupDef.h"
#include "Data/GameParams.h"
#include "Data/LayerIDs.h"
#include "Frame/Globals.h"
#include "Frame/Scheduling.h"
#include "Frame/ZintResources.h"
#include "Game/Economy/GameQuests.h"
#include "Game/Scenes/GameTips.h"
#include "Game/Views/PickupBoomBoxRefs.h"
#include "Game/World/GameAudio.h"
#include "Game/World/GameCamera.h"
#include "Game/World/GameLevel.h"
#include "Presentation/Juice/Juice.h"
#include "Presentation/Screens/GameUI.h"
#include "Save/Records/SavedData.h"
#include "UI/Run/UIHud.h"
#include "Util/ZintMath.h"
#include "Util/ZintRandom.h"
#include "Util/ZintTransformExtensions.h"
#include "Util/ZintUtils.Scene.h"

static constexpr int FirstUses = GameParams::PICKUP_LEVEL_USES * 3; // of a weapon that is found for the first time
static constexpr float EatingTime = 1;
static constexpr float FirstDistance = 32; // a pickup that a level introduces lies this far ahead of the fighter
static constexpr float LyingHeight = 8;
static constexpr float HoverHeight = 2;
static constexpr float ShineSpeed = 32; // degrees per second
static constexpr int PickupOrder = 512; // in front of the actors
static constexpr int ChildFXOrder = -10;

// Charges of the weapons

void GameInst::PickupActivate(const SavedPickup& pickup, const PickupCharges& charges)
{
    List<ePickup>& uses = SaveData->PickupUses; // the last one is used next
    const int count = charges.UseCount > 0 ? charges.UseCount : GameParams::PICKUP_BUY_USES;
    uses.insert(charges.AddToFront ? uses.end() : uses.begin(), size_t(count), pickup.Type);
    if (charges.PlayAudio)
        Audio->Play(eAudio::CollectPickup, 0.45f);
    if (charges.SpawnText)
        SpawnPickupText(pickup.Type);
    Player->SetPickupBar();
}

void GameInst::PickupUsed(ePickup)
{
    if (!SaveData->PickupUses.empty())
        SaveData->PickupUses.pop_back();
    Player->SetPickupBar();
}

eAttackType GameInst::GetPickupAttack() const
{
    const ePickup next = SaveData->NextPickup();
    return next != ePickup::None ? PickupDef::Get(next)->GetAttack() : eAttackType::None;
}

// Pickups in the street

std::string GameInst::GetPickupIconName(ePickup pickup)
{
    return fmt::format("Pickup_{}", int(pickup));
}

void GameInst::TickPickupRef(PickupRefs& it, float dt)
{
    if (!it.CanTick || ePickup(it.TypeId) == ePickup::BasketBall || ePickup(it.TypeId) == ePickup::BoomBox)
        return;
    const float phase = std::fmod(FrameTime * HoverHeight * 2, HoverHeight * 2);
    SetLocalY(it.BodyT, it.HoverOriginalY - std::abs(HoverHeight - phase));
    if (it.ShineT)
        it.ShineT->SetLocalEulerZ(it.CurrentAngle += ShineSpeed * dt);
}

void GameInst::TickPickupRefs(float dt)
{
    for (const Ref<PickupRefs>& pickup : ActivePickups)
        if (pickup)
            TickPickupRef(*pickup, dt);
}

void GameInst::KillActivePickups()
{
    for (const Ref<PickupRefs>& pickup : std::exchange(ActivePickups, {}))
        if (pickup)
            GameCode::DestroyIt(&pickup->Owner());
}

// Returns a place beyond the right edge of the view, and beyond any pickup that lies there already.
Vec2 GameInst::GetPickupSpawnPosition()
{
    Camera->UpdateBounds();
    const float last = !ActivePickups.empty() && ActivePickups.back() ? ActivePickups.back()->T->Position().x : 0;
    return {std::max(last, Camera->Max.x) + Camera->Extents.x / 2, Level->GroundY + LyingHeight};
}

Ref<PickupRefs> GameInst::SpawnPickup(ePickup pickupType, std::optional<Vec3> spawnPos, const PickupEntrance& entrance)
{
    const Ref<PickupDef> data = PickupDef::Get(pickupType);
    if (!data)
        return nullptr;
    const Vec3 position = spawnPos.value_or(Vec3(GetPickupSpawnPosition(), 0));
    const char* prefab = pickupType == ePickup::BoomBox ? "Pickup_BoomBox" : "Pickup_Generic";
    const Ref<SceneObject> object = GameCode::SpawnPrefab(AB::shared, prefab, position, Level->T);
    const Ref<PickupRefs> pickup = object ? object->Find<PickupRefs>() : nullptr;
    if (!pickup)
        return nullptr;
    pickup->Initialize(int(pickupType), data->GetIcon(), true);
    ActivePickups.push_back(pickup);
    if (entrance.FadeIt)
        for (const Ref<SpriteRenderer>& renderer : pickup->R)
            GameCode::JuiceFadeItIn(renderer, 0.125f);
    if (entrance.PopIt)
        GameCode::JuicePopIt(pickup->T, 0.5f, 0.3f);
    ZintUtils::SetSortLayerIDs(pickup->R, SortLayerIDs::Default);
    ZintUtils::ModOrder(pickup->R, PickupOrder);
    return pickup;
}

// Taking a pickup

static void RemoveWithSpark(const Ref<PickupRefs>& pickup)
{
    GameInst& game = *GameCode::Game;
    std::erase(game.ActivePickups, pickup);
    game.SpawnItem(eSpawnable::HitSpark_1, pickup->T->Position2(), {.ScaleTo = 1.5f, .Color = Colors::Yellow});
    GameCode::JuiceScaleIt(pickup->T, 1, 0.25f, 0.25f, eTime::Game, game.Curves->bulgeIn, eCallback::DestroyTarget);
}

// The boom box slides aside, so that the dancing fighter is seen.
static void ClearTheFloor(const PickupRefs& box)
{
    constexpr float DanceFloor = 42, SlideTime = 0.3f;
    GameInst& game = *GameCode::Game;
    const float way = game.Player->Position().x + DanceFloor - box.BodyT->Position().x;
    GameCode::JuiceMoveItLocal(box.BodyT, GameCode::ToOffset(Vec2{way, 0}), SlideTime, eTime::Game, game.Curves->fastToSlow);
}

// One function for each kind of pickup: what the fighter does when he touches it. Each returns whether the quests count this as
// a use; throwing a ball or a cucumber does not count. While he dances to the boom box, his hands are not free.

static bool IsDancing()
{
    return GameCode::Game->Player->IsAbilityActive(eAbility::BoomBox);
}

static bool ThrowBall(const Ref<PickupRefs>& ball)
{
    if (!IsDancing()) {
        ball->IsPicked = true;
        GameCode::Game->Player->ThrowBall(ball);
    }
    return false;
}

static bool EatPizza(const Ref<PickupRefs>& pizza)
{
    GameInst& game = *GameCode::Game;
    PlayerInst& player = *game.Player;
    player.HealUpPercent(GameParams::PizzaHealPercent, {.Text = true, .FX = true});
    pizza->IsPicked = true;
    if (!IsDancing() && !player.IsAttackingOrDoingAbility()) {
        player.SetIdle(eAnimTag::Eating, EatingTime);
        player.Auto->SetIdle(EatingTime);
        game.Audio->Play(eAudio::PickupFood);
    }
    RemoveWithSpark(pizza);
    return true;
}

static bool DanceToBoomBox(const Ref<PickupRefs>& box, const SavedPickup& saved)
{
    GameInst& game = *GameCode::Game;
    if (IsDancing() || !game.Player->UseAbilityByType(eAbility::BoomBox))
        return false;
    box->IsPicked = true;
    game.PickupActivate(saved, {.PlayAudio = true});
    ClearTheFloor(*box);
    return true;
}

static bool ThrowCucumber(const Ref<PickupRefs>& cucumber)
{
    PlayerInst& player = *GameCode::Game->Player;
    if (!std::exchange(cucumber->HasHealed, true))
        player.HealUpPercent(1, {.Text = true, .FX = true});
    if (!IsDancing() && !player.IsDoingAbility()) {
        cucumber->IsPicked = true;
        player.ThrowCucumber(cucumber);
    }
    return false;
}

static bool LoadWeapon(const Ref<PickupRefs>& weapon, SavedPickup& saved)
{
    saved.IsNew |= !saved.IsFound;
    const int charges = saved.IsFound ? GameParams::PICKUP_LEVEL_USES : FirstUses;
    GameCode::Game->PickupActivate(saved, {.PlayAudio = true, .SpawnText = true, .AddToFront = true, .UseCount = charges});
    weapon->IsPicked = true;
    return true;
}

static bool UsePickup(const Ref<PickupRefs>& pickup, SavedPickup& saved)
{
    switch (saved.Type) {
    case ePickup::BasketBall:
        return ThrowBall(pickup);
    case ePickup::Pizza:
        return EatPizza(pickup);
    case ePickup::BoomBox:
        return DanceToBoomBox(pickup, saved);
    case ePickup::Cucumber:
        return ThrowCucumber(pickup);
    case ePickup::BaseballBat:
    case ePickup::Nuckles:
    case ePickup::Pepper:
    case ePickup::Electrix:
        return LoadWeapon(pickup, saved);
    case ePickup::None:
    case ePickup::Count:
        break;
    }
    return false;
}

static void ShowOnFighter(eSpawnable effect)
{
    GameInst& game = *GameCode::Game;
    const PlayerInst& player = *game.Player;
    game.SpawnItem(effect, player.BodyBounds().Center.XY(),
        {.Lifetime = 4, .Parent = player.RefsValue->T, .SortOrder = player.BodySortOrder() + ChildFXOrder, .GetPosition = [] {
             return GameCode::Game->Player->BodyBounds().Center.XY();
         }});
}

// The fighter holds the weapon up.
static Routine PickupFXCR(Ref<PickupRefs> pickup, Ref<PickupDef> data)
{
    constexpr float Dark = 0.2f, TintTime = 0.25f, RiseHeight = 50;
    GameInst& game = *GameCode::Game;
    PlayerInst& player = *game.Player;
    game.SmoothTintColor({Dark, Dark, Dark, 1}, TintTime, eTime::Game);
    player.PlayAnimation(eAnimTag::Pickup | eAnimTag::Effect);
    if (data->Type == ePickup::BaseballBat)
        player.PlaySyncedAnimation(eAnimTag::Pickup_1 | eAnimTag::Idle);
    player.SetOutline(true, data->Outline1, data->Outline2);
    player.SetRenderer(eActorRenderer::HealthBar, false);
    game.UI->Hud->DisableInteraction();
    if (pickup) {
        SetX(pickup->T, player.Position().x);
        GameCode::JuiceMoveItLocal(
            pickup->T, GameCode::ToOffset(Vec2{0, RiseHeight}), TintTime, eTime::Game, game.Curves->fastToSlow);
    }
    co_await GameCode::Wait(1);

    game.UI->Hud->EnableInteraction();
    game.RestoreTint(TintTime, eTime::Game);
    player.SetOutline(false);
    player.SetRenderer(eActorRenderer::HealthBar, true);
    if (pickup) {
        game.SpawnItem(eSpawnable::HitSpark_1, pickup->T->Position2(), {.ScaleTo = 2.f});
        GameCode::DestroyIt(&pickup->Owner());
    }
}

// Shows the weapon that the fighter has found. Afterwards he strikes with it at once.
static void ShowWeapon(const Ref<PickupRefs>& weapon, const Ref<PickupDef>& data)
{
    GameCode::Game->RunCutscene(PickupFXCR(weapon, data), [data, canStrike = !IsDancing()](bool isWhole) {
        if (isWhole && canStrike)
            GameCode::Game->Player->Attack(data->GetAttack(), {.Force = true});
    });
}

// Returns whether the fighter has to finish an ability before he can use the pickup: it would cut the ability short.
static bool MustWait(ePickup type)
{
    return type != ePickup::Pizza && type != ePickup::Cucumber && GameCode::Game->Player->IsDoingAbility() && !IsDancing();
}

static void TouchPickup(const Ref<PickupRefs>& pickup)
{
    GameInst& game = *GameCode::Game;
    const ePickup type = ePickup(pickup->TypeId);
    if (type <= ePickup::None || type >= ePickup::Count)
        return RemoveWithSpark(pickup);
    const Ref<PickupDef> data = PickupDef::Get(type);
    SavedPickup& saved = *game.SaveData->GetPickup(type);
    game.Player->KillActiveAbility(eAbility::DashForward);
    pickup->IsCarried = MustWait(type);
    if (pickup->IsCarried)
        return SetX(pickup->T, game.Player->Position().x);
    const bool isUsed = UsePickup(pickup, saved);
    saved.IsFound = true;
    if (isUsed)
        game.Quests->Tick(eQuest::UsePickup, 1, QuestContext::Default().SetPickup(type));
    if (data->SpawnChildFX != eSpawnable::None)
        ShowOnFighter(data->SpawnChildFX);
    if (!data->IsSpecialItem())
        ShowWeapon(pickup, data);
}

// Spawning the next pickup

ePickup GameInst::GetNewPickupId(const LevelDef& levelData) const
{
    const ePickup pickup = levelData.PickupFound;
    return pickup != ePickup::None && !SaveData->IsPickupFound(pickup) ? pickup : ePickup::None;
}

bool GameInst::IsPickupOpen(const SavedPickup& pickup)
{
    return pickup.IsFound && !pickup.Data()->IsSpecialItem() && !pickup.Data()->IsDisabled;
}

// Spawns a kind of pickup that the player does not know yet. Meanwhile the street is dark, and time slow.
static void IntroducePickup(ePickup pickup)
{
    static constexpr float Dim = 0.25f, DimTime = 0.1f;
    GameInst& game = *GameCode::Game;
    game.SpawnPickup(
        pickup, Vec3(game.Player->Position().x + FirstDistance, game.Level->GroundY, 0), {.FadeIt = true, .PopIt = true});
    game.SaveData->ResetPickupTimer();
    game.SmoothSetColor({Dim, Dim, Dim, 1}, DimTime);
    GameCode::SlowMotion(0.05f, 0, 2, [] { GameCode::Game->SmoothSetColor(Colors::White, DimTime); });
}

// Spawns any weapon that the player knows. The longer a weapon has not come, the more likely it is.
static void SpawnKnownPickup()
{
    GameInst& game = *GameCode::Game;
    List<Ref<SavedPickup>> open;
    for (const Ref<SavedPickup>& saved : game.SaveData->Pickups)
        if (GameInst::IsPickupOpen(*saved))
            open.push_back(saved);
    if (open.empty())
        return;
    const Ref<SavedPickup> chosen = open[size_t(ZintRandom::GetWeightedChoice(open))];
    for (const Ref<SavedPickup>& saved : open)
        ++saved->Weight;
    chosen->Weight = 0;
    game.SpawnPickup(chosen->Type);
    game.SaveData->ResetPickupTimer();
}

void GameInst::TickPickups(float dt, float dtUnscaled)
{
    SaveData->PickupTimer -= dt;
    const Bounds body = Player->BodyBounds();
    for (int i = ActivePickups.Count() - 1; i >= 0; --i) {
        const Ref<PickupRefs> pickup = ActivePickups[size_t(i)];
        if (!pickup || !pickup->T) {
            ActivePickups.RemoveAt(size_t(i));
            continue;
        }
        if (pickup->T->Position().x < Camera->Min.x - Camera->Extents.x) {
            ActivePickups.RemoveAt(size_t(i));
            GameCode::DestroyIt(&pickup->Owner());
            continue;
        }
        TickPickupRef(*pickup, dtUnscaled);
        if (!pickup->IsPicked && (pickup->IsCarried || ZintMath::IsOverlappingAABB(pickup->C->Update(), body)))
            TouchPickup(pickup);
    }
    const LevelDef& level = *CurrentLevelData();
    if (!ActivePickups.empty() || !level.IsPickupAllowed())
        return;
    if (const ePickup unknown = GetNewPickupId(level); unknown != ePickup::None) {
        if (Battle->CanSpawnNewPickup())
            IntroducePickup(unknown);
    } else if (SaveData->PickupTimer <= 0)
        SpawnKnownPickup();
}

void GameInst::CheckPickupTip()
{
    const auto isKnownWeapon = [](const Ref<SavedPickup>& saved) { return saved->IsFound && !saved->Data()->IsSpecialItem(); };
    if (GameParams::PICKUPS_ENABLED && !Tips->IsSeen(eTip::Pickups) && std::ranges::any_of(SaveData->Pickups, isKnownWeapon))
        Tips->Check(eTip::Pickups);
}
