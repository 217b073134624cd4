/*
 * Runs HTTP transfers on the frame loop through two pools, each a queue in front of its own curl
 * multi handle. A transfer moves from waiting to running to finished. The sockets are driven and
 * the results collected before any callback is called, so callbacks run outside curl. One counter
 * numbers the transfers of both pools, so an id alone is enough to cancel one.
 */
#include "engine/net/http.h"

#include <deque>

#include "engine/net/transfer.h"

namespace eng {

class Http::Pool {
  public:
    explicit Pool(std::size_t lines) : m_lines(lines), m_multi(newMulti()) {}

    void add(std::shared_ptr<Transfer> transfer) { m_waiting.push_back(std::move(transfer)); }

    void cancel(HttpId id) {
        // Only marks the transfer: this may be called from a callback while report() walks these
        // lists, so nothing is erased here. The finished ones count too, as one may still be
        // waiting for its report.
        for (const auto* transfers : {&m_waiting, &m_running, &m_finished})
            for (const auto& transfer : *transfers)
                if (transfer->id() == id) transfer->cancel();
    }

    // What a callback asks for is on its way in the same frame.
    void step() {
        perform();
        collectFinished();
        collectExpired();
        report();
        // Comes after the reports and before the start, so that lines freed by a callback's cancel
        // are filled in this same step.
        dropUnwanted();
        startWaiting();
        perform();
    }

    // Finished ones are left out: report() empties that list before the step ends.
    std::size_t size() const { return m_waiting.size() + m_running.size(); }

  private:
    using Transfers = std::deque<std::shared_ptr<Transfer>>;

    void perform() {
        int running = 0;
        curl_multi_perform(m_multi.get(), &running);
    }

    void dropUnwanted() {
        const auto unwanted = [](const auto& transfer) { return !transfer->wanted(); };
        std::erase_if(m_waiting, unwanted);
        std::erase_if(m_running, unwanted);
    }

    void startWaiting() {
        // With 5 lines, none in use and 7 transfers waiting, 5 start and 2 stay queued in their
        // order.
        while (!m_waiting.empty() && m_running.size() < m_lines) {
            m_running.push_back(m_waiting.front());
            m_waiting.pop_front();
            m_running.back()->start(m_multi.get());
        }
    }

    void collectFinished() {
        int left = 0;
        while (const CURLMsg* message = curl_multi_info_read(m_multi.get(), &left)) {
            Transfer* transfer = nullptr;
            // The private pointer is the Transfer itself, set in its constructor.
            curl_easy_getinfo(message->easy_handle, CURLINFO_PRIVATE, &transfer);
            transfer->finish(message->data.result);
        }
        moveFinished();
    }

    // curl's own time-outs run on real time, ours on the injected clock.
    void collectExpired() {
        // What curl completed in this step has already left m_running, so a late but whole answer
        // isn't turned into a time-out.
        for (const auto& transfer : m_running)
            if (transfer->expired()) transfer->finish(CURLE_OPERATION_TIMEDOUT);
        moveFinished();
    }

    void moveFinished() {
        for (const auto& transfer : m_running)
            if (transfer->finished()) m_finished.push_back(transfer);
        std::erase_if(m_running, [](const auto& transfer) { return transfer->finished(); });
    }

    // Callbacks may send and cancel at will: new transfers wait elsewhere, cancelled ones keep silent.
    void report() {
        for (const auto& transfer : m_running) transfer->reportProgress();
        for (const auto& transfer : m_finished) {
            // The last progress goes out first, so the full byte count is known before the end is
            // told.
            transfer->reportProgress();
            transfer->reportDone();
        }
        m_finished.clear();
    }

    std::size_t m_lines;
    CurlMulti m_multi;  // outlives its transfers
    Transfers m_waiting, m_running, m_finished;
};

// The converted -1 is the largest size there is, so requests never queue for a line.
Http::Http()
    : m_requests(std::make_unique<Pool>(std::size_t(-1))),
      m_downloads(std::make_unique<Pool>(PARALLEL_DOWNLOADS)) {}
Http::~Http() = default;

HttpId Http::send(HttpRequest request, Done done, Alive owner) {
    // Counts up first, so ids begin at 1 and 0 is never given out. The transfer is only queued; no
    // callback runs before step().
    m_requests->add(std::make_shared<Transfer>(++m_last, request, std::move(done), std::move(owner)));
    return m_last;
}

HttpId Http::download(HttpDownload download, Done done, Alive owner) {
    m_downloads->add(
        std::make_shared<Transfer>(++m_last, std::move(download), std::move(done), std::move(owner)));
    return m_last;
}

void Http::cancel(HttpId id) {
    m_requests->cancel(id);
    m_downloads->cancel(id);
}

void Http::step() {
    // Requests go first: a download ordered by a request's callback starts in this frame, a
    // request ordered by a download's callback in the next.
    m_requests->step();
    m_downloads->step();
}

std::size_t Http::pending() const { return m_requests->size() + m_downloads->size(); }

}  // namespace eng
