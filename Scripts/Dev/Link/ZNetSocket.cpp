#include "Dev/Link/ZNetSocket.h"

#include <arpa/inet.h>
#include <cstring>
#include <unistd.h>

static std::optional<sockaddr_in> AddressOf(const ZNetEndPoint& point)
{
    sockaddr_in address{.sin_family = AF_INET, .sin_port = htons(uint16_t(point.Port))};
    const bool isValid = point.Port == uint16_t(point.Port) && inet_pton(AF_INET, point.IP.c_str(), &address.sin_addr) == 1;
    return isValid ? std::optional(address) : std::nullopt;
}

std::shared_ptr<ZNetSocket> ZNetSocket::Open(const ZNetEndPoint& endPoint, bool isServer)
{
    const auto opened = std::make_shared<ZNetSocket>();
    opened->EndPoint = endPoint;
    const auto address = AddressOf(endPoint);
    if (!address)
        return opened;
    opened->internal = socket(AF_INET, SOCK_DGRAM | SOCK_NONBLOCK | SOCK_CLOEXEC, 0);
    const int reuses = isServer;
    setsockopt(opened->internal, SOL_SOCKET, SO_REUSEADDR, &reuses, sizeof reuses);
    if ((isServer ? bind : connect)(opened->internal, reinterpret_cast<const sockaddr*>(&*address), sizeof *address) != 0)
        opened->Close();
    return opened;
}

std::shared_ptr<ZNetSocket> ZNetSocket::ClientUDP(const std::string& ip, int port)
{
    return Open({ip, port}, false);
}

std::shared_ptr<ZNetSocket> ZNetSocket::ServerUDP(const std::string& ip, int port)
{
    return Open({ip, port}, true);
}

int ZNetSocket::Send(std::span<const uint8_t> bytes)
{
    const std::lock_guard lock(closing);
    if (internal < 0)
        return -1;
    return send(internal, bytes.data(), bytes.size(), 0) < 0 ? errno : 0;
}

int ZNetSocket::SendTo(std::span<const uint8_t> bytes, const ZNetEndPoint& remote)
{
    const std::lock_guard lock(closing);
    const auto address = AddressOf(remote);
    if (internal < 0 || !address) {
        LastError = address ? "The socket is closed" : "No such address";
        return -1;
    }
    if (sendto(internal, bytes.data(), bytes.size(), 0, reinterpret_cast<const sockaddr*>(&*address), sizeof *address) >= 0)
        return 0;
    const int error = errno;
    LastError = std::strerror(error);
    return error;
}

int ZNetSocket::TickUDP(ZNetEndPoint& remote)
{
    sockaddr_in sender{};
    socklen_t size = sizeof sender;
    const ssize_t count = recvfrom(internal, Buffer.data(), Buffer.size(), 0, reinterpret_cast<sockaddr*>(&sender), &size);
    if (count <= 0)
        return 0;
    char ip[INET_ADDRSTRLEN];
    remote = RemotePointUDP = {inet_ntop(AF_INET, &sender.sin_addr, ip, sizeof ip), ntohs(sender.sin_port)};
    return int(count);
}

int ZNetSocket::BoundPort() const
{
    sockaddr_in own{};
    socklen_t size = sizeof own;
    getsockname(internal, reinterpret_cast<sockaddr*>(&own), &size);
    return ntohs(own.sin_port);
}

void ZNetSocket::Close()
{
    const std::lock_guard lock(closing);
    if (internal >= 0)
        close(std::exchange(internal, -1));
}
