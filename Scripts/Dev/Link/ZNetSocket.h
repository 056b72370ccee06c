#pragma once
#include "Types/TypeDesc.h"

#include <mutex>

struct ZNetEndPoint {
    std::string IP = "0.0.0.0"; // dotted IPv4
    int Port = 0;
};

// One UDP endpoint. Nothing here waits or raises: one that could not be opened is closed. Any thread may send.
class NOT_INSPECTED ZNetSocket {
public:
    static constexpr size_t LargestDatagram = 65'507;

    static std::shared_ptr<ZNetSocket> ClientUDP(const std::string& ip, int port); // only that peer's datagrams arrive
    static std::shared_ptr<ZNetSocket> ServerUDP(const std::string& ip, int port);
    ~ZNetSocket() { Close(); }

    // 0, or the socket's error number; -1 for any other failure.
    int Send(std::span<const uint8_t> bytes);
    int SendTo(std::span<const uint8_t> bytes, const ZNetEndPoint& remote); // keeps the failure's text

    int TickUDP(ZNetEndPoint& remote); // takes one waiting datagram into the buffer: its size, or 0
    int BoundPort() const;
    void Close();

    std::vector<uint8_t> Buffer = std::vector<uint8_t>(LargestDatagram);
    std::string LastError;
    ZNetEndPoint EndPoint;
    ZNetEndPoint RemotePointUDP; // who sent the last datagram

private:
    static std::shared_ptr<ZNetSocket> Open(const ZNetEndPoint& endPoint, bool isServer);

    std::mutex closing; // a number that is closed may at once be another file's
    int internal = -1;
};
