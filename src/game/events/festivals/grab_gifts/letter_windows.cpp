#include "game/events/festivals/grab_gifts/gift_windows.h"

namespace vyn {
namespace {

using RedEnvelopeWindow = WindowOf<RedEnvelope, GiftsWindow>;
using SendLetterWindow = WindowOf<RedEnvelope, GiftSendWindow>;
using GrabResultWindow = WindowOf<RedEnvelope, GrabbedGiftWindow>;
WINDOW(RedEnvelopeWindow)
WINDOW(SendLetterWindow)
WINDOW(GrabResultWindow)

using LuckyPacketWindow = WindowOf<SakuraLuckyPacket, GiftsWindow>;
using SendPacketWindow = WindowOf<SakuraLuckyPacket, GiftSendWindow>;
using GrabPacketResultWindow = WindowOf<SakuraLuckyPacket, GrabbedGiftWindow>;
WINDOW(LuckyPacketWindow)
WINDOW(SendPacketWindow)
WINDOW(GrabPacketResultWindow)

}  // namespace
}  // namespace vyn
