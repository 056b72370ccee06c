/*
 * Searches the top screen for layout faults by walking the canvas once and testing what a player
 * could see. Collect turns each visible graphic into a Seen with its area in pixels; Run then
 * sends labels to CheckLabel and CheckNeighbours, and graphics that belong to a usable button to
 * CheckButton. The checks add their lines through Report, and Run returns them. The order of the
 * list carries meaning: a higher index is drawn later and so lies on top.
 */
#include "FrameCheck.h"
#include "Core/Text.h"
#include "Frame/Globals.h"
#include "Presentation/Controls/UIControls.h"
#include "Presentation/Screens/GameUI.h"
#include "Presentation/Screens/UIElement.h"
#include "UI/CanvasWalk.h"
#include "UI/Parts/SameLetters.h"

#include <regex>

// Compared with the product of the walk's alpha and the graphic's own: 0.5 * 0.08 = 0.04 counts as
// unseen.
constexpr float FaintestSeen = 0.05f;
constexpr float Slack = 1; // layout units by which parts may overlap or stick out

namespace {

// Holds a bare pointer to the graphic, so an entry is good only while the screen stays as it was
// when collected.
struct Seen {
    const Graphic* What;
    Rect Area;        // in pixels; for a label, the area of its letters
    Rect Shown;       // the part of Area that its scroll view leaves visible
    bool IsScrolling; // it lies in a scroll view, and may be out of sight
    bool IsOpaque;    // it takes taps, and hides what lies below
};

// Made for a single Run: neither list is ever cleared, so a second call would collect and report
// everything twice.
class FrameCheck {
public:
    std::vector<std::string> Run();

private:
    void Collect();
    void CheckLabel(size_t index, const Label& label);
    void CheckNeighbours(size_t index, const Label& label);
    void CheckButton(const Seen& seen, const Button& button);
    bool IsInPicture(Rect area) const;
    void Report(const Component& part, std::string_view fault);

    GameUI& ui = *GameCode::UI;
    // Areas are in pixels but Slack is in layout units, hence the scaling: at a canvas scale of 3,
    // parts may overlap by 3 pixels.
    const float slack = Slack * ui.CanvasScale();
    std::vector<Seen> all; // from back to front
    std::vector<std::string> faults;
};

}

// Returns the overlap of two rectangles. If they lie apart, a size comes out negative: spans 0 to
// 10 and 15 to 20 give a width of 10 - 15 = -5. Callers therefore compare the sizes with a limit
// and need no separate test for an empty result.
static Rect Common(Rect a, Rect b)
{
    const Vec2 min{std::max(a.x, b.x), std::max(a.y, b.y)};
    return {min.x, min.y, std::min(a.Max().x, b.Max().x) - min.x, std::min(a.Max().y, b.Max().y) - min.y};
}

// Transforms two opposite corners and sorts their coordinates, so that a mirrored transform still
// yields a positive size.
static Rect InPixels(const RectTransform& rect, Rect local)
{
    const Vec2 a = rect.TransformPoint(local.Min()).XY(), b = rect.TransformPoint(local.Max()).XY();
    return {std::min(a.x, b.x), std::min(a.y, b.y), std::abs(b.x - a.x), std::abs(b.y - a.y)};
}

// Climbs through the parents and joins their names with slashes, leaving out the root of the UI,
// which would be the same in every line.
static std::string PathOf(const Transform& place)
{
    const Transform* parent = place.Parent();
    return parent && parent != GameCode::UI->RootT.Get() ? PathOf(*parent) + "/" + place.Owner().Name : place.Owner().Name;
}

// A part counts as being within itself.
static bool IsWithin(const Transform& place, const Transform& top)
{
    return &place == &top || place.IsBelow(top);
}

void FrameCheck::Report(const Component& part, std::string_view fault)
{
    faults.push_back(fmt::format("{} {}", PathOf(part.GetTransform()), fault));
}

void FrameCheck::Collect()
{
    // An overlay takes precedence over the active element. With neither, isReached stays false,
    // nothing is collected and no fault is reported.
    const Ref<UIElement> top = ui.Overlay ? ui.Overlay : ui.GetActiveElement();
    const CanvasWalk& walk = CanvasWalk::Now();
    bool isReached = false; // parts drawn after the top screen count, too: the purse may lie over it
    for (const CanvasWalk::Item& item : walk.Items) {
        const Graphic& graphic = *item.What;
        isReached |= top && IsWithin(graphic.GetTransform(), *top->T);
        if (!isReached || item.Alpha * graphic.GetColor().a < FaintestSeen)
            continue;
        const auto* label = dynamic_cast<const Label*>(&graphic);
        if (label && label->Text().empty())
            continue;
        // A label counts by its letters rather than its frame, so the blank margins of two labels
        // may overlap without a fault.
        const Rect area = InPixels(graphic.GetRect(), label ? label->TextArea() : graphic.GetRect().LocalRect());
        // A negative Clip means that no scroll view holds the graphic; otherwise it is an index
        // into the walk's clips.
        const bool isScrolling = item.Clip >= 0;
        all.push_back(
            {&graphic, area, isScrolling ? Common(area, walk.Clips[size_t(item.Clip)]) : area, isScrolling, item.TakesPointer});
    }
}

// Cuts the area to the root's rectangle and accepts a loss of up to slack in each direction: with
// a slack of 3, an area 100 wide passes with 98 inside and fails with 96.
bool FrameCheck::IsInPicture(Rect area) const
{
    const Rect inside = Common(area, InPixels(*ui.RootRT, ui.RootRT->LocalRect()));
    return inside.w >= area.w - slack && inside.h >= area.h - slack;
}

// Chinese, Japanese and Korean have no pixel letters.
static bool FallsFromPixelLetters(const Label& label)
{
    // The CJK radicals, kana, ideographs and Hangul syllables lie from U+2E80 on; a single such
    // character excuses the whole label.
    constexpr char32_t FirstSign = 0x2E80;
    // Only a font that has pixel letters can fall from them.
    if (!label.GetFont() || !label.GetFont()->Pixels || label.IsInPixels())
        return false;
    for (size_t at = 0; at < label.Text().size();)
        if (Text::Next(label.Text(), at) >= FirstSign)
            return false;
    return true;
}

void FrameCheck::CheckLabel(size_t index, const Label& label)
{
    // The first pattern finds lower-case words joined by underscores, such as "wave_judged", which
    // is how a text key looks when it was never replaced by its text. The second finds an unfilled
    // slot such as "{0}". Both are static, so they are compiled once.
    static const std::regex token(R"(\b[a-z]+(_[a-z0-9]+)+\b)"), placeholder(R"(\{\w+\})");
    const Seen& seen = all[index];
    const auto report = [&](std::string_view fault) { Report(label, fmt::format("{}: \"{}\"", fault, label.Text())); };
    const Vec2 frame = label.GetRect().Size(), size = label.TextArea().Size();
    // Both sizes are in layout units here, so Slack is used unscaled. A frame without width or
    // height sets no limit, but a cut label is reported in any case.
    if (label.IsCut() || (frame.x > 0 && frame.y > 0 && (size.x > frame.x + Slack || size.y > frame.y + Slack)))
        report("overflows");
    // What lies in a scroll view may be scrolled out of the picture, so only fixed labels are
    // tested.
    if (!seen.IsScrolling && !IsInPicture(seen.Area))
        report("leaves the picture");
    if (std::regex_search(label.Text(), token))
        report("shows a token");
    if (std::regex_search(label.Text(), placeholder))
        report("shows a placeholder");
    if (label.LacksGlyph())
        report("lacks a glyph");
    else if (FallsFromPixelLetters(label))
        report("falls from the pixel letters");

    // Looks only at what is drawn after the label, so a pair of labels is reported once, by the
    // lower one. The search ends at the first opaque graphic that overlaps the label, since
    // whatever follows lies over that graphic and not directly over the letters.
    for (size_t above = index + 1; above < all.size(); ++above) {
        const Rect common = Common(seen.Shown, all[above].Shown);
        if (common.w <= slack || common.h <= slack)
            continue;
        if (dynamic_cast<const Label*>(all[above].What))
            report("runs into " + all[above].What->Owner().Name);
        else if (all[above].IsOpaque)
            break;
    }
}

// Reports copies of one label in the same row that differ in their letters: a player reads such labels as equals.
void FrameCheck::CheckNeighbours(size_t index, const Label& label)
{
    // Compares with earlier labels only, so that each pair is met once.
    for (size_t i = 0; i < index; ++i) {
        const auto* other = dynamic_cast<const Label*>(all[i].What);
        if (!other || !label.IsInPixels() || !other->IsInPixels() || other->LetterCut() == label.LetterCut())
            continue;
        const bool areCopies = other->Owner().Name == label.Owner().Name && other->GetFont() == label.GetFont()
            && SameLetters::IsAmount(other->Text()) == SameLetters::IsAmount(label.Text()); // amounts may be larger than words
        // Two labels share a row if their centres are less than half this label's height apart: at
        // a height of 20, a distance of 9 counts and 10 does not.
        if (areCopies && std::abs(all[i].Area.Center().y - all[index].Area.Center().y) < all[index].Area.h / 2)
            Report(label, fmt::format("is set in other letters than its neighbour: \"{}\", \"{}\"", label.Text(), other->Text()));
    }
}

// A popup over a row is meant to cover it.
static bool IsInPopup(const Transform* place)
{
    // Climbs to the top of the tree; the missing parent there ends the search with false.
    return place && (place->Owner().Name.ends_with("Popup") || IsInPopup(place->Parent()));
}

// Stops at its first fault, so a graphic adds at most one line.
void FrameCheck::CheckButton(const Seen& seen, const Button& button)
{
    if (!seen.IsScrolling && !IsInPicture(seen.Area))
        return Report(button, "leaves the picture");
    // When the scroll view leaves just a sliver of the button, the points probed below would lie
    // too near its edge to tell anything.
    if (seen.Shown.w <= 2 * slack || seen.Shown.h <= 2 * slack)
        return;
    // Probes the centre and the four quarter points of the visible part: for one of 100 by 40 at
    // the origin, (50, 20), (25, 10), (75, 10), (25, 30) and (75, 30). A button that is covered
    // only in one corner is thus found, too.
    for (const Vec2 share : {Vec2{0.5f, 0.5f}, {0.25f, 0.25f}, {0.75f, 0.25f}, {0.25f, 0.75f}, {0.75f, 0.75f}}) {
        const Ref<SceneObject> hit = ui.RaycastAtPoint(seen.Shown.Min() + seen.Shown.Size() * share);
        if (!hit)
            return Report(button, "takes no taps");
        // A hit on a child of the button, such as its icon, counts as a hit on the button.
        if (!IsWithin(hit->GetTransform(), button.GetTransform()) && !IsInPopup(&hit->GetTransform()))
            return Report(button, "lies under " + PathOf(hit->GetTransform()));
    }
}

std::vector<std::string> FrameCheck::Run()
{
    Collect();
    for (size_t i = 0; i < all.size(); ++i) {
        const Graphic& graphic = *all[i].What;
        const Button* button = graphic.Owner().Find<UIZintButton>();
        // Labels are tested first, so a label whose owner has a button still gets the label checks
        // and not the button's.
        if (const auto* label = dynamic_cast<const Label*>(&graphic)) {
            CheckLabel(i, *label);
            CheckNeighbours(i, *label);
        } else if (button && button->IsInteractable() && !ui.IsPointerActive)
            CheckButton(all[i], *button);
    }
    return faults;
}

// Builds a new FrameCheck for each call, so the UI and its scale are read afresh.
std::vector<std::string> FindFrameFaults()
{
    return FrameCheck().Run();
}
