#pragma once
#include "Frame/ZintScript.h"
#include "Presentation/FloatingTexts/FreeRoom.h"

class ActorInst;
class DamageText;
class Font;
class Material;
class RectTransform;
class Sprite;
class UICmpBarRefs;
class UIZintImage;
class UIZintText;
struct FadingText;

// Keeps all that floats over the fight apart. The hit counter has a home of its own, below all feet. The others take their room
// each frame in the order of their rank: the HUD's own parts, a boss's bar, the call to fight, a boss's head, titles, the
// fighter's bar, other bars, numbers. Each is drawn at the free place nearest to the one it wants, and not at all where there
// is none. It moves them by their pivots: positions and times stay those that their owners set.
class FightLayout : public ZintScript {
public:
    Ref<RectTransform> Field; // nothing but the counter is drawn outside it
    Ref<RectTransform> CounterHome;
    List<Ref<RectTransform>> Fixtures; // parts of the HUD that reach into it, while they show
    List<Ref<Material>> Looks;         // that texts change between: at hand, so that a fight loads nothing
    Ref<Font> DigitFont;               // of the numbers that float
    Ref<Font> WordFont;                // of the words among them
    Ref<UIZintImage> Emblem;           // stands before the title,
    Ref<RectTransform> EmblemPlate;    // on this

    static void Dress(const Ref<UIZintText>& text, std::string_view look);
    static void DressTitle(std::string_view look, Ref<Sprite> emblem = nullptr); // the label that most titles share

    void LateTick() override;

private:
    struct Manner;
    static const Manner Title;

    void TakeFixtures();
    void TakeFighterBar();
    void TakeBosses(Rect part); // from the middle of the top of where each can be hit
    void TakeHeads();
    void TakePet();
    void PlaceBelow(FadingText& text);
    void PlaceTitles();
    void PlaceNumbers();
    void Launch(DamageText& number) const;
    void FollowVictim(DamageText& number) const;
    Vec2 PlaceOf(const ActorInst& actor) const; // the middle of the picture
    void Admit(DamageText& number);
    bool IsDrownedOut(const DamageText& number) const;
    bool IsLeftBehind(const DamageText& number) const;
    void PlaceText(FadingText& text, const Manner& manner);
    void PlaceEmblem(Vec2 middle);
    void PlaceBars(bool ofBosses);    // FightLayout.Bars.cpp
    bool PlaceBar(UICmpBarRefs& bar); // false: it is not to be seen
    Rect AreaOf(const RectTransform& rect, Rect local) const;
    // Draws that point of the rectangle, counted from its corner, so far from its position, at any scale.
    static void DrawAt(RectTransform& rect, Vec2 point, Vec2 shift);

    NOT_COPIED FreeRoom room;
    NOT_COPIED std::array<DamageText*, 5> numbers{}; // those that show in this frame: more cannot be read
    NOT_COPIED float unit = 1;                       // screen pixels to a layout unit
};
