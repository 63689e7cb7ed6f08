#include "game/ui/dialogs/people_list.h"

#include "base/requests/backend.h"
#include "game/ui/icons/player_icon.h"
#include "game/ui/window.h"
#include "names/event.h"

namespace vyn {
namespace {

const Value& recordOf(const Value& person) {
  return person.has("player_info") ? person["player_info"] : person;
}

// A list with its tabs and its search. Rows and requests share it.
class People : public std::enable_shared_from_this<People> {
 public:
  // `prepare` is called once, before the window is filled.
  explicit People(PeopleList settings, std::function<void(BaseWindow&)> prepare = {})
      : settings_(std::move(settings)), prepare_(std::move(prepare)) {}

  void show(BaseWindow& window) {
    if (window_ != &window) attach(window);
    const Ref<CellList> list = window.list("people");
    list->setEmptyText(tr(settings_.empty));
    list->show(settings_.people(tab_),
               [self = shared_from_this()](LayoutHost& row, const Value& person) {
                 self->fill(row, person);
               });
  }

 private:
  void attach(BaseWindow& window) {
    window_ = &window;
    if (prepare_) prepare_(window);
    if (settings_.search) {
      window.node<EditBox>("typed")->setPlaceholder(tr(settings_.searchHint));
      window.onTap("search", [this] { search(); });
    }
    if (!settings_.tabs.empty()) {
      std::vector<std::string> titles;
      for (const std::string& key : settings_.tabs) titles.push_back(tr(key));
      window.tabs("pages")->setTabs(titles, [this](size_t tab) { choose(tab); });
      window.tabs("pages")->highlight(0);
    }
    load(0);
    listen(event::OUTDATED, window, [self = shared_from_this()](const Event&) {
      backend().askQuietly([&self] { self->load(self->tab_); });
    });
  }

  void choose(size_t tab) {
    if (tab == tab_) return;
    tab_ = tab;
    window_->showState();
    window_->list("people")->scrollTo(0);
    load(tab);
  }
  void load(size_t tab) {
    if (settings_.load) settings_.load(tab, redraw());
  }
  void search() {
    const std::string& typed = window_->node<EditBox>("typed")->text();
    if (typed.empty()) return toast(tr(settings_.searchHint));
    settings_.search(typed, redraw());
  }
  Done redraw() {
    return window_->ifOk([self = shared_from_this()] { self->window_->showState(); });
  }

  void fill(LayoutHost& row, const Value& person) {
    setPlayerInfoContainer(row, recordOf(person), {.region = "region_txt"});
    if (settings_.note) row.setTexts({{"note", settings_.note(person)}});
    row.setShown({{"act", static_cast<bool>(settings_.act)}});
    if (settings_.act) {
      const std::string refusal = settings_.refusal ? settings_.refusal(person) : "";
      row.setTexts({{"act", refusal.empty() ? tr(settings_.caption) : refusal}});
      row.button("act")->setEnabled(refusal.empty());
      row.onTap("act", [self = shared_from_this(), person] {
        self->settings_.act(person, self->redraw());
      });
    }
    if (settings_.decorate) settings_.decorate(row, person);
  }

  const PeopleList settings_;
  const std::function<void(BaseWindow&)> prepare_;
  size_t tab_ = 0;
  BaseWindow* window_ = nullptr;
};

}  // namespace

Ref<BaseWindow> openPeople(Object& asker, ReadyFrame frame, PeopleList people) {
  tieTo(Tie(asker), people.people, people.act, people.refusal, people.note, people.load,
        people.search, people.decorate);
  const auto makeBar = [hasTabs = !people.tabs.empty(),
                        hasSearch = people.search != nullptr](BaseWindow& window) {
    constexpr float barHeight = 70;
    window.setShown({{"pages", hasTabs}, {"typed", hasSearch}, {"search", hasSearch}});
    CellList& list = *window.list("people");
    const Size size = list.contentSize();
    if (hasTabs || hasSearch) list.setContentSize({size.width, size.height - barHeight});
  };
  const auto shown = std::make_shared<People>(std::move(people), makeBar);
  return openReady(asker, std::move(frame), "people_list", "people",
                   [shown](ReadyWindow& window) { shown->show(window); });
}

std::function<void()> showPeople(BaseWindow& window, PeopleList people) {
  return [&window, shown = std::make_shared<People>(std::move(people))] { shown->show(window); };
}

}  // namespace vyn
