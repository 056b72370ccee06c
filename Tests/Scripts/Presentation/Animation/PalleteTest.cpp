/*
 * Checks which palette row a sprite's material shows, how a lookup texture numbers the colours of
 * a sheet, and which texture a screen wipe uses. Row and wipe are read back from the properties
 * that the components write, so the tests see the values meant for the shader. The fixture puts a
 * sprite renderer and a palette renderer on one scene object and clears the scene after each test.
 */
#include "Data/ShaderProps.h"
#include "Presentation/Animation/PalleteHelper.h"
#include "Presentation/Animation/PalleteRenderer.h"
#include "Presentation/Screens/ZintTransition.h"
#include "Render/SpriteRenderer.h"
#include "Scene/Scene.h"

struct PalleteTest : testing::Test {
    ~PalleteTest() { Scene::Clear(); }

    // Gives -1 while the property is unset, which no real row can be.
    int ShownRow() const
    {
        const PropertyValue* row = R->Properties().Find(ShaderProps::PalleteRow);
        return row ? int(std::get<float>(*row)) : -1;
    }

    const Ref<SceneObject> Body = SceneObject::Create("Body");
    const Ref<SpriteRenderer> R = Body->Add<SpriteRenderer>();
    const Ref<PalleteRenderer> Pallete = Body->Add<PalleteRenderer>();
};

TEST_F(PalleteTest, ShowsARowThatThePaletteHas)
{
    Pallete->SetRow(3);
    EXPECT_EQ(ShownRow(), -1);
    Pallete->PalleteMat = New<Material>();
    Pallete->LookupTex = New<Texture>(8, 8);
    Pallete->PalleteTex = New<Texture>(4, 20);
    Pallete->ApplyProps();
    EXPECT_EQ(ShownRow(), 3) << "chosen before the palette came";
    EXPECT_EQ(R->GetMaterial(), Pallete->PalleteMat);
    // The palette is 20 pixels high, so 99 is clamped to row 19.
    Pallete->SetRow(99);
    EXPECT_EQ(ShownRow(), 19);
    Pallete->SetRow(-5);
    EXPECT_EQ(ShownRow(), 0);

    // Row 0 is showing, and of two rows the pick must be the other one, so the result is certain.
    Pallete->PalleteTex = New<Texture>(4, 2);
    Pallete->SetRandomRow();
    EXPECT_EQ(ShownRow(), 1);
    Pallete->PalleteTex = New<Texture>(4, 1);
    Pallete->SetRandomRow();
    EXPECT_EQ(ShownRow(), 0);
}

TEST_F(PalleteTest, LookupsHoldTheNumberOfEachColour)
{
    const Ref<Texture> sheet = New<Texture>(4, 1), colors = New<Texture>(2, 2);
    colors->SetPixel(0, 1, {9, 9, 9, 255}); // the first row is the top one
    colors->SetPixel(1, 1, {10, 20, 30, 255});
    sheet->SetPixel(0, 0, {9, 9, 9, 255});
    sheet->SetPixel(1, 0, {10, 20, 30, 255});
    // One step off in blue is no match: it gets 255, as does the pixel that was never set.
    sheet->SetPixel(2, 0, {10, 20, 31, 255});
    const Ref<Texture> lookup = PalleteHelper::GenerateLookupFromTexture(*sheet, *colors);
    std::vector<int> numbers;
    for (int x = 0; x < 4; ++x)
        numbers.push_back(lookup->Pixel(x, 0).a);
    EXPECT_EQ(numbers, (std::vector{0, 1, 255, 255}));
}

TEST_F(PalleteTest, AnUnknownWipeLeavesTheOneBefore)
{
    const Ref<ZintTransition> transition = Body->Add<ZintTransition>();
    const Ref<Texture> shape = New<Texture>(1, 1);
    shape->Name = "Transition_1";
    transition->TransitionTex = {shape};
    // There is no material yet, and the call must get by without one.
    transition->SetTexture("Transition_1");
    transition->TransitionMat = New<Material>();
    transition->SetTexture("Transition_1");
    transition->SetTexture("Transition_2");
    const PropertyValue* shown = transition->TransitionMat->Properties.Find(ShaderProps::TransitionTex);
    ASSERT_TRUE(shown);
    EXPECT_EQ(std::get<Ref<Texture>>(*shown), shape);
}
