/*
 * Runs web requests through libcurl on one worker thread, apart from paths that a local server in
 * the process answers at once. The caller's object and the worker share one state: the constructor
 * fills it and queues it under a mutex, then the worker makes a curl handle for it and drives the
 * transfer. The worker writes the error or the body first and the done flag last, and the
 * accessors look at that flag before they hand out either text.
 */
#include "Net/WebRequest.h"
#include "Core/Clock.h"
#include "Core/Numbers.h"

#include <arpa/inet.h>
#include <atomic>
#include <chrono>
#include <curl/curl.h>
#include <mutex>
#include <thread>

// 64 << 20 is 67108864 bytes. The limit is checked before a chunk is appended, so a body may reach
// exactly this size.
constexpr size_t LargestBody = 64 << 20;
constexpr std::chrono::seconds LastPostsWait{1};
constexpr int FirstErrorStatus = 400;

static WebRequest::LocalServer localServer;

static std::string StatusText(long status)
{
    return fmt::format("HTTP status {}", status);
}

// Curl splits the address, so a host that merely begins with "localhost" doesn't match. For a
// numeric host the top byte is compared, which accepts the whole 127 block. An address that can't
// be parsed, such as one without a scheme, counts as remote.
static bool IsOnThisMachine(const std::string& address)
{
    const std::unique_ptr<CURLU, decltype(&curl_url_cleanup)> url(curl_url(), curl_url_cleanup);
    char* part = nullptr;
    if (curl_url_set(url.get(), CURLUPART_URL, address.c_str(), 0) || curl_url_get(url.get(), CURLUPART_HOST, &part, 0))
        return false;
    const std::string host = part;
    curl_free(part);
    in_addr number{};
    return host == "localhost" || host == "[::1]"
        || (inet_pton(AF_INET, host.c_str(), &number) == 1 && ntohl(number.s_addr) >> 24 == IN_LOOPBACKNET);
}

struct WebRequest::State {
    std::string Address;
    // Without a value this is a download. That decides whether the destructor cancels it and
    // whether the end of the program waits for it.
    std::optional<std::string> Form;
    int StartFrame = Clock::Frame();
    // Copied at the start, so a later change of the limit affects new requests only.
    double TimeLimit = WebRequest::TimeLimit;
    std::atomic<bool> IsCancelled = false;
    std::atomic<bool> IsDone = false; // Error and Body are written before this is set, and read afterwards
    std::string Error;
    std::string Body;
};

// One thread carries all requests. It lives as long as the program.
class Transport {
public:
    using Request = std::shared_ptr<WebRequest::State>;

    static Transport& Shared()
    {
        static Transport transport;
        return transport;
    }

    void Add(Request request)
    {
        {
            const std::lock_guard lock(mutex);
            waiting.push_back(std::move(request));
        }
        // Ends the worker's poll early. Otherwise a new request could lie in the queue for up to a
        // second.
        curl_multi_wakeup(multi);
    }

private:
    Transport()
    {
        curl_global_init(CURL_GLOBAL_DEFAULT);
        multi = curl_multi_init();
        worker = std::thread([this] { Work(); });
    }

    // The flag has to be set before the wakeup, or the worker could go back to sleep. The join
    // comes before the cleanup because the worker uses the multi handle until it returns.
    ~Transport()
    {
        isLeaving = true;
        curl_multi_wakeup(multi);
        worker.join();
        curl_multi_cleanup(multi);
        curl_global_cleanup();
    }

    void Work()
    {
        while (!isLeaving)
            Step(1000);
        // The game may have posted something when it quit. Such posts are still delivered.
        const auto end = std::chrono::steady_clock::now() + LastPostsWait;
        const auto isPost = [](const auto& entry) { return entry.second->Form.has_value(); };
        // Fetches what was queued after the last step, so that the loop below sees those posts as
        // well.
        TakeWaiting();
        // Downloads don't prolong this loop. The short steps keep the end time accurate to about
        // 10 ms.
        while (std::ranges::any_of(requests, isPost) && std::chrono::steady_clock::now() < end)
            Step(10);
        for (const auto& [handle, request] : requests) {
            curl_multi_remove_handle(multi, handle);
            curl_easy_cleanup(handle);
        }
    }

    // Finished transfers are reported before the poll, so no result has to wait while the thread
    // sleeps.
    void Step(int longestWaitMs)
    {
        TakeWaiting();
        int running = 0;
        curl_multi_perform(multi, &running);
        FinishDone();
        curl_multi_poll(multi, nullptr, 0, longestWaitMs, nullptr);
    }

    void TakeWaiting()
    {
        // The lock covers only the swap, so a caller in Add never waits while handles are made.
        std::vector<Request> taken;
        {
            const std::lock_guard lock(mutex);
            taken.swap(waiting);
        }
        for (Request& request : taken) {
            CURL* handle = MakeHandle(*request);
            // The map keeps the state alive while curl holds plain pointers to it, even if the
            // caller's object is gone.
            requests.emplace(handle, std::move(request));
            curl_multi_add_handle(multi, handle);
        }
    }

    static CURL* MakeHandle(WebRequest::State& request)
    {
        CURL* handle = curl_easy_init();
        curl_easy_setopt(handle, CURLOPT_URL, request.Address.c_str());
        const bool isNear = IsOnThisMachine(request.Address);
        curl_easy_setopt(handle, CURLOPT_PROTOCOLS_STR, isNear ? "http,https" : "https");
        curl_easy_setopt(handle, CURLOPT_REDIR_PROTOCOLS_STR, "https");
        if (isNear)
            curl_easy_setopt(handle, CURLOPT_PROXY, "");
        curl_easy_setopt(handle, CURLOPT_TIMEOUT_MS, Round<long>(request.TimeLimit * 1000));
        curl_easy_setopt(handle, CURLOPT_FOLLOWLOCATION, 1L);
        curl_easy_setopt(handle, CURLOPT_MAXREDIRS, 5L);
        curl_easy_setopt(handle, CURLOPT_NOSIGNAL, 1L);
        curl_easy_setopt(handle, CURLOPT_QUICK_EXIT, 1L); // a name server that doesn't answer is not waited for
        // Turns a status of 400 and above into a failed result, in line with what the constructor
        // does for local replies.
        curl_easy_setopt(handle, CURLOPT_FAILONERROR, 1L);
        curl_easy_setopt(handle, CURLOPT_WRITEDATA, &request);
        curl_easy_setopt(
            handle, CURLOPT_WRITEFUNCTION, +[](const char* bytes, size_t size, size_t count, WebRequest::State* request) {
                // Returning fewer bytes than were delivered makes curl abort the transfer with an
                // error.
                if (request->IsCancelled || request->Body.size() + size * count > LargestBody)
                    return size_t(0);
                request->Body.append(bytes, size * count);
                return size * count;
            });
        // Curl calls the progress function only with this option at 0. It also runs while no data
        // arrives, so a stalled download can still be cancelled.
        curl_easy_setopt(handle, CURLOPT_NOPROGRESS, 0L);
        curl_easy_setopt(handle, CURLOPT_XFERINFODATA, &request);
        curl_easy_setopt(
            handle, CURLOPT_XFERINFOFUNCTION, +[](WebRequest::State* request, curl_off_t, curl_off_t, curl_off_t, curl_off_t) {
                return int(request->IsCancelled.load());
            });
        if (request.Form) {
            curl_easy_setopt(handle, CURLOPT_POSTFIELDSIZE_LARGE, curl_off_t(request.Form->size()));
            // Curl doesn't copy these bytes. Form must stay unchanged until the handle is cleaned
            // up.
            curl_easy_setopt(handle, CURLOPT_POSTFIELDS, request.Form->data());
        }
        return handle;
    }

    void FinishDone()
    {
        int left = 0;
        while (const CURLMsg* message = curl_multi_info_read(multi, &left)) {
            if (message->msg != CURLMSG_DONE)
                continue;
            // Handle and result are copied first, because the message is no longer valid once the
            // handle is removed.
            CURL* handle = message->easy_handle;
            const CURLcode result = message->data.result;
            const auto entry = requests.find(handle);
            WebRequest::State& request = *entry->second;
            if (result != CURLE_OK) {
                // Must come before the handle is cleaned up, since the status is read from it. A
                // partly received body is then dropped.
                request.Error = Describe(handle, result);
                request.Body.clear();
            }
            curl_multi_remove_handle(multi, handle);
            curl_easy_cleanup(handle);
            request.IsDone = true;
            requests.erase(entry);
        }
    }

    static std::string Describe(CURL* handle, CURLcode result)
    {
        long status = 0;
        curl_easy_getinfo(handle, CURLINFO_RESPONSE_CODE, &status);
        if (result == CURLE_UNSUPPORTED_PROTOCOL)
            return "Only https is allowed";
        return result == CURLE_HTTP_RETURNED_ERROR ? StatusText(status) : curl_easy_strerror(result);
    }

    CURLM* multi = nullptr;
    std::map<CURL*, Request> requests; // used only by the worker thread
    std::mutex mutex;
    std::vector<Request> waiting;
    std::atomic<bool> isLeaving = false;
    std::thread worker;
};

static std::string Encode(const WebRequest::Form& form)
{
    std::string text;
    for (const auto& [name, value] : form)
        text += (text.empty() ? "" : "&") + WebRequest::Escape(name) + "=" + WebRequest::Escape(value);
    return text;
}

// A local server runs inside this call, on the caller's thread. Its answer still shows only from
// the next frame on, as IsDone compares frames.
WebRequest::WebRequest(const std::string& address, const std::optional<Form>& form)
    : state(std::make_shared<State>())
{
    if (localServer && address.starts_with('/')) {
        Reply reply = localServer(address, form);
        if (reply.Status >= FirstErrorStatus)
            state->Error = StatusText(reply.Status);
        else
            state->Body = std::move(reply.Body);
        state->IsDone = true;
        return;
    }
    state->Address = address;
    if (form)
        state->Form = Encode(*form);
    Transport::Shared().Add(state);
}

WebRequest WebRequest::Get(const std::string& address)
{
    return WebRequest(address, std::nullopt);
}

WebRequest WebRequest::Post(const std::string& address, const Form& form)
{
    return WebRequest(address, form);
}

void WebRequest::SetLocalServer(LocalServer server)
{
    localServer = std::move(server);
}

// A moved-from object has no state. For a download this only sets a flag, which the worker notices
// in its next callback.
WebRequest::~WebRequest()
{
    if (state && !state->Form)
        state->IsCancelled = true;
}

WebRequest::WebRequest(WebRequest&&) noexcept = default;

// The previous request goes to the other object and lives until that one is destroyed or assigned
// again.
WebRequest& WebRequest::operator=(WebRequest&& other) noexcept
{
    std::swap(state, other.state);
    return *this;
}

bool WebRequest::IsDone() const
{
    return state->IsDone && Clock::Frame() != state->StartFrame;
}

static const std::string Nothing;

const std::string& WebRequest::Error() const
{
    return state->IsDone ? state->Error : Nothing;
}

const std::string& WebRequest::Body() const
{
    return state->IsDone ? state->Body : Nothing;
}

// Works byte by byte: a space becomes %20, and a letter of two bytes in UTF-8 becomes two
// sequences. The cast keeps bytes above 127 from being formatted as negative numbers.
std::string WebRequest::Escape(std::string_view text)
{
    constexpr std::string_view plain = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789-_.~";
    std::string escaped;
    for (const char c : text)
        if (plain.find(c) != std::string_view::npos)
            escaped += c;
        else
            escaped += fmt::format("%{:02X}", uint8_t(c));
    return escaped;
}

// "%41" gives 4 * 16 + 1 = 65, the letter A, and skips the two digits. Incomplete or invalid
// sequences such as "%4" or "%zz" stay as they are.
std::string WebRequest::Unescape(std::string_view text)
{
    const auto digit = [](char c) {
        // Setting bit 32 turns capitals into small letters, so F and f both give 15.
        return c >= '0' && c <= '9' ? c - '0' : (c | 32) >= 'a' && (c | 32) <= 'f' ? (c | 32) - 'a' + 10 : -1;
    };
    std::string plain;
    for (size_t i = 0; i < text.size(); ++i) {
        const int high = text[i] == '%' && i + 2 < text.size() ? digit(text[i + 1]) : -1;
        const int low = high >= 0 ? digit(text[i + 2]) : -1;
        plain += low >= 0 ? char(high * 16 + low) : text[i];
        i += low >= 0 ? 2 : 0;
    }
    return plain;
}
