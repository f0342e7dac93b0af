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
    enum Reason {
        PageOver,                                       // whatever player there is
        PageInFront,                                    // of this player's page, which will come back
        Network,                                        // it may not be used, or not without the viewer's yes
        Background,
        Ads,                                            // before the film
        Break,                                          // in the film
        Casting,                                        // the television plays
    };
    Q_ENUM(Reason)
    explicit Holds(const char *name) { setObjectName(name); }       // for the log, which says which reasons stand

    using Hold = std::shared_ptr<const void>;           // dropped with its last copy; may outlive what it holds
    [[nodiscard]] Hold hold(Reason reason);
    void set(Reason reason, bool stands);               // the owner's own, once
    bool isHeld() const { return !m_reasons.isEmpty(); }
    bool isHeldFor(Reason reason) const { return m_reasons.contains(reason); }
signals:
    void changed();                                     // any reason, before the other two
    void held();                                        // by the first
    void released();                                    // by the last
private:
    void add(Reason reason);
    void drop(Reason reason);
    void log() const;
    QList<Reason> m_reasons, m_own;                     // all, and the owner's among them
};
