#include "ServiceApi/UserSection.h"

OperationPtr UserSection::buildOperation()
{
    return serviceCall<UserSection>(QStringLiteral("user.getActivity"), {}, ReplyCache::On);
}
