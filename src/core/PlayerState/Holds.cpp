#include "PlayerState/Holds.h"
#include "platform/Log.h"
#include <QPointer>

Holds::Hold Holds::hold(Reason reason)
{
    m_reasons << reason;
    log();
    const Hold hold(this, [self = QPointer(this), reason](const void *) {
        if (!self)
            return;
        self->m_reasons.removeOne(reason);
        self->log();
        if (!self->isHeld())
            emit self->released();
    });
    if (m_reasons.size() == 1)
        emit held();
    return hold;
}

void Holds::log() const
{
    QStringList names;
    for (const Reason reason : m_reasons)
        names << QVariant::fromValue(reason).toString();
    LogInfo("Holds|", objectName() + ':' + names.join(','));
}

#include "moc_Holds.cpp"
