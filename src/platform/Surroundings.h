#pragma once
#include <QObject>
#include <QVariantMap>
#include <optional>

// What surrounds the phone: network, carrier, orientation, foreground, volume, keyboard.
// Real where the machine has it; the device panel and tests set it by the same calls.
// Main thread, except the readers marked (any thread).
class Surroundings : public QObject
{
    Q_OBJECT
public:
    static Surroundings &phone();

    enum Network { NoNetwork = 0, WiFi = 1, Cellular = 2 };
    Network network() const;                            // (any thread)
    void setNetwork(std::optional<Network> network);    // none: what the machine has
    bool isNetworkSwitchedOff() const;                  // (any thread) `NoNetwork` was set, whatever the machine has
    struct Carrier { QString name, countryCode, isoCountryCode, networkCode; };
    std::optional<Carrier> carrier() const;             // (any thread) none without a SIM card
    void setCarrier(std::optional<Carrier> carrier);
    // "CTRadioAccessTechnologyLTE", "…Edge", "…GPRS", "…WCDMA"; empty when none is reported
    QString radioTechnology() const;                    // (any thread)
    void setRadioTechnology(const QString &technology);
    struct Counters { quint32 wifiSent = 0, wifiReceived = 0, cellularSent = 0, cellularReceived = 0; };
    std::optional<Counters> counters() const;           // (any thread) wrap at 32 bits; none when unreadable
    void setCounters(std::optional<std::optional<Counters>> counters);  // outer none: the machine's

    enum Orientation { Portrait = 1, PortraitUpsideDown = 2, LandscapeLeft = 3, LandscapeRight = 4 };
    Orientation orientation() const { return m_orientation; }
    void setOrientation(Orientation orientation);

    enum State { Active = 0, Inactive = 1, Background = 2 };
    State state() const;                                // (any thread)
    void setState(State state);                         // goes there step by step and posts what the phone posts on the way
    void warnMemory();
    void terminate();                                   // posts its notification, once; before the program ends

    double volume() const { return m_volume; }          // 0 to 1
    void setVolume(double volume);
    // The keyboard is up while a text is being edited, and says so whatever its height: 0 where it is a real one.
    double keyboardHeight() const { return m_keyboardHeight; }
    void setKeyboardHeight(double points);
    bool isKeyboardShown() const { return m_isKeyboardShown; }
    void showKeyboard();                                // posts will-show, also when it is up already
    void hideKeyboard();

    bool isInCall = false;                              // a phone call has the sound

    void openLink(const QString &link) { emit linkOpened(link); }
    void push(const QVariantMap &payload) { emit pushReceived(payload); }

signals:
    void networkChanged();
    void orientationChanged();
    void stateChanged();
    void volumeChanged();
    void keyboardChanged();
    void linkOpened(const QString &link);
    void pushReceived(const QVariantMap &payload);

private:
    Surroundings();
    void watchInterfaces();
    void announceKeyboard();
    struct Private;
    Private *const d;
    Orientation m_orientation = Portrait;
    double m_volume = 0.5;
    double m_keyboardHeight = 0;
    bool m_isKeyboardShown = false;
    State m_wantedState = Active;
    bool m_changingState = false;
    bool m_terminated = false;
};
