#include "UserPages/Profile/ProfileViewController.h"
#include "BaseKit/FailureRecord.h"
#include "MainView/SubPage.h"
#include "ServiceApi/Account.h"
#include "ServiceApi/UserInfoAccesser.h"
#include "UIHelpper/Alerts/ActionSheet.h"
#include "UIHelpper/Alerts/AlertView.h"
#include "UIHelpper/Alerts/HUDLoading.h"
#include "UIHelpper/Alerts/Toast.h"
#include "UIHelpper/Pages/KeyWindow.h"
#include "UIHelpper/Pages/PhoneNavigationViewController.h"
#include "UIHelpper/Pictures/Images.h"
#include "UIHelpper/Ways.h"
#include "UserPages/Profile/EditNickNameViewController.h"
#include "UserPages/Profile/PhotoLibraryViewController.h"
#include "platform/Archive.h"
#include "platform/Clock.h"
#include "platform/Folders.h"
#include "platform/NotificationCenter.h"
#include <QBuffer>
#include <QJsonDocument>
#include <QJsonObject>
#include <QPainter>
#include <QPointer>

static const QString birthdayFormat = QStringLiteral("yyyy-MM-dd");

static void tellOfProfile(const QString &message) { (new AlertView({}, message, "确定"))->show(); }

static QImage roundAvatar(const QImage &square)
{
    QImage round = imageWithColor(Qt::transparent, {108, 108});
    QPainter painter(&round);
    painter.setRenderHint(QPainter::Antialiasing);
    painter.setPen(Qt::NoPen);
    painter.setBrush(square.scaled(round.size(), Qt::IgnoreAspectRatio, Qt::SmoothTransformation));
    painter.drawEllipse(round.rect());
    return round;
}

ProfileViewController::ProfileViewController() { reloadData(); }

int ProfileViewController::lastYear() { return std::max(Clock::dateTime().date().year(), 1970); }

void ProfileViewController::viewDidLoad()
{
    connect(this, &ProfileViewController::pickerChanged, this, [this] {
        KeyWindow::shared().setPanelOpen(this, picker != NoPicker, [this] { resignAll(); });
    });
    SubPage::viewDidLoad(this, "设置");
    setBackButton([this] { back(); });
    setRightButton("保存", {}, [this] { saveEdit(); });
    showVipButtonIfWanted();
    NotificationCenter::observe(this, userUpdatedNotification, [this](const Notification &) { reloadData(); });
    NotificationCenter::observe(this, "turnOnUpload", [this](const Notification &) { userChanged(); });
    refreshUser(m_refresh, [] {}, [](const NoAnswer &) {});
}

void ProfileViewController::viewWillAppear(bool animated)
{
    UserSubPage::viewWillAppear(animated);
    reloadData();
}

// What was edited waits for the same user to sign in again, and goes with the page when it is another one.
void ProfileViewController::userChanged()
{
    PhoneNavigationViewController *const stack = navigationController();
    if (!stack || !UserInfoAccesser::hasOtherUser(m_uid))
        return reloadData();
    resignAll();
    stack->pushViewController(new ProfileViewController, false);
    stack->takeOut(this);
}

void ProfileViewController::reloadData()
{
    const auto user = UserInfoAccesser::getUserInfo();
    avatar = text(user->avatar);
    pickedAvatar = text(tempInfoDic.value("avatar"));
    nickname = text(tempInfoDic.value("nickname", user->nickname));
    const qint64 code = integer(tempInfoDic.value("gender", user->gender));
    gender = code == 1 || code == 2 ? int(code) : 0;
    const QString date = text(tempInfoDic.value("birthday", user->birthday));
    birthday = date.isEmpty() ? "1970-01-01" : date;
    const QDate parsed = date.size() == 10 ? QDate::fromString(date, birthdayFormat) : QDate();
    const QDate shown = parsed.isValid() ? parsed : QDate(1970, 1, 1);
    setWheels(shown.year(), shown.month(), shown.day());
    QString number = text(user->relateMobile);
    mobile = number.size() <= 2 ? "未绑定" : number.size() < 8 ? number : number.replace(3, 4, "****");
}

void ProfileViewController::edit(const QString &field, const QVariant &value)
{
    tempInfoDic[field] = value;
    isEdited = true;
    reloadData();
}

void ProfileViewController::editNickname()
{
    auto *page = new EditNickNameViewController;
    page->nickname = nickname;
    page->EditNickNameBlock = [self = QPointer(this)](const QString &name) {
        if (self)
            self->edit("nickname", name);
    };
    presentViewController(page);
}

void ProfileViewController::openPicker(Picker which)
{
    isEdited = true;
    picker = which;
}

QDate ProfileViewController::setWheels(int toYear, int toMonth, int toDay)
{
    year = std::clamp(toYear, firstYear(), lastYear());
    month = std::clamp(toMonth, 1, 12);
    daysInMonth = QDate(year, month, 1).daysInMonth();
    day = std::clamp(toDay, 1, get_daysInMonth());
    return {year, month, day};
}

void ProfileViewController::outPutDate(int toYear, int toMonth, int toDay)
{
    edit("birthday", setWheels(toYear, toMonth, toDay).toString(birthdayFormat));
}

void ProfileViewController::changePassword()
{
    push(Ways::makeWebPage(ZoderiJsonHttpOperation::buildPath("passport/changepwd.html"), {}, {}));
}

void ProfileViewController::bindPhone()
{
    if (flag(UserInfoAccesser::getUserInfo()->isMobile))
        showToastWithMessage(this, "因为您的帐号是手机注册帐号，所以无法修改绑定的手机号哦！");
    else
        push(Ways::makeWebPage(ZoderiJsonHttpOperation::buildPath("passport/bindphone.html"), {}, {}));
}

// The avatar

void ProfileViewController::toModifyUserHead()
{
    auto *sheet = new ActionSheet({"现在拍一张", "从相册中选取一张"}, "取消", [self = QPointer(this)](int index) {
        if (self && index == 0)
            showToastWithMessage(self, "这台设备没有相机");
        if (!self || index != 1)
            return;
        auto *library = new PhotoLibraryViewController;
        library->didFinishPicking = [self](const QImage &image) {
            if (self)
                self->didFinishPicking(image);
        };
        self->presentViewController(library);
    });
    sheet->title = "选择照片";
    sheet->showAnimation();
}

void ProfileViewController::didFinishPicking(const QImage &image)
{
    QBuffer jpeg;
    if (!image.save(&jpeg, "JPEG", 85))
        return tellOfProfile("头像上传失败");
    edit("avatar", dataAddress(roundAvatar(QImage::fromData(jpeg.data()))));
    Archive::writeFile(Folders::documents() + "/avatar.jpg", jpeg.data());
    m_avatarToUpload = jpeg.data();
    isEditAvatar = true;
    uploadAvatar();
}

void ProfileViewController::uploadAvatar()
{
    if (!m_upload.expired())
        return;                                         // saves when it is done
    static auto *const uploads = new HttpManager;       // an upload outlasts the page
    HttpRequest request = uploads->multipartRequest(
        "POST", QUrl(userPagesSetting("AvatarHost")).resolved(QUrl("/avatar/mobile")), {{"ticket", UserInfoAccesser::getUserTicket()}},
        [&](MultipartForm &form) { form.append("Filedata", m_avatarToUpload, "avatarImg.jpg", "image/jpeg"); });
    request.timeout = 20;
    const auto finished = [self = QPointer(this)](const QByteArray &body) {
        if (self)
            self->requestFinished(body);
    };
    const auto upload = std::make_shared<HttpOperation>(request);
    m_upload = upload;
    upload->success = [finished](const auto &, const QByteArray &body) { finished(body); };
    upload->failure = [finished](const auto &, const Error &) { finished({}); };
    showWithLabel("头像上传中");
    uploads->queue.add(upload);
}

void ProfileViewController::requestFinished(const QByteArray &body)
{
    hideHUD();
    const QVariantMap answer = QJsonDocument::fromJson(body).object().toVariantMap();
    const QVariantMap data = answer["data"].toMap();
    if (integer(answer["code"]) != 200 || (text(data["avatar_f"]) + text(data["avatar_t"]) + text(data["avatar_u"])).isEmpty())
        return tellOfProfile("头像上传失败");
    avatarf = text(data["avatar_f"]);
    avatart = text(data["avatar_t"]);
    avataru = text(data["avatar_u"]);
    m_avatarToUpload.clear();
    save();
}

// Saving and leaving

void ProfileViewController::saveEdit()
{
    isEditAvatar = false;
    save();
}

void ProfileViewController::save()
{
    if (m_isSaving)
        return;
    resignAll();
    if (!UserInfoAccesser::isLogin())                   // any more
        return Ways::openLogin(0, false);
    if (get_nickname().size() < 4 || get_nickname().size() > 20)
        return tellOfProfile("昵称长度为4-20位字符");
    if (!m_avatarToUpload.isEmpty())                    // it has failed before
        return uploadAvatar();
    const QVariantMap params{{"nickname", get_nickname()}, {"gender", get_gender()}, {"birthday", text(tempInfoDic.value("birthday", UserInfoAccesser::getUserInfo()->birthday))},
                             {"avatarF", avatarf}, {"avatarU", avataru}, {"avatarT", avatart}};
    m_isSaving = true;
    m_refresh.cancel();                                 // it would bring back what was before
    showWithLabel("正在保存");
    // Goes on when the page is left.
    ask<UserInfoEditConn>(UserInfoEditConn::buildOperation(params), [self = QPointer(this)](const auto &reply) {
        const auto user = reply->dataRecord();
        if (user && UserInfoAccesser::isLogin() && !UserInfoAccesser::hasOtherUser(text(user->uid))) {
            updateSignedInUser(user);
            publishInstallNotification(text(user->uuid), text(user->uid), text(user->nickname));
        }
        if (self)
            self->saved();
    }, [self = QPointer(this), who = text(UserInfoAccesser::getUserInfo()->uid)](const NoAnswer &why) {
        if (self)
            self->m_isSaving = false, self->hideHUD();
        if (self && !why.refusal)
            showToastWithMessage(self, networkBusyMessage);
        else if (self && why.refusal->refusesTicket())
            Ways::openLogin(0, false);                  // what was edited waits here
        else if (!UserInfoAccesser::hasOtherUser(who))
            tellOfProfile("修改失败 " + why.message);
    });
}

void ProfileViewController::saved()
{
    m_isSaving = false;
    hideHUD();
    if (m_question)
        m_question->dismiss();
    isEdited = false;
    tempInfoDic.clear();
    reloadData();
    if (std::exchange(isEditAvatar, false))
        return;
    tellOfProfile("修改成功");
    SubPage::popSelf(this);
}

void ProfileViewController::back()
{
    resignAll();
    if (!isEdited || m_isSaving)                        // the saving goes on
        return SubPage::popSelf(this);
    auto *alert = new AlertView({}, "修改未保存，放弃修改？", "放弃修改", "保存并退出");
    alert->isCancelHarmless = false;
    alert->cancelHandler = [self = QPointer(this)] {
        if (self)
            SubPage::popSelf(self);
    };
    alert->otherHandler = [self = QPointer(this)] {
        if (self)
            self->saveEdit();
    };
    alert->show();
    m_question = alert;
}
