#include "FigureField.h"

#include <algorithm>

namespace Figure {

namespace {

constexpr int Corners = 4; // the first rays through a pixel; if they all agree, no further one is sent
constexpr int Order[] = {0, 2, 6, 8, 4, 1, 3, 5, 7};
constexpr float Touch = 0.06f;                 // a ray this close to a form has hit it
constexpr float ShadowReach = 4;               // forms this close may take away light
const Vec Light = Unit({-0.32f, 0.8f, 0.62f}); // from the upper left, a little from the front
constexpr float FarShade = 0.16f;              // darkens what lies behind the hips, by less than a tone

float SmoothMin(float a, float b, float softness)
{
    const float overlap = std::max(softness - std::abs(a - b), 0.f) / std::max(softness, 0.01f);
    return std::min(a, b) - overlap * overlap * softness * 0.25f;
}

}

float Form::Distance(Vec point) const
{
    if (Shape == Solid::Cone) {
        const Vec line = To - From, away = point - From;
        const float t = std::clamp(Dot(away, line) / std::max(Dot(line, line), 1e-4f), 0.f, 1.f);
        return Length(away - line * t) - Mix(RadiusFrom, RadiusTo, t);
    }
    const Vec p = Turn.In(point - From);
    if (Shape == Solid::Ball) {
        const float near = Length(p / Size), slope = Length(p / (Size * Size));
        return slope < 1e-4f ? -std::min({Size.x, Size.y, Size.z}) : near * (near - 1) / slope;
    }
    if (Shape == Solid::Box) {
        const Vec q{std::abs(p.x) - Size.x + Round, std::abs(p.y) - Size.y + Round, std::abs(p.z) - Size.z + Round};
        const Vec outside{std::max(q.x, 0.f), std::max(q.y, 0.f), std::max(q.z, 0.f)};
        return Length(outside) + std::min(std::max({q.x, q.y, q.z}), 0.f) - Round;
    }
    // A drum: an elliptic column whose upper end may be wider or narrower.
    const float height = std::clamp(p.y / Size.y * 0.5f + 0.5f, 0.f, 1.f);
    const float wide = Mix(1.f, Taper, height);
    const float a = std::max(Size.x * wide, 0.3f), c = std::max(Size.z * wide, 0.3f);
    const float near = std::hypot(p.x / a, p.z / c), slope = std::hypot(p.x / (a * a), p.z / (c * c));
    const float aside = (slope < 1e-4f ? -std::min(a, c) : near * (near - 1) / slope) + Round;
    const float above = std::abs(p.y) - Size.y + Round;
    return std::hypot(std::max(aside, 0.f), std::max(above, 0.f)) + std::min(std::max(aside, above), 0.f) - Round;
}

void Form::Enclose()
{
    if (Shape == Solid::Cone) {
        Middle = Mix(From, To, 0.5f);
        Reach = Length(To - From) * 0.5f + std::max(RadiusFrom, RadiusTo);
    } else {
        Middle = From;
        const float wide = std::max(1.f, Taper);
        Reach = Shape == Solid::Ball ? std::max({Size.x, Size.y, Size.z}) : Length(Size * Vec{wide, 1, wide});
    }
}

Field::Field(const std::vector<Form>& all, uint8_t wanted)
    : wanted(wanted)
{
    for (const Form& form : all)
        (form.Paint ? paints : forms).push_back(&form);
    std::stable_sort(forms.begin(), forms.end(),
        [](const Form* a, const Form* b) { return a->Group != b->Group ? a->Group < b->Group : a->Cut < b->Cut; });
}

// Collects the forms near a pixel. Returns false if the pixel shows nothing that is needed.
bool Field::Gather(float x, float y, bool always)
{
    close.clear();
    front = -1e9f;
    back = 1e9f;
    bool covered = false, needed = wanted == 0 || always;
    for (const Form* form : forms) {
        const float apart = std::hypot(form->Middle.x - x, form->Middle.y - y) - form->Reach;
        if (apart > ShadowReach)
            continue;
        close.push_back(form);
        covered |= apart < 1;
        needed |= form->Layer == wanted && apart < 3;
        front = std::max(front, form->Middle.z + form->Reach);
        back = std::min(back, form->Middle.z - form->Reach);
    }
    start = front;
    return covered && needed;
}

// Solids of one group melt into each other; the nearest group wins.
Field::Near Field::Measure(Vec point) const
{
    Near best, current;
    float nearest = 1e9f;
    int group = -1;
    const auto settle = [&] {
        if (current.Distance < best.Distance)
            best = current;
    };
    for (const Form* form : close) {
        // A form that is farther away than the nearest one so far cannot matter.
        const Vec away = point - form->Middle;
        const float limit = form->Reach + form->Blend + std::max(std::min(best.Distance, current.Distance), 0.f);
        if (Dot(away, away) > limit * limit)
            continue;
        const float distance = form->Distance(point);
        if (form->Group != group) {
            settle();
            group = form->Group;
            current = {form->Cut ? 1e9f : distance, form};
            nearest = distance;
            continue;
        }
        if (form->Cut) {
            current.Distance = std::max(current.Distance, -distance);
            continue;
        }
        if (distance < nearest) {
            nearest = distance;
            current.Solid = form;
        }
        current.Distance = SmoothMin(current.Distance, distance, form->Blend);
    }
    settle();
    return best;
}

const Form* Field::PaintAt(Vec point, const Form& form) const
{
    for (auto paint = paints.rbegin(); paint != paints.rend(); ++paint)
        if ((*paint)->Group == form.Group && ((*paint)->Over < 0 || (*paint)->Over == form.Material)
            && (*paint)->Distance(point) < 0)
            return *paint;
    return &form;
}

// Forms close by take away light: under the chin, between arm and chest.
float Field::LightAt(Vec point, const Form& form) const
{
    constexpr float Step = 0.15f;
    constexpr Vec Corner[] = {{1, -1, -1}, {-1, -1, 1}, {-1, 1, -1}, {1, 1, 1}};
    Vec normal;
    for (Vec direction : Corner)
        normal = normal + direction * Measure(point + direction * Step).Distance;
    normal = Unit(normal);
    const float open = std::clamp(Measure(point + normal * 1.5f + Light * 2).Distance / 2.2f, 0.f, 1.f);
    const float far = std::clamp(-form.Middle.z / 5, 0.f, 1.f);
    return (0.38f + 0.62f * Dot(normal, Light)) * (0.65f + 0.35f * open) + form.Shade - FarShade * far;
}

// Sends a ray from the viewer into the picture until it hits a form.
Field::Sight Field::Look(float x, float y)
{
    Vec point{x, y, start};
    Near near;
    for (int step = 0; step < 40 && point.z > back; ++step) {
        near = Measure(point);
        if (near.Distance < Touch)
            break;
        point.z -= std::max(near.Distance * 0.9f, 0.05f);
    }
    if (near.Distance >= Touch) {
        start = front;
        return {};
    }
    start = std::min(front, point.z + 3); // the next ray hits at much the same depth
    const Form* seen = PaintAt(point, *near.Solid);
    return {seen, LightAt(point, *near.Solid) + (seen->Paint ? seen->Shade : 0), point.z};
}

// Returns what most rays through the pixel have hit, with its mean light and depth.
Field::Sight Field::Most(const Sights& sights, int count)
{
    Sight best;
    int most = 0;
    for (int i = 0; i < count; ++i) {
        Sight sum{sights[i].Front, 0, 0};
        int same = 0;
        for (int j = 0; j < count; ++j)
            if (sights[j].Front->LooksLike(*sum.Front)) {
                ++same;
                sum.Light += sights[j].Light;
                sum.Depth += sights[j].Depth;
            }
        if (same > most) {
            most = same;
            best = {sum.Front, sum.Light / float(same), sum.Depth / float(same)};
        }
    }
    return best;
}

Field::Sight Field::LookThrough(float x, float y, float width, bool always)
{
    if (!Gather(x, y, always))
        return {};
    Sights sights;
    int hits = 0, taken = 0;
    for (int place : Order) {
        if (taken == Corners) {
            const auto same = [&](const Sight& sight) { return sight.Front->LooksLike(*sights[0].Front); };
            if (hits == 0 || (hits == Corners && std::all_of(sights.begin(), sights.begin() + Corners, same)))
                break;
        }
        ++taken;
        const Sight sight
            = Look(x + (float(place % Samples) - 1) * width / Samples, y + (float(place / Samples) - 1) * width / Samples);
        if (sight.Front)
            sights[hits++] = sight;
    }
    return hits * 2 < taken ? Sight() : Most(sights, hits);
}

}
