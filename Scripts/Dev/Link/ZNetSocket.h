#pragma once
#include "Types/TypeDesc.h"

#include <mutex>

struct ZNetEndPoint {
    std::string IP = "0.0.0.0"; // dotted IPv4
    int Port = 0;
};

// A UDP socket. None of its functions waits or raises an error; if it could not be opened, it is closed. Any thread may send.
class NOT_INSPECTED ZNetSocket {
public:
    static constexpr size_t LargestDatagram = 65'507;

    static std::shared_ptr<ZNetSocket> ClientUDP(const std::string& ip, int port); // only that peer's datagrams arrive
    static std::shared_ptr<ZNetSocket> ServerUDP(const std::string& ip, int port);
    ~ZNetSocket() { Close(); }

    // These return 0, or the socket's error number, or -1 for any other failure.
    int Send(std::span<const uint8_t> bytes);
    int SendTo(std::span<const uint8_t> bytes, const ZNetEndPoint& remote); // stores a failure's text in LastError

    int TickUDP(ZNetEndPoint& remote); // reads one waiting datagram into Buffer, and returns its size or 0
    int BoundPort() const;
    void Close();

    std::vector<uint8_t> Buffer = std::vector<uint8_t>(LargestDatagram);
    std::string LastError;
    ZNetEndPoint EndPoint;
    ZNetEndPoint RemotePointUDP; // who sent the last datagram

private:
    static std::shared_ptr<ZNetSocket> Open(const ZNetEndPoint& endPoint, bool isServer);

    std::mutex closing; // nobody may send while it closes: another file may get its number
    int internal = -1;
};
