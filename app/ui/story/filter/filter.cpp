// Gives a node of a story another look. Opened with the `node` and its present `filter`.
#include "app/frame/view_base.h"
#include "app/services/data_base.h"
#include "app/ui/story/filters.h"
#include "app/utils/string_config.h"
#include "engine/ui/ui.h"

namespace app::ui::story::filter {

namespace {

class Model : public dataBase {
  public:
    int selected() const { return m_selected; }  // a place in filters(), or -1
    void select(int place) { m_selected = place; }
    // May be null, so each caller checks it before use.
    eng::Ref<SerNode> node() const { return params()["node"_k].object<SerNode>(); }

  private:
    void onCreate() override {
        // The type blackfilter is the second entry and gives place 1. An unknown or missing type
        // leaves -1, which is no place in filters().
        const auto found = std::ranges::find(filters(), params().text("filter"_k), &Filter::type);
        if (found != filters().end()) m_selected = static_cast<int>(found - filters().begin());
        getData();
    }

    int m_selected = -1;
};

class View : public PopOf<Model> {
  public:
    // Shows the state of the node itself, not of the last message. The sliders are set only while
    // the node has a blur with a radius above 0; otherwise the look is plain and they keep their
    // old values.
    void refresh() {
        m_list->setCount(std::ssize(filters()));
        m_list->select(model().selected());
        const auto node = model().node();
        const bool soft = node && node->blur().radius > 0;
        u_view->controller("look").select(soft ? "soft" : "plain");
        if (!soft) return;
        m_radius->setValue(node->blur().radius);
        m_samples->setValue(node->blur().samples);
    }

  private:
    void onCreate() override {
        window(_("story_filter_title"));
        m_list = get<eng::List>("list");
        m_list->onRender([](int index, eng::Component& row) {
            const Filter& filter = filters()[index];
            row.setIcon(std::string("ui://Story/") + filter.picture);
            row.setTitle(filter.name);
        });
        m_list->onClickItem([this](int index, eng::Component&) { post("select"_k, index); });
        // The members are assigned inside the list that the loop walks. Either slider posts both
        // values, samples first and radius second, and Control reads them in that order.
        for (const auto& slider :
             {m_radius = get<eng::Slider>("radius"), m_samples = get<eng::Slider>("samples")})
            slider->onChange([this](double) {
                post("UpdateParams"_k, Value::list({m_samples->value(), m_radius->value()}));
            });
    }

    eng::Ref<eng::List> m_list;
    eng::Ref<eng::Slider> m_radius, m_samples;
};

class Control : public ControlOf<Model, View> {
    void onCreate() override {
        on("select"_k, [this](const Value& place) { select(place.integer()); });
        // The view is not refreshed here, as the sliders already show these values. A radius of 0
        // therefore turns the look to plain only at the next refresh().
        on("UpdateParams"_k, [this](const Value& values) {
            if (const auto node = model().node())
                node->setBlur({.radius = static_cast<float>(values[1].num()),
                               .samples = static_cast<int>(values[0].integer())});
        });
    }
    void onEnter() override { view().refresh(); }

    void select(int place) {
        // The place goes unchecked into filters(), so it has to be the index of a row in the list.
        model().select(place);
        if (const auto node = model().node()) node->setFilter(filters()[place].type);
        updateMsg("captureData"_k, {}, "parent");
        // Comes after setFilter(), because refresh() reads the blur from the node to decide
        // whether the sliders are shown.
        view().refresh();
    }
};

}  // namespace

Screen screen() {
    return screenOf<Model, Control, View>({.package = "Story", .component = "Filter", .fullScreen = false});
}

}  // namespace app::ui::story::filter
