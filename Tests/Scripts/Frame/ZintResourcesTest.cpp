#include "Frame/ZintResources.h"
#include "Render/SpriteRenderer.h"
#include "Render/TiledPicture.h"
#include "Scripts/Frame/StoredZip.h"
#include "Scripts/Frame/TemporaryFolder.h"
#include "Scripts/Frame/TestSession.h"

struct ZintResourcesTest : TestSession {
    ZintResourcesTest()
    {
        StoredZip zip;
        zip.Add("manifest.json", R"({
            "Coins": {"kind": "sheet", "file": "Coins.tiles", "sprites": "Coin_1,0,0,2,2,1,0;Coin_2,2,0,2,2,1,0;"},
            "Note": {"kind": "text", "file": "Note.txt"},
            "Box": {"kind": "template", "file": "Box.json"}})");
        const Ref<Texture> picture = New<Texture>(4, 2);
        zip.Add("Coins.tiles", TiledPicture::Pack(picture->Width(), picture->Height(), picture->AllPixels().data()));
        zip.Add("Note.txt", "hello");
        zip.Add("Box.json", R"([{"name": "Box", "components": [{"type": "Transform"}]}])");
        std::filesystem::create_directories(System::BundleFolder());
        System::WriteWhole(ZintResources::GetBundlePath("ui"), zip.Bytes());
        System::WriteWhole(ZintResources::GetBundlePath("levels"), zip.Bytes());
        log = Log::AddHandler([this](const LogLine& line) { fatals += line.Message.starts_with("[Fatal]"); });
    }
    ~ZintResourcesTest()
    {
        resources->UnloadAllBundles();
        Log::RemoveHandler(log);
    }

    TemporaryFolder folder;
    Ref<ZintResources> resources = GameCode::Game->Resources;
    int log = 0;
    int fatals = 0;
};

TEST_F(ZintResourcesTest, RemembersAssetsByNameAlone)
{
    const Ref<GameCode::ZintAsset> entry = resources->GetAsset(AB::ui, "Note");
    EXPECT_EQ(resources->GetAsset(AB::ui, "Note"), entry);
    EXPECT_EQ(resources->GetAsset<TextAsset>(AB::ui, "Note", ".txt")->Text, "hello");
    EXPECT_FALSE(resources->GetSprite(AB::ui, "Note")); // it is a text
    EXPECT_FALSE(resources->GetSprite(AB::ui, "Missing"));
    EXPECT_TRUE(resources->GetAsset(AB::ui, "Missing")->IsLoaded());
    EXPECT_EQ(fatals, 0);
}

TEST_F(ZintResourcesTest, PartsComeOnlyWithTheFirstRequest)
{
    List<Ref<Sprite>> sprites;
    resources->GetSubAssets(AB::ui, "Coins", ".png", sprites);
    ASSERT_EQ(sprites.Count(), 2);
    EXPECT_EQ(sprites[1]->Name, "Coin_2");

    resources->UnloadBundle(AB::ui);
    EXPECT_FALSE(sprites[0]);
    sprites.clear();
    EXPECT_TRUE(resources->GetAsset<Texture>(AB::ui, "Coins"));
    resources->GetSubAssets(AB::ui, "Coins", ".png", sprites);
    EXPECT_TRUE(sprites.empty());
}

TEST_F(ZintResourcesTest, AMissingBundleIsReportedOnEveryRequest)
{
    EXPECT_FALSE(resources->GetAsset(AB::pets, "Cat"));
    EXPECT_FALSE(resources->GetPrefab(AB::pets, "Cat"));
    EXPECT_EQ(fatals, 4);
}

TEST_F(ZintResourcesTest, SpawnsAndDestroys)
{
    const Ref<SceneObject> parent = SceneObject::Create("parent");
    parent->GetTransform().SetPosition(Vec3(5, 5));
    const Ref<SceneObject> box = GameCode::SpawnPrefab(AB::ui, "Box", {1, 2}, &parent->GetTransform());
    EXPECT_EQ(box->GetTransform().Position(), Vec3(1, 2));
    EXPECT_FALSE(GameCode::SpawnPrefab(AB::ui, "Missing", {}, &parent->GetTransform()));
    EXPECT_EQ(parent->GetTransform().ChildCount(), 1);

    GameCode::DestroyIt(nullptr);
    GameCode::DestroyIt(Ref<Transform>(&box->GetTransform()));
    GameCode::DestroyIt(parent, 0.1f);
    EXPECT_TRUE(box);
    Step();
    EXPECT_FALSE(box);
    EXPECT_TRUE(parent);
    Pass(0.2f);
    EXPECT_FALSE(parent);
}

TEST_F(ZintResourcesTest, APictureOfAStreetThatNothingShowsGivesItsMemoryBack)
{
    const Ref<Sprite> sprite = resources->GetSprite(AB::levels, "Coin_1");
    const Ref<SpriteRenderer> renderer = SceneObject::Create("Chunk")->Add<SpriteRenderer>();
    renderer->SetSprite(sprite);
    const Color32 pixel = sprite->Picture->Pixel(1, 1);
    resources->UnloadUnused();
    EXPECT_TRUE(sprite->Picture->HoldsPixels());
    renderer->Owner().SetActive(false);
    resources->UnloadUnused();
    EXPECT_FALSE(sprite->Picture->HoldsPixels());
    EXPECT_EQ(sprite->Picture->Pixel(1, 1), pixel);
}

TEST_F(ZintResourcesTest, ALoadEndsWithItsRequest)
{
    const Ref<AssetRequest> request = New<AssetRequest>();
    const Ref<GameCode::ZintAsset> asset = New<GameCode::ZintAsset>();
    int calls = 0;
    asset->RawValue = request;
    asset->OnLoaded = [&](GameCode::ZintAsset& loaded) { calls += loaded.IsLoaded(); };
    resources->LoadingAssets.push_back(asset);
    resources->Tick(0);
    EXPECT_EQ(calls, 0);
    request->IsDone = true;
    request->Result = New<TextAsset>();
    resources->Tick(0);
    resources->Tick(0);
    EXPECT_EQ(calls, 1);
    EXPECT_EQ(asset->RawValue, request->Result);
}
