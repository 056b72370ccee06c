#include "Sparring.h"
#include "Combat/Battle/GameBattle.h"
#include "Combat/Pets/PetInst_Real.h"
#include "Combat/Player/PlayerAutoInst.h"
#include "Combat/Player/PlayerInst.h"
#include "Frame/Globals.h"
#include "Game/GameInst.h"
#include "Game/World/GameCamera.h"
#include "Game/World/GameLevel.h"
#include "Save/Records/SavedData.h"

constexpr int CrowdLevel = 14; // strong enough to survive several hits
constexpr float CrowdPlaces[] = {30, -30, 58, -62, 84, -96, 118, -128};

List<std::string> Sparring::Moves()
{
    List<std::string> names;
    for (int type = 1; type < int(eAbility::Count); ++type)
        if (eAbility(type) != eAbility::Mastery && eAbility(type) != eAbility::ThrowBall
            && eAbility(type) != eAbility::DashForward)
            names.push_back(EnumName(eAbility(type)));
    for (int type = 1; type < int(ePet::Count); ++type)
        names.push_back(EnumName(ePet(type)));
    return names;
}

void Sparring::ClearStreet()
{
    GameInst& game = *GameCode::Game;
    game.Battle->KillAllEnemies(false);
    game.Battle->SubState = eBattleSubstate::Waiting;
    game.Battle->SetSpawnDistance(1e9f);
    game.KillProjectiles();
    game.KillActivePickups();
}

void Sparring::HoldFighter()
{
    PlayerInst& fighter = *GameCode::Game->Player;
    fighter.Auto->SetIdle(1);
    if (fighter.IsMoving())
        fighter.SetIdle();
    if (!fighter.IsDead())
        fighter.ResetHealth();
}

List<Ref<EnemyInst>> Sparring::GatherCrowd()
{
    GameInst& game = *GameCode::Game;
    ClearStreet();
    HoldFighter();
    for (const float x : CrowdPlaces)
        game.Battle->SpawnEnemy(eEnemy::Zombie, CrowdLevel, {game.Player->Position().x + x, game.Level->GroundY},
            {.Facing = x > 0 ? eFacing::Left : eFacing::Right});
    return game.Battle->Enemies;
}

static void SetOn(ePet type, const Ref<EnemyInst>& target, eFacing facing)
{
    GameInst& game = *GameCode::Game;
    game.SaveData->UnlockPet(type);
    if (!game.IsPetEquipped(type))
        game.SetEquippedPet(type);
    PetInst_Real& pet = *Cast<PetInst_Real>(game.Pet);
    pet.SetPosition(target->Position() - Vec2{18 * float(facing), 0});
    target->SetIdle(eAnimTag::Nothing, 2); // the enemy stands still for two seconds, or it would walk past a slow pet
    pet.Target = target;
    pet.AbilityCooldown = -1;
    pet.SetState(ePetState::Chill);
    pet.SetState(ePetState::Attack);
}

List<Ref<EnemyInst>> Sparring::Begin(const std::string& move, eFacing facing)
{
    GameInst& game = *GameCode::Game;
    const List<Ref<EnemyInst>> crowd = GatherCrowd();
    game.Player->SetFacing(facing);
    if (const std::optional<ePet> pet = FindEnum<ePet>(move))
        SetOn(*pet, crowd[facing == eFacing::Right ? 2 : 3], facing);
    else if (const eAbility ability = FindEnum<eAbility>(move).value();
             ability == eAbility::BoomBox || ability == eAbility::ThrowCucumber)
        game.SpawnPickup(
            ability == eAbility::BoomBox ? ePickup::BoomBox : ePickup::Cucumber, Vec3(game.Player->Position() + Vec2{0, 8}));
    else
        game.Player->UseAbilityByType(ability);
    return crowd;
}
