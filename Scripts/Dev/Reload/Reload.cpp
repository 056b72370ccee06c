#include "Dev/Reload/Reload.h"
#include "Combat/Battle/GameBattle.h"
#include "Combat/Enemies/EnemyInst.h"
#include "Combat/Pets/PetInst_Base.h"
#include "Combat/Player/PlayerInst.h"
#include "Data/Defs/AbilityDef.h"
#include "Data/GameData.h"
#include "Data/Texts/GameLOC.h"
#include "Dev/Reload/GamePatcher.h"
#include "Frame/EntryPoints.h"
#include "Frame/GameEngine.h"
#include "Frame/Globals.h"
#include "Frame/ZintResources.h"
#include "Game/GameInst.h"
#include "Game/World/GameLevel.h"
#include "Online/Services/AdManager.h"
#include "Presentation/Juice/Juice.h"
#include "Presentation/Juice/NumericModifierJuice.h"
#include "Presentation/Screens/GameUI.h"
#include "Presentation/Screens/UIElement.h"
#include "Save/Records/SavedData.h"
#include "Scene/Scene.h"
#include "UI/Canvas.h"

using namespace GameCode;

// Clears the definitions that saved records have cached, and finds those of the street and of equipped abilities again.
static void LookUpDefinitionsAgain()
{
    GamePatcher::DropCaches();
    if (Game->Level->Data)
        Game->Level->Data = LevelDef::Get(Game->Level->Data->Type);
    List<Ref<SavedAbilitySlot>> slots; // those of the main game and of the event
    ZintObject::FindInstancesOfType(slots);
    for (const Ref<SavedAbilitySlot>& slot : slots)
        if (slot->IsEquipped())
            slot->Data = Datas->Abilities->GetById(slot->Id);
}

void GameCode::PFN_OnReload(Ref<IPlatform> platformServices, eReloadState state)
{
    if (state != eReloadState::ReloadEnded)
        return;
    Platform = platformServices;
    GamePatcher::PatchAll();
    Game = FindObject<GameInst>(GameEngine::Game.Id());
    if (!Game)
        return;
    ++Game->ReloadCount;
    GameEngine::Game = Game;
    AssignGlobals();

    for (const Ref<UIElement>& screen : List<Ref<UIElement>>(UI->ActiveElements))
        screen->SetCallbacks();
    if (UI->Overlay)
        UI->Overlay->SetCallbacks();
    Game->LOC->Initialize(Game->SaveData->Language);
    Datas->Initialize(); // after the texts: some of its records hold them
    Game->TuneTables();
    LookUpDefinitionsAgain();

    Game->Player->OnReload();
    if (Game->Pet)
        Game->Pet->OnReload();
    Game->Player->RebuildAttribsCache(); // also the pet's
    for (const Ref<EnemyInst>& enemy : Game->Battle->Enemies)
        enemy->OnReload();
    Objects::FreeRetired(Clock::RealTime());
    Game->Resources->UnloadUnused();
}

std::string_view Reload::WaitsFor()
{
    if (!Game || !GameEngine::Game)
        return {};
    if (!Game->IsPlaying() || Game->IsMastery || Game->Player->IsDead())
        return "the scene to end";
    if (UI->ActiveElements.size() != 1 || !UI->IsHudActive() || UI->Overlay || UI->IsPointerActive
        || GameEngine::Instance->IsInterruptedByExternalApp())
        return "all screens to close";
    if (Clock::TimeScale() != 1 || Game->Player->GetActiveAbility())
        return "the fighter to finish";
    return {};
}

void Reload::ComeToRest()
{
    if (Game && GameEngine::Game) {
        JuiceFinishAll();
        for (const Ref<UIElement>& screen : UI->AllElements)
            if (screen->IsLoaded() && screen->IsClosed())
                screen->Forget();
    }
    Scene::EndFrame();
    Routines::DestroyAll();
}

void Reload::BindAgain()
{
    List<Ref<NumericModifierJuice>> modifiers;
    ZintObject::FindInstancesOfType(modifiers);
    for (const Ref<NumericModifierJuice>& modifier : modifiers)
        if (const Ref<CanvasGroup> healthBar = Cast<CanvasGroup>(modifier->Target))
            modifier->SetValue = [healthBar](float value) { healthBar->Alpha = value; };
    if (AdManager::Instance)
        AdManager::Instance->Initialize([](bool isWatching) {
            if (GameEngine::Instance)
                GameEngine::Instance->SetInterruptedByExternalApp(isWatching);
        });
}
