#pragma once
#include "Online/Server/StandInServer.h"

#include <atomic>
#include <httplib.h>
#include <thread>

// Gives the stand-in server's answers over real HTTP, on a free port of this machine. Keeps all requests.
class WebServer {
public:
    struct Request {
        std::string Target;
        std::string Body;
        WebRequest::Form Fields;

        bool Holds(const std::string& mark) const { return Target.find(mark) != Target.npos || Body.find(mark) != Body.npos; }
    };
    using Handler = std::function<void(const Request&, httplib::Response&)>;

    explicit WebServer(StandInServer::Setup setup)
        : standIn(std::move(setup))
    {
        server.set_keep_alive_max_count(1);
        server.new_task_queue = [] { return new httplib::ThreadPool(MostAtOnce); };
        server.Get(
            ".*", [this](const httplib::Request& request, httplib::Response& reply) { Answer({request.target}, false, reply); });
        // Reads forms by itself, because the library would sort the fields and drop a repeated one.
        server.Post(".*", [this](const httplib::Request& request, httplib::Response& reply, const httplib::ContentReader& read) {
            std::string body;
            read([&](const char* bytes, size_t count) { return body.append(bytes, count), true; });
            EXPECT_EQ(request.get_header_value("Content-Type"), "application/x-www-form-urlencoded");
            Answer({request.target, body, Decode(body)}, true, reply);
        });
        port = server.bind_to_any_port("127.0.0.1");
        worker = std::thread([this] { server.listen_after_bind(); });
        while (!server.is_running())
            std::this_thread::yield();
    }
    ~WebServer()
    {
        EndSilence();
        server.stop();
        worker.join();
    }

    std::string Address() const { return fmt::format("http://127.0.0.1:{}", port); }

    // Returns the first request whose target or body contains the mark.
    std::optional<Request> Find(const std::string& mark)
    {
        const std::lock_guard lock(mutex);
        const auto found = std::ranges::find_if(seen, [&](const Request& request) { return request.Holds(mark); });
        return found == seen.end() ? std::nullopt : std::optional(*found);
    }
    void Forget()
    {
        const std::lock_guard lock(mutex);
        seen.clear();
    }

    // From now on, the handler answers all requests that contain the mark, in the stand-in's place.
    void AnswerWith(std::string mark, Handler handler)
    {
        const std::lock_guard lock(mutex);
        special = {std::move(mark), std::move(handler)};
    }
    static Handler Text(std::string text)
    {
        return [text](const Request&, httplib::Response& reply) { reply.set_content(text, "text/plain"); };
    }
    static Handler HalfOf(std::string text)
    {
        return [text](const Request&, httplib::Response& reply) {
            reply.set_content_provider(text.size(), "text/plain", [text](size_t, size_t, httplib::DataSink& sink) {
                sink.write(text.data(), text.size() / 2);
                return false;
            });
        };
    }
    Handler Silence(std::string textAfterIt = {})
    {
        return [this, textAfterIt](const Request&, httplib::Response& reply) {
            isSilent.wait(true);
            reply.set_content(textAfterIt, "text/plain");
        };
    }
    void EndSilence()
    {
        isSilent = false;
        isSilent.notify_all();
    }

private:
    static constexpr int MostAtOnce = 24; // each request that waits for its answer keeps a thread

    static WebRequest::Form Decode(const std::string& body)
    {
        WebRequest::Form form;
        std::istringstream fields(body);
        for (std::string field; std::getline(fields, field, '&');) {
            const size_t sign = field.find('=');
            form.emplace_back(httplib::detail::decode_url(field.substr(0, sign), true),
                httplib::detail::decode_url(field.substr(sign + 1), true));
        }
        return form;
    }

    void Answer(const Request& request, bool isPost, httplib::Response& reply)
    {
        std::unique_lock lock(mutex);
        seen.push_back(request);
        if (const Handler handler = special.second; handler && request.Holds(special.first)) {
            lock.unlock();
            return handler(request, reply);
        }
        const WebRequest::Reply answer = standIn.Answer(request.Target, isPost ? std::optional(request.Fields) : std::nullopt);
        reply.status = answer.Status;
        reply.set_content(answer.Body, "text/plain");
    }

    StandInServer standIn;
    httplib::Server server;
    int port = 0;
    std::thread worker;
    std::mutex mutex;
    std::vector<Request> seen;
    std::pair<std::string, Handler> special;
    std::atomic<bool> isSilent = true;
};
