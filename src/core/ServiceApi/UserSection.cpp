#include "ServiceApi/UserSection.h"

OperationPtr UserSection::buildOperation(JsonHttpOperationDelegate *delegate)
{
    return serviceCall<UserSection>(delegate, QStringLiteral("user.getActivity"), {}, ReplyCache::On);
}
