/*
 * Checks how sprites reach the screen: their place, flip, shift, materials, contours, order and
 * palettes, and what happens once their pictures are deleted. Each test places sprites made from
 * letters through the fixture, draws frames with Seen or SeenRow, and compares the letters that
 * come back, the top row first. Shader functions and sorting layers are shared beyond a single
 * sprite, so tests that set shader functions empty them again at the end.
 */
#include "Engine/Render/RenderFixture.h"
#include "Render/Batch.h"

#include <set>

using SpriteTest = RenderTest;

TEST_F(SpriteTest, StandsOnItsPivotAndFlipsAboutIt)
{
    // The pivot is counted in pixels from the bottom left of the picture. With x = 1 the second
    // column stands at the sprite's position and the first one at -1.
    const Ref<SpriteRenderer> sprite = Place(WholeSprite(Paint({"rg", "bw"}), {1, 0}), {0, 0});
    EXPECT_EQ(Seen(-2, 0, 4, 2), ".rg./.bw.");
    sprite->SetSprite(WholeSprite(Paint({"rgb"}), {1, 0}));
    EXPECT_EQ(Seen(-3, 0, 6, 1), "..rgb.");
    // The three pixels covered -1 to 2. Mirrored about the pivot at 0 they cover -2 to 1, which
    // the bounds have to follow.
    sprite->SetFlip(true, false);
    EXPECT_EQ(Seen(-3, 0, 6, 1), ".bgr..");
    EXPECT_EQ(sprite->GetBounds().Min(), Vec3(-2, 0));
    // Flipped upwards, the row moves from above the pivot to below it, so it is read at y = -1.
    sprite->SetFlip(false, true);
    EXPECT_EQ(Seen(-3, -1, 6, 1), "..rgb.");
    // A quarter turn anticlockwise takes the row below the pivot to the column right of it, with
    // its right end on top.
    sprite->GetTransform().SetLocalEulerZ(90);
    EXPECT_EQ(Seen(0, -1, 1, 3), "b/g/r");
}

TEST_F(SpriteTest, IsDrawnBesideItsPlaceByItsShift)
{
    const Ref<SpriteRenderer> sprite = Place(WholeSprite(Paint({"r"})), {0, 0});
    sprite->SetShift({1, 2});
    EXPECT_EQ(Seen(0, 0, 2, 3), ".r/../..");
    // The shift only moves what is drawn. The bounds stay at the sprite's real place.
    EXPECT_EQ(sprite->GetBounds().Min(), Vec3(0, 0));
}

TEST_F(SpriteTest, TheProgramBringsMannersOfItsOwn)
{
    // A material picks one of these functions by its name. Prepare runs before them and can leave
    // values in globals: gbra makes blue of red and green of blue, so "rb." becomes "bg.".
    Batch::Shared().SetManners("vec4 Swapped(vec4 color) {\n    return color.bgra * tint;\n}\n"
                               "vec4 Green(vec4 color) {\n    return vec4(0., 1., 0., color.a);\n}\n"
                               "vec4 prepared;\nvoid Prepare(vec4 color) {\n    prepared = color.gbra;\n}\n"
                               "vec4 Prepared(vec4 color) {\n    return prepared;\n}\n");
    const Ref<SpriteRenderer> sprite = Place(WholeSprite(Paint({"rb."})), {0, 0});
    const Ref<Material> material = New<Material>();
    sprite->SetMaterial(material);
    // The clear third pixel must stay clear under every manner, even where Green returns full
    // green with an alpha of 0. An unknown name draws the sprite unchanged.
    for (const auto& [manner, seen] :
        {std::pair{"Swapped", "br."}, {"Green", "gg."}, {"Prepared", "bg."}, {"NoSuchThing", "rb."}}) {
        material->Shader = manner;
        EXPECT_EQ(Seen(0, 0, 3, 1), seen) << manner;
    }
    Batch::Shared().SetManners("");
}

TEST_F(SpriteTest, AContourIsAPixelWiderThanTheShapeAndKnowsNothingOfTheSheetAround)
{
    Batch::Shared().SetManners("\nvec4 Green(vec4 color) {\n    return vec4(0., 1., 0., color.a);\n}\n");
    const Ref<Sprite> part = WholeSprite(Paint({"wwww", "wr.w", "wbbw", "wwww"}));
    // Only the four inner pixels belong to the sprite. The white ones around them must neither
    // show nor suppress the contour.
    part->Area = {1, 1, 2, 2};
    part->Pivot = {1, 1};
    const Ref<SpriteRenderer> sprite = Place(part, {1, 1});
    const Ref<Material> plain = New<Material>(), contour = New<Material>();
    contour->Shader = "Green";
    plain->Contour = contour;
    // The sprite gets a clone, which must have kept the contour.
    sprite->SetMaterial(plain->Clone());
    // The contour grows to the four sides but not diagonally, and also fills the clear pixel
    // inside the area.
    EXPECT_EQ(Seen(-1, -1, 4, 4), ".g../grg./gbbg/.gg.");
    sprite->SetFlip(true, true);
    EXPECT_EQ(Seen(-1, -1, 4, 4), ".gg./gbbg/.grg/..g.");
    sprite->SetFlip(false, false);
    sprite->GetTransform().SetLocalScale({2, 1, 1});
    // Twice the width doubles the pixels of the shape, while the contour is still one pixel.
    EXPECT_EQ(Seen(-2, -1, 6, 4), ".gg.../grrgg./gbbbbg/.gggg.") << "as wide as before";
    Batch::Shared().SetManners("");
}

TEST_F(SpriteTest, IsPaintedByLayerThenOrderThenAge)
{
    SortingLayers::Set({"Back", "Default", "Front"});
    const Ref<SpriteRenderer> red = Place(WholeSprite(Paint({"r"})), {0, 0});
    const Ref<SpriteRenderer> green = Place(WholeSprite(Paint({"g"})), {0, 0});
    // Layer and order are equal, so the sprite made later lies on top.
    EXPECT_EQ(Seen(0, 0, 1, 1), "g");
    // Layer 0 is Default, although Back is listed before it: further down, red in layer 0 covers
    // green in Back.
    red->SetSorting(0, 1);
    EXPECT_EQ(Seen(0, 0, 1, 1), "r");
    green->SetSorting(SortingLayers::ByName("Front"), -2'000'000'000); // sorting orders get lower and lower in an endless street
    EXPECT_EQ(Seen(0, 0, 1, 1), "g");
    // The layer outweighs any order. Both values lie close to the limits of a 32-bit integer, so
    // adding to or scaling them would overflow.
    green->SetSorting(SortingLayers::ByName("Back"), 2'000'000'000);
    EXPECT_EQ(Seen(0, 0, 1, 1), "r");
    red->SetSorting(SortingLayers::ByName("no such layer"), 0);
    EXPECT_EQ(red->SortingLayer(), 0);
    red->Owner().SetActive(false);
    EXPECT_EQ(Seen(0, 0, 1, 1), "g");
    // Coming back must restore the former place in the order, not just the sprite.
    red->Owner().SetActive(true);
    EXPECT_EQ(Seen(0, 0, 1, 1), "r");
    Scene::DestroyNow(&red->Owner());
    EXPECT_EQ(Seen(0, 0, 1, 1), "g");
}

TEST_F(SpriteTest, IsRecolouredByARowOfItsPaletteInOneDrawCall)
{
    // The alpha of the lookup picks the column of the palette: 0 the first, 1 the second, and 255
    // leaves the pixel clear. The nines must have no effect.
    const Ref<Texture> lookup = New<Texture>(3, 1);
    lookup->SetPixel(0, 0, {9, 9, 9, 0});
    lookup->SetPixel(1, 0, {9, 9, 9, 1});
    lookup->SetPixel(2, 0, {9, 9, 9, 255});
    lookup->Apply();
    const Ref<Material> material = New<Material>();
    material->Shader = "Pallete";
    material->Properties.Set(PropertyOf("_PalleteTex"), Paint({"rg", "rr", "gr"}));
    // A property that the shader does not know must do no harm.
    material->Properties.Set(PropertyOf("_NoSuchThing"), 5.f);

    for (int row = 0; row < 5; ++row) {
        PropertyBlock own;
        own.Set(PropertyOf("_PalleteRow"), float(row)); // a row after the last one counts as the last
        own.Set(PropertyOf("_AlphaTex"), lookup);
        const Ref<SpriteRenderer> sprite = Place(WholeSprite(Paint({"rrr"})), {0, float(-row)});
        sprite->SetMaterial(material);
        sprite->SetProperties(own);
        // Half the tint turns the 255 of the palette's red into 128, which the fixture reads as
        // "R".
        if (row == 1)
            sprite->SetColor({0.5f, 0.5f, 0.5f, 1});
    }
    EXPECT_EQ(Seen(0, -4, 3, 5), "rg./RR./gr./gr./gr.");
    // Rows and tints differ from sprite to sprite, and still must not split the batch.
    EXPECT_EQ(Renderer::DrawCalls(), 1);
    EXPECT_EQ(Renderer::Sprites(), 5);
}

TEST_F(SpriteTest, ShowsNothingOnceItsPictureIsGoneAndGoesOn)
{
    const Ref<Texture> texture = Paint({"r"});
    const Ref<SpriteRenderer> sprite = Place(WholeSprite(texture), {0, 0});
    EXPECT_EQ(Seen(0, 0, 1, 1), "r");
    // The sprite still refers to the texture, and has to notice that it is gone instead of drawing
    // from freed memory.
    delete texture.Get();
    EXPECT_EQ(Seen(0, 0, 1, 1), ".");
    delete sprite->GetSprite().Get();
    EXPECT_EQ(Seen(0, 0, 1, 1), ".");
    EXPECT_EQ(sprite->GetBounds().Size(), Vec3());
}

TEST_F(SpriteTest, CopiesKeepTheirOwnValuesAndChangedPixelsShow)
{
    const Ref<Texture> texture = Paint({"r"});
    const Ref<SpriteRenderer> sprite = Place(WholeSprite(texture), {0, 0});
    PropertyBlock own;
    own.Set(PropertyOf("_Color"), Color(0.5f, 1, 1, 1));
    sprite->SetProperties(own);
    // The copy takes the property block along, so both are drawn in half red.
    Scene::Copy(*sprite)->GetTransform().SetLocalPosition(Vec2{1, 0});
    EXPECT_EQ(Seen(0, 0, 2, 1), "RR");
    texture->SetPixel(0, 0, ColorOf('g'));
    // SetPixel alone does not change what is drawn. Only Apply hands the new pixels over, and then
    // both sprites show them, as they share the texture.
    EXPECT_EQ(Seen(0, 0, 2, 1), "RR");
    texture->Apply();
    EXPECT_EQ(Seen(0, 0, 2, 1), "gg");
}

// The world is drawn in large pixels. While the camera moves, things that stand in the street must not shift against each other,
// and a fighter who moves with the camera must not shift on the screen, even if their positions are fractions.
TEST_F(SpriteTest, NothingTremblesWhileTheCameraMovesOrStops)
{
    // At this distance neighbouring floats are 1/256 apart, so small rounding errors show up.
    constexpr float far = 40'000; // down the street
    Place(WholeSprite(Paint({"g"})), {far, 0});
    Place(WholeSprite(Paint({"b"})), {far + 1.5f, 0});
    const Ref<SpriteRenderer> fighter = Place(WholeSprite(Paint({"r"})), {});
    const Ref<SceneObject> houses = SceneObject::Create("layer", &SceneObject::Create("level")->GetTransform());
    for (int i = 0; i < 5; ++i) { // each is a little off its place, as after many small steps
        // A house is 10 wide and the step is 10.01, so the last one is 0.04 off. Rounding each
        // house by itself could open a gap or make them overlap.
        const Ref<SpriteRenderer> house = Place(WholeSprite(Paint({"wwwwwwwwww"})), {far + 20.3f + i * 10.01f, 0});
        house->GetTransform().SetParent(&houses->GetTransform());
    }

    std::set<std::string> streets, fighters, layers;
    std::string row;
    for (int frame = 0; frame < 300; ++frame) {
        // The camera moves by 0.137 units a frame and stands still from frame 250 on.
        const float way = std::min(frame, 250) * 0.137f;
        Eye->GetTransform().SetLocalPosition(Vec2{far + way, 0});
        fighter->GetTransform().SetLocalPosition(Vec2{far - 60.3f + way, 0});
        houses->GetTransform().SetLocalPosition(Vec2{way * 0.9f, 0});
        // Screen row 90 lies at world y = 0, where all the sprites stand. The row of the frame
        // before is kept for the comparison below.
        const std::string before = std::exchange(row, SeenRow(90));
        streets.insert(row.substr(row.find('g'), 3));
        layers.insert(row.substr(row.find('w'), row.rfind('w') - row.find('w') + 1));
        // Everything left of the fighter is clear, so this piece of the row tells the fighter's
        // column.
        if (frame > 1)
            fighters.insert(row.substr(0, row.find('r')));
        if (frame > 250)
            ASSERT_EQ(row, before);
    }
    EXPECT_EQ(streets.size(), 1u);
    // Five houses of 10 pixels must form one unbroken run of 50 in every frame.
    EXPECT_EQ(layers, std::set{std::string(50, 'w')});
    EXPECT_EQ(fighters.size(), 1u);
}
