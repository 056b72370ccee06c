#include "Presentation/FloatingTexts/DamageText.h"
#include "Data/Texts/Texts.h"
#include "Frame/Globals.h"
#include "Game/GameInst.h"
#include "Presentation/Controls/UIZintText.h"
#include "Presentation/Juice/Juice.h"
#include "Presentation/Screens/GameUI.h"
#include "Save/Records/SavedData.h"
#include "Util/GameObjectPool.h"
#include "Util/ZintRandom.h"
#include "Util/ZintTransformExtensions.h"

constexpr float RisesFrom = 0.5f;  // the text begins to rise when this share of its visible time is left
constexpr float RiseGrowth = 8;    // each second, the rise becomes faster by this many units a frame
constexpr float ColorSpeed = 0.1f; // reaches the last colour after half of the visible time
constexpr Vec2 ThrowSpeed{12, 60}; // units a second
constexpr float Gravity = 280;

// Ends the other text that uses the label. That text would go on moving it, and would hide it at its own end.
static void EndTextsOn(const Ref<UIZintText>& label, const DamageText* next)
{
    for (const Ref<BaseJuice>& juice : GameCode::Game->JuiceList)
        if (DamageText* text = DamageText::Running(juice); text && text != next && text->HitText() == label)
            text->Finished();
}

DamageText* DamageText::Running(const Ref<BaseJuice>& juice)
{
    BaseJuice* it = juice.Get();
    // Checks the type first, because most effects are coins, and a dynamic_cast is slower.
    return it && it->IsRunning() && it->Type() == eJuiceType::None ? dynamic_cast<DamageText*>(it) : nullptr;
}

DamageText* DamageText::Spawn(float amount, Vec3 worldP, const TextLook& look, const Ref<EnemyInst>& victim)
{
    const List<Ref<BaseJuice>>& juices = GameCode::Game->JuiceList;
    const size_t before = juices.size();
    GameCode::UI->SpawnText(nullptr, GameCode::TEXT_K(amount), worldP, look);
    if (juices.size() == before)
        return nullptr;
    DamageText& number = *Cast<DamageText>(juices.back());
    number.Weight = amount;
    number.Victim = victim;
    return &number;
}

void DamageText::SpawnQuietly(float amount, Vec3 worldP, const TextLook& look, const Ref<EnemyInst>& victim)
{
    if (DamageText* number = Spawn(amount, worldP, look, victim))
        number->IsQuiet = true;
}

void DamageText::Begin(const Ref<UIZintText>& label, const std::string& text, Vec3 worldP, const TextLook& look)
{
    BaseJuice::Begin();
    Speed = RiseGrowth;
    Acceleration = 0;
    Throw = 0;
    Victim = nullptr;
    Weight = 0;
    IsQuiet = false;
    ReturnLabel();
    if (label)
        EndTextsOn(label, this);
    Text.TextLabel = label ? label : TakeLabel();
    Target = Text.TextLabel;

    UIZintText& shown = *Text.TextLabel;
    shown.transform().SetSiblingIndex(std::numeric_limits<int>::max());
    SetScale(1);
    shown.SetAlpha(1);
    shown.Show(text);
    if (look.Size)
        shown.SetSize(*look.Size);
    shown.SetPosition(GameCode::GetUIPoint(worldP + Vec3(0, float(ZintRandom::Inclusive(6, 14)))));
    shown.GetLabel().SetEnabled(false); // hidden until the FightLayout has found a place for it

    Text.HitColor1 = look.C1;
    Text.HitColor2 = look.C2;
    Text.ChangeColors = look.ChangeColors;
    Text.ColorSpeed = ColorSpeed;
    Text.DoShake = look.DoShake;
    Text.PopInScale = 1 + look.Pop;
    Text.VisibleDuration = look.Duration;
    Text.Begin();
}

void DamageText::Tick(float dt)
{
    if (Text.HitState == eFadeState::Visible || Text.HitState == eFadeState::FadingOut)
        Acceleration += Speed * dt;
    if (Text.HitState == eFadeState::FadingOut || (Text.HitState == eFadeState::Visible && Text.HitTicker <= RisesFrom))
        Text.HitOriginalPos.y += GameCode::Game->GetGlobalTimeScale() * Acceleration;
    Fly(dt);
    Text.Tick(dt);
    if (Text.HitState == eFadeState::Invisible)
        Finished();
}

// Moves the number up and away from the fighter, then lets it hang: if it fell, it would hide the victim's face. The FightLayout
// stops it where something is in its way.
void DamageText::Fly(float dt)
{
    if (Throw == 0 || !Text.Berth.IsFound)
        return;
    const float rise = std::max(ThrowSpeed.y - Gravity * Acceleration / Speed, 0.f) * dt;
    Text.Berth.Shift += Vec2{Throw * ThrowSpeed.x * dt, rise};
}

void DamageText::Finished()
{
    BaseJuice::Finished();
    Text.Hide();
    ReturnLabel();
}

// Updates the font, because a new label of the pool still has the one of its template.
Ref<UIZintText> DamageText::TakeLabel()
{
    const Ref<SceneObject> item = GameCode::Game->DamageTextPool_1->GetItem();
    IsFromPool = true;
    GameCode::UI->UpdateFonts(item->GetTransform(), eLanguage::English, GameCode::Game->SaveData->Language);
    return item->Find<UIZintText>();
}

void DamageText::ReturnLabel()
{
    if (IsFromPool && Text.TextLabel)
        GameCode::Game->DamageTextPool_1->RestoreItem(&Text.TextLabel->Owner());
    IsFromPool = false;
}
