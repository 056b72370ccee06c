#pragma once
#include <cstdint>
#include <string>
#include <vector>

// The bytes of a zip file whose files are stored as they are.
class StoredZip {
public:
    void Add(const std::string& name, const std::string& content)
    {
        const std::string common = Number(0, 2) + Number(0, 2) + Number(0, 4) + Number(Checksum(content), 4) + Number(content.size(), 4)
            + Number(content.size(), 4) + Number(name.size(), 2) + Number(0, 2);
        directory += "PK\1\2" + Number(20, 2) + Number(20, 2) + common + Number(0, 2) + Number(0, 2) + Number(0, 2) + Number(0, 4)
            + Number(files.size(), 4) + name;
        files += "PK\3\4" + Number(20, 2) + common + name + content;
        ++count;
    }
    std::string Bytes() const
    {
        return files + directory + "PK\5\6" + Number(0, 4) + Number(count, 2) + Number(count, 2) + Number(directory.size(), 4)
            + Number(files.size(), 4) + Number(0, 2);
    }

private:
    static std::string Number(uint64_t value, int size)
    {
        std::string bytes;
        for (int i = 0; i < size; ++i)
            bytes += char(value >> (8 * i));
        return bytes;
    }
    static uint32_t Checksum(const std::string& content)
    {
        uint32_t sum = ~0u;
        for (const char c : content) {
            sum ^= uint8_t(c);
            for (int bit = 0; bit < 8; ++bit)
                sum = sum & 1 ? sum >> 1 ^ 0xEDB88320 : sum >> 1;
        }
        return ~sum;
    }

    std::string files;
    std::string directory;
    int count = 0;
};
