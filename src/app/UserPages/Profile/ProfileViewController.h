#pragma once
#include "ServiceApi/SignIn.h"
#include "ServiceApi/UserInfoAccesser.h"
#include "UserPages/UserSubPage.h"
#include <QImage>
#include <QPointer>

class AlertView;

// The signed-in user's avatar, nickname, gender and birthday. Edits gather on the page and go out in one request.
class ProfileViewController : public UserSubPage
{
    Q_OBJECT
    QML_ELEMENT
public:
    enum Picker { NoPicker, SexPicker, DatePicker };
    Q_ENUM(Picker)
private:
    SHOWS(ProfileViewController, QString, avatar)
    SHOWS(ProfileViewController, QString, pickedAvatar) // lies over it: round, as a data address
    SHOWS(ProfileViewController, QString, nickname)
    SHOWS(ProfileViewController, int, gender)
    SHOWS(ProfileViewController, QString, birthday)
    SHOWS(ProfileViewController, QString, mobile)
    SHOWS(ProfileViewController, Picker, picker)
    SHOWS(ProfileViewController, int, year)             // where the date's wheels stand
    SHOWS(ProfileViewController, int, month)
    SHOWS(ProfileViewController, int, day)
    SHOWS(ProfileViewController, int, daysInMonth)
    Q_PROPERTY(int firstYear READ firstYear CONSTANT)
    Q_PROPERTY(int lastYear READ lastYear CONSTANT)
    Q_PROPERTY(QStringList sexArray READ sexArray CONSTANT)
public:
    ProfileViewController();
    static int firstYear() { return 1900; }
    static int lastYear();
    static QStringList sexArray() { return {"保密", "男", "女"}; }
    void viewDidLoad() override;
    void viewWillAppear(bool animated) override;

    Q_INVOKABLE void toModifyUserHead();
    Q_INVOKABLE void editNickname();
    Q_INVOKABLE void openSexPicker() { openPicker(SexPicker); }
    Q_INVOKABLE void openDatePicker() { openPicker(DatePicker); }
    Q_INVOKABLE void resignAll() { picker = NoPicker; }
    Q_INVOKABLE void didSelectGender(int row) { edit("gender", row); }
    Q_INVOKABLE void outPutDate(int year, int month, int day);         // a day that the month lacks is its last
    Q_INVOKABLE void changePassword();
    Q_INVOKABLE void bindPhone();
    void didFinishPicking(const QImage &image);
    void saveEdit();
    void back();

private:
    void userChanged();
    void reloadData();
    void edit(const QString &field, const QVariant &value);
    void openPicker(Picker which);
    QDate setWheels(int year, int month, int day);
    void uploadAvatar();
    void requestFinished(const QByteArray &body);
    void save();
    void saved();

    Ask<UserInfoConn> m_refresh;                        // another phone may have changed him

    const QString m_uid = text(UserInfoAccesser::getUserInfo()->uid);
    QVariantMap tempInfoDic;
    bool isEdited = false, isEditAvatar = false;        // the latter while only a new avatar is being saved: the page stays
    bool m_isSaving = false;
    QByteArray m_avatarToUpload;
    std::weak_ptr<HttpOperation> m_upload;
    QString avatarf, avataru, avatart;
    QPointer<AlertView> m_question;                     // whether to leave without saving
};
