#include "UI/Run/UIHud.h"
#include "Combat/Battle/GameBattle.h"
#include "Data/Colors.h"
#include "Data/CurvesAsset.h"
#include "Data/Defs/EnemyDef.h"
#include "Data/Defs/LevelDef.h"
#include "Data/Defs/WaveDef.h"
#include "Data/Defs/WaveRewardDef.h"
#include "Data/GameData.h"
#include "Data/Texts/Texts.h"
#include "Frame/Globals.h"
#include "Game/GameInst.h"
#include "Game/World/GameAudio.h"
#include "Game/World/GameLevel.h"
#include "Presentation/Controls/UIControls.h"
#include "Presentation/FloatingTexts/FightLayout.h"
#include "Presentation/Juice/Juice.h"
#include "Presentation/Screens/GameUI.h"
#include "Presentation/Views/UIHudRefs.h"
#include "Save/Records/SavedData.h"
#include "UI/Parts/Shown.h"
#include "Util/ListPool.h"

// The wave area of the HUD shows how far the level has come, or the boss, the frenzy or the train.

constexpr int TutorialSteps = 4; // steps on the wave bar: one for each wave
constexpr int LevelSteps = 15;
constexpr int MilestoneWaves = 6; // every sixth wave number is written in yellow
constexpr Color MilestoneColor{1, 1, 0.3f, 1};
constexpr float FrenzyTryWidth = 14;
constexpr float BarInset = 2; // how much narrower the fill of the bar is
constexpr Color BeatenColor{0.3f, 0.28f, 0.38f, 1};

void UIHud::UpdateWave()
{
    const GameInst& game = *GameCode::Game;
    if (game.Level->Data && game.Level->Data->Type != game.CurrentLevel())
        return; // a boss has fallen: the save already names the next district, but the player still sees the old one
    GameBattle& battle = *game.Battle;
    const int kills = battle.SpawnKills();
    const bool hasNewKill = kills > std::exchange(Cache.LastSpawnKills, kills);
    for (const List<Ref<UIZintImage>>* icons : {&Refs->StarWaveIcons, &Refs->MinibossWaveIcons})
        for (const Ref<UIZintImage>& icon : *icons)
            SetShown(icon, false);
    SetShown(Refs->BossWaveIcon, false);
    SetShown(Refs->FrenzyWaveIcon, false);

    WaveArea area;
    if (game.IsSubway)
        UpdateDeparture(area, hasNewKill);
    else
        UpdateFight(area);

    const bool hasBar = area.WaveBar || area.Frenzy;
    const bool hasBoss = area.BossText && !area.BossButton;
    SetShown(Refs->WaveInfo, area.BossText || area.BossButton || hasBar);
    Refs->WaveInfo->SetSprite(GameCode::UI->GetSprite(hasBoss ? "Hud_Strip_Boss" : "Hud_Strip"));
    SetShown(Refs->WaveNumberIcon, hasBar);
    SetShown(Refs->EnemyKillsIcon, hasBar);
    SetShown(Refs->EnemyKillsValue, hasBar);
    SetShown(Refs->WaveNumberValue, hasBar);
    SetShown(Refs->WaveBar, hasBar);
    SetShown(Refs->BossButton, area.BossButton);
    SetShown(Refs->BossButtonHighlight, area.BossButton);
    SetShown(Refs->BossSkull_1, area.BossButton);
    SetShown(Refs->BossSkull_2, area.BossButton);
    SetShown(Refs->BossText, area.BossText || area.BossButton);
    SetShown(Refs->FrenzyX_BG, area.Frenzy);
    SetShown(Refs->FrenzyX_Fill, area.Frenzy);
    SetShown(Refs->FrenzyRewardIcon, area.Frenzy);
    SetShown(Refs->DepartCG, area.Departure);
    if (area.DepartureFadesIn)
        GameCode::JuiceFadeItIn(Refs->DepartCG, 0.2f);
    if (!area.Departure)
        SetShown(Refs->DepartKO, false);
}

void UIHud::UpdateFight(WaveArea& area)
{
    const GameInst& game = *GameCode::Game;
    const GameBattle& battle = *game.Battle;
    const bool isFrenzy = battle.IsOnFrenzyWave();
    const auto setLook = [&](const char* background, const char* fill) {
        Refs->WaveBarBG->SetSprite(GameCode::UI->GetSprite(background));
        Refs->WaveBarFill->SetSprite(GameCode::UI->GetSprite(fill));
    };
    if (game.IsTutorial())
        setLook("Wave_Backing_Tutorial", "Wave_Green_Tutorial");
    else if (isFrenzy)
        setLook("frenzy_bar_bg", "frenzy_bar_fill");
    else
        setLook("Wave_Backing", "Wave_Green");

    const LevelDef& level = *game.CurrentLevelData();
    const eEnemy enemy = battle.IsOnBossWave() ? level.BossType : battle.IsOnMinibossWave() ? level.MinibossType : eEnemy::None;
    if (isFrenzy) {
        UpdateFrenzy(area);
    } else if (battle.IsOnNormalWave()) {
        UpdateWaveBar(area);
    } else if (battle.IsSummoningBOMB() || battle.IsFightingBOMB()) {
        Refs->BossText->SetText(GameCode::TOKEN("defeat_x", EnemyDef::GetName(enemy, GameCode::Game->GetBossNameVariant(enemy))));
        Refs->BossText->SetColor(Colors::White);
        FightLayout::Dress(Refs->BossText, "TextBoss");
        area.BossText = true;
    } else if (battle.IsGrindingBOMB() || battle.IsWaiting()) {
        if (battle.SpawnKills() < battle.SpawnTotal())
            UpdateWaveBar(area);
        else
            UpdateBossButton(area, enemy);
    }
}

// The train

static std::string ClockText(int seconds)
{
    return fmt::format("{}:{:02}", seconds / 60, seconds % 60);
}

void UIHud::UpdateDeparture(WaveArea& area, bool hasNewKill)
{
    const GameInst& game = *GameCode::Game;
    Refs->DepartDest->SetText(GameCode::TOKEN("depart_dest", LevelDef::GetName(game.SaveData->GetLevel().Next)));
    switch (game.DepartState) {
    case eDepartState::Leaving:
        Refs->DepartTime->SetText(GameCode::TOKEN("depart_now"));
        GameCode::JuiceFadeItRetro(Refs->DepartTime, 1, 0.7f, 0.666f);
        break;
    case eDepartState::BeganTick:
        SetShown(Refs->DepartDest, true);
        Refs->DepartTime->SetText(GameCode::TOKEN("depart_time", ClockText(30)));
        SetShown(Refs->DepartKO, true);
        GameCode::JuiceFadeItIn(Refs->DepartKO);
        Refs->DepartKO->SetText("0 KO");
        area.DepartureFadesIn = true;
        break;
    case eDepartState::Ticking:
        Refs->DepartTime->SetText(GameCode::TOKEN("depart_time", ClockText(game.DepartTimer)));
        if (hasNewKill) {
            Refs->DepartKO->SetText(fmt::format("{} KO", Cache.LastSpawnKills));
            GameCode::JuicePopIt(&Refs->DepartKO->transform(), 0.25f, 0.15f, eTime::Game, game.Curves->bulgeIn);
            GameCode::JuiceColorIt(Refs->DepartKO, {}, Colors::Red, 0.05f, {.PingPong = true, .IgnoreAlpha = true});
        }
        break;
    case eDepartState::None:
    case eDepartState::Seeking:
        return;
    }
    area.Departure = true;
}

// The frenzy

void UIHud::UpdateFrenzy(WaveArea& area)
{
    const GameBattle& battle = *GameCode::Game->Battle;
    ShowWaveInfo(battle.WavesCleared() + 1, true);
    const int tries = GameCode::Game->SaveData->GetLevel().FrenzyTries;
    if (tries > Cache.LastFrenzyTries) {
        GameCode::JuicePopIt(&Refs->FrenzyX_Fill->transform(), 0.15f, 0.1f);
        if (tries > 0)
            GameCode::Game->Audio->Play(eAudio::UIFrenzyFail, 1.35f);
    }
    Refs->FrenzyX_Fill->SetWidth(float(tries) * FrenzyTryWidth);
    Cache.LastFrenzyTries = tries;
    SetBarFill(battle.SpawnTotal() > 0 ? float(battle.SpawnKills()) / float(battle.SpawnTotal()) : 0);
    area.Frenzy = true;
}

// The boss

void UIHud::UpdateBossButton(WaveArea& area, eEnemy enemy)
{
    const GameInst& game = *GameCode::Game;
    const int waves = game.Battle->WavesCleared();
    const bool isBoss = game.Battle->IsOnBossWave();
    area.BossButton = true;
    if (!Refs->BossButton->Owner().IsActive()) {
        SetShown(Refs->BossButton, true);
        SetShown(Refs->BossButtonHighlight, true);
        GameCode::JuiceFadeItRetro(Refs->BossButtonHighlight, 0.666f, 0.3f, 0.35f);
        GameCode::JuicePopIt(&Refs->BossButton->transform(), 0.1f, 0.1f, eTime::Game, game.Curves->bulgeIn);
        if (game.IsTutorial())
            RunLocal(TutorialBossSpawnCheckCR());
    }
    for (const Ref<UIZintImage>& skull : {Refs->BossSkull_1, Refs->BossSkull_2})
        skull->SetSprite(GameCode::UI->GetSprite(isBoss ? "Boss_Skull" : "MiniBoss_Skull"));

    struct Look {
        Color Text;
        const char* Button;
    };
    static constexpr Look Looks[] = {{Colors::Green, "Green"}, {Colors::Yellow, "Yellow"}, {Colors::Yellow, "Yellow"},
        {Colors::Red, "Red"}, {Colors::Red, "Red"}}; // by eEnemyDifficulty
    const int difficulty = int(game.GetBossDifficulty(enemy, waves));
    const Look& look = At(Looks, size_t(difficulty));
    Refs->BossText->SetText(GameCode::TOKEN(
        "wave_judged", GameCode::TEXT_K(waves + 1), GameCode::TOKEN(fmt::format("difficulty_{}", difficulty + 1))));
    Refs->BossText->SetColor(look.Text);
    FightLayout::Dress(Refs->BossText, "TextTitle");
    Refs->BossButtonHighlight->SetSprite(GameCode::UI->GetSprite(fmt::format("Button_{}_Highlight", look.Button)));
    GameCode::UI->SetButtonType(Refs->BossButton, look.Button);
    Refs->BossButtonText->SetText(GameCode::TOKEN(isBoss ? "wave_spawn_boss" : "wave_spawn_miniboss"));
    Refs->BossButtonText->SetColor(Colors::Black);
}

// The level's bar, with an icon where something waits

void UIHud::ShowWaveInfo(int waveNumber, bool isFrenzy)
{
    const GameBattle& battle = *GameCode::Game->Battle;
    Refs->WaveNumberValue->SetText(
        isFrenzy ? GameCode::TOKEN("g_frenzy") : GameCode::TOKEN("wave_x", GameCode::TEXT_K(waveNumber)));
    Refs->WaveNumberValue->SetColor(waveNumber % MilestoneWaves == 0 ? MilestoneColor : Colors::White);
    Refs->EnemyKillsValue->SetText(fmt::format("{}/{}", std::min(battle.SpawnKills(), battle.SpawnTotal()), battle.SpawnTotal()));
}

void UIHud::SetBarFill(float share)
{
    Refs->WaveBarFill->SetWidth(std::max((share > 0 ? std::min(share, 1.f) : 0) * Refs->WaveBarBG->Width() - BarInset, 0.f));
}

// Moves the icons on the wave bar apart. The heads of enemies are wider than a step of the bar, so an icon that would cover one
// moves into the nearest gap.
static void PartWaveIcons(const UIHudRefs& hud)
{
    constexpr float Touching = 0.99f;
    PooledList<const UIZintImage*> standing = ListPool::Get<const UIZintImage*>();
    const float start = hud.WaveBarBG->position().x, end = start + GameCode::UI->ScaleUI(hud.WaveBarBG->Width());
    const auto stand = [&](const Ref<UIZintImage>& icon) {
        if (icon->Owner().IsActive())
            standing.push_back(icon.Get());
    };
    const auto squeezeIn = [&](const Ref<UIZintImage>& icon) {
        const auto room = [&](const UIZintImage& other) { return GameCode::UI->ScaleUI(icon->Width() + other.Width()) / 2; };
        const auto isFree = [&](float x) {
            return x > start && x < end && std::ranges::none_of(standing, [&](const UIZintImage* other) {
                return std::abs(other->position().x - x) < room(*other) * Touching;
            });
        };
        Vec3 position = icon->position();
        const float own = position.x;
        float way = isFree(own) ? 0 : INFINITY;
        for (const UIZintImage* other : standing)
            for (const float x : {other->position().x - room(*other), other->position().x + room(*other)})
                if (std::abs(x - own) < way && isFree(x)) {
                    way = std::abs(x - own);
                    position.x = x;
                }
        icon->SetPosition(position);
        stand(icon);
    };
    std::ranges::for_each(hud.MinibossWaveIcons, stand);
    stand(hud.BossWaveIcon);
    squeezeIn(hud.FrenzyWaveIcon);
    std::ranges::for_each(hud.StarWaveIcons, squeezeIn);
}

void UIHud::UpdateWaveBar(WaveArea& area)
{
    GameInst& game = *GameCode::Game;
    const GameBattle& battle = *game.Battle;
    const LevelDef& level = *game.CurrentLevelData();
    SetBarFill(battle.GetKillProgress());
    ShowWaveInfo(battle.WavesCleared() + 1, false);
    const float step = GameCode::UI->ScaleUI(Refs->WaveBarBG->Width()) / float(game.IsTutorial() ? TutorialSteps : LevelSteps);

    if (const Ref<SavedWave> frenzy = battle.GetFrenzyWave())
        PlaceWaveIcon(*Refs->FrenzyWaveIcon, frenzy->Index, step);
    if (level.BossType != eEnemy::None) {
        Refs->BossWaveIcon->SetSprite(EnemyDef::GetIcon(level.BossType));
        PlaceWaveIcon(*Refs->BossWaveIcon, level.WaveCount - 1, step);
    }
    PlaceMinibossIcons(step);
    PlaceStarIcons(step);
    PartWaveIcons(*Refs);
    area.WaveBar = true;
}

void UIHud::PlaceWaveIcon(UIZintImage& icon, int waveIndex, float step)
{
    icon.Owner().SetActive(true);
    const float inset = std::min(step / 2, GameCode::UI->ScaleUI(icon.Width()) / 2);
    Vec3 position = icon.position();
    position.x = Refs->WaveBarBG->position().x + float(waveIndex + 1) * step - inset;
    icon.SetPosition(position);
}

void UIHud::PlaceMinibossIcons(float step)
{
    GameInst& game = *GameCode::Game;
    PooledList<Ref<SavedWave>> waves = ListPool::Get<Ref<SavedWave>>();
    game.GetWavesOfType(eWaveType::Miniboss, waves);
    const int kills = game.SaveData->GetLevel().GetMinibossKills();
    const int killsBefore = std::exchange(Cache.MinibossKills, kills);
    const bool justKilled = std::exchange(Cache.MinibossKillFlag, false);
    const Ref<ZintAnimClip> clip = game.EffectStorage->GetClipByName("WaveX");
    for (int i = 0; i < Refs->MinibossWaveIcons.Count(); ++i) {
        const Ref<UIZintImage>& icon = Refs->MinibossWaveIcons[size_t(i)];
        const Ref<UIZintImage>& cross = Refs->MinibossX[size_t(i)];
        if (i < waves.Count()) {
            icon->SetSprite(EnemyDef::GetIcon(game.CurrentLevelData()->MinibossType));
            PlaceWaveIcon(*icon, waves[size_t(i)]->Index, step);
        }
        icon->SetColor(i < kills ? BeatenColor : Colors::White);
        SetShown(cross, i < kills);
        if (i >= kills || !clip)
            continue;
        if (justKilled && kills != killsBefore && i == kills - 1) {
            RunLocal(GameCode::UI->PlayAnimationCR(cross, clip, {.Fps = 8, .Time = eTime::Game}));
            GameCode::JuiceShakeIt(&icon->transform(), {1.5f, 1.5f}, 0.5f, eTime::Game);
        } else if (const ZintAnimFrame* last = clip->GetLastFrame()) {
            cross->SetSprite(last->Texture);
        }
    }
}

// Places stars at the waves that bring the next wave rewards.
void UIHud::PlaceStarIcons(float step)
{
    const GameInst& game = *GameCode::Game;
    if (!game.CanShowWR())
        return;
    const SavedLevel& level = game.SaveData->GetLevel();
    const int firstWave = game.Battle->WavesCleared() - level.WaveIndex;
    PooledList<Ref<WaveRewardDef>> rewards = ListPool::Get<Ref<WaveRewardDef>>();
    game.Datas->WRData->GetListAtWave(firstWave, rewards);
    int shown = 0;
    for (int i = 0; i < level.Waves.Count() && shown < Refs->StarWaveIcons.Count(); ++i) {
        const auto isDue = [&](const Ref<WaveRewardDef>& reward) {
            const Ref<SavedWR> saved = reward->ReqWavesCleared == firstWave + i ? game.SaveData->GetWR(reward->Id) : nullptr;
            return saved && !saved->IsCollected();
        };
        const auto reward = std::ranges::find_if(rewards, isDue);
        if (reward == rewards.end())
            continue;
        const bool isReady = game.SaveData->GetWR((*reward)->Id)->IsReadyToCollect();
        UIZintImage& icon = *Refs->StarWaveIcons[size_t(shown++)];
        icon.SetSprite(GameCode::UI->GetSprite(isReady ? "Wave_Reward_Star_Small" : "Wave_Reward_Star_Small_Inactive"));
        PlaceWaveIcon(icon, std::max(i - 1, 0), step);
    }
}
