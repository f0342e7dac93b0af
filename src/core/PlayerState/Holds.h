#pragma once
#include <QList>
#include <QObject>
#include <memory>

// Why something has to wait. Whoever has a reason takes a hold and drops it when done; what waits goes on when the last one
// is gone. One reason may be held by several.
class Holds : public QObject
{
    Q_OBJECT
public:
    enum Reason { PageOver };
    Q_ENUM(Reason)
    explicit Holds(const char *name) { setObjectName(name); }       // for the log, which says which reasons stand

    using Hold = std::shared_ptr<const void>;           // dropped with its last copy; may outlive what it holds
    [[nodiscard]] Hold hold(Reason reason);
    bool isHeld() const { return !m_reasons.isEmpty(); }
    bool isHeldFor(Reason reason) const { return m_reasons.contains(reason); }
signals:
    void held();                                        // by the first
    void released();                                    // by the last
private:
    void log() const;
    QList<Reason> m_reasons;
};
