#include "Online/Settings/TimedItemDef.h"
#include "Util/ZintMath.h"
#include "Util/ZintUtils.Text.h"
#include "Util/ZintUtils.h"

double TimedItemDef::RealTicks() const
{
    return ZintUtils::GetRealtimeTicks(RemainingTime);
}

std::string TimedItemDef::ToString() const
{
    return fmt::format("Start ({}) | End ({})", StartTime, EndTime);
}

int TimedDevNote::GetId() const
{
    return ZintUtils::CombineHashCodes(Version, int(Compare), Title, Message);
}

std::string TimedDevNote::ToString() const
{
    return fmt::format("Start: {}, End: {} (Generated Id: {})", StartTime, EndTime, GetId());
}

std::string TimedEvent::ToString() const
{
    return fmt::format("{} {}", EnumName(Type), TimedItemDef::ToString());
}

float TimedSale::GetSaleAmount(eStoreItemSubtype itemType) const
{
    for (const Ref<SaleItem>& item : Items)
        if (item && item->Type == itemType)
            return ZintMath::Normalize(item->Amount);
    return 0;
}
