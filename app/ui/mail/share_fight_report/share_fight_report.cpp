// A battle's report that a player has shared in the chat. Opened with the mail's record and, as `sharer`,
// that player's name: the record is their word, so it is neither shown as anybody else's nor as any other
// mail.
#include "app/frame/control_base.h"
#include "app/frame/view_base.h"
#include "app/services/data_base.h"
#include "app/ui/mail/records.h"
#include "app/ui/mail/reports.h"
#include "app/ui/ui_elements.h"
#include "app/utils/rich_text.h"
#include "engine/ui/ui.h"

namespace app::ui::mail::share_fight_report {

namespace {

class View : public PopOf<dataBase> {
    void onCreate() override {
        const Value& record = model().params();
        window(richText("mail_fight_shared", {record.text("sharer"_k)}));
        auto list = get<eng::List>("contentList");
        list->onRowKind([&record](int index) {
            return std::string("ui://Mail/") + (index == 0 ? "mail_com_content_head" : componentOf(record));
        });
        list->onRender([this, &record](int index, eng::Component& row) {
            if (index == 0) return showHead(record, row);
            showNotice({.record = record,
                        .body = bodyOf(record),
                        .post = [this](Key msg, Value data) { post(msg, std::move(data)); },
                        .index = index - 1,
                        .shared = true},
                       row);
        });
        list->setCount(isFight(record) ? 1 + partsOf(record) : 0);
    }
};

class Control : public ControlOf<dataBase, View> {
    void onCreate() override {
        for (const char* msg : {"WatchBattle", "LookBuff", "TeamDetail"})
            on(Key(msg), [msg = Key(msg)](const Value& data) { openFromFight(msg, data); });
    }
};

}  // namespace

Screen screen() {
    return screenOf<dataBase, Control, View>(
        {.package = "Mail", .component = "MailChatShareFightPop", .alsoUses = {"Card"}, .transfer = true});
}

}  // namespace app::ui::mail::share_fight_report
