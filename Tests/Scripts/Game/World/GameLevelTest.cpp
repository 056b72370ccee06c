/*
 * Checks that the street goes on without gaps while its pieces are used again. The fixture writes
 * a small bundle of JSON templates, with a manifest, to the place where the level bundle is looked
 * for, so Spawn builds the street from it by way of the resources. The bundle must therefore be
 * written before Spawn is called, and the spawn info it returns sets the camera. Walk then ticks
 * the level and moves the camera by turns, and ExpectWholeFloor compares the pieces of the floor
 * with the camera's edges.
 */
#include "Game/World/GameLevel.h"
#include "Combat/Battle/GameBattle.h"
#include "Combat/Player/PlayerInst.h"
#include "Data/GameData.h"
#include "Game/World/LevelChunkPool.h"
#include "Phone/System.h"
#include "Render/SpriteRenderer.h"
#include "Save/Records/SavedData.h"
#include "Scripts/Frame/StoredZip.h"
#include "Scripts/Frame/TemporaryFolder.h"
#include "Scripts/Frame/TestSession.h"
#include "Scripts/Game/World/TestCamera.h"

#include <nlohmann/json.hpp>

// A street of three layers with two pieces each, 320 units wide. Only the first piece of the floor has an entrance.
struct GameLevelTest : TestSession {
    // Runs once before the first test of the suite, so all of them share the same data.
    static void SetUpTestSuite()
    {
        GameCode::Datas = New<GameData>();
        GameCode::Datas->Initialize();
    }
    GameLevelTest()
    {
        nlohmann::json manifest;
        StoredZip zip;
        const auto add = [&](const std::string& name, const std::string& content) {
            manifest[name] = {{"kind", "template"}, {"file", name}};
            zip.Add(name, content);
        };
        add("Level_0", Street(""));
        add("Level_Midtown", Street(R"("levels:Chunk_LAYER_0", "levels:Chunk_LAYER_1")"));
        // The hash is 10 times the layer plus the piece, from 10 to 31, so no two pieces share
        // one. Only Chunk_3_0 gets the entrance, and the third layer is the floor.
        for (int layer = 1; layer <= 3; ++layer)
            for (int chunk = 0; chunk < 2; ++chunk)
                add(fmt::format("Chunk_{}_{}", layer, chunk), Chunk(layer * 10 + chunk, layer == 3 && chunk == 0));
        zip.Add("manifest.json", manifest.dump());
        std::filesystem::create_directories(System::BundleFolder());
        System::WriteWhole(ZintResources::GetBundlePath("levels"), zip.Bytes());

        GameInst& game = *GameCode::Game;
        game.SaveData = New<SavedData>();
        game.Player = New<PlayerInst>();
        game.Battle = New<GameBattle>();
        game.Camera = MakeCamera();
        Level->Initialize();
        game.Camera->Reset(Level->Spawn(eLevel::Midtown, false));
    }
    // Lets go of the bundle while its folder still exists, so that no template from it is kept for
    // the next test.
    ~GameLevelTest() { GameCode::Game->Resources->UnloadAllBundles(); }

    // A reference such as "#2.1" names an object and one of its components, both counted from 0.
    // The layers are objects 1 to 3 behind the street itself, and their refs come after the
    // Transform.
    static std::string Street(const std::string& chunks)
    {
        std::string text
            = R"([{"name": "Street", "parent": -1, "components": [{"type": "Transform"}, {"type": "LevelRefs", "fields":)"
              R"( {"T": "#0.0", "Layers": ["#1.1", "#2.1", "#3.1"]}}]})";
        for (int layer = 1; layer <= 3; ++layer) {
            std::string own = chunks;
            // Puts in the number of the layer, so that layer 2 asks for Chunk_2_0 and Chunk_2_1.
            // The loop ends because a number never contains the word it looks for.
            for (size_t at; (at = own.find("LAYER")) != own.npos;)
                own.replace(at, 5, std::to_string(layer));
            text += fmt::format(R"(, {{"name": "Layers_{0}", "parent": 0, "components": [{{"type": "Transform"}},)"
                                R"( {{"type": "LevelLayerRefs", "fields": {{"T": "#{0}.0", "Chunks": [{1}]}}}}]}})",
                layer, own);
        }
        return text + "]";
    }
    // A centre of 160 and an extent of 160 make the piece run from 0 to 320, with its origin at
    // the left edge. The entrance object is in every piece, but only counts where Triggers names
    // it. It stands at 200, which is where the camera is expected at the start.
    static std::string Chunk(int hash, bool hasEntrance)
    {
        return fmt::format(
            R"([{{"name": "Chunk", "parent": -1, "components": [{{"type": "Transform"}}, {{"type": "LevelChunkRefs", "fields":)"
            R"( {{"T": "#0.0", "RuntimeHash": {}, "Renderers": ["#1.1"], "Triggers": [{}],)"
            R"( "LocalBounds": {{"Center": [160, 56, 0], "Extents": [160, 90, 0]}}}}}}]}},)"
            R"( {{"name": "Picture", "parent": 0, "components": [{{"type": "Transform"}}, {{"type": "SpriteRenderer"}}]}},)"
            R"( {{"name": "Entrance", "parent": 0, "components": [{{"type": "Transform", "fields": {{"localPosition": [200, 0]}}}},)"
            R"( {{"type": "TriggerRefs", "fields": {{"T": "#2.0"}}}}]}}])",
            hash, hasEntrance ? "\"#2.1\"" : "");
    }

    void Walk(float step, int frames)
    {
        GameCamera& camera = *GameCode::Game->Camera;
        for (int i = 0; i < frames; ++i) {
            Level->Tick(1 / 60.f);
            // Emptied before each move, so that no clamp point left over from the tick bears on
            // the walk, which also goes backwards.
            camera.ClampPoint = {};
            // The camera moves after the tick, so at the end of a walk it is one step ahead of
            // what the level has seen. The pieces must reach at least that far past the view.
            camera.SetPosition(camera.Position() + Vec2{step, 0});
        }
    }
    // Expects pieces edge to edge wherever the camera looks, each drawn behind its left neighbour.
    void ExpectWholeFloor()
    {
        const List<Ref<LevelChunkRefs>>& floor = Level->GetFloorLayer()->Chunks;
        ASSERT_FALSE(floor.empty());
        EXPECT_LE(floor.front()->GetWorldMin().x, GameCode::Game->Camera->Min.x);
        EXPECT_GE(floor.back()->GetWorldMax().x, GameCode::Game->Camera->Max.x);
        for (size_t i = 0; i < floor.size(); ++i) {
            // Counted from the leftmost piece still there, which has 0. When that piece is taken
            // away, the others must be numbered anew.
            EXPECT_EQ(floor[i]->Renderers[0]->SortingOrder(), -GameLevel::CHUNK_OFFSET * int(i));
            if (i > 0)
                EXPECT_NEAR(floor[i]->GetWorldMin().x, floor[i - 1]->GetWorldMax().x, 0.01f);
        }
    }

    // Constructed before the constructor body writes the bundle, and destroyed only after the
    // destructor body has unloaded it.
    TemporaryFolder Folder;
    const Ref<GameLevel> Level = GameCode::Game->Level = New<GameLevel>();
};

TEST_F(GameLevelTest, TheViewIsFullFromTheFirstFrame)
{
    ExpectWholeFloor();
    EXPECT_EQ(Level->GroundY, 0);
    EXPECT_EQ(GameCode::Game->Camera->Position().x, 200);
}

TEST_F(GameLevelTest, GoesOnForEverWithTheSamePieces)
{
    // 2000 steps of 4 units pass 25 pieces of 320, which is enough to fill the pool. The next
    // 20000 pass 250 more, yet the pool may grow by no more than 6.
    Walk(4, 2000);
    ExpectWholeFloor();
    const int made = Level->ChunkPool->ActiveList.Count() + Level->ChunkPool->FreeList.Count();
    Walk(4, 20000);
    ExpectWholeFloor();
    EXPECT_LE(Level->ChunkPool->ActiveList.Count() + Level->ChunkPool->FreeList.Count(), made + 6);
    EXPECT_LE(Level->Chunks.Count(), 12);

    Walk(-4, 600); // and back
    ExpectWholeFloor();
}

TEST_F(GameLevelTest, WithoutAnEntranceTheFightersStandAtTheLeft)
{
    // Goes on by 320 units at a time, the width of one piece, until no entrance is in the street.
    // The test does not rely on which piece comes next, so the number of tries is limited and the
    // result checked.
    for (int i = 0; i < 1000 && Level->GetTrigger(eTriggerType::PlayerEntrance); ++i)
        Walk(4, 80);
    ASSERT_FALSE(Level->GetTrigger(eTriggerType::PlayerEntrance));
    const LevelSpawnInfo info = Level->GetSpawnInfo();
    EXPECT_EQ(info.EntryPoint.x, Level->GetFloorLayer()->Chunks.front()->GetWorldMin().x);
    EXPECT_EQ(info.EntryPoint.y, 0);
}

TEST_F(GameLevelTest, ANewStreetLeavesNothingOfTheOldOne)
{
    Walk(4, 500);
    GameCode::Game->Camera->Reset(Level->Spawn(eLevel::Midtown, false));
    Step();
    ExpectWholeFloor();
    int children = 0;
    for (const Ref<LevelLayerInst>& layer : Level->Layers)
        children += layer->T->ChildCount();
    // Every child of a layer must be a piece the level knows. An old piece left in the scene would
    // make the sum too large.
    EXPECT_EQ(children, Level->Chunks.Count());
}
