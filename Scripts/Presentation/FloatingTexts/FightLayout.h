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

// Keeps the texts and bars over the fight apart. The hit counter has a fixed place on the road, below all feet. The others are
// placed anew each frame, in this order: the HUD's own parts, a boss's bar, the call to fight, a boss's head, titles, the
// fighter's bar, other bars, numbers. Each is drawn at the free place nearest to the one it wants, and is hidden if there is
// none. Only their pivots are changed: positions and times stay as their owners set them.
class FightLayout : public ZintScript {
public:
    Ref<RectTransform> Field; // all texts and bars but the hit counter stay inside it
    Ref<RectTransform> CounterHome;
    List<Ref<RectTransform>> Fixtures; // parts of the HUD that reach into the field, and are avoided while they show
    List<Ref<Material>> Looks;         // the materials of the texts, kept here so that a fight loads nothing
    Ref<Font> DigitFont;               // for floating numbers
    Ref<Font> WordFont;                // for floating words
    Ref<UIZintImage> Emblem;           // the picture before a title
    Ref<RectTransform> EmblemPlate;    // what the emblem stands on

    static void Dress(const Ref<UIZintText>& text, std::string_view look);
    // Sets the look and the emblem of the label that most titles share.
    static void DressTitle(std::string_view look, Ref<Sprite> emblem = nullptr);

    void LateTick() override;

private:
    struct Manner;
    static const Manner Title;

    void TakeFixtures();
    void TakeFighterBar();
    void TakeBosses(Rect part); // the part is relative to the middle of the top edge of a boss's hit box
    void TakeHeads();
    void TakePet();
    void PlaceBelow(FadingText& text);
    void PlaceTitles();
    void PlaceNumbers();
    void Launch(DamageText& number) const;
    void FollowVictim(DamageText& number) const;
    Vec2 PlaceOf(const ActorInst& actor) const; // the middle of the actor's picture
    void Admit(DamageText& number);
    bool IsDrownedOut(const DamageText& number) const;
    bool IsLeftBehind(const DamageText& number) const;
    void PlaceText(FadingText& text, const Manner& manner);
    void PlaceEmblem(Vec2 middle);
    void PlaceBars(bool ofBosses);    // FightLayout.Bars.cpp
    bool PlaceBar(UICmpBarRefs& bar); // returns whether the bar is shown
    Rect AreaOf(const RectTransform& rect, Rect local) const;
    // Sets the pivot so that a point of the rectangle, counted from its lower left corner, is drawn at this shift from its
    // position, at any scale.
    static void DrawAt(RectTransform& rect, Vec2 point, Vec2 shift);

    NOT_COPIED FreeRoom room;
    NOT_COPIED std::array<DamageText*, 5> numbers{}; // the numbers that show in this frame; a player could not read more of them
    NOT_COPIED float unit = 1;                       // screen pixels per layout unit
};
