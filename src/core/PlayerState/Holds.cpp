#include "PlayerState/Holds.h"
#include "platform/Log.h"
#include <QPointer>

Holds::Hold Holds::hold(Reason reason)
{
    const Hold hold(this, [self = QPointer(this), reason](const void *) {
        if (self)
            self->drop(reason);
    });
    add(reason);
    return hold;
}

void Holds::set(Reason reason, bool stands)
{
    if (m_own.contains(reason) == stands)
        return;
    if (stands) {
        m_own << reason;
        add(reason);
    } else {
        m_own.removeOne(reason);
        drop(reason);
    }
}

void Holds::add(Reason reason)
{
    m_reasons << reason;
    log();
    emit changed();
    if (m_reasons.size() == 1)
        emit held();
}

void Holds::drop(Reason reason)
{
    m_reasons.removeOne(reason);
    log();
    emit changed();
    if (!isHeld())
        emit released();
}

void Holds::log() const
{
    QStringList names;
    for (const Reason reason : m_reasons)
        names << QVariant::fromValue(reason).toString();
    LogInfo("Holds|", objectName() + ':' + names.join(','));
}

#include "moc_Holds.cpp"
