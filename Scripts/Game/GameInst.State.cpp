#include "Game/GameInst.h"
#include "Combat/Battle/GameBattle.h"
#include "Combat/Pets/PetInst_Base.h"
#include "Combat/Player/GameInput.h"
#include "Combat/Player/PlayerInst.h"
#include "Core/Clock.h"
#include "Data/Defs/LanguageDef.h"
#include "Data/Defs/LevelDef.h"
#include "Data/GameData.h"
#include "Frame/Globals.h"
#include "Frame/IPlatform.h"
#include "Frame/Scheduling.h"
#include "Frame/ZintResources.h"
#include "Game/Views/ActorRefs.h"
#include "Game/World/GameCamera.h"
#include "Presentation/Screens/GameUI.h"
#include "Presentation/Views/UIRootRefs.h"
#include "Render/Material.h"
#include "Save/Records/SavedData.h"
#include "UI/Run/UIHud.h"
#include "Util/ZintGameObjectExtensions.h"

constexpr float UntilToldOtherwise = std::numeric_limits<float>::max();
constexpr float EndsAtNextTick = 1e-5f;
constexpr float SlowFollow = 0.01f;

// Playing and cutscenes

bool GameInst::SetState(eGameState newState)
{
    if (newState == eGameState::Playing) {
        ReturnToPlaying(); // also when already playing: callers use it to refresh the screen and the enemies
        return true;
    }
    if (newState != eGameState::Cutscene || IsCutscene())
        return false;
    LeaveForCutscene();
    return true;
}

void GameInst::LeaveForCutscene()
{
    State = eGameState::Cutscene;
    Input->AttackQueueCount = 0;
    Player->EndMoves();
    Player->SetIdle(eAnimTag::Idle_1, -1);
    Player->SetFlicker(0);
    HideIfShown(Player->Refs()->EffectT);
    Pet->PlayIdle();
    PauseActiveScrolls();
    UIHud::SetDirty(eHudPortion::Abilities); // abilities cannot be used now: they would hit nobody, and still have to cool down
    MakeEnemiesWait();
}

// An enemy that has been knocked out falls, and lies until the fight goes on. Otherwise it would stand upright in the air.
void GameInst::MakeEnemiesWait()
{
    for (int i = 0; i < Battle->Enemies.Count(); ++i)
        if (const Ref<EnemyInst> enemy = Battle->Enemies[size_t(i)]; !enemy->IsAttacking() && !enemy->IsDown())
            enemy->SetIdle(eAnimTag::Nothing, UntilToldOtherwise);
}

void GameInst::ReturnToPlaying()
{
    State = eGameState::Playing;
    Camera->ResetFollow();
    ShowIfHidden(Player->Refs()->EffectT);
    ResumePausedScrolls();
    for (int i = 0; i < Battle->Enemies.Count(); ++i)
        if (const Ref<EnemyInst> enemy = Battle->Enemies[size_t(i)]; !enemy->IsDown())
            enemy->SetIdle(eAnimTag::Nothing, EndsAtNextTick);
    UIHud::SetDirty();
}

void GameInst::PushCutscene()
{
    if (CutscenePushCount++ == 0)
        SetState(eGameState::Cutscene);
}

void GameInst::PopCutscene()
{
    if (CutscenePushCount == 0)
        return;
    if (--CutscenePushCount == 0)
        SetState(eGameState::Playing);
}

bool GameInst::IsTutorial() const
{
    return SaveData->IsTutorial;
}

void GameInst::SetTutorial(bool value)
{
    SaveData->IsTutorial = value;
}

void GameInst::KillActivePickupsAndAbs()
{
    KillActivePickups();
    Player->KillActiveAbility();
}

void GameInst::Cleanup()
{
    KillDummies();
    KillProjectiles();
}

void GameInst::KillDummies()
{
    for (const Ref<ActorRefs>& dummy : DummyActors)
        if (dummy)
            GameCode::DestroyIt(Ref<Object>(&dummy->Owner()));
    DummyActors.clear();
}

// Time

float GameInst::GetGlobalTimeScale() const
{
    return Clock::TimeScale();
}

void GameInst::SetGlobalTimeScale(float value)
{
    if (!GlobalScaleLock)
        Clock::SetTimeScale(value);
}

void GameInst::InitTimeScales()
{
    GlobalScaleLock = false;
    Clock::SetTimeScale(1);
    GameTimeScale = 1;
    BattleTimeScale = 1;
    battleHolds = 0;
}

bool GameInst::CheckLastTime(float minWait, float& lastTime, eTime time) const
{
    const float now = time == eTime::Real ? FrameTimeUnscaled : FrameTime;
    if (!(now - lastTime > minWait))
        return false;
    lastTime = now;
    return true;
}

void GameInst::HoldBattle()
{
    ++battleHolds;
    BattleTimeScale = 0;
}

void GameInst::ReleaseBattle()
{
    battleHolds = std::max(battleHolds - 1, 0);
    BattleTimeScale = battleHolds ? 0 : 1;
}

DateTime GameInst::GetTimeNoCheat() const
{
    return GameCode::Platform->GetTimeNoCheat();
}

DateTime GameInst::GetTimeNoCheatUTC() const
{
    return GameCode::Platform->GetTimeNoCheatUTC();
}

int64_t GameInst::GetTimeNoCheatUnix() const
{
    return GetTimeNoCheatUTC().UnixSeconds();
}

// Notices

void GameInst::SetPending(ePendingFlags flag, bool value)
{
    PendingFlags = value ? PendingFlags | flag : PendingFlags & ~flag;
}

bool GameInst::ShouldNotifyLeaderboard() const
{
    return !SeenLBTab && !IsTutorial() && !SaveData->HasValidName();
}

bool GameInst::ShouldNotifyAbilities() const
{
    return !IsTutorial() && SaveData->HasDirtyAbilities();
}

bool GameInst::CanChangeFontMaterial() const
{
    const Ref<LanguageDef> language = Datas->GetLanguage(SaveData->Language);
    return !language || !language->CannotChangeMaterial;
}

// Materials, templates, engine objects

Ref<Material> GameInst::GetMaterial(const std::string& materialName)
{
    if (const auto found = LoadedMaterials.find(materialName); found != LoadedMaterials.end() && found->second)
        return found->second;
    const Ref<Material> source = Resources->GetAsset<Material>(AB::materials, materialName, ".mat");
    return source ? LoadedMaterials[materialName] = source->Clone() : nullptr;
}

Ref<Object> GameInst::SpawnCmp(const std::string& cmpName, Vec3 position, const TypeDesc& component)
{
    const Ref<SceneObject> cmp = GameCode::SpawnPrefab(AB::ui, "Cmp" + cmpName, position, UI->RootRefs->CmpParent);
    if (!cmp)
        return nullptr;
    UI->UpdateFonts(cmp->GetTransform(), eLanguage::English, SaveData->Language);
    for (Component* part : cmp->Components())
        if (part->Type().Is(component))
            return part;
    return nullptr;
}

void GameInst::TrackEngineObject(const Ref<Object>& target)
{
    if (target)
        TrackedEngineObjects[target.Id()] = target;
}

// The camera

void GameInst::ResetClampPoint()
{
    Camera->ClampPoint.x = Player->Position().x - Camera->Size.x;
}

static void SetCameraFollow(float value)
{
    GameCode::Game->Camera->SetFollow(value);
}

void GameInst::SmoothCameraFollow(float duration)
{
    GameCode::Run(GameCode::LerpIt(SetCameraFollow, SlowFollow, GameCamera::OriginalFollowPercent, duration, eTime::Real));
}
