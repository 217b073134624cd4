#include <libsecret/secret.h>

#include <set>

#include "engine/base/errors.h"
#include "engine/store/credentials.h"

namespace eng {
namespace {

const SecretSchema SCHEMA = {
    "client.Credentials",
    SECRET_SCHEMA_NONE,
    {{"program", SECRET_SCHEMA_ATTRIBUTE_STRING}, {"key", SECRET_SCHEMA_ATTRIBUTE_STRING}},
    0,
    nullptr,
    nullptr,
    nullptr,
    nullptr,
    nullptr,
    nullptr,
    nullptr};

// A library error that frees itself.
struct KeyringError {
    GError* error = nullptr;
    ~KeyringError() { g_clear_error(&error); }
    explicit operator bool() const { return error; }
};

}  // namespace

// Every call answers through a context of its own, which runs only inside step(). One call is under way at a
// time, so that the last change of a key is the last to be stored.
struct KeyringCredentials::State {
    State(std::map<std::string, Secret>& known, const std::string& name) : secrets(known), program(name) {}
    ~State() {
        g_object_unref(cancel);
        g_main_context_unref(context);
    }

    template <class Start>
    void begin(Start start) {
        busy = true;
        g_main_context_push_thread_default(context);
        start();
        g_main_context_pop_thread_default(context);
    }

    void fetch() {
        begin([this] {
            auto flags =
                SecretSearchFlags(SECRET_SEARCH_ALL | SECRET_SEARCH_UNLOCK | SECRET_SEARCH_LOAD_SECRETS);
            secret_password_search(&SCHEMA, flags, cancel, fetched, this, "program", program.c_str(),
                                   nullptr);
        });
    }

    static void fetched(GObject*, GAsyncResult* result, gpointer data) {
        auto& state = *static_cast<State*>(data);
        KeyringError failed;
        GList* items = secret_password_search_finish(result, &failed.error);
        for (GList* item = items; item; item = item->next) state.take(SECRET_RETRIEVABLE(item->data));
        g_list_free_full(items, g_object_unref);
        state.ready = true;
        state.end(failed);
    }

    void take(SecretRetrievable* item) {
        GHashTable* attributes = secret_retrievable_get_attributes(item);
        auto* key = static_cast<const char*>(g_hash_table_lookup(attributes, "key"));
        SecretValue* value = SECRET_IS_ITEM(item) ? secret_item_get_secret(SECRET_ITEM(item)) : nullptr;
        gsize size = 0;
        const char* text = value ? secret_value_get(value, &size) : nullptr;
        // What was set while the answer was on its way is newer.
        if (key && text) secrets.try_emplace(key, Secret({text, size}));
        if (value) secret_value_unref(value);
        g_hash_table_unref(attributes);
    }

    void storeNext() {
        if (busy || !usable || unsaved.empty()) return;
        std::string key = unsaved.extract(unsaved.begin()).value();
        const Secret& secret = secrets[key];
        begin([&] {
            if (secret.empty()) {
                secret_password_clear(&SCHEMA, cancel, cleared, this, "program", program.c_str(), "key",
                                      key.c_str(), nullptr);
            } else {
                std::string label = program + ": " + key;
                std::string_view text = secret.reveal();
                SecretValue* value =
                    secret_value_new(text.data(), static_cast<gssize>(text.size()), "text/plain");
                secret_password_store_binary(&SCHEMA, SECRET_COLLECTION_DEFAULT, label.c_str(), value, cancel,
                                             stored, this, "program", program.c_str(), "key", key.c_str(),
                                             nullptr);
                secret_value_unref(value);
            }
        });
    }

    static void stored(GObject*, GAsyncResult* result, gpointer data) {
        KeyringError failed;
        secret_password_store_finish(result, &failed.error);
        static_cast<State*>(data)->end(failed);
    }
    static void cleared(GObject*, GAsyncResult* result, gpointer data) {
        KeyringError failed;
        secret_password_clear_finish(result, &failed.error);
        static_cast<State*>(data)->end(failed);
    }

    void end(const KeyringError& failed) {
        busy = false;
        if (failed) {
            usable = false;
            warnOnce("passwords are kept for this run only: " + std::string(failed.error->message));
        }
        storeNext();
    }

    void step() {
        while (g_main_context_iteration(context, FALSE)) {
        }
    }

    // Gives the answers under way a moment; true when none is left.
    bool finish() {
        constexpr gint64 MOMENT = G_USEC_PER_SEC / 2;
        for (gint64 start = g_get_monotonic_time(); busy && g_get_monotonic_time() - start < MOMENT;) {
            if (!g_main_context_iteration(context, FALSE)) g_usleep(1000);
        }
        return !busy;
    }

    std::map<std::string, Secret>& secrets;
    std::string program;
    std::set<std::string> unsaved;
    GMainContext* context = g_main_context_new();
    GCancellable* cancel = g_cancellable_new();
    bool busy = false, ready = false, usable = true;
};

KeyringCredentials::KeyringCredentials(const std::string& program)
    : m_state(std::make_unique<State>(m_secrets, program)) {
    m_state->fetch();
}

KeyringCredentials::~KeyringCredentials() {
    if (m_state->finish()) return;
    g_cancellable_cancel(m_state->cancel);
    if (!m_state->finish()) (void)m_state.release();  // its answer may still come
}

bool KeyringCredentials::ready() const { return m_state->ready; }

void KeyringCredentials::step() { m_state->step(); }

void KeyringCredentials::changed(const std::string& key) {
    m_state->unsaved.insert(key);
    m_state->storeNext();
}

}  // namespace eng
