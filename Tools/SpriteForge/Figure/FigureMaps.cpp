/*
 * Fits hand-drawn pixel maps to a posed body while blurring or tearing them as little as possible.
 * Fill turns rows of letters into inks; Tailored feeds it rows from a sketch whose places OnBone
 * and OnSkirt locate on the bones. Extremity::Seen picks a ready drawing and uses exact quarter
 * turns and mirroring, Leaning shifts whole rows, and Turned samples the picture anew. These steps
 * return new maps and move the centre along with the pixels, since leaning and turning work around
 * it.
 */
#include "FigureSketch.h"
#include "FigureSkin.h"

// Turns and enlarges pixel maps, which are drawn by hand.
namespace Figure {

namespace {

// Twice the size with sharp edges: a corner takes the colour of two neighbours that agree.
PixelMap Doubled(const PixelMap& map)
{
    // Only the size and the inks are doubled. The centre and Kept still describe the small map, so
    // callers may only read inks from the result.
    PixelMap result = map;
    result.Width *= 2;
    result.Height *= 2;
    result.Inks.assign(map.Inks.size() * 4, {});
    for (int y = 0; y < map.Height; ++y)
        for (int x = 0; x < map.Width; ++x) {
            const PixelMap::Ink p = map.Get(x, y), up = map.Get(x, y - 1), down = map.Get(x, y + 1);
            const PixelMap::Ink left = map.Get(x - 1, y), right = map.Get(x + 1, y);
            PixelMap::Ink corners[4] = {p, p, p, p};
            if (left == up && left != down && up != right)
                corners[0] = up;
            if (up == right && up != left && right != down)
                corners[1] = right;
            if (down == left && down != right && left != up)
                corners[2] = left;
            if (right == down && right != up && down != left)
                corners[3] = down;
            for (int i = 0; i < 4; ++i)
                result.Inks[size_t(y * 2 + i / 2) * result.Width + x * 2 + i % 2] = corners[i];
        }
    return result;
}

// Returns where in the picture a place on a bone lies. The place's y runs along the bone, its x across it.
Vec OnBone(const Bone& bone, Vec place)
{
    // Dropping z before Unit gives a bone that points towards the viewer its full length in the
    // picture instead of a shortened one.
    const Vec up = Unit(bone.Turn.Y * Vec{1, 1, 0});
    place = place * bone.Scale();
    return bone.Origin + Turned(up, -90) * place.x + up * place.y;
}

// Returns where in the picture a place on a skirt lies. The place's y runs from the waist (0) to the knees (-10), its x from
// behind the hind leg (-10) to before the leading one (10).
Vec OnSkirt(const Skeleton& body, const std::vector<Bone>& bones, Vec place)
{
    constexpr float Waist = 3, HalfWaist = 4, Flare = 4.5f; // pixels
    const Bone& pelvis = bones[body.Find("pelvis")];
    const Vec ahead = Unit(OnBone(pelvis, {1, 0, 0}) - pelvis.Origin);
    // The names are a first guess: whichever thigh ends farther ahead becomes the leading one, so
    // the skirt doesn't cross over itself in mid-stride.
    const Bone *hind = &bones[body.Find("leftThigh")], *leading = &bones[body.Find("rightThigh")];
    if (Dot(hind->End() - leading->End(), ahead) > 0)
        std::swap(hind, leading);
    // The hem stands off from the knee, halfway between the pelvis's forward direction and the
    // thigh's own, to the side given by the sign.
    const auto hem = [&](const Bone& thigh, float side) {
        return thigh.End() + Unit(ahead + Turned(Unit(thigh.Turn.Y * Vec{1, 1, 0}), 90)) * (side * Flare);
    };
    const Vec top = OnBone(pelvis, {place.x / 10 * HalfWaist, Waist, 0});
    const Vec knees = Mix(hem(*hind, -1), hem(*leading, 1), place.x / 20 + 0.5f);
    // For y = -5 the share is 0.5, halfway down. A y above 0 gives a negative share and continues
    // the line above the waist.
    if (place.y >= -10)
        return Mix(top, knees, -place.y / 10);
    // Cloth below the knees falls midway between its own slant and the pelvis's downward axis: y =
    // -13 hangs 3 pixels below the hem.
    return knees + Unit(Unit((knees - top) * Vec{1, 1, 0}) - pelvis.Turn.Y) * (-10 - place.y); // below the knees: in pixels
}

}

void PixelMap::Fill(const std::vector<std::string>& rows)
{
    Height = int(rows.size());
    Width = 0;
    for (const std::string& row : rows)
        Width = std::max(Width, int(row.size()));
    // Shorter rows stay empty at their right end. Clearing both arrays first also removes what an
    // earlier Fill left.
    Inks.assign(size_t(Width) * Height, {});
    Kept.assign(Inks.size(), false);
    for (int y = 0; y < Height; ++y)
        for (int x = 0; x < int(rows[y].size()); ++x) {
            const char c = rows[y][x];
            const auto letter = Letters.find(c);
            // A dot or a space is empty even if Letters defines it; a dash is empty only if
            // Letters doesn't.
            if (c == '.' || c == ' ' || (c == '-' && letter == Letters.end()))
                continue;
            if (letter == Letters.end())
                throw std::runtime_error(std::string("a pixel map uses the unknown letter '") + c + "'");
            Inks[size_t(y) * Width + x] = letter->second.Means;
            Kept[size_t(y) * Width + x] = letter->second.Kept;
        }
}

PixelMap PixelMap::Tailored(const Skeleton& body, const std::vector<Figure::Bone>& bones, float zoom) const
{
    const auto locate = [&](const std::string& name, Vec place) {
        const Vec at
            = name == "skirt" ? OnSkirt(body, bones, place) : OnBone(bones[name.empty() ? Bone : body.Find(name)], place);
        // Places become relative to the map's own bone, so the sketch's centre can serve as the
        // new map's centre.
        return (at - bones[Bone].Origin) * Vec{1, 1, 0};
    };
    const Sketch sketch = Sketch::Draw(Pattern, locate, zoom);
    PixelMap result = *this;
    result.Fill(sketch.Rows);
    result.CentreX = sketch.CentreX;
    result.CentreY = sketch.CentreY;
    return result;
}

PixelMap PixelMap::Mirrored() const
{
    PixelMap result = *this;
    for (int y = 0; y < Height; ++y) {
        std::reverse(result.Inks.begin() + y * Width, result.Inks.begin() + (y + 1) * Width);
        std::reverse(result.Kept.begin() + y * Width, result.Kept.begin() + (y + 1) * Width);
    }
    // The centre is measured from pixel edges, not pixel indices: in a map 6 wide, 2 becomes 4.
    result.CentreX = float(Width) - CentreX;
    return result;
}

PixelMap PixelMap::QuarterTurned() const
{
    PixelMap result = *this;
    std::swap(result.Width, result.Height);
    result.CentreX = CentreY;
    result.CentreY = float(Width) - CentreX;
    for (int y = 0; y < Height; ++y)
        for (int x = 0; x < Width; ++x) {
            // The rightmost column becomes the top row, which is a counterclockwise turn. In a map
            // 3 wide, x = 2, y = 0 goes to row 0, column 0.
            const size_t to = size_t(Width - 1 - x) * Height + y;
            result.Inks[to] = Get(x, y);
            result.Kept[to] = Kept[size_t(y) * Width + x];
        }
    return result;
}

PixelMap PixelMap::Nodding(float degrees) const
{
    // Leaning the turned map shifts the original's columns. Three more quarter turns complete the
    // circle, so the map ends upright.
    return QuarterTurned().Leaning(degrees).QuarterTurned().QuarterTurned().QuarterTurned();
}

PixelMap PixelMap::Leaning(float degrees) const
{
    // This can't recurse forever: the quarter turn in Nodding makes a wide map tall, and a tall
    // one fails this test.
    if (Width > 2 * Height) // a wide map leans by its columns
        return Nodding(degrees);

    // Every few rows, the next ones move one pixel further aside. All these steps are of equal height.
    const float rows = std::max(2.f, std::round(1 / std::abs(std::tan(degrees * Degrees))));
    // At 10 degrees, 1 / tan is 5.67, so a step comes every 6 rows; a map 24 high gets 24 / 6 + 1
    // = 5 spare columns on each side.
    const int room = int(float(Height) / rows) + 1;
    PixelMap result = *this;
    result.Width += 2 * room;
    result.CentreX += float(room);
    result.Inks.assign(size_t(result.Width) * Height, {});
    result.Kept.assign(result.Inks.size(), false);
    for (int y = 0; y < Height; ++y) {
        // With the centre at 12 and 6 rows a step, rows 9 to 14 stay and 15 to 20 move by one. The
        // clamp keeps each copied row inside its own widened row, even if the centre lies outside
        // the map.
        const int aside = std::clamp(int(std::floor((float(y) - CentreY) / rows + 0.5f)), -room, room) * (degrees > 0 ? 1 : -1);
        std::copy_n(Inks.begin() + y * Width, Width, result.Inks.begin() + y * result.Width + room + aside);
    }
    return result;
}

PixelMap PixelMap::Turned(float degrees, float scale) const
{
    if (std::abs(degrees) < 1 && scale == 1)
        return *this;

    constexpr float Fine = 8;
    // Three doublings make the map 8 times as large, which Fine must match. Sampling this sharp
    // enlargement keeps slanting edges cleaner than sampling the small map.
    const PixelMap large = Doubled(Doubled(Doubled(*this)));
    const float c = std::cos(degrees * Degrees), s = std::sin(degrees * Degrees);
    // The whole diagonal, not half of it, leaves room for a centre anywhere in the map, even at a
    // corner. A 6 by 8 map at scale 1 gets a reach of 11.
    const int reach = int(std::ceil(std::hypot(float(Width), float(Height)) * scale)) + 1;
    PixelMap result = *this;
    result.Width = result.Height = reach * 2;
    result.CentreX = result.CentreY = float(reach);
    result.Inks.assign(size_t(result.Width) * result.Height, {});
    result.Kept.assign(result.Inks.size(), false);
    for (int y = 0; y < result.Height; ++y)
        for (int x = 0; x < result.Width; ++x) {
            // Going backwards from each target pixel to its source leaves no holes in the result.
            const float dx = (x + 0.5f - reach) / scale, dy = (y + 0.5f - reach) / scale;
            const float fromX = c * dx - s * dy + CentreX, fromY = s * dx + c * dy + CentreY;
            result.Inks[size_t(y) * result.Width + x] = large.Get(int(std::floor(fromX * Fine)), int(std::floor(fromY * Fine)));
        }
    // Sampling can drop or double a single pixel, so kept ones are set again, each exactly once.
    // The write has no bounds check and relies on the centre lying within the map.
    for (int y = 0; y < Height && scale <= 1; ++y)
        for (int x = 0; x < Width; ++x)
            if (Kept[size_t(y) * Width + x]) {
                const float dx = (x + 0.5f - CentreX) * scale, dy = (y + 0.5f - CentreY) * scale;
                const int toX = int(std::floor(c * dx + s * dy + reach)), toY = int(std::floor(-s * dx + c * dy + reach));
                result.Inks[size_t(toY) * result.Width + toX] = Get(x, y);
            }
    return result;
}

PixelMap Extremity::Seen(const Axes& turn, float scale) const
{
    constexpr float Tolerated = 1.25f; // a drawing is scaled only if its size is off by more than this factor
    const float wanted = Width * scale;
    // The factor is at least 1 whether the drawing is too large or too small. If 10 is wanted, a
    // width of 12 (1.2) beats one of 7 (1.43) and is used unscaled.
    const auto off = [&](const Drawing& drawing) { return std::max(wanted / drawing.Width, drawing.Width / wanted); };
    const Drawing& drawing = *std::min_element(
        Drawings.begin(), Drawings.end(), [&](const Drawing& a, const Drawing& b) { return off(a) < off(b); });

    // Thumbs stay on top, soles below the ankle.
    const Vec way = IsFoot ? Turned(turn.Y, -90) : turn.Y;
    const bool mirrored = IsFoot ? Cross(turn.X, turn.Y).z < -0.1f : way.x < -0.3f;
    const float angle = std::atan2(way.y, way.x) / Degrees;
    // The mirroring comes last, so its effect is taken out of the angle here. A hand at 135
    // degrees is mirrored: 180 - 135 = 45 selects the slanting drawing without a quarter turn.
    // Adding 16 keeps the remainder from being negative: -45 degrees gives 7, the slanting drawing
    // after three quarter turns.
    const int eighths = (int(std::lround((!mirrored ? angle : IsFoot ? -angle : 180 - angle) / 45)) + 16) % 8;
    PixelMap map = eighths % 2 ? drawing.Slanting : drawing.Straight;
    for (int quarter = 0; quarter < eighths / 2; ++quarter)
        map = map.QuarterTurned();
    if (mirrored)
        map = map.Mirrored();
    return off(drawing) > Tolerated ? map.Turned(0, wanted / drawing.Width) : map;
}

}
