#pragma once
#include <QByteArray>
#include <functional>
#include <memory>

// Undoes a reply's content coding while it arrives. libcurl could, but takes half a packed body for a whole one.
class Unpacker
{
public:
    using Sink = std::function<bool(QByteArrayView)>;   // false: no more

    static std::unique_ptr<Unpacker> of(const QByteArray &coding);     // in lower case; null: unknown
    virtual ~Unpacker() = default;
    virtual bool unpack(QByteArrayView bytes, const Sink &sink) = 0;    // false: damaged, or the sink refused
    virtual bool isWhole() const = 0;                   // the body may end here
};
