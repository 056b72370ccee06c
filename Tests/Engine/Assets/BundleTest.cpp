/*
 * Writes small zip archives into a temporary folder and loads them through Bundle, which covers
 * the way from a manifest to objects in a scene. One test follows a template that uses a sprite of
 * another bundle, the other feeds in missing and damaged data. A log handler collects the
 * messages, because a failed load is judged by its empty result and by what it reports.
 */
#include "Assets/Bundle.h"
#include "Render/SpriteRenderer.h"
#include "Render/Texture.h"
#include "Render/TiledPicture.h"
#include "Scene/Scene.h"

#include <zip.h>

#include <fstream>

namespace fs = std::filesystem;

namespace {

// Writes bundles as the Packer does, into a folder of their own.
struct BundleTest : testing::Test {
    // The process id keeps test processes that run at the same time out of each other's folders.
    fs::path folder = fs::temp_directory_path() / ("vqr-bundles-" + std::to_string(getpid()));
    std::vector<std::string> lines; // of the log
    int listener = 0;

    BundleTest()
    {
        fs::create_directories(folder);
        // The handler holds a pointer to this fixture, so the destructor has to remove it before
        // the lines are gone.
        listener = Log::AddHandler([this](const LogLine& line) { lines.push_back(std::string(line.Message)); });
    }
    ~BundleTest()
    {
        Log::RemoveHandler(listener);
        fs::remove_all(folder);
        Scene::Clear();
    }

    // The zip library does not copy the contents it is given here. It reads them in zip_close, so
    // the map must stay alive until then.
    fs::path Write(const std::string& name, const std::map<std::string, std::string>& files)
    {
        int error = 0;
        zip_t* zip = zip_open((folder / name).c_str(), ZIP_CREATE | ZIP_TRUNCATE, &error);
        for (const auto& [file, content] : files)
            zip_file_add(zip, file.c_str(), zip_source_buffer(zip, content.data(), content.size(), 0), 0);
        EXPECT_EQ(zip_close(zip), 0);
        return folder / name;
    }

    bool HasLine(std::string_view part) const
    {
        return std::any_of(lines.begin(), lines.end(), [&](const std::string& line) { return line.find(part) != line.npos; });
    }

    static std::string RedTiles()
    {
        Texture texture(4, 2);
        texture.SetPixel(0, 0, {255, 0, 0, 255});
        return TiledPicture::Pack(4, 2, texture.AllPixels().data());
    }
};

}

// The test loads only the second bundle itself. The sprite's name, "pictures:Sheet/Dot", gives the
// bundle, the sheet in it and the sprite on that sheet, and the reference must resolve from this
// alone.
TEST_F(BundleTest, ACopyOfATemplateRefersToItsOwnPartsAndToSpritesOfOtherBundles)
{
    Write("pictures",
        {{"manifest.json", R"({"Sheet": {"kind": "sheet", "file": "Sheet.tiles", "sprites": "Dot,0,1,1,1,0.5,0;"}})"},
            {"Sheet.tiles", RedTiles()}});
    const Ref<Bundle> bundle = Bundle::Load(Write(
        "things", {{"manifest.json", R"({"Thing": {"kind": "template", "file": "Thing.template"}})"}, {"Thing.template", R"([
        {"name": "Thing", "parent": -1, "components": [{"type": "Transform"}]},
        {"name": "Part", "parent": 0, "components": [{"type": "Transform", "fields": {"localPosition": [3, 4]}},
            {"type": "SpriteRenderer", "fields": {"sprite": "pictures:Sheet/Dot"}}]}])"}}));
    ASSERT_TRUE(bundle);
    const Ref<SceneObject> thing = Cast<SceneObject>(bundle->LoadAsset("Thing"));
    ASSERT_TRUE(thing);
    EXPECT_TRUE(thing->IsTemplate());
    // Loading a second time gives the same template, not another one.
    EXPECT_EQ(bundle->LoadAsset("Thing"), thing);

    const Ref<SceneObject> copy = Scene::Copy(*thing);
    EXPECT_TRUE(copy->IsActiveInScene());
    const Transform* part = copy->GetTransform().Find("Part");
    ASSERT_TRUE(part);
    EXPECT_EQ(part->Position2(), Vec2(3, 4));
    const Ref<Sprite> sprite = part->Owner().Find<SpriteRenderer>()->GetSprite();
    ASSERT_TRUE(sprite);
    // Dot starts 1 below the top and is 1 high on a sheet of height 2, so its bottom edge is at 2
    // - 1 - 1 = 0.
    EXPECT_EQ(sprite->Area, Rect(0, 0, 1, 1)); // the manifest counts from the top, a sprite from the bottom

    // Unloading with true destroys the template, which empties the references to it. The copy
    // belongs to the scene and lives on.
    Bundle::Unload(bundle, true);
    EXPECT_FALSE(thing);
    EXPECT_TRUE(copy);
}

TEST_F(BundleTest, WhatIsMissingOrDamagedIsNamedAndTheRestGoesOn)
{
    EXPECT_FALSE(Bundle::Load(folder / "nowhere"));
    EXPECT_TRUE(HasLine("nowhere: missing"));
    std::ofstream(folder / "noise") << "this is no bundle";
    EXPECT_FALSE(Bundle::Load(folder / "noise"));
    EXPECT_TRUE(HasLine("noise: damaged"));

    // The manifest itself is sound, so the bundle loads. The faults of its entries show up one by
    // one when each asset is asked for.
    const Ref<Bundle> bundle = Bundle::Load(Write("odd",
        {{"manifest.json", R"({
            "Unknown": {"kind": "template", "file": "Unknown.template"}, "Field": {"kind": "template", "file": "Field.template"},
            "Picture": {"kind": "sheet", "file": "Picture.tiles", "sprites": ""}, "Text": {"kind": "text", "file": "Text.txt"}})"},
            {"Unknown.template", R"([{"name": "A", "parent": -1, "components": [{"type": "Transform"}, {"type": "Jetpack"}]}])"},
            {"Field.template", R"([{"name": "B", "parent": -1, "components": [{"type": "Transform",
                                                                 "fields": {"colour": 1, "localPosition": [7, 0]}}]}])"},
            {"Picture.tiles", "no picture"}, {"Text.txt", "hello"}}));
    ASSERT_TRUE(bundle);
    // A component of an unknown type makes the whole template fail, unlike an unknown field.
    EXPECT_FALSE(bundle->LoadAsset("Unknown"));
    EXPECT_TRUE(HasLine("Jetpack"));

    // An unknown field is left out. The other fields still get their values.
    const Ref<SceneObject> field = Cast<SceneObject>(bundle->LoadAsset("Field"));
    ASSERT_TRUE(field);
    EXPECT_TRUE(HasLine("has no colour"));
    EXPECT_EQ(field->GetTransform().LocalPosition2(), Vec2(7, 0));

    EXPECT_FALSE(bundle->LoadAsset("Picture"));
    EXPECT_TRUE(HasLine("Picture"));
    EXPECT_EQ(Cast<TextAsset>(bundle->LoadAsset("Text"))->Text, "hello");
    // A name that the manifest lacks gives an empty reference and does not throw.
    EXPECT_FALSE(bundle->LoadAsset("never heard of"));
}
