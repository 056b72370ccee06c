/*
 * Checks how the Google and editor platforms keep a cloud copy of the save, and how AdManager
 * pauses the game around an ad. On the Google platform, requests wait until GamesService::Update()
 * runs, so the tests queue calls and then play Frames(); the editor answers inside the call
 * itself. The sign-in state and the ad events are static and shared by all tests, which is why the
 * fixture resets them.
 */
#include "Frame/GamePlatform_Editor.h"
#include "Frame/GamePlatform_Google.h"
#include "Online/Services/AdManager.h"
#include "Online/Services/ZintSOCIAL.h"
#include "Phone/GamesService.h"
#include "Phone/Preferences.h"
#include "Phone/RewardedAds.h"
#include "Save/Records/SavedData.h"
#include "Scripts/Frame/TemporaryFolder.h"
#include "Scripts/Frame/TestSession.h"

using Bytes = IPlatform::Bytes;

struct PlatformTest : TestSession {
    PlatformTest() { RewardedAds::Reset(); } // an earlier test may have left an ad ready
    // The sign-in state and the events outlive the test. Left alone, a signed-out state would
    // silence later cloud requests, and old events could call into objects that are gone.
    ~PlatformTest()
    {
        ZintSOCIAL::LoginState = eZintSocialLogin::LoggedIn;
        RewardedAds::SetEvents({});
    }

    // Plays frames, and updates the services in each, as the loop does.
    void Frames(int count)
    {
        for (int i = 0; i < count; ++i) {
            Step();
            GamesService::Update();
            RewardedAds::Update();
        }
    }

    TemporaryFolder folder;
};

TEST_F(PlatformTest, EachCloudRequestKeepsItsOwnBytesAndCallback)
{
    const Ref<GamePlatform_Google> platform = New<GamePlatform_Google>();
    std::vector<std::optional<Bytes>> loaded;
    const auto load = [&] { platform->Cloud_Load([&](std::optional<Bytes> bytes) { loaded.push_back(std::move(bytes)); }); };
    load();
    platform->Cloud_Save({1, 2});
    load();
    platform->Cloud_Save({3});
    platform->Cloud_Save({}); // no bytes: the copy stays
    load();
    EXPECT_TRUE(loaded.empty());
    Frames(1);
    // One frame answers all requests in the order they were made: nothing saved yet, then 1, 2,
    // then 3. If they shared a buffer or a callback, the earlier loads would report later bytes.
    EXPECT_EQ(loaded, (std::vector<std::optional<Bytes>>{std::nullopt, Bytes{1, 2}, Bytes{3}}));
}

TEST_F(PlatformTest, SignedOutNothingIsKeptAndNobodyIsCalled)
{
    const Ref<GamePlatform_Google> platform = New<GamePlatform_Google>();
    ZintSOCIAL::HandleAuthentication(false);
    platform->Cloud_Save({1});
    platform->Cloud_Load([](auto) { ADD_FAILURE(); });
    Frames(2);
    ZintSOCIAL::HandleAuthentication(true);
    int answers = 0;
    // The sum tells the cases apart: 1 is a single answer without bytes, 100 would mean that the
    // signed-out save was stored, and 2 that the callback ran twice.
    platform->Cloud_Load([&](std::optional<Bytes> bytes) { answers += bytes ? 100 : 1; });
    Frames(1);
    EXPECT_EQ(answers, 1);
}

TEST_F(PlatformTest, ACopyThatCannotBeOpenedCallsNobody)
{
    const Ref<GamePlatform_Google> platform = New<GamePlatform_Google>();
    const std::filesystem::path copy = folder.Path() / "data-saved-games" / platform->Cloud_GetFileName();
    // A folder in the place of the file makes opening it fail.
    std::filesystem::create_directories(copy);
    platform->Cloud_Load([](auto) { ADD_FAILURE(); });
    Frames(2);
    EXPECT_EQ(platform->CloudState, eGoogleCloudState::Loading);

    std::filesystem::remove(copy);
    // A save goes ahead although the failed load left the state at Loading, and its success brings
    // the state back to Idle.
    platform->Cloud_Save({1});
    EXPECT_EQ(platform->CloudState, eGoogleCloudState::Saving);
    Frames(1);
    EXPECT_EQ(platform->CloudState, eGoogleCloudState::Idle);
    EXPECT_EQ(GamePlatform_Google::GetNotifCallbackJson(3), R"({"notifType":3,"creationUnix":0})");
}

TEST_F(PlatformTest, ANewPlayersCopyIsLookedForOnceTheSignInHasAnswered)
{
    struct CountingPlatform : GamePlatform_Google {
        int Loads = 0;
        // Counts but never answers, so the test sees whether the session asks again while the
        // first load is still open.
        void Cloud_Load(std::function<void(std::optional<Bytes>)>) override { ++Loads; }
    };
    const Ref<CountingPlatform> platform = New<CountingPlatform>();
    GameCode::Platform = platform;
    GameInst& session = *GameCode::Game;
    session.SaveData = New<SavedData>();
    session.IsPendingCloudCheck = true;
    ZintSOCIAL::Initialize();
    session.TickLogin();
    EXPECT_EQ(platform->Loads, 0); // the sign-in has not answered yet
    Frames(1);
    session.TickLogin();
    // The second tick must not start another load.
    session.TickLogin();
    EXPECT_EQ(platform->Loads, 1);
}

TEST_F(PlatformTest, TheEditorAnswersAtOnce)
{
    const Ref<GamePlatform_Editor> platform = New<GamePlatform_Editor>();
    // Starts with a value, so that an empty result proves the callback has run.
    std::optional<Bytes> loaded = Bytes{9};
    const auto load = [&] { platform->Cloud_Load([&](std::optional<Bytes> bytes) { loaded = std::move(bytes); }); };
    load();
    EXPECT_EQ(loaded, std::nullopt);
    // The bytes include 0 and 255, which would not survive being stored as plain text.
    platform->Cloud_Save({1, 0, 255});
    load();
    EXPECT_EQ(loaded, (Bytes{1, 0, 255}));
    // The copy is kept as base 64 text. What cannot be decoded counts as no copy, not as an error.
    Preferences::SetText("EditorSave", "no base 64!");
    load();
    EXPECT_EQ(loaded, std::nullopt);
}

TEST_F(PlatformTest, AnAdInterruptsTheGameUntilItIsHidden)
{
    SceneObject::Create("AdManager")->Add<AdManager>();
    std::string failure;
    int rewards = 0;
    const auto show
        = [&] { AdManager::Instance->ShowRewardedVideoAd([&] { ++rewards; }, [&](const std::string& text) { failure = text; }); };
    AdManager::Instance->Initialize([](bool isWatching) { GameEngine::Instance->SetInterruptedByExternalApp(isWatching); });
    // No frame has been played yet, so no ad is loaded and the failure callback runs inside the
    // call.
    show();
    EXPECT_EQ(failure, "MAX ad is not ready yet!");
    Frames(3);
    EXPECT_TRUE(AdManager::Instance->IsRewardedVideoAdAvailable());
    show();
    // Asking for the ad does not interrupt the game yet; that happens when the ad appears, within
    // the next two frames.
    EXPECT_FALSE(GameEngine::Instance->IsInterruptedByExternalApp());
    Frames(2);
    EXPECT_TRUE(GameEngine::Instance->IsInterruptedByExternalApp());
    Frames(200);
    EXPECT_FALSE(GameEngine::Instance->IsInterruptedByExternalApp());
    EXPECT_EQ(rewards, 1);
    EXPECT_TRUE(AdManager::Instance->IsRewardedVideoAdAvailable()); // the next ad is ready
}
