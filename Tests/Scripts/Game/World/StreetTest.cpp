#include "Combat/Player/PlayerInst.h"
#include "Game/World/GameCamera.h"
#include "Game/World/GameLevel.h"
#include "Scripts/GameTest.h"
#include "Situation/Sparring.h"

using StreetTest = GameTest;

TEST_F(StreetTest, NoLayerHasAGapWhileTheViewGoesBack)
{
    Start({.Level = eLevel::Park});
    Sparring::ClearStreet();
    const GameCamera& camera = *Game().Camera;
    const GameLevel& level = *Game().Level;
    const float start = camera.Min.x;
    for (int frame = 0; frame < 240; ++frame) {
        Sparring::HoldFighter();
        Game().Player->SetX(camera.Min.x + 8);
        Game().ResetClampPoint();
        Loop::Step();
        for (int i = 0; i < level.ActiveLayersCount; ++i)
            if (const LevelLayerInst& layer = *level.Layers[size_t(i)]; !layer.Chunks.empty())
                EXPECT_LE(level.GetLayerMin(layer).x, camera.Min.x) << "layer " << i << " in frame " << frame;
    }
    EXPECT_LT(camera.Min.x, start - 320);
}
