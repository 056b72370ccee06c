#include "Game/GameInst.h"
#include "Core/Base64.h"
#include "Data/Texts/Texts.h"
#include "Frame/Diagnostics.h"
#include "Frame/GameEngine.h"
#include "Frame/Globals.h"
#include "Frame/IPlatform.h"
#include "Game/Economy/TimeAway.h"
#include "Phone/System.h"
#include "Presentation/Screens/GameUI.h"
#include "Save/MissingRecords.h"
#include "Save/Records/SavedData.h"
#include "Save/SaveWatch.h"
#include "Save/Stream/ZintSerializer.h"
#include "Scene/Loop.h"

constexpr int LegacyVersion = 1;  // the record alone
constexpr int CurrentVersion = 2; // a header, then the record, all of it scrambled
using Header = std::array<uint8_t, 8>;
constexpr Header SaveHeaderRaw_V2{'_', 'v', 'q', 'r', 'v', '2', 'h', '_'};

// Makes the file unreadable at a glance; it protects nothing. Never change it: existing files depend on it.
constexpr std::array<uint8_t, 15> BufferSalt{
    0x5E, 0xA1, 0x37, 0xC8, 0x1D, 0x72, 0xE4, 0x0B, 0x96, 0x4F, 0xD3, 0x28, 0xBC, 0x61, 0x8A};

static std::string_view AsText(std::span<const uint8_t> bytes)
{
    return {reinterpret_cast<const char*>(bytes.data()), bytes.size()};
}

static std::string ErrorText()
{
    try {
        throw;
    } catch (const std::exception& error) {
        return error.what();
    } catch (...) {
        return "unknown error";
    }
}

// The file's format

void GameInst::WriteHeader(BinaryWriter& writer, int version)
{
    if (version == CurrentVersion)
        writer.WriteBytes(AsText(SaveHeaderRaw_V2));
}

void GameInst::BufferCook(std::span<uint8_t> source, int version, std::optional<std::span<uint8_t>> destination)
{
    const std::span<uint8_t> target = destination.value_or(source);
    if (version != CurrentVersion || target.size() != source.size())
        return;
    size_t key = 0;
    for (size_t i = 0; i < source.size(); ++i) {
        target[i] = source[i] ^ BufferSalt[key];
        key = key + 1 < BufferSalt.size() ? key + 1 : 0;
    }
}

bool GameInst::CompareHeader(std::span<const uint8_t> buffer, std::span<const uint8_t> header)
{
    return buffer.size() > header.size() && std::ranges::equal(buffer.first(header.size()), header);
}

int GameInst::GetBufferVersion(std::span<const uint8_t> buffer)
{
    static const Header SaveHeaderCooked = [] {
        Header header = SaveHeaderRaw_V2;
        BufferCook(header, CurrentVersion);
        return header;
    }();
    return CompareHeader(buffer, SaveHeaderCooked) ? CurrentVersion : LegacyVersion;
}

void GameInst::EatHeader(Bytes& buffer, int version)
{
    if (version == CurrentVersion)
        buffer.erase(buffer.begin(), buffer.begin() + SaveHeaderRaw_V2.size());
}

void GameInst::EatHeader(BinaryReader& reader, int version)
{
    if (version == CurrentVersion)
        reader.Skip(SaveHeaderRaw_V2.size());
}

// Writing

// While this exists, the event's timers stand as they did at TimeAway::LastPlayed, like everything else in the saved file.
class EventAsLastPlayed {
public:
    EventAsLastPlayed()
    {
        const double ahead = event.Type == eSpecialEvent::None ? 0 : TimeAway::EventAhead();
        event.TimeLeft += ahead;
        event.BundleTimer1 += float(ahead);
        event.BundleTimer2 += float(ahead);
    }
    EventAsLastPlayed(const EventAsLastPlayed&) = delete;
    ~EventAsLastPlayed()
    {
        event.TimeLeft = timeLeft;
        event.BundleTimer1 = bundleTimer1;
        event.BundleTimer2 = bundleTimer2;
    }

private:
    SavedSpecialEvent& event = *GameCode::Game->SaveData->SpecialEvent;
    const double timeLeft = event.TimeLeft;
    const float bundleTimer1 = event.BundleTimer1, bundleTimer2 = event.BundleTimer2;
};

void GameInst::SaveGame(bool toCloud)
{
    if (IsSaveHeld)
        return;
    PayOfflineGold(); // the time away counts as paid once this save is written
    SaveData->SuspendTime = TimeAway::LastPlayed();
    const EventAsLastPlayed event;
    SaveGame(SaveData, toCloud);
}

void GameInst::SaveGame(const Ref<SavedData>& data, bool toCloud)
{
    if (Loop::IsRestarting())
        return; // the file already holds the record that the new session begins with
    try {
        if (!data)
            throw GameError("There is no record"); // saving nothing would overwrite the last record
        BinaryWriter writer;
        WriteHeader(writer, CurrentVersion);
        const bool asksAgain = IsCloudCheckOpen && data == SaveData;
        const ZS_SerializedValue record = ZintSerializer::ConvertToData(data);
        if (asksAgain)
            record.AsObject()->Set("Flags", int(data->Flags) | int(eSaveFlags::IsNew));
        ZintSerializer::SerializeData(writer, record);
        Bytes file = writer.Take();
        BufferCook(file, CurrentVersion);
        if (toCloud && !asksAgain)
            GameCode::Platform->Cloud_Save(file);
        const std::string path = GetSavePath(CurrentVersion);
        System::WriteWholeLater(path, std::string(AsText(file)), [path](bool isWritten) {
            SaveWatch::Note(isWritten);
            if (!isWritten)
                GameCode::fatal("Error saving data: Could not write " + path);
        });
    } catch (...) {
        SaveWatch::Note(false);
        GameCode::fatal("Error saving data: " + ErrorText());
    }
}

void GameInst::EraseSave()
{
    SaveData = New<SavedData>();
    LastSuccessfulSim = nullptr; // it belongs to the erased record
    IsCloudCheckOpen = false;
    SaveGame(true);
    GameEngine::Restart();
}

// Reading

std::string GameInst::GetSavePath(int version)
{
    const std::string folder = GameCode::Platform->GetSaveFolder();
    return version == LegacyVersion ? folder + SaveWatch::LegacyName
        : version == CurrentVersion ? folder + SaveWatch::CurrentName
                                    : folder;
}

std::string GameInst::GetLoadPath()
{
    System::WaitForWrites();
    const std::string path = GetSavePath(CurrentVersion);
    return std::filesystem::exists(path) ? path : GetSavePath(LegacyVersion);
}

static GameInst::Bytes ReadFile(const std::string& path)
{
    std::string content;
    if (!System::ReadWhole(path, content))
        throw GameError("Could not read " + path);
    return {content.begin(), content.end()};
}

// Reads a record from any bytes. If they are no saved game, the result is a failure or an error is raised, and the record stays
// as it was.
static ZS_Result ReadRecord(GameInst::Bytes& bytes, Ref<SavedData>& record)
{
    const int version = GameInst::GetBufferVersion(bytes);
    GameInst::BufferCook(bytes, version);
    BinaryReader reader(bytes);
    GameInst::EatHeader(reader, version);
    return ZintSerializer::Deserialize(reader, record);
}

// Renames a file that cannot be read, so that no save overwrites it: it may hold all that is left of the player's progress.
static void SetAside(const std::string& path)
{
    std::string aside = path + ".unreadable";
    for (int i = 2; std::filesystem::exists(aside); ++i)
        aside = fmt::format("{}.unreadable{}", path, i);
    std::filesystem::rename(path, aside);
    GameCode::fatal("Kept what could not be read as " + aside);
}

static Ref<SavedData> ReadSave(const std::string& path)
{
    Ref<SavedData> record;
    try {
        if (!std::filesystem::exists(path))
            return record;
        Log::Info(path);
        GameInst::Bytes bytes = ReadFile(path);
        if (bytes.empty())
            return record;
        ReadRecord(bytes, record);
    } catch (...) {
        GameCode::fatal("Error loading data: " + ErrorText());
    }
    if (!record)
        Guarded([&] { SetAside(path); });
    return record;
}

Ref<SavedData> GameInst::LoadDataFromDisk()
{
    System::WaitForWrites();
    // A file that main() could still open may be locked now.
    if (const std::string locked = SaveWatch::FindLocked(GetSavePath(0)); !locked.empty()) {
        GameCode::fatal("Nothing may take the place of what cannot be opened: " + locked);
        IsSaveHeld = true;
        Loop::Quit();
        return New<SavedData>();
    }
    Ref<SavedData> record = ReadSave(GetSavePath(CurrentVersion));
    isCurrentSaveRead = bool(record);
    if (!record)
        record = ReadSave(GetSavePath(LegacyVersion));
    if (!record)
        return New<SavedData>();
    AddMissingRecords(*record);
    // The texts are loaded before PostProcessSaveData repairs the record.
    if (record->Language < eLanguage{} || record->Language >= eLanguage::Count)
        record->Language = eLanguage::English;
    return record;
}

void GameInst::CleanupLegacySaves()
{
    try {
        if (isCurrentSaveRead) // otherwise the old file may be the only one that can be read
            std::filesystem::remove(GetSavePath(LegacyVersion));
    } catch (...) {
        GameCode::fatal("Error Cleaning up Legacy saves: " + ErrorText());
    }
}

std::string GameInst::LoadSaveDataFromDiskAsString()
{
    try {
        const std::string path = GetLoadPath();
        if (!std::filesystem::exists(path))
            return {};
        Bytes bytes = ReadFile(path);
        const int version = GetBufferVersion(bytes);
        BufferCook(bytes, version);
        EatHeader(bytes, version);
        return Base64::Encode(bytes);
    } catch (...) {
        GameCode::fatal("Error loading data as string: " + ErrorText());
        return {};
    }
}

// The copy in the cloud

Ref<SavedData> GameInst::LoadDataFromBytes(Bytes& bytes)
{
    Ref<SavedData> record;
    if (bytes.empty())
        return record;
    try {
        if (!ReadRecord(bytes, record).IsSuccessful)
            GameCode::fatal("[Game] ==> LoadDataFromBytes == FAILED DESERIALIZATION Of BYTES");
    } catch (...) {
        GameCode::fatal("Error loading data: " + ErrorText());
    }
    return record;
}

void GameInst::PerformCloudCheck()
{
    // The answer comes in a later frame, perhaps after a restart: by then another session may be at work.
    GameCode::Platform->Cloud_Load([asking = Ref<GameInst>(this)](std::optional<Bytes> bytes) {
        if (GameCode::Game == asking && !asking->LoadDataFromCloud(std::move(bytes)))
            asking->IsCloudCheckOpen = false;
    });
}

// Returns whether the record has all that LoadCloudPrompt shows. It has not been repaired yet.
static bool IsUsable(const SavedData& data)
{
    return data.Version > 0 && data.Level && data.ProgressXP && !data.Currencies.empty();
}

// Retires every saved record that the value contains.
static void RetireRecords(const TypeDesc& type, void* value)
{
    if (type.Kind == TypeKind::Ref) {
        if (Object* record = Objects::Find(TypeDesc::IdIn(value))) {
            RetireRecords(record->Type(), record->Type().FromObject(record));
            Objects::Retire(*record);
        }
        return;
    }
    for (size_t i = 0; type.Count && i < type.Count(value); ++i)
        RetireRecords(*type.Element, type.At(value, i));
    for (const FieldDesc& field : type.Fields)
        if (ZintSerializer::IsSaved(field))
            RetireRecords(*field.Type, field.In(value));
}

static void RetireCopy(Ref<SavedData> copy)
{
    RetireRecords(TypeOf<Ref<SavedData>>(), &copy);
}

bool GameInst::LoadDataFromCloud(std::optional<Bytes> cloudBytes)
{
    const Ref<SavedData> data = cloudBytes ? LoadDataFromBytes(*cloudBytes) : nullptr;
    if (!data || !IsUsable(*data)) {
        RetireCopy(data);
        return false;
    }
    LoadCloudPrompt(data);
    return true;
}

void GameInst::LoadCloudPrompt(const Ref<SavedData>& cloudData)
{
    // The question shows the main game's level, wave and gold, also when the copy was made inside an event, which has its own.
    const std::string wave = GameCode::TEXT_K(float(cloudData->Level->WavesCleared) + 1);
    const std::string message = GameCode::TOKEN(
        "options_cloud_found_message", cloudData->ProgressXP->PlayerLevel, wave, GameCode::TEXT_K(cloudData->Currencies[0]));
    const Ref<GameInst> session = this;
    const auto take = [session, cloudData] {
        cloudData->Language = session->SaveData->Language; // the player keeps the language of this machine
        const bool wasBroken = SaveWatch::IsBroken();
        session->SaveGame(cloudData, false);
        System::WaitForWrites();
        if (!SaveWatch::IsBroken())
            return GameEngine::Restart(); // the new session reads the file that was just written
        SaveWatch::Note(!wasBroken);      // as before: only the copy could not be written, not the player's own game
        RetireCopy(cloudData);
        GameCode::UI->ShowConfirm(GameCode::TOKEN("g_error"), GameCode::TOKEN("options_cloud_failed_message"));
    };
    const auto leave = [session, cloudData] {
        session->IsCloudCheckOpen = false;
        RetireCopy(cloudData);
    };
    GameCode::UI->ShowQuestion(GameCode::TOKEN("options_cloud_found_title"), message, take, leave);
}
