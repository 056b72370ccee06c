#include "Combat/Enemies/EnemyInst.h"
#include "Combat/Player/PlayerInst.h"
#include "Combat/Projectiles/Ornaments.h"
#include "Combat/Projectiles/SpawnableInst.h"
#include "Data/Colors.h"
#include "Data/Defs/EnemyDef.h"
#include "Data/GameParams.h"
#include "Data/LayerIDs.h"
#include "Frame/Globals.h"
#include "Frame/Scheduling.h"
#include "Frame/ZintResources.h"
#include "Game/GameInst.h"
#include "Game/Views/IceChunkRefs.h"
#include "Game/World/GameAudio.h"
#include "Game/World/GameCamera.h"
#include "Game/World/GameLevel.h"
#include "Presentation/Juice/BounceJuice.h"
#include "Presentation/Juice/BounceJuicePool.h"
#include "Presentation/Juice/Juice.h"
#include "Render/SpriteRenderer.h"
#include "Util/GameMath.h"
#include "Util/ZintBoundsExtensions.h"
#include "Util/ZintTransformExtensions.h"

constexpr float IceChunkSize = 8;
constexpr float IceChunkBerth = 44; // this near to the fighter, all chunks fall behind him
constexpr int PieceDepth = 8;       // pieces land up to this far in front of or behind the ground line
constexpr Vec2 BurstPoint{0, 28};   // above the enemy's position
constexpr int SplashOrder = GameParams::EnemySortRange.Value1 - 2; // behind the living enemies and the pet
constexpr float HeapReach = 64;
constexpr size_t ArmPiece = 2, LegPiece = 4; // indices in the templates, which begin with the head and end with a drop
constexpr int BlowupCount = 16;
constexpr int BlowupDepth = 4; // the fire is a backdrop: behind the enemy, the fighter, their shadows and the chest

// A frozen enemy breaks into chunks that bounce and melt

void EnemyInst::IceShatter()
{
    GameInst& game = *GameCode::Game;
    game.Camera->Shake(Vec2{4, 1}, 0.25f, eTime::Game);
    game.Audio->PlayAtMostEvery(0.25f, eAudio::AbilityIceballShatter, 0.9f);
    DeathFX = eSpawnable::HitSpark_2;

    const Bounds body = BodyBounds();
    const int rows = Truncate(body.Size().y / IceChunkSize);
    const int columns = Truncate(body.Size().x / IceChunkSize);
    const Vec2 corner = TopLeft(body).XY() + Shift();
    for (int row = 0; row < rows; ++row)
        for (int column = 0; column < columns; ++column) {
            const Vec2 cell{float(column) + 0.5f, -float(row) - 0.5f};
            const Vec2 place = corner + (cell + Random::InsideUnitCircle() / 2) * IceChunkSize;
            ThrowIceChunk(place, place.x >= body.Center.x + Shift().x ? 1.f : -1.f, 1 - float(row) / float(rows));
        }
}

void EnemyInst::ThrowIceChunk(Vec2 place, float side, float strength)
{
    GameInst& game = *GameCode::Game;
    if (!game.IceChunksPool)
        return;
    const Ref<BounceJuice> chunk = game.IceChunksPool->GetItem();
    const Ref<Transform> transform = chunk->TargetT();
    transform->SetParent(game.Level->T.Get());
    transform->SetPosition(place);
    ResetScale(transform);
    const int drawn = ZintRandom::Inclusive(-PieceDepth, PieceDepth);
    const bool isAtFighter = std::abs(place.x - game.Player->Position().x) < IceChunkBerth;
    const int depth = isAtFighter ? std::max(std::abs(drawn), 1) : drawn;
    if (IceChunkRefs* refs = transform->Owner().Find<IceChunkRefs>()) {
        refs->R->SetSprite(ZintRandom::RandomValue(refs->Images));
        refs->R->SetSorting(refs->R->SortingLayer(), -depth);
    }
    chunk->Flight = {.GroundY = game.Level->GroundY + float(depth),
        .EnergyLoss = 0.65f,
        .Velocity = Vec2{side * float(ZintRandom::Inclusive(10, 75)), float(ZintRandom::Inclusive(150, 200))} * strength};
    chunk->OnFinishedCallback = IceMelt;
    GameCode::JuiceAddAndBegin(chunk);
}

void EnemyInst::IceMelt(const Ref<BaseJuice>& juice)
{
    if (!juice || !juice->TargetT())
        return;
    GameCode::JuiceFadeItRetro(juice->Renderer, 1, 0, 0.035f);
    GameCode::RunDelayed(1, [chunk = Cast<BounceJuice>(juice)] {
        if (!chunk)
            return;
        GameCode::JuiceClearRecord(chunk->Renderer);
        GameCode::Game->IceChunksPool->RestoreItem(chunk);
    });
}

// An enemy is torn to pieces

// Many bodies that burst together would leave one heap. So all but the first throw only the head and one more piece; their other
// pieces become drops.
static void ThinOut(const List<Ref<SpriteRenderer>>& pieces, size_t kept)
{
    for (size_t i = 1; i < pieces.size(); ++i)
        if (i != kept)
            pieces[i]->SetSprite(pieces.back()->GetSprite());
}

void EnemyInst::GibsShatter(bool doSlomo, float forceXMul, float forceYMul)
{
    if (!Data->HasGibs())
        return;
    GameInst& game = *GameCode::Game;
    game.Camera->Shake(Vec2{4, 1}, 0.25f, eTime::Real);
    DeathFX = eSpawnable::HitSpark_3;
    const Ref<SceneObject> gibs = GameCode::SpawnPrefab(
        AB::effects, fmt::format("ZombieGibs_{}", int(Type)), T().Position() + Vec3(Shift()), game.Level->T);
    if (!gibs)
        return;
    List<Ref<SpriteRenderer>> pieces;
    gibs->FindAllBelow(pieces, true);
    if (Ornaments::IsShownNear("GibSplash", Position().x, HeapReach))
        ThinOut(pieces, InstanceId() % 2 == 0 ? ArmPiece : LegPiece);
    else
        game.SpawnItem(eSpawnable::HitSpark_1, T().Position2() + BurstPoint,
            {.ClipName = "GibSplash",
                .Parent = game.Level->T,
                .Shift = Shift(),
                .SortOrder = SplashOrder,
                .IsFlipped = int(Facing()) > 0});
    game.GibsBlow(pieces, -forceXMul * float(Facing()), forceYMul, true);
    if (doSlomo)
        GameCode::SlowMotion(0.25f, 0, 1);
}

static Routine SpinUntilBounce(Ref<Transform> piece, float speed, Ref<BounceJuice> flight)
{
    while (piece && flight && !flight->HasBounced) {
        piece->SetLocalEulerZ(piece->LocalEulerZ() + speed * GameCode::Game->FrameDt);
        co_await NextFrame();
    }
}

void GameInst::GibsBlow(const List<Ref<SpriteRenderer>>& renderers, float forceMulX, float forceMulY, bool lerpRed)
{
    for (const Ref<SpriteRenderer>& renderer : renderers) {
        Transform& transform = renderer->GetTransform();
        Show(renderer);
        const float forceX = float(ZintRandom::Inclusive(25, 125));
        const float forceY = float(ZintRandom::Inclusive(275, 325));
        transform.SetLocalEulerZ(float(ZintRandom::Inclusive(-30, 30)));
        ResetScale(transform);

        const int depth = ZintRandom::Inclusive(-PieceDepth, PieceDepth);
        const bool isBossComing = lerpRed && IsCutscene(); // no piece may fly in front of the boss
        renderer->SetSorting(isBossComing ? SortLayerIDs::Midground : renderer->SortingLayer(), -depth);
        const Ref<BounceJuice> flight = New<BounceJuice>();
        flight->Target = &transform;
        flight->Renderer = renderer;
        flight->Flight = {
            .GroundY = Level->GroundY + float(depth), .EnergyLoss = 0.7f, .Velocity = {forceX * forceMulX, forceY * forceMulY}};
        flight->OnFinishedCallback = GibsMelt;
        GameCode::JuiceAddAndBegin(flight);
        GameCode::Run(SpinUntilBounce(&transform, float(ZintRandom::Inclusive(400, 666)), flight));
        if (lerpRed)
            GameCode::JuiceColorIt(renderer, {}, Colors::Red, 0.1f, {.PingPong = true, .IgnoreAlpha = true});
    }
}

void GameInst::GibsMelt(const Ref<BaseJuice>& juice)
{
    const Ref<Transform> piece = juice ? juice->TargetT() : nullptr;
    if (!piece)
        return;
    GameCode::JuiceFadeItRetro(juice->Renderer, 1, 0, 0.05f);
    GameCode::DestroyIt(Ref<Object>(piece->Parent()), 2);
}

// A boss or miniboss blows up

void EnemyInst::Blowup()
{
    GameCode::Run(BlowupCR(this)); // not run on the enemy's view: the last shake comes after the view is destroyed
}

Routine EnemyInst::BlowupCR(Ref<EnemyInst> enemy)
{
    GameInst& game = *GameCode::Game;
    enemy->DeathFX = eSpawnable::Explosion;
    enemy->StatusFlags |= eStatusEffect::Burn;
    enemy->CheckPalleteRow();
    for (int i = 0; enemy && enemy->RefsValue && (i < BlowupCount || enemy->StateTimer > 0); ++i) {
        const Bounds body = enemy->BodyBounds();
        const Vec2 place = body.Center.XY() + GameCode::GetRandomCircle(0.85f * body.Extents.x, 0.85f * body.Extents.y);
        const float size = 0.45f + 0.55f * std::min(1.f, float(i) / (0.75f * BlowupCount));
        const int order
            = std::min({enemy->BodySortOrder(), game.Player->BodySortOrder(), GameParams::EnemySortRange.Value1}) - BlowupDepth;
        game.SpawnItem(eSpawnable::Explosion, place,
            {.IgnoreTS = true,
                .Shift = enemy->Shift(),
                .ScaleTo = size,
                .ScaleDuration = 0.1f,
                .SortOrder = order,
                .IsFlipped = i % 2 == 1});
        game.Camera->Shake(2, 0.175f, eTime::Real);
        game.Audio->PlayAtMostEvery(0.15f, i == BlowupCount - 1 ? eAudio::BattleExplosionFinal : eAudio::BattleExplosion, 0.75f);
        co_await GameCode::WaitReal(0.08f - 0.03f * std::min(1.f, float(i) / (0.5f * BlowupCount)));
        while (game.IsTimePaused())
            co_await NextFrame();
    }
    game.Camera->Shake(Vec2{4, 1}, 0.25f, eTime::Real);
}
