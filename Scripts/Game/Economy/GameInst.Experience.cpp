#include "Game/GameInst.h"
#include "Combat/Player/PlayerInst.h"
#include "Combat/Projectiles/SpawnableInst.h"
#include "Data/DamageParams.h"
#include "Data/Defs/AbilityDef.h"
#include "Data/Defs/AttackDef.h"
#include "Data/Defs/GameXPData.h"
#include "Data/GameData.h"
#include "Frame/Globals.h"
#include "Frame/Scheduling.h"
#include "Game/World/GameCamera.h"
#include "Online/Server/GameSessionStats.h"
#include "Online/Services/GameMetrics.h"
#include "Presentation/Juice/Juice.h"
#include "Presentation/Juice/ShakeJuice.h"
#include "Save/Records/SavedData.h"
#include "UI/Run/UIHud.h"
#include "Util/ZintMath.h"

constexpr float LevelUpRadius = 128;
constexpr float LevelUpPower = 5; // times the fighter's attack
// The first level-up takes this share of each enemy's health, to show what a level is worth.
constexpr float FirstLevelUpShare = 0.9f;
constexpr int LevelUpFXOrder = 10;

// Adds experience, but one level at most: the rest is lost. Returns false if there is nothing more to gain.
static bool Climb(const GameXPData& ladder, int increment, int& level, int& xp, float& share)
{
    if (ladder.IsMaxLevel(level))
        return false;
    const XPDef& next = *ladder.GetDef(level + 1);
    const int missing = next.ReqXPTotal - xp;
    if (missing <= 0)
        return false;
    xp += std::min(increment, missing);
    share = increment < missing ? ZintMath::Remap01(float(missing - increment), float(next.ReqXPLocal), 0, 0, 1) : 0;
    if (increment >= missing)
        level = ladder.GetLevelFromXP(xp);
    return true;
}

bool GameInst::ModPlayerXP(int increment)
{
    SavedProgressXP& progress = SaveData->GetProgressXP();
    const int previous = progress.PlayerLevel;
    if (Climb(*Datas->PlayerLevels, increment, progress.PlayerLevel, progress.PlayerXP, progress.PlayerXPNormalizedP))
        UIHud::SetDirty(eHudPortion::PlayerLVL);
    if (progress.PlayerLevel == previous)
        return false;
    OnPlayerLevelUp(progress.PlayerLevel, previous);
    return true;
}

bool GameInst::ModBeltXP(int increment)
{
    SavedProgressXP& progress = SaveData->GetProgressXP();
    const int previous = progress.BeltLevel;
    Climb(*Datas->BeltLevels, increment, progress.BeltLevel, progress.BeltXP, progress.BeltXPNormalizedP);
    if (progress.BeltLevel == previous)
        return false;
    OnBeltLevelUp(progress.BeltLevel, previous);
    return true;
}

void GameInst::OnBeltLevelUp(int newLevel, int)
{
    if (const Ref<AbilityDef> ability = Datas->Abilities->GetAtBeltLevel(newLevel))
        OnAbilityUnlocked(ability);
    Metrics->SubmitBeltLevel(newLevel);
    ++SessionStats->BeltLevelsGained;
}

void GameInst::ForceLevelUp()
{
    const int level = SaveData->GetProgressXP().PlayerLevel;
    if (!Datas->PlayerLevels->IsMaxLevel(level))
        ModPlayerXP(Datas->PlayerLevels->GetDef(level + 1)->ReqXPTotal);
}

void GameInst::OnPlayerLevelUp(int newLevel, int previousLevel)
{
    Player->ResetHealth();
    if (IsTutorial() && previousLevel == 1)
        ExplosiveDamageV1(Player->Position(), FirstLevelUpShare, LevelUpRadius, eDamageFlags::PercentageBased);
    else
        ExplosiveDamageV1(
            Player->Position(), Player->GetAttribValue(eAttrib::ATK) * LevelUpPower, LevelUpRadius, eDamageFlags::None);
    const Ref<SpawnableInst> effect = LevelUpFX(*Player);
    SpawnLevelUpText(Player->Position().x);
    GameCode::SlowMotion(0.5f, 0.25f, 0.5f);
    levelsBeingShown.push_back(newLevel);
    GameCode::RunWhen([effect] { return !effect || effect->IsDestroyed(); },
        [this] {
            UnlockForNewLevels();
            SaveGame(false); // the level itself may be in the file already, if it came with a wave's last enemy
        });
    Metrics->SubmitPlayerLevel(newLevel);
    ++SessionStats->PlayerLevelsGained;
}

// Gives the player what his new levels unlock: once they have been shown, or when he quits before that.
void GameInst::UnlockForNewLevels()
{
    for (const int level : std::exchange(levelsBeingShown, {})) {
        if (const Ref<AbilityDef> ability = Datas->Abilities->GetAtPlayerLevel(level))
            OnAbilityUnlocked(ability);
        if (const Ref<AttackDef> attack = Datas->Attacks->GetAtPlayerLevel(level))
            OnSpecialUnlocked(attack);
    }
}

Ref<SpawnableInst> GameInst::LevelUpFX(ActorInst& actor)
{
    const Ref<GameCamera> camera = Camera;
    GameCode::JuiceByForce([camera] { return camera->Shake(eCameraShake::SuperPowerful, eTime::Real); });
    return SpawnItem(eSpawnable::LevelUpFX, actor.Position(),
        {.Parent = actor.RefsValue->T, .Shift = actor.Shift(), .SortOrder = actor.BodySortOrder() + LevelUpFXOrder});
}
