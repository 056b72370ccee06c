#include "Combat/Player/PlayerInst.h"
#include "Combat/Abilities/AbilitySuper.h"
#include "Data/Defs/GearDef.h"
#include "Data/GameParams.h"
#include "Frame/Diagnostics.h"
#include "Frame/Globals.h"
#include "Frame/ZintResources.h"
#include "Game/GameInst.h"
#include "Presentation/Animation/PalleteRenderer.h"
#include "Render/SpriteRenderer.h"
#include "Save/Records/SavedData.h"
#include "Util/SpriteNameComparer.h"
#include "Util/ZintTransformExtensions.h"

constexpr std::array OutlineSpeeds{2.f, 8.f};
constexpr float OutlinePhase = 0.5f; // between two copies
constexpr float OutlineScale = 1.25f;
constexpr float OutlineFade = 0.9f;

// Gear is drawn like the body, frame for frame, on sheets of its own.

static List<Ref<Sprite>> LoadFrames(const std::string& sheet)
{
    List<Ref<Sprite>> frames;
    GameCode::Game->Resources->GetSubAssets<Sprite>(AB::player, sheet, ".png", frames);
    std::sort(frames.begin(), frames.end(), SpriteNameComparer::Instance);
    return frames;
}

void PlayerInst::LoadGearSheets()
{
    const List<Ref<Sprite>> naked = LoadFrames("HeroNaked_Sheet_Lookup");
    for (int i = 0; i < naked.Count(); ++i)
        NakedLookup[naked[size_t(i)]] = i;
    for (int i = 0; i < int(eGearSubtype::Count); ++i) {
        const std::string subtype = EnumName(eGearSubtype(i));
        List<Ref<Sprite>> frames = LoadFrames(subtype + "_Sheet_Lookup");
        if (frames.size() == naked.size())
            GearSprites.At(i) = std::move(frames);
        else if (!frames.empty())
            GameCode::fatal("Gear sheet doesn't have the same number of frames as the base/naked one: " + subtype);
    }
}

// Returns the piece that is seen in a slot: a costume hides the gear. One that only a newer build of the game has doesn't.
static Ref<SavedGear> GetVisiblePiece(eGearType slot)
{
    SavedData& data = *GameCode::Game->SaveData;
    const auto pieceOf = [slot](const List<Ref<SavedGear>>& pieces) {
        return int(slot) < pieces.Count() ? pieces[size_t(slot)] : Ref<SavedGear>();
    };
    const Ref<SavedGear> costume = pieceOf(data.Costumes);
    return costume && costume->IsEquipped && costume->Data() ? costume : pieceOf(data.GetGears());
}

void PlayerInst::UpdateGearSprites()
{
    const PlayerRefs& refs = *Refs();
    const ZintAnimFrame* frame = BodyAnim.GetCurrentFrame();
    UpdateGearSprites(*refs.BodyR, *refs.TopR, *refs.MidR, *refs.LowR, frame ? frame->Texture : refs.BodyR->GetSprite());
}

void PlayerInst::UpdateGearSprites(
    const SpriteRenderer& body, SpriteRenderer& top, SpriteRenderer& mid, SpriteRenderer& low, const Ref<Sprite>& frame) const
{
    const auto found = NakedLookup.find(frame);
    if (found == NakedLookup.end())
        return; // this picture of the fighter contains his clothes
    const std::pair<eGearType, SpriteRenderer*> layers[]
        = {{eGearType::Head, &top}, {eGearType::Shirt, &mid}, {eGearType::Pants, &low}};
    for (const auto& [slot, layer] : layers) {
        const Ref<SavedGear> piece = GetVisiblePiece(slot);
        const Ref<GearDef> gear = piece ? piece->Data() : nullptr;
        const bool isDrawn = gear && HasSheetForGear(gear->Subtype);
        layer->SetSprite(isDrawn ? GearSprites[gear->Subtype][size_t(found->second)] : nullptr);
        layer->SetFlip(body.FlipX(), body.FlipY());
    }
}

void PlayerInst::ApplyGearVisuals()
{
    for (const eGearType slot : {eGearType::Head, eGearType::Shirt, eGearType::Pants})
        if (const Ref<SavedGear> piece = GetVisiblePiece(slot); piece && piece->Data())
            ApplyGearVisuals(*piece->Data());
}

void PlayerInst::ApplyGearVisuals(const GearDef& gear, int palleteRow)
{
    const std::string subtype = EnumName(gear.Subtype);
    if (!HasSheetForGear(gear.Subtype)) {
        GameCode::fatal("Could not apply gear visuals. Sprite list is empty for subtype: " + subtype);
        return;
    }
    const PlayerRefs& refs = *Refs();
    PalleteRenderer& layer = *(gear.Type == eGearType::Pants ? refs.LowPR
            : gear.Type == eGearType::Shirt                  ? refs.MidPR
                                                             : refs.TopPR);
    ZintResources& resources = *GameCode::Game->Resources;
    layer.LookupTex = resources.GetAsset<Texture>(AB::player, subtype + "_Sheet_Lookup", ".png");
    layer.PalleteTex = resources.GetAsset<Texture>(AB::player, subtype + "_Sheet_Pallete", ".png");
    layer.PalleteRow = palleteRow == -1 ? gear.PalleteIndex : palleteRow;
    layer.ApplyProps();
}

// Changes to all layers at once

void PlayerInst::SetSortOrder(int value)
{
    const PlayerRefs& refs = *Refs();
    const auto order = [&](const Ref<SpriteRenderer>& renderer, int offset) {
        renderer->SetSorting(renderer->SortingLayer(), value + offset);
    };
    order(refs.BodyR, 0);
    order(refs.LowR, 1);
    order(refs.MidR, 2);
    order(refs.TopR, 3);
    order(refs.AlertR, 4);
    order(refs.ShadowR, -1);
    order(refs.EffectR, 4);
    order(refs.HealthBarBG, 4);
    order(refs.HealthBarFill, 5);
    for (Transform* notches : refs.HealthBarBG->GetTransform().Children())
        order(notches->Owner().Find<SpriteRenderer>(), 6);
    order(refs.PickupBarFill, 6);
    for (int i = 0; i < refs.OutlineR.Count(); ++i)
        order(refs.OutlineR[size_t(i)], -1 - i);
}

void PlayerInst::SetBodyColor(Color value)
{
    ActorInst::SetBodyColor(value);
    const PlayerRefs& refs = *Refs();
    for (const Ref<SpriteRenderer>& layer : {refs.TopR, refs.MidR, refs.LowR})
        layer->SetColor(value);
}

bool PlayerInst::BodyIsVisible() const
{
    return RefsValue->BodyT->Owner().IsActive();
}

void PlayerInst::SetBodyIsVisible(bool value)
{
    RefsValue->BodyT->Owner().SetActive(value);
    for (const PlayerOutline& outline : Outlines)
        outline.T->Owner().SetActive(value);
}

void PlayerInst::SetFlipped(bool value)
{
    ActorInst::SetFlipped(value);
    const PlayerRefs& refs = *Refs();
    for (const Ref<SpriteRenderer>& layer : {refs.TopR, refs.MidR, refs.LowR})
        layer->SetFlip(value, layer->FlipY());
    if (IsOutlineActive)
        for (const PlayerOutline& outline : Outlines)
            outline.R->SetFlip(value, outline.R->FlipY());
    rim.Tick(refs);
}

void PlayerInst::SetRenderer(eActorRenderer rendererType, bool value, const RendererFade& how)
{
    ActorInst::SetRenderer(rendererType, value, how);
    if (!HasAnyFlag(rendererType, eActorRenderer::HealthBar))
        return;
    const PlayerRefs& refs = *Refs();
    ActorInst::SetRenderer(refs.HealthBarBG, value, how);
    for (Transform* notches : refs.HealthBarBG->GetTransform().Children())
        ActorInst::SetRenderer(notches->Owner().Find<SpriteRenderer>(), value, how);
    ActorInst::SetRenderer(refs.HealthBarFill, value, how);
    if (GameParams::PICKUPS_ENABLED)
        ActorInst::SetRenderer(refs.PickupBarFill, value, how);
}

// The outline: copies of the body that pulse behind it

void PlayerInst::MakeOutlines()
{
    const PlayerRefs& refs = *Refs();
    const int count = refs.OutlineR.Count();
    for (int i = 0; i < count; ++i) {
        PlayerOutline outline;
        outline.R = refs.OutlineR[size_t(i)];
        outline.T = refs.OutlineT[size_t(i)];
        outline.Ticker = float(count - 1 - i) * OutlinePhase;
        outline.ScaleFrom = outline.T->LocalScale().x;
        outline.InitialPosDt = outline.T->LocalPosition2() - InitialBodyPos;
        outline.Speed = i < int(OutlineSpeeds.size()) ? OutlineSpeeds[size_t(i)] : 0;
        outline.R->SetEnabled(false);
        Outlines.push_back(outline);
    }
}

// While a super ability is active, its outline takes the place of one that is switched off.
void PlayerInst::SetOutline(bool isEnabled, Color a, Color b)
{
    if (const Ref<AbilitySuper> super = GetActiveSuper(); super && !isEnabled)
        return SetOutline(true, super->Style.OutlineColorA, super->Style.OutlineColorB);
    IsOutlineActive = isEnabled;
    for (size_t i = 0; i < Outlines.size(); ++i) {
        Outlines[i].R->SetEnabled(isEnabled);
        Outlines[i].R->SetColor(i == 0 ? a : b);
    }
    if (const ZintAnimFrame* frame = BodyAnim.GetCurrentFrame(); frame && isEnabled)
        UpdateOutlineSprites(frame->Texture);
}

void PlayerInst::UpdateOutlineSprites(const Ref<Sprite>& image)
{
    const SpriteRenderer& body = *RefsValue->BodyR;
    for (const PlayerOutline& outline : Outlines) {
        outline.R->SetSprite(image);
        outline.R->SetFlip(body.FlipX(), body.FlipY());
        outline.T->SetLocalEulerZ(RefsValue->BodyT->LocalEulerZ());
    }
}

void PlayerInst::TickOutline(float dt)
{
    if (!IsOutlineActive)
        return;
    for (PlayerOutline& outline : Outlines) {
        const float growth = std::clamp(outline.Ticker, 0.f, 1.f);
        outline.T->SetLocalPosition(Vec3(RefsValue->BodyT->LocalPosition2() + outline.InitialPosDt));
        SetScale(outline.T, Lerp(outline.ScaleFrom, OutlineScale, growth));
        outline.R->SetColor(outline.R->GetColor().WithAlpha(1 - OutlineFade * growth));
        outline.Ticker += outline.Speed * float(outline.Sign) * dt;
        if (outline.Ticker >= 1)
            outline.Sign = -1;
        else if (outline.Ticker <= 0)
            outline.Sign = 1;
    }
}
