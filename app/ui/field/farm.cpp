/*
 * Lays out the farm's picture from one table and lets the rest of the screen find, pose and
 * hit-test what stands on it. The constructor turns each row into a Site that is held twice: as a
 * child of the yard, which shows it, and in the list that lookups by number search. The first and
 * last pictures hang on the farm itself, so scaling the yard for a narrow screen leaves them at
 * full size.
 */
#include "app/ui/field/farm.h"

#include <algorithm>

#include "app/ui/ui_effect.h"
#include "engine/scene/action.h"

namespace app::ui::field {

using namespace eng;
using building::BuildingPlace;
using building::MarkPlaces;

namespace {

struct SitePicture {
    int site;
    const char* skeleton;
    MarkPlaces marks;
    Size hit;
    Vec2 hitAt;
    Vec2 position = {};  // all plots share one picture
};

constexpr MarkPlaces PLOT_MARKS{.name = {-146, 30}, .bar = {18, 66}, .lock = {0, 50}, .help = {70, 70}};
// Only the name mark moves, from {-146, 30} to {-146, 60}; the other marks stay as in PLOT_MARKS.
constexpr MarkPlaces BACK_PLOT_MARKS = [] {  // what grows in front reaches up there
    MarkPlaces marks = PLOT_MARKS;
    marks.name.y += 30;
    return marks;
}();
constexpr Size PLOT{230, 100};

// Rows join the yard in this order, so the back plots 33 and 34 come before 31 and 32.
constexpr SitePicture SITES[] = {
    {SITE_TREASURY, "tianyuan_cangku_9", {{0, 0}, {100, -70}, {100, -30}, {100, 60}}, {220, 190}, {100, -20}},
    {siteOf(buildings::KIND_DEW, 1),
     "tianyuan_quan_8",
     {{0, 0}, {120, -50}, {120, -50}, {200, -10}},
     {240, 130},
     {120, -60}},
    {siteOf(buildings::KIND_JADE, 1),
     "tianyuan_kuang_7",
     {{0, 0}, {120, -70}, {120, -30}, {200, 10}},
     {260, 170},
     {130, -40}},
    {siteOf(buildings::KIND_WOOD, 1),
     "tianyuan_shu_6",
     {{0, 0}, {110, -90}, {110, -30}, {225, -75}},
     {220, 230},
     {110, 0}},
    {33, "tianyuan_tian", BACK_PLOT_MARKS, PLOT, {}, {-50, 0}},
    {34, "tianyuan_tian", BACK_PLOT_MARKS, PLOT, {}, {250, 0}},
    {31, "tianyuan_tian", PLOT_MARKS, PLOT, {}, {-150, -100}},
    {32, "tianyuan_tian", PLOT_MARKS, PLOT, {}, {130, -100}},
    {SITE_CRANE, "tianyuan_lingchong_3", {{0, 0}, {60, -70}, {60, -30}, {60, -10}}, {130, 120}, {60, -40}},
    {SITE_BARRIER, "tianyuan_weilan_2", {{0, 0}, {140, -60}, {140, -30}, {140, -10}}, {300, 130}, {140, -20}},
};

// A skeleton that can't be created is left out, and the farm goes on without that picture.
void addPicture(Node& farm, const char* skeleton) {
    auto picture = createAnim(skeleton);
    if (!picture) return;
    building::stand(*picture);
    farm.add(picture);
}

}  // namespace

Farm::Farm() : m_yard(make<Node>()) {
    addPicture(*this, "tianyuan_bg_10");
    add(m_yard);
    for (const SitePicture& row : SITES) {
        // With plots numbered from 31 this is site 33, the first plot in the table, so the extra
        // picture enters the yard after the buildings above it and before any plot.
        if (row.site == FIRST_PLOT + 2) addPicture(*m_yard, "tianyuan_zuan_5");
        auto site = make<Site>(row.site, BuildingPlace{.kind = kindOf(row.site),
                                                       .skeleton = row.skeleton,
                                                       .layer = 0,
                                                       .position = row.position,
                                                       .order = 0,
                                                       .hitSize = row.hit,
                                                       .hitCentre = row.hitAt,
                                                       .menu = row.marks.name,
                                                       .onLayer = true,
                                                       .marks = row.marks});
        site->setName("site_" + std::to_string(row.site));
        if (site->isPlot())
            site->skeleton().play("action3", true);
        else
            building::stand(site->skeleton());
        m_yard->add(site);
        m_sites.push_back(site);
    }
    addPicture(*this, "tianyuan_qian_1");
}

void Farm::fitInto(float width) {
    // A width of 1000 gives 0.8; 900 would give 0.72 and is held at 0.75; from 1250 upwards the
    // yard keeps its full size.
    constexpr float needed = 1250, smallest = 0.75f;
    m_yard->setScale(std::clamp(width / needed, smallest, 1.f));
}

// The number must be one from the table, because the result of the search is dereferenced as it
// is.
Site& Farm::site(int number) const { return **std::ranges::find(m_sites, number, &Site::number); }

void Farm::posePlots(const char* action, int exceptPlot, const char* exception) {
    for (int site = FIRST_PLOT; site <= LAST_PLOT; ++site) {
        Skeleton& bed = this->site(site).skeleton();
        // The exception is a plot counted from 1, so the default 0 matches none.
        const char* wanted = sortOf(site) == exceptPlot ? exception : action;
        // A dragged seed calls this on every move; a bed already in the wanted pose goes on with
        // its loop instead of starting over.
        if (bed.playing() != wanted) bed.play(wanted, true);
    }
}

int Farm::plotUnder(Vec2 world) const {
    // Where two beds overlap, the one with the higher number wins.
    for (int site = LAST_PLOT; site >= FIRST_PLOT; --site)
        if (this->site(site).isOverBed(world)) return sortOf(site);
    return 0;
}

void Farm::letCraneWalk() {
    Site* crane = &site(SITE_CRANE);
    auto act = [this, crane](const char* action, bool walks) {
        return call([this, crane, action, walks] {
            m_craneWalks = walks;
            crane->skeleton().play(action, true);
        });
    };
    // One round takes 14 seconds: rest 3, walk 200 to the left in 4, rest 3, walk back in 4. The
    // two moves must cancel out, or the crane would drift further with each round. The flag
    // changes at the start of each pose, so it is true just while a walk lasts.
    crane->run(forever([act] {
        constexpr float rests = 3, walks = 4;
        return sequence(act("action3", false), delay(rests), act("action4", true), moveBy(walks, {-200, 0}),
                        act("action5", false), delay(rests), act("action6", true), moveBy(walks, {200, 0}));
    }));
}

}  // namespace app::ui::field
