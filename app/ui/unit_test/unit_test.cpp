// A scene for developers to try things in. It writes a look at the design data into the log.
#include "app/config_utils/config_tables.h"
#include "app/frame/view_base.h"
#include "app/services/data_base.h"
#include "app/ui/unit_test/checks.h"
#include "app/utils/log.h"

namespace app::ui::unit_test {

namespace {

class View : public SceneOf<dataBase> {
  public:
    // Needs onEnter to have run, which fills m_checks.
    void check(const std::string& name) { m_checks->run(name); }

  private:
    void onEnter() override {
        m_checks.emplace(*u_view, static_cast<dataBase&>(*modelBase()));
        getTableConfig("character_star");
        getTableConfig("character_lv");
        const Row box = getTableConfig("box")["1000011"];
        // The same row is logged as a copied value, as text and then field by field, so that the
        // ways of reading it can be compared.
        log::dump("box", box.clone());
        log::print({box.text()});
        for (const char* field : {"use_times", "sort", "effect", "num", "reward"})
            log::dump(field, box[Key(field)]);
    }

    // Optional because Checks holds references to the scene and the model, which are handed to it
    // in onEnter and not at construction.
    std::optional<Checks> m_checks;
};

class Control : public ControlOf<dataBase, View> {
    // Logs each message before deciding on it. "check" carries the name of a check as its text,
    // and "tobattle" opens a battle with fixed ids and an empty line-up; the rest goes on to the
    // base class, whose own handling would be lost otherwise.
    void onHandle(Key msg, const Value& data) override {
        log::print({"msg:", msg.toText()});
        if (msg == "check"_k) return view().check(data.text());
        if (msg != "tobattle"_k) return controlBase::onHandle(msg, data);
        openView("battle", Value::map({{"battle_config", Value::list({30002, 30003, 40007})},
                                       {"alignment", Value::map()}}));
    }
};

}  // namespace

Screen screen() { return screenOf<dataBase, Control, View>({.package = "UnitTest", .component = "Main"}); }

}  // namespace app::ui::unit_test
