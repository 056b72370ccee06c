#include "Combat/Battle/GameBattle.h"
#include "Combat/Enemies/EnemyInst.h"
#include "Combat/Player/PlayerInst.h"
#include "Scripts/GameTest.h"

#include <set>

using DoublesTest = GameTest;

TEST_F(DoublesTest, NobodyComesTwiceWhileADoubleIsLeft)
{
    Start();
    GameBattle& battle = *GameCode::Game->Battle;
    for (const auto& [type, cast] : {std::pair{eEnemy::Skinny, 3u}, {eEnemy::Bob, 3u}, {eEnemy::FemZomb, 3u}}) {
        std::set<const ZintAnimStorage*> seen;
        for (unsigned i = 0; i < cast; ++i) {
            const int samePlace = int(battle.Enemies.size());
            const Vec2 position = GameCode::Game->Player->Position() + Vec2{90, 0};
            seen.insert(battle.SpawnEnemy(type, 1, position, {.SortOrder = samePlace})->BodyAnim.Storage.Get());
        }
        EXPECT_EQ(seen.size(), cast) << int(type);
    }
}
