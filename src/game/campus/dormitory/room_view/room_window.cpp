#include "base/windows/leaving.h"
#include "engine/widgets/slider.h"
#include "game/campus/dormitory/dorm.h"
#include "game/campus/dormitory/house_equipment.h"
#include "game/campus/dormitory/room_view/building_site.h"
#include "game/campus/dormitory/room_view/comfort_panel.h"
#include "game/campus/dormitory/room_view/editor_view.h"
#include "game/campus/dormitory/room_view/furniture_drawer.h"
#include "game/campus/dormitory/room_view/residents_view.h"
#include "game/heroes/detail/hero_screen.h"
#include "game/state/attributes/house_tables.h"
#include "game/state/hero/hero.h"
#include "game/ui/window.h"
#include "names/DormType.h"

namespace vyn {
namespace {

// One room, with its residents. Its owner furnishes it; a visitor praises it. The params are the
// server's reply about the room.
class DormRoomWindow : public BaseWindow {
 public:
  void willOpen(const Value& params) override {
    room_ = node("centre_pos")->add(make<RoomView>(plan_, house()));
    room_->onTouch = [this](FurnitureNode& piece, Touch& touch) { touchFurniture(piece, touch); };
    editor_.emplace(plan_, house().heroNumLimit(), params["item_record"]);
    editorView_.emplace(*editor_, *room_, [this] {
      drawer_->refreshCounts();
      showComfort();
    });
    drawer_.emplace(*this, *editor_, [this](int item) { editorView_->add(item); });
    residents_.emplace(plan_, *room_);

    setUpCamera();
    setUpControls();
    if (isSelfDorm_) {
      setUpOwnerControls();
    } else {
      setUpVisitorControls();
    }
    changeHeros(dorm_.residentsOf(house()));
    setTexts({{"name_txt", house().shownName()}});
    showComfort();
    updatePraise();
    updateRoomEye();
    setEditing(false);
    follow(selfPlayer());
  }

  // The factory may have made something.
  void showState() override { drawer_->showItems(); }

  void didOpen(const Value& params) override {
    residents_->playExpEffect(params["exp_partners"]);
    waitForExpansion();
  }

  void willClose(const Value&) override {
    for (const char* list : {"floor_view", "my_house"}) {
      withWindow<HouseListScreen>(list, [](HouseListScreen& one) { one.updateListInfo(false); });
    }
  }

  void didClose(const Value&) override {
    withHeroScreen([](HeroScreen& screen) {
      screen.refresh(HeroPart::Tabs | HeroPart::Actions | HeroPart::Power | HeroPart::Exp |
                     HeroPart::Attributes | HeroPart::Shortcuts);
    });
  }

 private:
  const HouseRecord& house() const { return dorm_.houseInfo; }
  Value thisHouse() const { return {{"house_id", dorm_.houseDetail.house_id}}; }

  // -- Looking around

  void setUpCamera() {
    constexpr float smallest = 0.5f, largest = 1;
    const Ref<engine::Slider> slider = node<engine::Slider>("scale_bar");
    const auto usual = static_cast<float>(tables::dormHouse->scale(house().table_id));
    slider->setRange(smallest, largest);
    slider->setValue(house().isCanExpand() ? smallest : usual);
    slider->onChange([this](float scale) { updateRoomScale(scale); });
    const AreaSize size = dorm_.houseSize;
    const float lift = static_cast<float>(size.length - size.height) * DormUnit::yunit / 2;
    room_->setPosition(640, 340 + lift * slider->value());
    updateRoomScale(slider->value());
    TouchArea& ground = node("main_bg")->touch();
    ground.listen([this](Touch& touch) { pan(touch); });
    ground.setWheel([this](float steps) { pan(Point{0, -90 * steps}); });
  }

  void updateRoomScale(float scale) {
    room_->zoom(scale);
    editorView_->placeRing();
    setTexts({{"progress_txt", std::to_string(static_cast<int>(scale * 100 + 0.001f)) + "%"}});
  }

  void pan(const Touch& touch) {
    if (touch.phase == Touch::Phase::Moved) pan(touch.point - touch.previous);
  }
  void pan(Point by) {
    room_->pan(by);
    editorView_->placeRing();
  }

  void touchFurniture(FurnitureNode& piece, const Touch& touch) {
    if (isEditing_) return editorView_->touchPiece(piece, touch);
    if (residents_->touchBed(piece, touch)) return;
    const bool dresses = tables::dormFurnitureItem->isDresser(piece.attrs().item_id) &&
                         isSelfDorm_ && !residents_->heros().empty();
    if (!dresses) return pan(touch);
    if (touch.phase == Touch::Phase::Ended) openDresser();
  }

  // -- Controls

  void setUpControls() {
    for (const char* plate : {"room_name", "switch_container"})
      node(plate)->touch().setSwallow(true);
    onTap("msg_btn", [this] {
      const Value firstPages = thisHouse().set("start", 0).set("offset", 20).set("total_num", 0);
      dorm_.getCommentList(firstPages, ifOk([this](const Value& reply) {
                             openWindow("dorm_message_board",
                                        thisHouse().set("data", reply["comment_list"]));
                           }));
    });
    if (house().kind() == DormType::LOUNGE) return;
    node("comfort_touch")->touch().listen([this](Touch& touch) {
      setShown({{"comfort_detail",
                 touch.phase == Touch::Phase::Began || touch.phase == Touch::Phase::Moved}});
    });
  }

  void setUpVisitorControls() {
    setShown({{"edit_container", false}, {"owner_touch", false}});
    node("msg_btn")->setPosition(node("furniture_btn")->position());
    onTap("heart_gray",
          [this] { dorm_.praiseHouse(thisHouse(), ifOk([this] { updatePraise(); })); });
  }

  void setUpOwnerControls() {
    onTap("furniture_btn", [this] { setEditing(true); });
    onTap("save_btn", [this] { save(); });
    onTap("clear_btn", [this] { editorView_->clear(); });
    onTap("factory_btn", [this] { openWindow("furniture_factory"); });
    const auto dropChanges = [this] {
      editorView_->cancel(dorm_.houseDetail.record);
      setEditing(false);
    };
    onTap("cancel_btn", dropChanges);
    interceptBack(*node("cancel_btn"), [this, dropChanges] {
      const bool isAsBefore = !editor_->selection() && plan_.getFormationRecord() == roomBefore_;
      if (isAsBefore) return dropChanges();
      confirm(tr("DORM_DROP_CHANGES"), dropChanges);
    });
    onTap("owner_touch_btn", [this] { chooseResidents(); });
    onTap("heart_gray", [this] {
      dorm_.getPraiseList(thisHouse().set("start", 0).set("offset", dorm_.singlePageMsgNum),
                          ifOk([this] { openWindow("dorm_praise"); }));
    });
    onTap("eye_open", [this] {
      dorm_.hideHouse(thisHouse(), ifOk([this] {
                        updateRoomEye();
                        toast(tr(house().is_hide ? "DORM_ROOM_CLOSE_TIP" : "DORM_ROOM_OPEN_TIP"));
                      }));
    });
    node<EditBox>("edit_container")->setCapitalFirst(true);
    node<EditBox>("edit_container")->onEdit([this](EditEvent event) { editName(event); });
    if (house().isCanExpand() && house().expand_lev) {
      onTap(addExpansionSign(*room_, house()), [this] { offerExpansion(); });
    }
  }

  // The grey heart and the open eye take the taps, so they are made transparent and not hidden.
  void updatePraise() {
    const bool isRed = isSelfDorm_ || house().is_has_praise;
    setShown({{"heart_red", isRed}});
    node("heart_gray")->setOpacity(isRed ? 0 : 255);
    setTexts({{"praise_num_txt", house().praise_num}});
  }

  void updateRoomEye() {
    setShown({{"eye_close", house().is_hide}});
    node("eye_open")->setOpacity(house().is_hide ? 0 : 255);
  }

  void editName(EditEvent event) {
    if (event != EditEvent::Began && event != EditEvent::Return) return;
    const Ref<EditBox> box = node<EditBox>("edit_container");
    const std::string name = box->text();
    box->setText("");
    box->setPlaceholder(event == EditEvent::Began ? tr("CHAT_INPUT_MESSAGE") : "");
    setShown({{"name_txt", event == EditEvent::Return}});
    if (event == EditEvent::Began || name.empty()) return;
    if (getTextLen(name) > maxHouseNameLength) {
      return toast(tr("DORM_ROOM_NAME_LEN_LIMIT", maxHouseNameLength));
    }
    dorm_.changeHouseName(thisHouse().set("house_name", name), ifOk([this, name] {
                            setTexts({{"name_txt", name}});
                          }));
  }

  // -- Furnishing

  void setEditing(bool isEditing) {
    isEditing_ = isEditing;
    roomBefore_ = plan_.getFormationRecord();
    drawer_->setShown(isEditing);
    setShown({{"save_btn", isEditing},
              {"clear_btn", isEditing},
              {"factory_btn", isEditing},
              {"cancel_btn", isEditing},
              {"msg_btn", !isEditing},
              {"furniture_btn", !isEditing && isSelfDorm_},
              {"close", !isEditing},
              {"cool_down", !isEditing}});
    if (isEditing) {
      residents_->leave();
    } else {
      residents_->comeBack();
    }
    updateDresserEffect();
  }

  void save() {
    if (!editorView_->confirm()) return;
    if (!editor_->itemChanged()) return setEditing(false);
    auto saved = [this](int code, const Value& reply) {
      if (code == error::OK) editor_->markSaved();
      const bool isNamed = reply["wrong_key"].isText();
      if (isNamed) editorView_->select(reply["wrong_key"].text());
      if (code == error::OK && !editor_->selection()) setEditing(false);
    };
    dorm_.saveFurnitures(thisHouse().set("furniture_record", plan_.getFormationRecord()),
                         {*this, saved});
  }

  void showComfort() { updateComfortInfo(*this, house(), editor_->comfort()); }

  // -- Residents

  void chooseResidents() {
    if (isEditing_ || isExpanding_) return;
    if (coolTime() > 0) return toast(tr("DORM_GIRL_COOL_TIME_TIP"));
    auto chosen = [this](const Value& list) {
      std::vector<Ref<Hero>> heroes;
      for (const Value& hero : list) heroes.push_back(hero.as<Hero>());
      changeHeros(heroes);
    };
    openWindow("dorm_room_select_hero", {{"callback", chosen},
                                         {"enterHeros", residents_->heros()},
                                         {"hero_num_limit", house().heroNumLimit()},
                                         {"table_id", house().table_id}});
  }

  void changeHeros(const std::vector<Ref<Hero>>& heroes) {
    residents_->changeHeros(heroes);
    const std::vector<Ref<Hero>>& now = residents_->heros();
    setTexts({{"owner_text", tr(now.empty() ? "DORM_SELECT_HERO_TOP" : "DORM_OWNER_TEXT")},
              {"owner_name_txt", now.empty() ? "" : now.front()->getName()}});
    auto twoUnits = [](int64_t left) { return secondsToString1(static_cast<double>(left), 2); };
    countdown("down_time_txt", [this] { return std::max<int64_t>(coolTime(), 0); },
              {.format = twoUnits, .atZero = AtZero::Clear});
    updateDresserEffect();
  }

  int64_t coolTime() const { return house().coolTime(serverTime().getServerTime()); }

  void openDresser() {
    const Ref<Hero> first = residents_->heros().front();
    if (!mayUseDresser(*first)) return toast(tr("DORM_LIMIT"));
    openWindow("dorm_equip",
               thisHouse().set("hero", first).set("callback", [this] { updateDresserEffect(); }));
  }

  void updateDresserEffect() {
    for (const FurniturePile& pile : plan_.piles(DormPanelType::Floor)) {
      if (!tables::dormFurnitureItem->isDresser(pile.attrs.item_id)) continue;
      // The dresser serves the first resident.
      const std::vector<Ref<Hero>>& heroes = residents_->heros();
      return room_->nodeOf(&pile)->setDresserEffectVisible(isSelfDorm_ && !heroes.empty() &&
                                                           isCanEquip(heroes.front()));
    }
  }

  // -- Expanding

  void offerExpansion() {
    if (isEditing_ || isExpanding_) return;
    auto started = [this] {
      if (house().expand_start_time <= 0) return;
      isExpanding_ = true;
      residents_->leave();
      setShown({{"furniture_btn", false}});
      playExpandEffect(*room_, [this] { waitForExpansion(); });
    };
    openWindow("dorm_room_expand", {{"callback", started}});
  }

  void waitForExpansion() {
    if (isSelfDorm_ && house().isCanExpand() && house().expand_start_time > 0) {
      openWindow("dorm_room_expand_wating");
    }
  }

  Dorm& dorm_ = model<Dorm>();
  const bool isSelfDorm_ = dorm_.isSelfDorm();
  RoomPlan plan_{dorm_.houseSize, dorm_.houseDetail.record};
  Ref<RoomView> room_;
  std::optional<RoomEditor> editor_;
  std::optional<EditorView> editorView_;
  std::optional<FurnitureDrawer> drawer_;
  std::optional<ResidentsView> residents_;
  bool isEditing_ = false, isExpanding_ = false;
  Value roomBefore_;  // as it stood when furnishing began
};
WINDOW(DormRoomWindow)

}  // namespace
}  // namespace vyn
