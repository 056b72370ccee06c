/*
 * Checks textures from their pixels to the screen: PNG files, copies into render textures,
 * pictures packed in tiles, and the shared pages from which sprites are drawn. Packed pictures are
 * cut short or damaged to see that they are refused without a crash. The last tests show, delete
 * and replace many pictures, because a wrong place on a page would show up as a wrong letter.
 */
#include "Engine/Render/RenderFixture.h"
#include "Render/TiledPicture.h"

using TextureTest = RenderTest;

TEST_F(TextureTest, PngKeepsEveryPixelAlsoUnderClearOnes)
{
    const Ref<Texture> texture = New<Texture>(5, 3);
    // The alpha x * y is 0 along the bottom row and the left column. Those pixels are clear, and
    // their colours must survive nevertheless.
    for (int y = 0; y < 3; ++y)
        for (int x = 0; x < 5; ++x)
            texture->SetPixel(x, y, {uint8_t(x * 50), uint8_t(y * 100), 7, uint8_t(x * y)});
    const std::string file = texture->ToPng();
    const Ref<Texture> read = Texture::FromPng(file);
    ASSERT_TRUE(read);
    for (int y = 0; y < 3; ++y)
        for (int x = 0; x < 5; ++x)
            EXPECT_EQ(read->Pixel(x, y), texture->Pixel(x, y)) << x << ", " << y;

    EXPECT_FALSE(Texture::FromPng(file.substr(0, file.size() / 2)));
    EXPECT_FALSE(Texture::FromPng("no picture"));
    EXPECT_FALSE(Texture::FromPng({}));
    std::string huge = file;
    // A PNG keeps its width from byte 16 and its height from byte 20, the highest byte first. The
    // size must be refused before memory is asked for it.
    huge[16] = huge[20] = 0x10; // hundreds of millions of pixels a side
    EXPECT_FALSE(Texture::FromPng(huge));
    EXPECT_THROW(texture->Pixel(5, 0), GameError);
    EXPECT_THROW(texture->SetPixel(0, -1, {}), GameError);
    EXPECT_THROW(New<Texture>(-1, 5), GameError);
}

TEST_F(TextureTest, PicturesAreScaledThroughAPictureAsideAndReadBack)
{
    const Ref<RenderTexture> aside = New<RenderTexture>(4, 4);
    Renderer::Blit(*Paint({"rg", "bw"}), aside.Get());
    // Each of the four pixels becomes a block of 2 x 2. Rows count from the bottom, so "b" is at
    // (0, 0) and "r" reaches up to (1, 3).
    EXPECT_EQ(aside->Pixel(0, 0), ColorOf('b'));
    EXPECT_EQ(aside->Pixel(1, 3), ColorOf('r'));
    EXPECT_EQ(aside->Pixel(3, 2), ColorOf('g'));
    Renderer::Blit(*Paint({"w"}), aside.Get());
    EXPECT_EQ(aside->Pixel(1, 3), ColorOf('w'));
}

// Returns a picture of three by two tiles, of which the outer ones are smaller. Neighbouring pixels always differ.
static std::string StripedTiles()
{
    // Tiles are 64 pixels a side, so the columns are 64, 64 and 2 wide and the rows 64 and 6 high.
    Texture painted(130, 70);
    for (int y = 0; y < 70; ++y)
        for (int x = 0; x < 130; ++x)
            painted.SetPixel(x, y, RenderTest::ColorOf("rgb"[(x + y) % 3]));
    return TiledPicture::Pack(130, 70, painted.AllPixels().data());
}

TEST_F(TextureTest, APictureInTilesShowsWhateverPartIsAskedFor)
{
    const Ref<Texture> texture = Texture::FromTiles(StripedTiles());
    const Ref<Sprite> sprite = WholeSprite(texture);
    const Ref<SpriteRenderer> renderer = Place(sprite, {0, 0});
    // The parts lie across the borders of tiles at x = 64 and x = 128. At (62, 65) the sum is 127,
    // which leaves 1 when divided by 3, so the part begins with "g".
    const std::pair<Vec2, std::string> parts[] = {{{0, 0}, "rgbr"}, {{126, 69}, "rgbr"}, {{62, 0}, "brgb"}, {{62, 65}, "gbrg"}};
    for (const auto& [corner, expected] : parts) {
        const Ref<Sprite> part = WholeSprite(texture);
        part->Area = {corner.x, corner.y, 4, 1};
        renderer->SetSprite(part);
        EXPECT_EQ(Seen(0, 0, 4, 1), expected) << corner.x << ", " << corner.y;
    }
    // Drawing parts must not have unpacked the whole picture into memory.
    EXPECT_FALSE(texture->HoldsPixels());

    // A changed picture is drawn from its pixels, even where its tiles were not unpacked before the change.
    texture->SetPixel(0, 0, ColorOf('w'));
    texture->Apply();
    // Reaches into the bottom right tile, which none of the parts above has touched.
    sprite->Area = {126, 3, 4, 1};
    renderer->SetSprite(sprite);
    EXPECT_EQ(Seen(0, 0, 4, 1), "rgbr");
}

TEST_F(TextureTest, DamagedTilesAreRefusedOrLeftOut)
{
    const std::string file = StripedTiles();
    for (const size_t length : {size_t(0), size_t(11), size_t(20), file.size() - 1})
        EXPECT_FALSE(Texture::FromTiles(file.substr(0, length))) << length;
    for (size_t at = 0; at < file.size(); ++at) {
        std::string damaged = file;
        // Flips the upper four bits of a single byte, for every byte of the file in turn.
        damaged[at] ^= '\xf0';
        const std::optional<TiledPicture> picture = TiledPicture::Read(damaged);
        // Damage in the first four bytes must be noticed on reading. Later damage may only show
        // when a tile is unpacked.
        EXPECT_TRUE(at >= 4 || !picture);
        const size_t bytes = picture ? picture->Unpack(0, 0).size() : 0;
        // A tile comes out whole, with 64 * 64 pixels of 4 bytes, or not at all.
        EXPECT_TRUE(bytes == 0 || bytes == 64 * 64 * 4) << at;
    }
}

// Each of these pictures fills a texture page. If they are shown one after the other, full pages are emptied and used again. If
// all are shown at once, pages are added.
TEST_F(TextureTest, EveryPictureShowsItselfHoweverManyThereAre)
{
    constexpr int Side = 1030;
    const std::string letters = "rgbwg";
    List<Ref<Texture>> textures;
    List<Ref<SpriteRenderer>> row;
    for (const char letter : letters) {
        const std::vector<Color32> pixels(Side * Side, ColorOf(letter));
        textures.push_back(Texture::FromTiles(TiledPicture::Pack(Side, Side, pixels.data())));
        const Ref<Sprite> sprite = WholeSprite(textures.back());
        // Shows one pixel of the last column, far from the picture's corner, so a picture that is
        // only partly in place is noticed.
        sprite->Area = {Side - 1, 499, 1, 1};
        // The size before the new entry is the sprite's place, so picture i stands at x = i.
        row.push_back(Place(sprite, {float(row.size()), 0}));
        row.back()->SetEnabled(false);
    }
    // Goes round twice, so that every picture is also shown again after others may have taken its
    // page.
    for (size_t turn = 0; turn < 2 * letters.size(); ++turn) {
        const size_t i = turn % letters.size();
        row[i]->SetEnabled(true);
        EXPECT_EQ(Seen(int(i), 0, 1, 1), letters.substr(i, 1));
        row[i]->SetEnabled(false);
    }
    for (const Ref<SpriteRenderer>& renderer : row)
        renderer->SetEnabled(true);
    // Several frames, because the pictures must not push each other out while all are in use.
    for (int frame = 0; frame < 4; ++frame)
        EXPECT_EQ(Seen(0, 0, 5, 1), letters);
    EXPECT_EQ(textures[1]->Pixel(999, 499), ColorOf('g'));
    for (const Ref<Texture>& texture : textures)
        delete texture.Get();
}

// Puts pictures of all sizes into the places of deleted ones, over and over.
TEST_F(TextureTest, PicturesTakeThePlacesOfThoseThatAreGone)
{
    List<Ref<SpriteRenderer>> row;
    std::string expected;
    for (int i = 0; i < 30; ++i) {
        row.push_back(Place(nullptr, {float(i), 0}));
        expected += ' ';
    }
    // A fixed seed makes every run delete and place the same pictures.
    RandomSource random(1);
    for (int round = 0; round < 200; ++round) {
        const int at = random.Range(0, 30);
        // Deletes only the texture, which frees its place on the page. The renderer holds the old
        // sprite until it gets the new one below.
        if (const Ref<Sprite> old = row[at]->GetSprite())
            delete old->Picture.Get();
        const char letter = "rgbw"[random.Range(0, 4)];
        const Ref<Texture> texture = New<Texture>(random.Range(1, 300), random.Range(1, 300));
        std::ranges::fill(texture->AllPixels(), ColorOf(letter));
        texture->Apply();
        const Ref<Sprite> sprite = WholeSprite(texture);
        // Makes every picture one unit wide and high, whatever its size. With 200 x 50 pixels it
        // is 1 x 0.25 units and is stretched by 200 / 50 = 4. With 50 x 200 only the lowest 50
        // rows are shown, unstretched.
        sprite->PixelsPerUnit = float(texture->Width());
        sprite->Area.h = std::min(sprite->Area.h, sprite->PixelsPerUnit);
        row[at]->SetSprite(sprite);
        row[at]->GetTransform().SetLocalScale({1, texture->Width() / sprite->Area.h, 1});
        expected[at] = letter;
        // Drawing every round would be slow, so it is checked every 20 rounds until all 30 places
        // are filled, and then each time.
        if (expected.find(' ') == expected.npos || round % 20 == 0) {
            std::string known = expected;
            // A space marks a place that has had no picture yet, which the screen shows as clear.
            std::ranges::replace(known, ' ', '.');
            ASSERT_EQ(Seen(0, 0, 30, 1), known);
        }
    }
}
