#include "Engine/Render/RenderFixture.h"

using TextureTest = RenderTest;

static std::span<const std::byte> Bytes(const std::string& text)
{
    return std::as_bytes(std::span(text));
}

TEST_F(TextureTest, PngKeepsEveryPixelAlsoUnderClearOnes)
{
    const Ref<Texture> texture = New<Texture>(5, 3);
    for (int y = 0; y < 3; ++y)
        for (int x = 0; x < 5; ++x)
            texture->SetPixel(x, y, {uint8_t(x * 50), uint8_t(y * 100), 7, uint8_t(x * y)});
    const std::string file = texture->ToPng();
    const Ref<Texture> read = Texture::FromPng(Bytes(file));
    ASSERT_TRUE(read);
    for (int y = 0; y < 3; ++y)
        for (int x = 0; x < 5; ++x)
            EXPECT_EQ(read->Pixel(x, y), texture->Pixel(x, y)) << x << ", " << y;

    EXPECT_FALSE(Texture::FromPng(Bytes(file.substr(0, file.size() / 2))));
    EXPECT_FALSE(Texture::FromPng(Bytes("no picture")));
    EXPECT_FALSE(Texture::FromPng({}));
    std::string huge = file;
    huge[16] = huge[20] = 0x10; // hundreds of millions of pixels a side
    EXPECT_FALSE(Texture::FromPng(Bytes(huge)));
    EXPECT_THROW(texture->Pixel(5, 0), GameError);
    EXPECT_THROW(texture->SetPixel(0, -1, {}), GameError);
    EXPECT_THROW(New<Texture>(-1, 5), GameError);
}

TEST_F(TextureTest, PicturesAreScaledThroughAPictureAsideAndReadBack)
{
    const Ref<RenderTexture> aside = New<RenderTexture>(4, 4);
    Renderer::Blit(*Paint({"rg", "bw"}), aside.Get());
    EXPECT_EQ(aside->Pixel(0, 0), ColorOf('b'));
    EXPECT_EQ(aside->Pixel(1, 3), ColorOf('r'));
    EXPECT_EQ(aside->Pixel(3, 2), ColorOf('g'));
    Renderer::Blit(*Paint({"w"}), aside.Get());
    EXPECT_EQ(aside->Pixel(1, 3), ColorOf('w'));
}

// More pictures than a page holds. Those from files give up their pixels once they are uploaded, and fetch them when asked.
TEST_F(TextureTest, EveryPictureShowsItselfHoweverManyThereAre)
{
    List<Ref<Texture>> textures;
    for (int i = 0; i < 40; ++i) {
        const Ref<Texture> painted = New<Texture>(1000, 500);
        std::ranges::fill(painted->AllPixels(), ColorOf("rgbw"[i % 4]));
        const Ref<Texture> texture = Texture::FromPng(Bytes(painted->ToPng()));
        delete painted.Get();
        textures.push_back(texture);
        const Ref<Sprite> sprite = WholeSprite(texture);
        sprite->Area = {499, 499, 1, 1};
        Place(sprite, {float(i), 0});
    }
    std::string expected;
    for (int i = 0; i < 40; ++i)
        expected += "rgbw"[i % 4];
    EXPECT_EQ(Seen(0, 0, 40, 1), expected);
    EXPECT_EQ(Seen(0, 0, 40, 1), expected);
    EXPECT_EQ(textures[1]->Pixel(999, 499), ColorOf('g'));
    for (const Ref<Texture>& texture : textures)
        delete texture.Get();
}
