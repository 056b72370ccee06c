#include "ContrastCheck.h"
#include "Frame/Globals.h"
#include "Presentation/Screens/GameUI.h"
#include "Presentation/Screens/UIElement.h"
#include "Render/Graphics.h"
#include "Render/Renderer.h"
#include "Render/Window.h"
#include "UI/CanvasWalk.h"
#include "UI/Label.h"

constexpr double LeastContrast = 4.5;
constexpr float FaintestSeen = 0.3f; // opacity; a fainter label is just fading in or out
constexpr int ChangedBy = 12;        // of 255; dots that change less without the label are not part of a letter
constexpr size_t FewestDots = 12;

namespace {

struct Picture {
    Picture()
    {
        Graphics::IsWatched = true;
        Renderer::DrawFrame();
        Dots = Renderer::CaptureScreen();
        Graphics::IsWatched = false;
    }
    ~Picture() { delete Dots.Get(); }

    Ref<Texture> Dots;
};

}

static double Linear(uint8_t channel)
{
    const double share = channel / 255.0;
    return share <= 0.04045 ? share / 12.92 : std::pow((share + 0.055) / 1.055, 2.4);
}

static double Contrast(Color32 a, Color32 b)
{
    const auto luminance
        = [](Color32 it) { return 0.2126 * Linear(it.r) + 0.7152 * Linear(it.g) + 0.0722 * Linear(it.b) + 0.05; };
    return std::max(luminance(a), luminance(b)) / std::min(luminance(a), luminance(b));
}

static bool HasChanged(Color32 a, Color32 b)
{
    return std::max({std::abs(a.r - b.r), std::abs(a.g - b.g), std::abs(a.b - b.b)}) > ChangedBy;
}

// Compares each dot of the letters with the outline or background beside it, at the distance of a stroke's width. Returns the
// contrast that the best tenth of the dots reaches: the blended edges of smooth letters have less.
static std::optional<double> ContrastOf(const Label& label, const Texture& with, const Texture& without)
{
    const Rect letters = label.TextArea();
    const Vec2 from = label.GetRect().TransformPoint(letters.Min()).XY(), to = label.GetRect().TransformPoint(letters.Max()).XY();
    const int stroke = Window::PixelScale(), right = std::min(int(to.x), with.Width() - stroke),
              top = std::min(int(to.y), with.Height() - stroke);
    std::vector<double> contrasts;
    for (int y = std::max(stroke, int(from.y)); y < top; ++y)
        for (int x = std::max(stroke, int(from.x)); x < right; ++x) {
            const Color32 dot = with.Pixel(x, y);
            if (HasChanged(dot, without.Pixel(x, y)))
                contrasts.push_back(std::max({Contrast(dot, with.Pixel(x - stroke, y)), Contrast(dot, with.Pixel(x + stroke, y)),
                    Contrast(dot, with.Pixel(x, y - stroke)), Contrast(dot, with.Pixel(x, y + stroke))}));
        }
    if (contrasts.size() < FewestDots)
        return {};
    const auto solid = contrasts.begin() + ptrdiff_t(contrasts.size() * 9 / 10);
    std::ranges::nth_element(contrasts, solid);
    return *solid;
}

static bool Covers(const Graphic& above, const Label& label)
{
    const Vec3 middle = label.GetRect().TransformPoint(label.TextArea().Center());
    return above.GetRect().LocalRect().Contains(above.GetRect().InverseTransformPoint(middle).XY());
}

std::vector<std::string> FindFaintLabels()
{
    const GameUI& ui = *GameCode::UI;
    const Ref<UIElement> top = ui.Overlay ? ui.Overlay : ui.GetActiveElement();
    std::vector<std::pair<Label*, Color>> labels;
    bool isReached = false;
    for (const CanvasWalk::Item& item : CanvasWalk::Now().Items) {
        const Transform& place = item.What->GetTransform();
        isReached |= top && (&place == top->T.Get() || place.IsBelow(*top->T));
        if (!isReached || item.Alpha * item.What->GetColor().a < FaintestSeen)
            continue;
        if (const auto* label = dynamic_cast<const Label*>(item.What); label && !label->Text().empty())
            labels.emplace_back(const_cast<Label*>(label), label->GetColor());
        else if (item.TakesPointer) // the labels that this part covers cannot be read now
            std::erase_if(labels, [&](const auto& below) { return Covers(*item.What, *below.first); });
    }

    const Picture with;
    for (const auto& [label, color] : labels)
        label->SetColor(color.WithAlpha(0));
    const Picture without;
    for (const auto& [label, color] : labels)
        label->SetColor(color);

    std::vector<std::string> faults;
    for (const auto& [label, color] : labels)
        if (const auto contrast = ContrastOf(*label, *with.Dots, *without.Dots); contrast && *contrast < LeastContrast)
            faults.push_back(fmt::format("{}: \"{}\" stands out by {:.1f} to 1", label->Owner().Name, label->Text(), *contrast));
    return faults;
}
