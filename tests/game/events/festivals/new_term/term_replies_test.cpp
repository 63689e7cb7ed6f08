#include "game/events/festivals/new_term/new_terms.h"
#include "tests/game/activities/centre/kept_reply.h"

namespace vyn {
namespace {

constexpr int paperSwan = 50'184'111;

const KeptReply termReplies[] = {
    {"AGivenPresent",
     Activities::NewTerms,
     {{"base_info", {{"connection", 1}}}},
     mid::NEW_TERMS_SEND_ITEM,
     {{"connection", 9}},
     [] { model<NewTermsModel>().givePresent(5, 0, 1); },
     [] { return model<NewTermsModel>().connection(); },
     9},
    {"APresentForTheCollection",
     Activities::NewTerms,
     {{"collection_items", Value::record()}},
     mid::NEW_TERMS_MAKE_GIFT,
     {{"logs", Value::list()}},
     [] { model<NewTermsModel>().makePresent(paperSwan, 2); },
     [] {
       return model<NewTermsModel>().details()["collection_items"].has(std::to_string(paperSwan));
     },
     true},
    {"TheFirstOfACollectionThatCameAsAnEmptyList",
     Activities::NewTerms,
     {{"collection_items", Value::list()}},
     mid::NEW_TERMS_MAKE_GIFT,
     {{"logs", Value::list()}},
     [] { model<NewTermsModel>().makePresent(paperSwan, 2); },
     [] { return model<NewTermsModel>().details()["collection_items"].size(); },
     1},
    {"AGiftForTies",
     Activities::NewTerms,
     {{"base_info", {{"connection", 9999}}}, {"connection_gifts", "0|0|0"}},
     mid::NEW_TERMS_GET_CONNECTION_GIFT,
     {{"awards", Value::list()}},
     [] { model<NewTermsModel>().getPresent(2); },
     [] { return model<NewTermsModel>().details()["connection_gifts"]; },
     "0|1|0"}};
INSTANTIATE_TEST_SUITE_P(NewTerm, ReplyKeptTest, testing::ValuesIn(termReplies), nameOfKept);

}  // namespace
}  // namespace vyn
