#pragma once
#include <QImage>
#include <QObject>
#include <functional>
#include <memory>
#include <mpv/client.h>

// One player of libmpv, used from the main thread, which never waits for it: not for the network, not for a picture and
// not for its end. What it has to say comes in later turns, and whoever hears it may delete it.
class Mpv : public QObject
{
public:
    using Options = QList<std::pair<const char *, QByteArray>>;
    static std::unique_ptr<Mpv> make(const Options &options);       // none when the library refuses
    ~Mpv() override;

    std::function<void(const mpv_event &)> onEvent;
    std::function<void(const QImage &)> onPicture;

    void setOptions(const Options &options);            // before anything is loaded
    void load(const QByteArray &address, quint64 tag = 0);         // in the place of what it has
    void openSoundAnew();
    void set(const char *property, const QByteArray &value, quint64 tag = 0);      // the reply has the tag
    void ask(const char *property, quint64 tag = 0);    // replies come in order; all values are texts
    void observe(const char *property);
    void setPictureSize(const QSize &pixels);           // draws the present picture anew; empty: draws none

private:
    struct Painter;
    explicit Mpv(mpv_handle *handle) : m_handle(handle) {}
    void readEvents();
    void end();

    mpv_handle *m_handle;                               // none once the application has ended
    std::shared_ptr<Painter> m_painter;
};
