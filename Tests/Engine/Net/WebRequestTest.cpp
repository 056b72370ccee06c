/*
 * Sends requests to a small server in this process, which answers one connection on a thread of
 * its own and keeps what it read. Requests finish only as the clock moves on, so the tests wait in
 * a helper that advances it. Other tests cover refused addresses, dropped requests, the end of the
 * program and the escaping of bytes.
 */
#include "Net/WebRequest.h"
#include "Core/Clock.h"

#include <arpa/inet.h>
#include <sys/socket.h>
#include <thread>
#include <unistd.h>

// Answers one request with a fixed text, and keeps the request.
class TinyServer {
public:
    explicit TinyServer(std::string answer)
    {
        listener = socket(AF_INET, SOCK_STREAM, 0);
        sockaddr_in address{.sin_family = AF_INET, .sin_port = 0, .sin_addr = {htonl(INADDR_LOOPBACK)}, .sin_zero = {}};
        socklen_t size = sizeof address;
        bind(listener, reinterpret_cast<sockaddr*>(&address), size);
        listen(listener, 1);
        // Port 0 lets the system choose a free port, which is read back here for the address.
        getsockname(listener, reinterpret_cast<sockaddr*>(&address), &size);
        Address = fmt::format("http://127.0.0.1:{}/", ntohs(address.sin_port));
        worker = std::thread([this, answer = std::move(answer)] {
            const int peer = accept(listener, nullptr, nullptr);
            char bytes[4096];
            // A request without a body ends with an empty line. A form must have "end" as its last
            // value, or the thread would go on waiting for more bytes.
            while (!Seen.ends_with("\r\n\r\n") && !Seen.ends_with("end")) {
                const ssize_t count = read(peer, bytes, sizeof bytes);
                if (count <= 0)
                    break;
                Seen.append(bytes, size_t(count));
            }
            (void)!write(peer, answer.data(), answer.size());
            close(peer);
        });
    }
    ~TinyServer()
    {
        Stop();
        close(listener);
    }
    // Shutting the socket down wakes a thread that still waits in accept. Without this, joining
    // would hang when no request ever came. A second call does no harm, as a joined thread is
    // skipped.
    void Stop()
    {
        shutdown(listener, SHUT_RDWR);
        Join();
    }
    void Join()
    {
        if (worker.joinable())
            worker.join();
    }

    std::string Address;
    // The server's thread writes this, so it may be read only after Join or Stop.
    std::string Seen;

private:
    int listener;
    std::thread worker;
};

// Waits up to 500 * 10 milliseconds, which is 5 seconds of real time, and moves the clock on by a
// frame each time.
static void WaitFor(const WebRequest& request)
{
    for (int i = 0; i < 500 && !request.IsDone(); ++i) {
        std::this_thread::sleep_for(std::chrono::milliseconds(10));
        Clock::Advance(Clock::FrameSeconds);
    }
    ASSERT_TRUE(request.IsDone());
}

TEST(WebRequestTest, BodiesAndFailures)
{
    TinyServer server("HTTP/1.1 200 OK\r\nContent-Length: 4\r\n\r\nbody");
    const WebRequest request = WebRequest::Get(server.Address);
    std::this_thread::sleep_for(std::chrono::milliseconds(100));
    EXPECT_FALSE(request.IsDone()); // a request never ends in the frame of its start
    WaitFor(request);
    // Joined like this, a failed request shows its error in the test's message.
    EXPECT_EQ(request.Error() + request.Body(), "body");

    TinyServer missing("HTTP/1.1 404 Not Found\r\nContent-Length: 5\r\n\r\nerror");
    const WebRequest failing = WebRequest::Get(missing.Address);
    WaitFor(failing);
    EXPECT_EQ(failing.Error(), "HTTP status 404");
    // The body of an error page is not handed on.
    EXPECT_EQ(failing.Body(), "");

    const WebRequest local = WebRequest::Get("file:///etc/hostname");
    WaitFor(local);
    EXPECT_NE(local.Error(), "");
}

TEST(WebRequestTest, FormsKeepTheirOrderAndTheirDoubles)
{
    TinyServer server("HTTP/1.1 200 OK\r\nContent-Length: 0\r\n\r\n");
    // The name "b" comes twice and "a" stands between, so a sorted or unique map would lose the
    // order or a value. Space, +, & and = have to be escaped, or they would split the form.
    const WebRequest request = WebRequest::Post(server.Address, {{"b", "1"}, {"a", "x +&="}, {"b", "end"}});
    WaitFor(request);
    EXPECT_EQ(request.Error(), "");
    server.Join();
    EXPECT_TRUE(server.Seen.ends_with("\r\n\r\nb=1&a=x%20%2B%26%3D&b=end")) << server.Seen;
}

TEST(WebRequestTest, ARequestThatIsDroppedEndsWithoutAnAnswer)
{
    TinyServer server("");
    {
        const WebRequest dropped = WebRequest::Get(server.Address);
    }
    // The request was dropped while it was under way. This leaves time for a late answer to arrive
    // with nobody to take it.
    std::this_thread::sleep_for(std::chrono::milliseconds(50));
}

TEST(WebRequestTest, PlainHttpStaysOnThisMachine)
{
    // Another host, a local address used as a mere user name, a host name that only begins like
    // the local address, and an address without a scheme.
    for (const char* address : {"http://192.0.2.1/", "http://127.0.0.1@192.0.2.1/", "http://127.0.0.1.example/", "192.0.2.1/"}) {
        const WebRequest request = WebRequest::Get(address);
        WaitFor(request);
        EXPECT_EQ(request.Error(), "Only https is allowed") << address;
    }
}

TEST(WebRequestTest, APostRightBeforeTheEndOfTheProgramArrives)
{
    TinyServer server("HTTP/1.1 200 OK\r\nContent-Length: 0\r\n\r\n");
    // The child process runs this test again, and must find the parent's server.
    setenv("TINY_SERVER", server.Address.c_str(), false);
    GTEST_FLAG_SET(death_test_style, "threadsafe");
    // The program ends right after the call, so the form arrives only if the exit waits for it.
    EXPECT_EXIT((WebRequest::Post(getenv("TINY_SERVER"), {{"the", "end"}}), std::exit(0)), testing::ExitedWithCode(0), "");
    // Stop and not Join, because Join would wait forever if the form had never been sent.
    server.Stop();
    EXPECT_TRUE(server.Seen.ends_with("the=end"));
}

TEST(WebRequestTest, EscapesEveryByte)
{
    std::string all;
    for (int i = 0; i < 256; ++i)
        all += char(i);
    EXPECT_EQ(WebRequest::Unescape(WebRequest::Escape(all)), all);
    // The length is given because the text contains a zero byte, which would otherwise end it
    // after two characters.
    EXPECT_EQ(WebRequest::Escape(std::string_view("a \0+\xC3\xA4~", 7)), "a%20%00%2B%C3%A4~");
    // A plus stays a plus, and broken or cut-off escapes are left as they are.
    EXPECT_EQ(WebRequest::Unescape("a+b%2Bc%zz%4"), "a+b+c%zz%4");
}
