/*
 * Turns the server's short commands into API requests. Commands are gathered for a moment and
 * doubles dropped, so a burst costs one request for each kind.
 */
#include "app/frame/root_controller.h"
#include "app/services/network_wrap.h"
#include "app/services/push/services.h"
#include "app/services/upgrade_mng.h"
#include "app/utils/log.h"
#include "app/vo/game_data.h"
#include "app/vo/reddot_data.h"
#include "engine/base/context.h"
#include "engine/base/scheduler.h"

namespace app {

namespace {

constexpr double GATHERING = 0.2;  // seconds

void fetch(const std::string& api) {
    auto request = std::make_shared<NetParams>(api);
    request->setNoLoading();
    sendRequest(NOBODY, request);
}

}  // namespace

void CommandService::sync_data_s2c(const Value& message) {
    log::info("command.sync_data_s2c    9001 ============ >>>");
    const std::string cmd = message.text("cmd"_k);
    const std::string job = cmd == "guild_help_list" ? "build_list" : cmd;
    if (std::ranges::find(m_jobs, job) != m_jobs.end()) return;
    m_jobs.push_back(job);
    // Each new job sets its own timer, and the first to fire takes all. With build_list at 0 s and
    // check_main_town_badge at 0.1 s, both run at 0.2 s and the timer at 0.3 s finds nothing.
    eng::context().scheduler->after(
        GATHERING, [this] { runJobs(); }, m_life.alive());
}

void CommandService::runJobs() {
    for (const std::string& job : std::exchange(m_jobs, {})) {
        if (job == "build_list") rootController->announce("refresh"_k);
        if (job == "build_list" || job == "check_main_town_badge") fetch(job);
    }
}

}  // namespace app
