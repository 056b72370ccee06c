/*
 * Collects assets in memory, then writes them with a manifest into a zip file. Write compares a
 * hash of the whole content with the one saved beside the bundle, and leaves the bundle alone if
 * they match. Both containers are sorted by name, so the order of the Add calls does not change
 * the hash.
 */
#include "BundleWriter.h"

#include <fmt/format.h>
#include <zip.h>

#include <fstream>
#include <sstream>

void BundleWriter::Add(const std::string& asset, nlohmann::json entry, const std::string& file, std::string content)
{
    if (manifest.contains(asset))
        throw std::runtime_error(fmt::format("two assets are called {}", asset));
    entry["file"] = file;
    manifest[asset] = std::move(entry);
    files[file] = std::move(content);
}

// Takes the hash so far, so calls can be chained over several texts as if they were one.
static uint64_t HashOf(uint64_t hash, const std::string& text)
{
    for (unsigned char byte : text)
        hash = (hash ^ byte) * 0x100000001B3u;
    return hash;
}

bool BundleWriter::Write(const std::filesystem::path& bundle) const
{
    uint64_t hash = 0xCBF29CE484222325u;
    for (const auto& [name, content] : files)
        hash = HashOf(HashOf(hash, name), content);
    const std::string mark = fmt::format("{:016x}", HashOf(hash, manifest.dump()));
    const std::filesystem::path markFile = bundle.string() + ".hash";
    std::stringstream old;
    old << std::ifstream(markFile).rdbuf();
    // A missing hash file reads as empty text and never matches, so the bundle is written.
    if (old.str() == mark && std::filesystem::exists(bundle))
        return false;

    std::filesystem::create_directories(bundle.parent_path());
    int error = 0;
    zip_t* zip = zip_open(bundle.c_str(), ZIP_CREATE | ZIP_TRUNCATE, &error);
    if (!zip)
        throw std::runtime_error("cannot write " + bundle.string());
    const auto add = [&](const std::string& name, const std::string& content) {
        // The zip library keeps a pointer to the content and reads it in zip_close, so the
        // manifest text below must live until then.
        zip_source_t* source = zip_source_buffer(zip, content.data(), content.size(), 0);
        const zip_int64_t index = zip_file_add(zip, name.c_str(), source, ZIP_FL_OVERWRITE);
        const bool isPacked = name.ends_with(".tiles") || name.ends_with(".ogg");
        if (index < 0 || zip_set_file_compression(zip, index, isPacked ? ZIP_CM_STORE : ZIP_CM_DEFLATE, 1) != 0)
            throw std::runtime_error("cannot add " + name);
    };
    const std::string manifestText = manifest.dump();
    add("manifest.json", manifestText);
    for (const auto& [name, content] : files)
        add(name, content);
    if (zip_close(zip) != 0)
        throw std::runtime_error("cannot finish " + bundle.string());
    // Saved only after the zip is complete, so a failed write does not record the new hash.
    std::ofstream(markFile) << mark;
    return true;
}
