/*
 * Turns cells that hold material, light, depth and group into finished pixel art: the silhouette
 * is smoothed, tones are picked and dark lines are drawn. Paint runs the passes in a fixed order
 * over one shared canvas. Passes that look at neighbours read them from a copy taken beforehand,
 * so a change cannot spread from cell to cell within a pass. Depth grows towards the viewer, and
 * fixed cells keep their tone.
 */
#include "FigureScene.h"

#include <algorithm>

namespace Figure {

namespace {

    constexpr float LineGap = 1.7f; // how far a form must stand before another for a line between them
    constexpr int Around[4][2] = {{0, -1}, {-1, 0}, {1, 0}, {0, 1}};

    template <typename Visit> void EachCell(Canvas& canvas, Visit visit)
    {
        for (int y = 0; y < canvas.Height; ++y)
            for (int x = 0; x < canvas.Width; ++x)
                visit(x, y, canvas.At(x, y));
    }

    // Single pixels that stick out of the silhouette go, single notches are filled.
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
            // A form cell with at most one form beside it goes; a clear one needs three, so front
            // is set by then. The filled cell also takes over light, depth and group, which the
            // later passes read.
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
            // The tone is the number of steps that the light exceeds: with steps 0.2, 0.5 and 0.8
            // a light of 0.6 gives tone 2. Material must be a valid index into materials.
            const std::vector<float>& steps = materials[cell.Material].Steps;
            cell.Tone = int(std::count_if(steps.begin(), steps.end(), [&](float step) { return cell.Light > step; }));
        });
    }

    // A tone that stands alone among others of its colour joins them: pixel art lives from clusters.
    void JoinLonePixels(Canvas& canvas)
    {
        const Canvas before = canvas;
        EachCell(canvas, [&](int x, int y, Cell& cell) {
            if (!cell.IsForm() || cell.Fixed)
                return;
            int same = 0, others = 0, sum = 0;
            for (const auto& [dx, dy] : Around) {
                const Cell& other = before.Get(x + dx, y + dy);
                if (other.Material != cell.Material || other.Group != cell.Group || other.Fixed)
                    continue;
                same += other.Tone == cell.Tone;
                ++others;
                sum += other.Tone;
            }
            // With fewer than two neighbours there is no cluster to join. A tone 3 beside 1, 1 and
            // 2 becomes lround(4 / 3), which is 1.
            if (same == 0 && others >= 2)
                cell.Tone = int(std::lround(float(sum) / float(others)));
        });
    }

    // Where one form stands before another, the farther one gets a dark edge.
    void DrawInnerLines(Canvas& canvas)
    {
        const Canvas before = canvas;
        EachCell(canvas, [&](int x, int y, Cell& cell) {
            if (!cell.IsForm())
                return;
            float gap = 0;
            for (const auto& [dx, dy] : Around) {
                const Cell& other = before.Get(x + dx, y + dy);
                if (other.IsForm() && other.Group != cell.Group)
                    gap = std::max(gap, other.Depth - cell.Depth);
            }
            // Beyond 2.72 the cell turns into outline, even a fixed one; from there down to 1.7 it
            // only takes tone 0.
            if (gap > LineGap * 1.6f)
                cell.Material = Cell::Outline;
            else if (gap > LineGap && !cell.Fixed)
                cell.Tone = 0;
        });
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
                // The loop goes on after the first hit, so that the line gets the highest layer
                // among its neighbours.
                cell.Material = Cell::Outline;
                cell.Layer = std::max(cell.Layer, other.Layer);
            }
        });
    }

}

void Paint(Canvas& canvas, const std::vector<Material>& materials)
{
    // Smoothing comes first so that filled cells get a tone too. Inner lines follow the joining,
    // which could otherwise brighten a lone dark edge again. The outline comes last, around the
    // final shape.
    SmoothSilhouette(canvas);
    ChooseTones(canvas, materials);
    JoinLonePixels(canvas);
    JoinLonePixels(canvas);
    DrawInnerLines(canvas);
    DrawOutline(canvas);
}

}
