#include "Vast/DVVideoAdServingTemplate.h"

// Whatever a server sends as ads is read or refused.
extern "C" int LLVMFuzzerTestOneInput(const uint8_t *data, size_t size)
{
    Error error;
    if (const auto read = DVVideoAdServingTemplate::initWithData(QByteArray::fromRawData(reinterpret_cast<const char *>(data), qsizetype(size)), &error))
        read->videoTotalTime();
    else if (!error)
        abort();
    return 0;
}
