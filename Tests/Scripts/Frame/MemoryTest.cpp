/*
 * Plays scenes of the real game and checks that objects, glyph pages and mapped files are released
 * once nothing needs them, while what is shown or queued survives. Most tests note the last object
 * id or hold a Ref, act through the interface, call WaitUntilFreed() and then look at what is
 * left. A Ref does not keep its object alive: it turns false when the object is freed, which is
 * what many checks rely on.
 */
#include "Audio/AudioClip.h"
#include "Data/GameMisc.h"
#include "Frame/ZintResources.h"
#include "Game/Economy/ChestInst.h"
#include "Presentation/Screens/UIContents.h"
#include "Presentation/Screens/UIShowRequest.h"
#include "Presentation/Views/UIGearRefs.h"
#include "Scripts/Game/Scenes/SceneTest.h"
#include "UI/GlyphAtlas.h"
#include "UI/Player/UILanguageMenu.h"
#include "UI/Player/UIPlayerBag1.h"
#include "UI/Typeface.h"

#include <fstream>
#include <thread>

// Tests that the game frees what would add up over hours of play.
struct MemoryTest : SceneTest {
    static constexpr const char* LargeFont = "/usr/share/fonts/opentype/noto/NotoSansCJK-Bold.ttc";

    static void WaitUntilFreed()
    {
        // Passes a time 61 seconds ahead, so that objects retired just now already count as old
        // enough and the test need not wait.
        Objects::FreeRetired(Clock::RealTime() + 61);
        Play(0.1f);
    }
    static Ref<ChestInst> Gems() { return GameInst::GetPopulatedChestRaw(eReward::Gems, 1); }
    // Ids grow as objects are made, so an id above the one noted earlier marks a newer object.
    // This leaves out whatever the scene had created before.
    template <class T> static int CountMadeAfter(int id)
    {
        int count = 0;
        Objects::ForEach([&](Object& object) { count += object.Id() > id && Cast<T>(&object); });
        return count;
    }
    static int ResidentKilobytesOf(std::string_view file)
    {
        std::ifstream maps("/proc/self/smaps");
        int kilobytes = 0;
        bool isInFile = false;
        for (std::string line; std::getline(maps, line);) {
            // In smaps, a line that ends with the file's path opens each mapping and its "Rss:"
            // line follows. The exchange clears the flag there, so the next mapping counts only if
            // it names the file too. Several mappings of one file add up, and an unmapped file
            // gives 0.
            isInFile |= line.ends_with(file);
            if (line.starts_with("Rss:") && std::exchange(isInFile, false))
                kilobytes += std::stoi(line.substr(4));
        }
        return kilobytes;
    }
};

TEST_F(MemoryTest, AScreenKeepsOnlyWhatItShowedLast)
{
    Start();
    const int before = Objects::LastId();
    for (int i = 0; i < 3; ++i) {
        UI().RequestRewards(Gems());
        ASSERT_TRUE(TapOnUntil([] { return UI().ShowRequests.empty(); }));
        UI().ShowAdOffer(Gems(), eAdLocations::AfterFrenzy, true); // the player declines it
        ASSERT_TRUE(TapOnUntil([] { return UI().IsHudActive(); }));
        // This request is withdrawn before it is ever shown, so its chest has to go as well.
        UI().RequestRewards(Gems());
        UI().RemoveAllRequests(eUIElement::Rewards);
    }
    WaitUntilFreed();
    // The loop asks for nine chests, three in each round. Only two may remain, however many rounds
    // are played.
    EXPECT_EQ(CountMadeAfter<ChestInst>(before), 2);
    EXPECT_EQ(CountMadeAfter<UIRewardsContent>(before), 1);
    EXPECT_EQ(CountMadeAfter<UIShowRequest>(before), 0);
}

TEST_F(MemoryTest, WhatIsShownOrStillWaitsIsNeverFreed)
{
    Start();
    const Ref<ChestInst> shown = Gems(), waiting = Gems();
    UI().RequestRewards(shown);
    Play(1);
    UI().RemoveAllRequests(eUIElement::Rewards); // too late: the first one is on the screen
    UI().RequestRewards(waiting);
    WaitUntilFreed();
    EXPECT_TRUE(shown);
    EXPECT_TRUE(waiting);
    EXPECT_TRUE(TapOnUntil([] { return UI().ShowRequests.empty(); }));
}

TEST_F(MemoryTest, SoldGearGoesWithItsPerks)
{
    Start();
    const Ref<SavedGear> shirt = Game().GenerateGear(1023, 7);
    Game().ForceGearPerk(*shirt, 21);
    // Taken while the gear still exists, as the perk could not be reached through it after the
    // sale.
    const Ref<SavedPerk> perk = shirt->Perks[0];
    Save().GetGears().push_back(shirt);
    UI().ShowElement(eUIElement::PlayerBag1);
    Play(0.4f);
    const Ref<UIGearRefs> row = Screen<UIPlayerBag1>(eUIElement::PlayerBag1).GetGearUI(shirt->InstanceId());
    Tap(row->SellButton);
    Tap(row->YesButton);
    WaitUntilFreed();
    EXPECT_FALSE(shirt);
    EXPECT_FALSE(perk);
}

TEST_F(MemoryTest, ACloudCopyThatIsDeclinedGoesWhole)
{
    Start();
    Game().SaveGame(false);
    const int before = Objects::LastId();
    Game().LoadCloudPrompt(Game().LoadDataFromDisk());
    Play(1);
    PressBack();
    Play(1);
    // Without this check the zero below would also hold if the copy had never been loaded or had
    // no gear.
    ASSERT_GT(CountMadeAfter<SavedGear>(before), 0);
    WaitUntilFreed();
    EXPECT_EQ(CountMadeAfter<SavedData>(before) + CountMadeAfter<SavedGear>(before) + CountMadeAfter<SavedLevel>(before), 0);
    Game().SaveGame(false);
}

TEST_F(MemoryTest, MusicIsReadWhileItPlays)
{
    Start();
    const Ref<AudioClip> music = Game().Resources->GetAsset<AudioClip>(AB::audio, "Music_4");
    music->LoadData();
    // Loading goes on in the background, and the sound's file is needed right below.
    while (music->State() == ClipState::Loading)
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    const SoundFile file = music->Sound->File;
    std::string whole(file.Size, '\0');
    ASSERT_EQ(file.Read(0, whole), whole.size());

    // One stream reads piece by piece from the file, the other from a full copy in memory, and
    // both must give the same samples.
    VorbisStream inBundle(file), inMemory(whole);
    ASSERT_TRUE(inBundle);
    EXPECT_EQ(inBundle.Seconds, inMemory.Seconds);
    std::vector<int16_t> expected(200'000), heard(expected.size());
    inMemory.Read(expected.data(), expected.size());
    // The second round shows that Rewind() really returns to the first sample.
    for (int round = 0; round < 2; ++round) {
        EXPECT_EQ(inBundle.Read(heard.data(), heard.size()), heard.size());
        EXPECT_TRUE(heard == expected);
        inBundle.Rewind();
    }
}

TEST_F(MemoryTest, ALanguageThatWasLeftKeepsNeitherGlyphsNorItsFont)
{
    Start();
    const int style = GlyphAtlas::NumberOf({Typeface::Open(LargeFont, 0)});
    Ref<Object> lastPage;
    // Asks for 150 glyphs spread over the font, so that pages are filled. Glyphs without a page
    // are passed over.
    for (unsigned glyph = 10'000; glyph < 40'000; glyph += 200)
        if (const Texture* page = GlyphAtlas::Find(style, glyph, 100, 0, 0).Page)
            lastPage = Ref<Object>::FromId(page->Id());
    ASSERT_TRUE(lastPage);

    UILanguageMenu::SwitchTo(eLanguage::German);
    Play(1);
    EXPECT_FALSE(lastPage);
    EXPECT_EQ(ResidentKilobytesOf(LargeFont), 0) << "mapped, a few glyphs would bring in most of it";
}
