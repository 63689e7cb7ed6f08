#pragma once

#include "base/models/model.h"

namespace vyn {

// The player's letters. Reading one claims what it brings. A mail is a record with id, is_region,
// is_new, category, title, content, sender, time and `attach`: a list of {item, num}, where the
// item is an id or the name of a kind of money.
class Mailbox : public BaseModel {
 public:
  void loadMailList(const Value& params = {}, Done done = {});  // {load_num}
  void readMail(const Value& mail, Done done = {});             // `done` runs only on success
  void onekey(const Value& params = {}, Done done = {});        // claims all

  const Value& getMails() const { return mails_; }
  int getMailsNum() const { return static_cast<int>(mails_.size()); }
  int getTotal() const { return total; }  // on the server
  bool hasNewMail() const { return newMailTotal > 0; }
  void incrNewMail() { newMailTotal = newMailTotal.value_or(0) + 1; }
  void decrNewMail();
  // Drops what is meant for another kind of phone, and notifies the home screen.
  void checkNewMail();

  void onMailList_(const Value& reply);
  void onMailNotice();

  // The items among the attachments that the bag has no room for, each as {item, num}.
  static Value overflowOf(const Value& attach);
  // Whether claiming them would bring anything.
  static bool hasRoomForSome(const Value& attach);
  // The rewards in the reply to readMail(), in the form that rewards have elsewhere.
  static Value rewardsFrom(const Value& reply);

  std::optional<int> newMailTotal;  // nothing before the first list
  bool isLoaded = false;

 private:
  void onMailRead_(const Value& reply, const Value& which);
  void tellOfMark();
  void tellOfList();

  Value mails_ = Value::list();
  int total = 0;
};

}  // namespace vyn
