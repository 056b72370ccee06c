#include "Combat/Player/PlayerInst.h"
#include "Combat/Abilities/AbilityInst.h"
#include "Combat/Actors/CollisionBox.h"
#include "Combat/Actors/HitBoxes.h"
#include "Combat/Player/PlayerAutoInst.h"
#include "Data/Colors.h"
#include "Data/Defs/LevelDef.h"
#include "Data/LayerIDs.h"
#include "Frame/Globals.h"
#include "Frame/ZintResources.h"
#include "Game/GameInst.h"
#include "Game/World/GameCamera.h"
#include "Presentation/Animation/PalleteRenderer.h"
#include "Presentation/Animation/ZintAnimClip.h"
#include "Presentation/Juice/ColorJuice.h"
#include "Presentation/Juice/Juice.h"
#include "Render/SpriteRenderer.h"
#include "Util/ZintTransformExtensions.h"

// Between the edges of the view and the fighter's middle, so that his body and his health bar are seen whole.
constexpr float StreetMargin = 24;
constexpr float StopDistance = 8; // a running fighter stops this far before StreetMargin
constexpr float PickupBarHeight = 2;

// Creation

void PlayerInst::Initialize()
{
    const Ref<SceneObject> view = GameCode::SpawnPrefab(AB::player, "Hero_1", {});
    RefsValue = view->Find<PlayerRefs>();
    PlayerRefs& refs = *Refs();
    refs.AlertR->Owner().SetActive(false);
    InitialBodyPos = refs.BodyT->LocalPosition2();
    InitialHPBarLocalY = refs.HealthBarT->LocalPosition2().y;
    MakeOutlines();

    refs.HitBox->IsEnabled = true;
    refs.AttackBox->IsEnabled = false;
    SetShadowColor();
    refs.PickupBarFill->SetColor(Colors::Red);
    refs.PickupBarFillT->SetLocalScale({refs.PickupBarFillT->LocalScale().x, PickupBarHeight, 1});
    SetPosition({});
    DamageJuice = ColorJuice::Damage(*this);

    ZintResources& resources = *GameCode::Game->Resources;
    const auto clips = resources.GetAsset<ZintAnimStorage>(AB::player, "Hero_1_Animations", ".asset");
    BodyAnim = ZintAnimator(clips, refs.BodyT, refs.BodyR, refs.AttackBox, InitialBodyPos);
    const auto effects = resources.GetAsset<ZintAnimStorage>(AB::effects, "Effects_1_Animations", ".asset");
    SyncedAnimator = ZintAnimator(effects, refs.EffectT, refs.EffectR, nullptr, InitialBodyPos);
    OnReload();
    refs.BodyPR->SetRow(0);
    Auto = New<PlayerAutoInst>();
    LoadGearSheets();
}

void PlayerInst::OnReload()
{
    BodyAnim.OnFrameEnter
        = [this](ZintAnimClip& clip, const ZintAnimFrame& frame, int index) { OnPlayerFrame(clip, frame, index); };
}

void PlayerInst::Reset(const LevelSpawnInfo& spawnInfo)
{
    PlayerRefs& refs = *Refs();
    EndMoves();
    Flags = 0;
    CanAttack = true;
    SetPosition(spawnInfo.EntryPoint);
    for (const Ref<SpriteRenderer>& renderer : refs.Renderers)
        renderer->SetSorting(SortLayerIDs::Default, renderer->SortingOrder());
    SetSortOrder(0);
    SetBodyColor(Color::White());
    refs.T->Owner().SetActive(true);
    refs.BodyT->SetLocalPosition(Vec2{0, InitialBodyPos.y});
    refs.BodyT->SetLocalEulerZ(0);
    refs.BodyT->SetLocalScale({1, 1, 1});
    InvincibleTimer = 0;
    SetFlicker(0);
    SetPickupBar();
    RebuildAttribsCache();
    ResetHealth();
    ApplyGearVisuals();
    UpdateGearSprites();
    Auto->Reset();
}

int PlayerInst::Layer() const
{
    return RefsValue->T->Owner().Layer;
}

// Ticking the fighter

void PlayerInst::TickMain(float dt)
{
    TickKO(dt);
    TickAnimations(dt);
    TickShadow();
    TickClothes();
    TickOutline(dt);
    if (!IsDead()) {
        TickCollision();
        TickState(dt);
        TickAbilityInstances(dt);
        TickAutoPilot(dt);
        TickInvincible(dt);
        TickFlicker(dt);
        TickHealthBar();
    }
    HoldWithinStreet();
    rim.Tick(*Refs());
}

void PlayerInst::TickCutscene(float dt)
{
    TickAnimations(dt);
    TickClothes();
    TickKO(dt);
    TickState(dt);
    TickFlicker(dt);
    TickAbilityInstances(dt);
    TickOutline(dt);
    rim.Tick(*Refs());
}

void PlayerInst::TickShadow()
{
    SetLocalX(RefsValue->ShadowT, RefsValue->BodyT->LocalPosition2().x);
}

// The flash of a hit colours only the body. This gives the clothes the same colour.
void PlayerInst::TickClothes()
{
    if (GameCode::JuiceExists(DamageJuice)) // the flash is still listed in the frame of its last colour
        SetBodyColor(BodyColor());
}

void PlayerInst::HoldWithinStreet()
{
    const GameCamera& camera = *GameCode::Game->Camera;
    const float left = camera.Min.x + StreetMargin, right = camera.Max.x - StreetMargin;
    if (IsMoving() && GameCode::IsWithinRangeX(this, Facing() == eFacing::Left ? left : right, StopDistance))
        SetIdle();
    SetX(std::max(std::min(Position().x, right), left));
}
