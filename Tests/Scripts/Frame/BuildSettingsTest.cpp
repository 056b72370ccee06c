/*
 * Checks that ZintBuildSettings builds a new download address on each call, and that LoadValues()
 * fills gaps without touching what is set.
 */
#include "Frame/ZintBuildSettings.h"

TEST(BuildSettingsTest, EveryDownloadHasAnAddressOfItsOwn)
{
    const Ref<ZintBuildSettings> settings = New<ZintBuildSettings>();
    settings->SettingsServerBaseURL = "https://host";
    settings->SettingsTestLocalPath = "test.txt";
    settings->SettingsLiveLocalPath = "live.txt";
    const std::string first = settings->DownloadURL(), second = settings->DownloadURL();
    EXPECT_TRUE(first.starts_with("https://host/settings/live.txt?c="));
    // Skips the three characters of "?c=" and measures the rest, the part that differs between
    // calls.
    EXPECT_EQ(first.size() - first.find("?c=") - 3, 36u);
    EXPECT_NE(first, second);
    settings->IsCheat = true;
    EXPECT_TRUE(settings->DownloadURL().starts_with("https://host/settings/test.txt?c="));
}

TEST(BuildSettingsTest, OnlyEmptyFieldsAreFilled)
{
    const Ref<ZintBuildSettings> settings = New<ZintBuildSettings>();
    settings->GameVersion = "2.3.4";
    // For this number, -1 counts as empty and is replaced by 16.
    settings->Android_MinimumAPILevel = -1;
    settings->LoadValues();
    EXPECT_EQ(settings->GameVersion + settings->Android_KeyAliasName, "2.3.4cube");
    EXPECT_EQ(settings->Android_MinimumAPILevel, 16);
}
