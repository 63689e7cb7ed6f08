#include "game/guild/lending/guild_lending.h"

#include "game/battle/team/rent_heroes.h"
#include "game/battle/team/team_sources.h"
#include "game/guild/members/self_guild.h"
#include "names/CampaignType.h"
#include "names/event.h"
#include "names/mid.h"

namespace vyn {

MODEL(GuildLending)

namespace {

// Without a guild nothing is sent, since a refusal would hold up the fight.
void loadHeroesOnOffer(const Value& params, Done done) {
  if (model<SelfGuild>().guild_id == 0) return done(error::ERROR);
  model<GuildLending>().loadAllTeamHeros(params, done);
}

const Registered<HeroLender> heroLender{
    {loadHeroesOnOffer, [] { return model<GuildLending>().getAllTeamHeros(); }}};

const Registered<PetLender> petLender{
    {[](Done done) { model<GuildLending>().loadAllTeamPets({}, done); },
     [] { return model<GuildLending>().getAllTeamPets(); }}};

}  // namespace

void GuildLending::onRegister() {
  // A higher level may hire stronger heroes.
  registerEvent(event::PLAYER_LEVEL_UP, [this](const Event&) { heroes_.rentCount.reset(); });
}

void GuildLending::loadSentHeros(Done done) {
  askInto(sentHeros_, "heroes", mid::LOAD_SENT_HEROS, {}, done);
}

void GuildLending::loadRentPets(Done done) {
  askInto(rentPets_, "pets", mid::LOAD_RENT_PET, {}, done);
}

void GuildLending::rentHero(const Value& params, Done done) {
  askInto(sentHeros_, "rent_info", mid::RENT_HERO, params, done);
}

void GuildLending::rentPet(const Value& params, Done done) {
  askInto(rentPets_, "rent_info", mid::RENT_PET, params, done);
}

void GuildLending::getRentBack(const Value& params, Done done) {
  askInto(sentHeros_, "rent_list", mid::CANCEL_RENT_HERO, params, done);
}

void GuildLending::getRentPetBack(const Value& params, Done done) {
  askInto(rentPets_, "rent_list", mid::CANCEL_RENT_PET, params, done);
}

void GuildLending::askInto(Value& loans, const char* field, int request, const Value& params,
                           Done done) {
  ask(request, params)
      .onOk([&loans, field](const Value& reply) { loans = reply[field].items(); })
      .then(done);
}

void GuildLending::loadAllTeamHeros(Value params, Done done) {
  if (!params.has("campaign_type")) params.set("campaign_type", params["rent_type"]);
  const Value request = heroes_.request(params);
  ask(mid::GET_RENT_HEROS, request)
      .onOk([this, request](const Value& reply) {
        const Value& offered = reply["guild_rent_heroes"];
        if (offered["rent_type"].toInt() == CampaignType::MARCH) {
          allMarchTeamHeros_ = offered["partners"].items();
        }
        if (!heroes_.rentCount || (offered && offered["rent_count"] != Value(*heroes_.rentCount))) {
          heroes_.replace(offered["partners"], reply["rent_count"]);
        }
        tutorRentHeroes = reply["tutor_rent_heroes"];
        heroes_.keepPlace(request);
      })
      .then(done);
}

void GuildLending::loadAllTeamPets(Value params, Done done) {
  const Value request = pets_.request(params);
  ask(mid::LOAD_CAN_RENT_PET_LIST, request)
      .onOk([this, request](const Value& reply) {
        if (!pets_.rentCount || reply["rent_count"] != Value(*pets_.rentCount)) {
          pets_.replace(reply["pets"], reply["rent_count"]);
        }
        pets_.keepPlace(request);
      })
      .then(done);
}

void GuildLending::setUseRent(const Unit& hero) {
  if (!hero.notes.has("tutorInfo")) heroes_.markOwnerOf(hero);
}

void GuildLending::setUseRentPet(const Unit& pet) { pets_.markOwnerOf(pet); }

Value GuildLending::Offers::request(Value params) {
  const int place = params["load_place"].toInt();
  params.set("load_place", place);
  if (loadPlace && loadPlace != place) {
    rentCount.reset();
    params.remove("rent_count");
  }
  if (rentCount && !params.has("rent_type")) params.set("rent_count", *rentCount);
  return params;
}

void GuildLending::Offers::replace(const Value& offers, const Value& count) {
  list = offers.items();
  rentCount = count.isNothing() ? std::nullopt : std::optional(count.integer());
}

void GuildLending::Offers::keepPlace(const Value& request) {
  loadPlace = request["load_place"].toInt() == 1 ? 1 : 0;
}

void GuildLending::Offers::markOwnerOf(const Unit& unit) {
  for (size_t place = 0; place < list.size(); ++place) {
    if (list[place]["player_id"].integer() == unit.notes["player_id"].integer()) {
      list.edit(place).set("can_rent", false);
    }
  }
}

}  // namespace vyn
