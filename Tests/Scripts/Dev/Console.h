#pragma once
#include "Dev/Link/ZNetSocket.h"

#include <cstring>

// The bytes of the inspection link, written out by hand.
namespace Wire {

using namespace std::string_literals;

template <class T> std::string Number(T value)
{
    return {reinterpret_cast<const char*>(&value), sizeof value};
}
inline std::string U16(int value)
{
    return {char(value & 255), char(value >> 8)};
}
inline std::string String16(const std::string& text)
{
    return U16(int(text.size()) + 1) + text;
}
inline std::string Int(int value)
{
    return "\x03" + Number(value);
}
inline std::string Floats(std::initializer_list<float> values)
{
    std::string bytes;
    for (const float value : values)
        bytes += Number(value);
    return bytes;
}
inline std::string TypeId(const std::string& name)
{
    uint32_t h1 = 5381, h2 = 5381;
    for (size_t i = 0; i < name.size(); ++i)
        (i % 2 ? h2 : h1) = (i % 2 ? h2 : h1) * 33 ^ uint8_t(name[i]);
    return Number(h1 + h2 * 1566083941u);
}
inline std::string NewObject(const std::string& type, int memberCount)
{
    return "\x0f" + U16(1) + U16(memberCount) + TypeId(type) + U16(0) + U16(0);
}
inline std::string Edit(int object, int member, const std::string& value)
{
    return "\x08" + U16(1) + U16(object) + U16(1) + U16(member) + value;
}
inline std::string Command(const std::string& line)
{
    return "\x03" + Number(uint32_t(line.size() + 1)) + line;
}
inline std::span<const uint8_t> Span(const std::string& bytes)
{
    return {reinterpret_cast<const uint8_t*>(bytes.data()), bytes.size()};
}

}

// A console on this machine. It learns where the game is from the first datagram.
class Console {
public:
    struct Message {
        int Kind;
        std::string ClientId;
        std::string Body;
    };

    explicit Console(const std::string& ip = "127.0.0.1")
        : socket(ZNetSocket::ServerUDP(ip, 0))
    {
    }

    int Port() const { return socket->BoundPort(); }
    const ZNetEndPoint& GameAddress() const { return game; }
    void Send(const std::string& bytes) { socket->SendTo(Wire::Span(bytes), game); }

    std::vector<Message> Receive()
    {
        std::vector<Message> messages;
        while (const int size = socket->TickUDP(game)) {
            const std::string bytes(socket->Buffer.begin(), socket->Buffer.begin() + size);
            messages.push_back({bytes[0], bytes.substr(1, 4), bytes.substr(5)});
        }
        return messages;
    }
    std::vector<std::string> Receive(int kind) // drops messages of other kinds
    {
        std::vector<std::string> bodies;
        for (const Message& message : Receive())
            if (message.Kind == kind)
                bodies.push_back(message.Body);
        return bodies;
    }

private:
    std::shared_ptr<ZNetSocket> socket;
    ZNetEndPoint game;
};
