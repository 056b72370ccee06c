/*
 * Advances the enemies each frame, takes single enemies out of the battle, and holds the
 * arithmetic that turns base values and levels into attributes of enemies and pets. The boss
 * rating at the end builds on that arithmetic: it reads a boss's attributes with the number of
 * cleared waves as level, then weighs them against the damage of the fighter, his abilities and
 * his pet. InitAttribMuls has to run before attributes are read, since the logarithmic scaling
 * takes its factor from EnemyAttribMuls.
 */
#include "Game/GameInst.h"
#include "Combat/Actors/CollisionBox.h"
#include "Combat/Actors/StandAside.h"
#include "Combat/Battle/GameBattle.h"
#include "Combat/Enemies/CrowdFan.h"
#include "Combat/Enemies/EnemyInst.h"
#include "Combat/Pets/PetInst_Base.h"
#include "Combat/Player/PlayerInst.h"
#include "Data/Defs/AbilityDef.h"
#include "Data/Defs/EnemyDef.h"
#include "Data/Defs/PetDef.h"
#include "Data/GameData.h"
#include "Data/GameMisc.h"
#include "Save/Records/SavedAbilitySlot.h"
#include "Save/Records/SavedData.h"
#include "Util/GameMath.h"

// Draws a boss or miniboss beside the fighter, who would otherwise hide most of him.
static void ShowBesideFighter(const EnemyInst& boss)
{
    constexpr float FighterRoom = 22;
    const bool isFighting = GameCode::Game->IsPlaying() && !boss.IsDead() && !boss.IsKnocked();
    const float way = boss.Position().x - GameCode::Game->Player->Position().x;
    // copysign yields 1 or -1 even if both stand at the same x, so there is always a side to step
    // to. Outside a fight the room is 0, which lets the picture return to its own place.
    StandAside(
        boss, std::copysign(1.f, way), isFighting ? boss.RefsValue->HitBox->Size.x / 2 + FighterRoom : 0, isFighting ? 1 : 3);
}

// An enemy whose body disappears leaves the list in its own Tick. The enemy after it then misses this frame.
void GameInst::TickEnemies(float dt, bool tickState)
{
    const List<Ref<EnemyInst>>& enemies = Battle->Enemies;
    // The index and the fresh Count() in each pass matter: a Tick may shorten the list, which
    // would invalidate the iterators of a range loop.
    for (int i = 0; i < enemies.Count(); ++i)
        enemies[size_t(i)]->Tick(dt, tickState);
    // A pass of its own, so that the pictures are placed by the positions that all enemies have
    // after their ticks.
    for (const Ref<EnemyInst>& enemy : enemies)
        if (enemy->IsBOMB() && enemy->RefsValue)
            ShowBesideFighter(*enemy);
    FanOutCrowd();
}

void GameInst::KillEnemy(const Ref<EnemyInst>& enemy)
{
    if (!enemy)
        return;
    const Ref<EnemyInst> gone = enemy; // a copy: the caller's reference may be the one in the list
    gone->DestroySelf();
    std::erase(Battle->Enemies, gone);
    Objects::Retire(*gone);
}

// Attributes

void GameInst::InitAttribMuls()
{
    for (float& mul : EnemyAttribMuls)
        mul = 1;
    for (float& mul : PlayerAttribMuls)
        mul = 1;
    // These follow the loops, which would otherwise set them back to 1.
    PlayerAttribMuls[eAttrib::ATK] = 0.918f;
    PlayerAttribMuls[eAttrib::INT] = 0.922f;
}

float GameInst::GetEnemyAttribValue(eAttrib attrib, float valueBase, float valueGrowth, int atLevel) const
{
    const float level = float(atLevel);
    // Attributes other than MaxHP and ATK grow logarithmically and leave here. EnemyAttribMuls has
    // no effect on the two that go on.
    if (attrib != eAttrib::MaxHP && attrib != eAttrib::ATK) // a level 0 has no logarithm
        return GameCode::GetLogScaledValue(valueBase, valueGrowth, std::max(atLevel, 1), EnemyAttribMuls[attrib]);
    // Events use one fixed line for both attributes; valueGrowth and the gameplay settings play no
    // part.
    if (SaveData->IsInsideEvent)
        return GameCode::GetLinearScaledValue(150, 215, atLevel) * valueBase;
    const GameplaySettings& growth = *Datas->Misc->Gameplay;
    // The truncated term adds whole steps only, so the steepness jumps at multiples of MAGIC_4. At
    // level 1 the factor (level - 1) is 0, which leaves MAGIC_1 * valueBase.
    const float steepness = level / growth.MAGIC_3 + std::trunc(level / growth.MAGIC_4);
    return (growth.MAGIC_1 + (growth.MAGIC_2 + steepness * level) * (level - 1)) * valueBase;
}

float GameInst::GetEnemyAttribValue(const AttribDef& attrib, int atLevel) const
{
    return GetEnemyAttribValue(attrib.Type, attrib.ValueBase, attrib.ValueGrowth, atLevel);
}

// Level 1 gives the plain base value. ATK and INT also gain 1% per power level and a share of the
// fighter's own value: at level 10 and power level 20 that is 1.2 times the pet's value plus 60%
// of the fighter's.
float GameInst::GetPetAttribValue(const AttribDef& attrib, int level, int powerLevel) const
{
    const float value = attrib.ValueBase + float(level - 1) * attrib.ValueGrowth;
    if (attrib.Type != eAttrib::INT && attrib.Type != eAttrib::ATK)
        return value;
    return (1 + 0.01f * float(powerLevel)) * value + Player->GetAttribValue(attrib.Type) * (0.5f + 0.01f * float(level));
}

// How hard a boss is for the fighter

static float GetPlayerDamageRate(const GameInst& game)
{
    const PlayerInst& player = *game.Player;
    float abilities = 0;
    // Empty slots, slots that are not equipped and ids without a definition all end up as null
    // here and add nothing.
    for (const Ref<SavedAbilitySlot>& slot : game.SaveData->GetAbilities())
        if (const Ref<AbilityDef> ability = slot && slot->IsEquipped() ? game.Datas->Abilities->GetById(slot->Id) : nullptr)
            abilities += ability->ValueBase + player.GetAttribValue(eAttrib::INT) * ability->ValueMul;
    float rate = player.GetAttribValue(eAttrib::ATK) * 4.5f + abilities * 0.33f;
    if (game.SaveData->EquippedPet != ePet::None) {
        const ActorInst& pet = *game.Pet;
        rate += pet.GetAttribValue(eAttrib::ATK) * pet.GetAttribValue(eAttrib::ATKSpeed) + pet.GetAttribValue(eAttrib::INT);
    }
    return rate;
}

eEnemyDifficulty GameInst::GetBossDifficulty(eEnemy enemyType, int wavesCleared) const
{
    if (IsTutorial())
        return eEnemyDifficulty::Normal;
    const Ref<EnemyDef> boss = EnemyDef::Get(enemyType);
    const auto valueOf = [&](eAttrib type) {
        const AttribDef* attrib = boss->GetAttrib(type);
        return attrib ? GetEnemyAttribValue(*attrib, wavesCleared) : 0;
    };
    // Seconds that the fighter needs against seconds that the boss needs
    const float playerTime = valueOf(eAttrib::MaxHP) / GetPlayerDamageRate(*this);
    const float bossTime = Player->GetMaxHealth() / (valueOf(eAttrib::ATK) * valueOf(eAttrib::ATKSpeed));
    // Example: a boss who lasts 90 seconds and needs 10 seconds to beat the fighter gives 9, which
    // is VeryHard. The checks below run from the highest limit down, so their order matters.
    const float ratio = playerTime / bossTime;
    if (!(ratio < 18)) // true also if a damage rate is 0
        return eEnemyDifficulty::Insane;
    if (ratio >= 10)
        return eEnemyDifficulty::Impossible;
    if (ratio >= 4)
        return eEnemyDifficulty::VeryHard;
    return ratio >= 2 ? eEnemyDifficulty::Hard : eEnemyDifficulty::Normal;
}
