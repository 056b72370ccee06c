#include "Game/GameInst.h"
#include "Combat/Actors/StatusEffectInst.h"
#include "Combat/Battle/GameBattle.h"
#include "Combat/Player/PlayerInst.h"
#include "Combat/Projectiles/SpawnableInst.h"
#include "Data/Defs/ScrollDef.h"
#include "Frame/Globals.h"
#include "Game/Economy/GameQuests.h"
#include "Game/Views/SpawnableRefs.h"
#include "Online/Services/GameMetrics.h"
#include "Presentation/Screens/GameUI.h"
#include "Render/SpriteRenderer.h"
#include "Save/Records/SavedData.h"
#include "UI/Run/UIHud.h"
#include "Util/ZintGameObjectExtensions.h"

constexpr int ScrollFXOrder = -10; // behind the fighter

// Using a scroll

bool GameInst::CanUseScroll(const Ref<SavedScroll>& scroll) const
{
    if (scroll->Count <= 0 || scroll->Type == eScroll::Revive)
        return false;
    if (scroll->Type != eScroll::Teleport)
        return scroll->Timer->IsStopped();
    return !IsCutscene() && !IsSubway && !Player->IsDead() && !Player->IsDoingAbility() && Battle->IsOnNormalWave();
}

static void ShowStatusIcon(SavedScroll& scroll, bool isShown)
{
    const Ref<GameUI> ui = GameCode::Game->UI;
    if (!ui || !ui->Hud || !ui->Hud->Refs)
        return; // at start-up
    scroll.StatusIconIndex = UIHud::StatusIconIndex_Scroll + int(scroll.Type) - int(eScroll::Fury);
    scroll.Flicker = 0;
    ui->Hud->SetStatusIcon(scroll.StatusIconIndex, isShown, nullptr, fmt::format("Hud_Scroll_{}", scroll.Data()->Id));
}

bool GameInst::UseScroll(const Ref<SavedScroll>& scroll)
{
    const bool isTeleport = scroll->Type == eScroll::Teleport;
    if (scroll->Count <= 0 || (isTeleport && !Battle->IsOnNormalWave()))
        return false;
    --scroll->Count;
    if (isTeleport)
        UseTeleportScroll(false);
    else if (const ScrollDef& data = *scroll->Data(); data.EffectDuration > 0) {
        scroll->Timer->Start(data.EffectDuration);
        AddStatusEffect(
            Player, data.EffectAttrib, data.EffectValue, data.EffectDuration, eStatusOperator::Mul, data.EffectTickRate);
        ShowStatusIcon(*scroll, true);
    }
    Quests->Tick(eQuest::UseScroll, 1, QuestContext::Default().SetScroll(scroll->Type));
    Metrics->SubmitScrollUse(scroll->Type);
    SaveData->ModStat(eStat::ScrollsUsed, 1);
    UseScrollFX(*scroll);
    return true;
}

void GameInst::UseScrollFX(SavedScroll& scroll)
{
    const int row = scroll.Data()->EffectPalleteRow;
    if (row == -1)
        return;
    const Ref<SpawnableInst> aura = SpawnItem(eSpawnable::UseScrollFX, {},
        {.Lifetime = scroll.Timer->Value,
            .Parent = Player->RefsValue->T,
            .SortOrder = Player->BodySortOrder() + ScrollFXOrder,
            .PalleteRow = row,
            .GetPosition = [] { return GameCode::Game->Player->BodyBounds().Center.XY(); }});
    if (!aura)
        return;
    scroll.FXId = aura->InstanceId();
    const int running = SaveData->GetActiveScrollCount(); // the auras of up to four scrolls are mirrored differently
    aura->Refs->R->SetFlip(running == 2 || running == 4, running == 3 || running == 4);
    if (IsCutscene()) // a tip is shown: the scroll's time starts when the tip ends
        aura->Timer.Pause();
}

// While scrolls run

static Ref<SpawnableInst> GetAura(const SavedScroll& scroll)
{
    const Ref<SpawnableInst> aura = scroll.FXId > 0 ? ZintObject::FindInstance<SpawnableInst>(scroll.FXId) : nullptr;
    return aura && !aura->IsDestroyed() ? aura : nullptr;
}

static void EndScroll(SavedScroll& scroll)
{
    if (const Ref<SpawnableInst> aura = GetAura(scroll))
        aura->Timer.Start(0);
    scroll.Timer->Stop();
    scroll.FXId = 0;
    if (scroll.Data()->EffectDuration > 0)
        ShowStatusIcon(scroll, false);
}

void GameInst::TickScrolls(float dt)
{
    for (const Ref<SavedScroll>& scroll : SaveData->Scrolls) {
        SavedTimer& timer = *scroll->Timer;
        if (!timer.IsTicking())
            continue;
        if ((timer.Value -= dt) <= 0)
            EndScroll(*scroll);
        else
            UI->Hud->FlickerStatusIcon(scroll->StatusIconIndex, timer.Value, scroll->Flicker, dt);
    }
}

// Ends paused scrolls, too: the game may have been saved in a cutscene, and a scroll's status effect is not saved.
void GameInst::KillActiveScrolls()
{
    for (const Ref<SavedScroll>& scroll : SaveData->Scrolls)
        if (!scroll->Timer->IsStopped())
            EndScroll(*scroll);
}

void GameInst::PauseActiveScrolls()
{
    for (const Ref<SavedScroll>& scroll : SaveData->Scrolls) {
        if (scroll->IsActive())
            scroll->Timer->Pause();
        if (const Ref<SpawnableInst> aura = GetAura(*scroll))
            aura->Timer.Pause();
    }
}

void GameInst::ResumePausedScrolls()
{
    for (const Ref<SavedScroll>& scroll : SaveData->Scrolls) {
        if (scroll->IsPaused())
            scroll->Timer->Resume();
        if (const Ref<SpawnableInst> aura = GetAura(*scroll))
            aura->Timer.Resume();
    }
}

void GameInst::SetActiveScrollsFX(bool value)
{
    for (const Ref<SavedScroll>& scroll : SaveData->Scrolls)
        if (const Ref<SpawnableInst> aura = GetAura(*scroll))
            SetActive(aura->Refs, value);
}
