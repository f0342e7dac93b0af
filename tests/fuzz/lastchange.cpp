#include "platform/UpnpLastChange.h"

// Whatever a device sends as an event is read, and nothing grows out of it.
extern "C" int LLVMFuzzerTestOneInput(const uint8_t *data, size_t size)
{
    qsizetype read = 0;
    for (const auto &[name, value] : Upnp::readLastChange(QString::fromUtf8(reinterpret_cast<const char *>(data), qsizetype(size))))
        read += name.size() + value.size();
    if (read > qsizetype(size))
        abort();
    return 0;
}
