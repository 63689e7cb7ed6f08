#include "game/events/festivals/grab_gifts/gift_windows.h"

namespace vyn {
namespace {

using RedEnvelopeWindow = Of<RedEnvelope, GiftsWindow>;
using SendLetterWindow = Of<RedEnvelope, GiftSendWindow>;
using GrabResultWindow = Of<RedEnvelope, GrabbedGiftWindow>;
WINDOW(RedEnvelopeWindow)
WINDOW(SendLetterWindow)
WINDOW(GrabResultWindow)

using LuckyPacketWindow = Of<SakuraLuckyPacket, GiftsWindow>;
using SendPacketWindow = Of<SakuraLuckyPacket, GiftSendWindow>;
using GrabPacketResultWindow = Of<SakuraLuckyPacket, GrabbedGiftWindow>;
WINDOW(LuckyPacketWindow)
WINDOW(SendPacketWindow)
WINDOW(GrabPacketResultWindow)

}  // namespace
}  // namespace vyn
