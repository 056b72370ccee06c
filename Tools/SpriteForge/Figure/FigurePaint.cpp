#include "FigureScene.h"

#include <algorithm>
#include <utility>

namespace Figure {

namespace {

// A line parts two forms if one stands at least this far in front of the other: for forms of the same colour, for forms of
// different colours, and for a line in the colour of the outline.
constexpr float SameColourGap = 0.7f, LineGap = 1.5f, OutlineGap = 3.4f;
constexpr float ShadowGap = 1;     // how far a form must stand in front of another one to throw a shadow on it
constexpr int ShadowLength = 2;    // pixels
constexpr int SmallestCluster = 4; // pixels
constexpr int Around[4][2] = {{0, -1}, {-1, 0}, {1, 0}, {0, 1}};

template <typename Visit> void EachCell(Canvas& canvas, Visit visit)
{
    for (int y = 0; y < canvas.Height; ++y)
        for (int x = 0; x < canvas.Width; ++x)
            visit(x, y, canvas.At(x, y));
}

// Removes single pixels that stick out of the silhouette, and fills single notches.
void SmoothSilhouette(Canvas& canvas)
{
    const Canvas before = canvas;
    EachCell(canvas, [&](int x, int y, Cell& cell) {
        int forms = 0;
        const Cell* front = nullptr;
        for (const auto& [dx, dy] : Around) {
            const Cell& other = before.Get(x + dx, y + dy);
            if (!other.IsForm())
                continue;
            ++forms;
            if (!front || other.Depth < front->Depth)
                front = &other;
        }
        if (cell.IsForm() && !cell.Fixed && forms <= 1)
            cell = Cell();
        else if (cell.Material == Cell::Clear && forms >= 3 && !front->Fixed)
            cell = *front;
    });
}

void ChooseTones(Canvas& canvas, const std::vector<Material>& materials)
{
    EachCell(canvas, [&](int, int, Cell& cell) {
        if (!cell.IsForm() || cell.Fixed)
            return;
        const std::vector<float>& steps = materials[cell.Material].Steps;
        cell.Tone = int(std::count_if(steps.begin(), steps.end(), [&](float step) { return cell.Light > step; }));
    });
}

// Smooths the light on each form, so that its tones meet in calm lines.
void EvenLight(Canvas& canvas)
{
    const Canvas before = canvas;
    EachCell(canvas, [&](int x, int y, Cell& cell) {
        if (!cell.IsForm() || cell.Fixed)
            return;
        float light = cell.Light * 2, weight = 2;
        for (const auto& [dx, dy] : Around) {
            const Cell& other = before.Get(x + dx, y + dy);
            if (other.Material != cell.Material || other.Group != cell.Group || other.Fixed)
                continue;
            light += other.Light;
            ++weight;
        }
        cell.Light = light / weight;
    });
}

// Removes specks: a tone that covers only a few pixels of its form is replaced by the tone around it.
void JoinSmallClusters(Canvas& canvas)
{
    std::vector<bool> seen(canvas.Cells.size());
    std::vector<int> cluster;
    EachCell(canvas, [&](int x, int y, Cell& cell) {
        if (!cell.IsForm() || cell.Fixed || seen[size_t(y) * canvas.Width + x])
            return;
        cluster.assign(1, y * canvas.Width + x);
        seen[cluster[0]] = true;
        int edge = 0, edgeTones = 0;
        for (size_t i = 0; i < cluster.size(); ++i)
            for (const auto& [dx, dy] : Around) {
                const int toX = cluster[i] % canvas.Width + dx, toY = cluster[i] / canvas.Width + dy;
                const Cell& other = canvas.Get(toX, toY);
                if (other.Material != cell.Material || other.Group != cell.Group || other.Fixed)
                    continue;
                const int place = toY * canvas.Width + toX;
                if (other.Tone != cell.Tone) {
                    ++edge;
                    edgeTones += other.Tone;
                } else if (!seen[place]) {
                    seen[place] = true;
                    cluster.push_back(place);
                }
            }
        if (int(cluster.size()) >= SmallestCluster || edge == 0)
            return;
        const int tone = int(std::lround(float(edgeTones) / float(edge)));
        for (int place : cluster)
            canvas.Cells[place].Tone = tone;
    });
}

// Chins, hats, arms and bellies darken what lies below them. The darkest tone is left to the lines.
void CastShadows(Canvas& canvas, int length)
{
    EachCell(canvas, [&](int x, int y, Cell& cell) {
        if (!cell.TakesLight() || cell.Tone < 2)
            return;
        for (int up = 1; up <= length; ++up) {
            const Cell& other = canvas.Get(x - up / 2, y - up);
            const bool isApart = other.Group != cell.Group;
            const float gap = !isApart ? ShadowGap * 2.5f : other.Fixed ? -ShadowGap : ShadowGap;
            if (other.IsForm() && (isApart || other.Material != cell.Material) && other.Depth - cell.Depth > gap) {
                --cell.Tone;
                return;
            }
        }
    });
}

void AddAccents(Canvas& canvas, const std::vector<Material>& materials)
{
    EachCell(canvas, [&](int, int, Cell& cell) {
        if (cell.IsForm() && !cell.Fixed)
            cell.Tone = std::clamp(cell.Tone + cell.Accent, 0, int(materials[cell.Material].Tones.size()) - 1);
    });
}

// Where one form stands before another, the farther one gets a dark edge; a forearm before its own upper arm, too.
void DrawInnerLines(Canvas& canvas)
{
    const Canvas before = canvas;
    EachCell(canvas, [&](int x, int y, Cell& cell) {
        if (!cell.IsForm())
            return;
        bool line = false, outline = false;
        for (const auto& [dx, dy] : Around) {
            const Cell& other = before.Get(x + dx, y + dy);
            const float gap = other.IsForm() ? other.Depth - cell.Depth : 0;
            if (other.Group == cell.Group) {
                line |= other.Bone != cell.Bone && gap > LineGap * 1.4f;
                continue;
            }
            line |= gap > (other.Material == cell.Material ? SameColourGap : LineGap);
            line |= cell.Tailored && other.Group == Cell::NearArm;
            outline |= gap > OutlineGap;
        }
        if (outline)
            cell.Material = Cell::Outline;
        else if (line && cell.TakesLight())
            cell.Tone = 0;
    });
}

// Lamp light along the upper left of the silhouette, the evening sky along its right.
void DrawRims(Canvas& canvas, const std::vector<Material>& materials)
{
    EachCell(canvas, [&](int x, int y, Cell& cell) {
        if (!cell.TakesLight())
            return;
        const Material& material = materials[cell.Material];
        const int tones = int(material.Tones.size());
        const auto isClear = [&](int dx, int dy) { return canvas.Get(x + dx, y + dy).Material == Cell::Clear; };
        if (tones < 3)
            return;
        if (cell.Tone >= tones - 2 && (isClear(0, -1) || isClear(-1, 0)) && isClear(-1, -1) && !isClear(1, 1))
            cell.Tone = material.Ink(Material::WarmRim);
        else if (cell.Tone < tones - 2 && isClear(1, 0) && !isClear(-2, 0))
            cell.Tone = material.Ink(Material::CoolRim);
    });
}

// Takes steam and flames off the canvas, since they get no lines. Those in front of the figure are laid over it at the end.
std::vector<std::pair<size_t, Cell>> TakeAir(Canvas& canvas, const std::vector<Material>& materials)
{
    std::vector<std::pair<size_t, Cell>> air;
    for (size_t i = 0; i < canvas.Cells.size(); ++i)
        if (canvas.Cells[i].IsForm() && materials[canvas.Cells[i].Material].Airy)
            air.emplace_back(i, std::exchange(canvas.Cells[i], Cell()));
    return air;
}

void DrawOutline(Canvas& canvas)
{
    const Canvas before = canvas;
    EachCell(canvas, [&](int x, int y, Cell& cell) {
        if (cell.Material != Cell::Clear)
            return;
        for (const auto& [dx, dy] : Around) {
            const Cell& other = before.Get(x + dx, y + dy);
            if (other.Material == Cell::Clear)
                continue;
            cell.Material = Cell::Outline;
            cell.Layer = std::max(cell.Layer, other.Layer);
        }
    });
}

}

void RemoveSpecks(Canvas& canvas)
{
    std::vector<bool> seen(canvas.Cells.size());
    std::vector<int> speck;
    EachCell(canvas, [&](int x, int y, Cell& cell) {
        if (cell.Material == Cell::Clear || seen[size_t(y) * canvas.Width + x])
            return;
        speck.assign(1, y * canvas.Width + x);
        seen[speck[0]] = true;
        int forms = 0;
        bool fixed = false;
        for (size_t i = 0; i < speck.size(); ++i) {
            const Cell& here = canvas.Cells[speck[i]];
            forms += here.IsForm();
            fixed |= here.Fixed;
            for (const auto& [dx, dy] : Around) {
                const int toX = speck[i] % canvas.Width + dx, toY = speck[i] / canvas.Width + dy;
                if (canvas.Get(toX, toY).Material == Cell::Clear || seen[size_t(toY) * canvas.Width + toX])
                    continue;
                seen[size_t(toY) * canvas.Width + toX] = true;
                speck.push_back(toY * canvas.Width + toX);
            }
        }
        if (forms < SmallestCluster && !fixed)
            for (int place : speck)
                canvas.Cells[place] = Cell();
    });
}

void Paint(Canvas& canvas, const Swoosh& swoosh)
{
    constexpr int Along = 480, Across = 24; // samples: enough to leave no gaps in the longest arc
    const float start = swoosh.IsHeavy ? 0.35f : 0;
    const int across = swoosh.IsHeavy ? 2 * Across : Across;
    for (int i = 0; i < Along; ++i) {
        const float share = float(i) / (Along - 1);
        const float place = Mix(start, 1, share) * float(swoosh.Path.size() - 1);
        const size_t knot = std::min(size_t(place), swoosh.Path.size() - 2);
        const Vec tip = Mix(swoosh.Path[knot].Tip, swoosh.Path[knot + 1].Tip, place - float(knot));
        const Vec inner = Mix(swoosh.Path[knot].Inner, swoosh.Path[knot + 1].Inner, place - float(knot));
        for (int j = 0; j < across; ++j) {
            const float depth = float(j) / float(across - 1), inward = depth * share;
            const Vec point = Mix(tip, inner, inward);
            // A heavy swoosh has three tongues. Each begins at a point of its own, and they join at the weapon.
            const float tongue = std::floor(inward * 3) / 3;
            if (swoosh.IsHeavy && (point.y < 0 || inward - tongue > (share - tongue * 0.8f) * 0.62f))
                continue;
            const int x = int(std::floor(point.x)) - canvas.Left, y = canvas.Top - 1 - int(std::floor(point.y));
            if (!canvas.Contains(x, y)
                || (canvas.At(x, y).Material != Cell::Clear && canvas.At(x, y).Material != swoosh.Material))
                continue;
            Cell& cell = canvas.At(x, y);
            const int tone = swoosh.IsHeavy ? inward < 0.04f + 0.4f * share * share * share : share > 0.45f && depth < 0.6f;
            if (cell.Material == Cell::Clear || tone > cell.Tone)
                cell = Cell::ByHand(swoosh.Material, tone, -100, 70, swoosh.Layer);
        }
    }
}

void Flash(Canvas& canvas, const std::vector<Material>& materials)
{
    EachCell(canvas, [&](int, int, Cell& cell) {
        if (!cell.IsForm())
            return;
        const Material& material = materials[cell.Material];
        cell.Tone = cell.Tone == 0 ? int(material.Tones.size()) - 1 : material.Ink(Material::Flash);
    });
}

void Dim(Canvas& canvas, const std::vector<Material>& materials)
{
    EachCell(canvas, [&](int, int, Cell& cell) {
        if (!cell.IsForm() || materials[cell.Material].Name == "eye") // an eye's tones are different things: teeth, an iris
            return;
        // The darkest tone is left to the lines. The rims stay, so that the body stands out from a dark street.
        if (cell.Tone > 1 && cell.Tone < int(materials[cell.Material].Tones.size()))
            --cell.Tone;
    });
}

void Paint(Canvas& canvas, const std::vector<Material>& materials, float zoom)
{
    SmoothSilhouette(canvas);
    Fray(canvas);
    Ice(canvas, zoom);
    EvenLight(canvas);
    ChooseTones(canvas, materials);
    JoinSmallClusters(canvas);
    CastShadows(canvas, int(std::lround(ShadowLength * zoom)));
    AddAccents(canvas, materials);
    const auto air = TakeAir(canvas, materials);
    DrawInnerLines(canvas);
    DrawRims(canvas, materials);
    DrawOutline(canvas);
    for (const auto& [place, cell] : air)
        if (canvas.Cells[place].Material == Cell::Clear || cell.Depth > 0)
            canvas.Cells[place] = cell;
}

}
