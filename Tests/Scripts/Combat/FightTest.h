/*
 * Builds a small running game without loading a scene: the constructor writes bundles to disk,
 * then creates the save, camera, services, fighter and battle and hangs them on GameCode::Game,
 * which the rest of the game reads. The order follows what each step needs, with data before save
 * and save before battle. A test then adds enemies with Spawn and moves time on with Fight, or
 * ticks the battle itself. The definitions are loaded once for a suite and shared by its tests,
 * while the save, the fighter and the battle are new for each.
 */
#pragma once
#include "Combat/Actors/CollisionBox.h"
#include "Combat/Battle/GameBattle.h"
#include "Combat/Player/PlayerInst.h"
#include "Data/Defs/EnemyDef.h"
#include "Data/Defs/WaveDef.h"
#include "Data/GameData.h"
#include "Data/GameParams.h"
#include "Data/eEnemy.h"
#include "Game/Economy/GameAch.h"
#include "Game/Economy/GameQuests.h"
#include "Game/Economy/GameSecrets.h"
#include "Game/Scenes/GameTips.h"
#include "Game/World/GameAudio.h"
#include "Game/World/GameLevel.h"
#include "Online/Server/GameSessionStats.h"
#include "Online/Services/AdManager.h"
#include "Online/Services/GameMetrics.h"
#include "Phone/RewardedAds.h"
#include "Phone/System.h"
#include "Presentation/Controls/UIZintText.h"
#include "Presentation/Screens/GameUI.h"
#include "Render/SpriteRenderer.h"
#include "Render/Window.h"
#include "Save/Records/SavedData.h"
#include "Scripts/Frame/StoredZip.h"
#include "Scripts/Frame/TemporaryFolder.h"
#include "Scripts/Frame/TestSession.h"
#include "Scripts/Game/World/TestCamera.h"
#include "UI/Label.h"
#include "UI/Run/UIHud.h"
#include "Util/GameObjectPool.h"

#include <fmt/ranges.h>

// A street at height 0 with a fighter at x = 0. All enemies are 20 wide and 40 high, and have neither pictures nor clips.
struct FightTest : TestSession {
    // Runs once per suite, so a test that changes the definitions has to undo it or the next one
    // sees the change.
    static void SetUpTestSuite()
    {
        GameCode::Datas = New<GameData>();
        GameCode::Datas->Initialize();
    }

    FightTest()
    {
        // The window stays open from one test to the next, so only the first one opens it.
        if (!Window::IsOpen())
            Window::Open({.IsOffscreen = true, .HasPicture = false}); // cameras need the window's size
        WriteEnemies();
        RewardedAds::Reset(); // no ad is ready, so no chest drops
        SceneObject::Create("AdManager")->Add<AdManager>();
        GameInst& game = *GameCode::Game;
        GameCode::UI = game.UI = New<GameUI>();
        game.UI->Hud = New<UIHud>();
        game.DamageTextPool_1 = New<GameObjectPool>();
        game.DamageTextPool_1->Prefab = MakeNumber();
        game.Datas = GameCode::Datas;
        game.SaveData = New<SavedData>();
        game.SaveData->UpdateData();
        for (const int id : GameParams::StartingGears)
            game.SaveData->Gears.push_back(game.GenerateGear(id, 1));
        game.Camera = MakeCamera();
        game.Level = New<GameLevel>();
        game.Audio = New<GameAudio>();
        game.Ach = New<GameAch>();
        game.Quests = New<GameQuests>();
        game.Secrets = New<GameSecrets>();
        game.Tips = New<GameTips>();
        game.Metrics = New<GameMetrics>();
        game.Metrics->Initialize();
        game.SessionStats = New<GameSessionStats>();
        game.Player = New<PlayerInst>();
        // The view is set directly, so no picture or prefab of the player has to be loaded.
        game.Player->RefsValue = MakeFighter();
        game.Player->SetAttribValue(eAttrib::MaxHP, 100);
        game.Player->Health = 100;
        game.InitAttribMuls();
        game.Battle = New<GameBattle>();
        game.Battle->Initialize(*game.SaveData->Level);
        SavedLevel& level = *game.SaveData->Level;
        level.Current = eLevel::Midtown;
        // Replaces the save's waves with a single one that names the first definition, so index 0
        // exists when SetWave looks for it.
        level.Waves = {New<SavedWave>()};
        level.Waves[0]->Id = GameCode::Datas->Battle->Waves[0]->Id;
        // A walk of 1000 comes before the wave, so a test that walks little or not at all meets
        // just the enemies it spawns.
        game.Battle->SetWave(0, {.Distance = 1000});
        Pass(100); // time begins at 0, and some actions are only allowed a while after the last one
    }
    ~FightTest() { GameCode::Game->Resources->UnloadAllBundles(); }

    // Sets the maximum and the current health to the same value, so the enemy starts unhurt with
    // known health whatever his definition says. He stands at height 0, on the street.
    Ref<EnemyInst> Spawn(eEnemy type, float x, float health = 100)
    {
        const Ref<EnemyInst> enemy = Battle().SpawnEnemy(type, 1, {x, 0});
        enemy->SetAttribValue(eAttrib::MaxHP, health);
        enemy->SetHealth(health);
        return enemy;
    }

    // Does what the session does with the battle and the enemies in each frame.
    void Fight(float seconds, float walked = 0)
    {
        // Rounds up to whole frames: anything above 0 runs at least one, and 0 runs none. The
        // walked distance goes to each frame and is not shared out, so with 2 the battle advances
        // by 2 per frame.
        for (float passed = 0; passed < seconds; passed += Clock::FrameSeconds) {
            Step();
            Battle().Tick(Clock::FrameSeconds, walked);
            Game().TickEnemies(Clock::FrameSeconds, true);
            Game().TickStatusEffects(Clock::FrameSeconds);
        }
    }

    static GameInst& Game() { return *GameCode::Game; }
    static GameBattle& Battle() { return *GameCode::Game->Battle; }

private:
    void WriteEnemies()
    {
        // In a reference such as "#2.1", the first number is the object's place in this list and
        // the second its component's place, here the CollisionBox of HitBox. Moving an object or
        // component means changing the references. The attack box starts disabled.
        const std::string view
            = R"([{"name": "Enemy", "parent": -1, "components": [{"type": "Transform"}, {"type": "EnemyRefs", "fields":
            {"T": "#0.0", "BodyT": "#1.0", "BodyR": "#1.1", "HitBox": "#2.1", "AttackBox": "#3.1"}}]},
            {"name": "Body", "parent": 0, "components": [{"type": "Transform"}, {"type": "SpriteRenderer"}]},
            {"name": "HitBox", "parent": 0, "components": [{"type": "Transform"},
                {"type": "CollisionBox", "fields": {"T": "#2.0", "Offset": [0, 20], "Size": [20, 40]}}]},
            {"name": "AttackBox", "parent": 0, "components": [{"type": "Transform"},
                {"type": "CollisionBox", "fields": {"T": "#3.0", "IsEnabled": false, "Offset": [0, 20], "Size": [30, 40]}}]}])";
        std::vector<std::string> entries;
        StoredZip zip;
        // Starts at 1 and gives each type up to Count the same view under its own name, so a new
        // enemy in the enum is covered without a change here.
        for (int i = 1; i < int(eEnemy::Count); ++i) {
            const std::string name = fmt::format("Enemy_{}", i);
            entries.push_back(fmt::format(R"("{0}": {{"kind": "template", "file": "{0}"}})", name));
            zip.Add(name, view);
        }
        // Doubled braces print one brace, so the outer pair encloses the joined entries as a JSON
        // object.
        zip.Add("manifest.json", fmt::format("{{{}}}", fmt::join(entries, ", ")));
        std::filesystem::create_directories(System::BundleFolder());
        System::WriteWhole(ZintResources::GetBundlePath("enemies"), zip.Bytes());
        // A bundle with an empty manifest can still be opened; it just has no effects in it.
        StoredZip nothing;
        nothing.Add("manifest.json", "{}");
        System::WriteWhole(ZintResources::GetBundlePath("effects"), nothing.Bytes());
    }

    // Made as a template, since the pool takes it as its Prefab and not as a number on the screen.
    static Ref<SceneObject> MakeNumber()
    {
        const Ref<SceneObject> number = SceneObject::CreateTemplate("TextDamage_1", true);
        number->Add<Label>();
        number->Add<UIZintText>();
        return number;
    }

    // One object plays all the parts: the body shares its transform with the whole fighter, and
    // the hit box has the same size as the enemies'. The renderers for the separate clothes stay
    // unset, so a test that needs them must assign them.
    static Ref<PlayerRefs> MakeFighter()
    {
        const Ref<SceneObject> view = SceneObject::Create("Fighter");
        const Ref<PlayerRefs> refs = view->Add<PlayerRefs>();
        refs->T = refs->BodyT = &view->GetTransform();
        refs->BodyR = view->Add<SpriteRenderer>();
        refs->HitBox = view->Add<CollisionBox>();
        refs->HitBox->T = refs->T;
        refs->HitBox->Offset = {0, 20};
        refs->HitBox->Size = {20, 40};
        return refs;
    }

    // As a member it exists before the constructor's body writes the bundles, and it goes after
    // the destructor's body has unloaded them.
    TemporaryFolder folder;
};
