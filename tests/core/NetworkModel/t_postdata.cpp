#include "NetworkModel/PostData.h"
#include <QtTest>

class PostDataTest : public QObject
{
    Q_OBJECT
private slots:
    void writesTheThreeForms()
    {
        const QVariantMap fields{{"b", 5}, {"a", "你"}, {"pic", "never"}};
        const auto check = [](const HttpRequest &request, const char *type, QByteArray expected) {
            const QByteArray boundary = request.header("Content-Type").mid(qstrlen(type));
            QVERIFY(request.header("Content-Type").startsWith(type));
            QVERIFY(QRegularExpression("^Boundary-[0-9A-F]{8}(-[0-9A-F]{4}){3}-[0-9A-F]{12}$").match(boundary).hasMatch());
            QCOMPARE(request.body, expected.replace("BOUNDARY", boundary));
            if (const QByteArray length = request.header("Content-Length"); !length.isEmpty())
                QCOMPARE(length.toLongLong(), request.body.size());
        };
        const QByteArray form = "--BOUNDARY\r\nContent-Disposition: form-data; name=\"a\"\r\n\r\n你\r\n"
                                "--BOUNDARY\r\nContent-Disposition: form-data; name=\"b\"\r\n\r\n5\r\n";
        HttpRequest request;
        request.body = "before";
        appendPostData(request, fields);
        check(request, "multipart/form-data; charset=utf-8; boundary=", form + "--BOUNDARY--");
        appendPostData(request, {});
        check(request, "multipart/form-data; charset=utf-8; boundary=", "--BOUNDARY--");
        appendImageAndFormData(request, "JPEG", "avatar", fields);
        check(request, "multipart/form-data;boundary=",
              form + "--BOUNDARY\r\nContent-Disposition: form-data; name=\"avatar\"; filename=\"image.jpg\"\r\n"
                     "Content-Type: image/jpeg\r\n\r\nJPEG\r\n--BOUNDARY--");
        HttpRequest picture;
        picture.body = "before";
        appendImageData(picture, "JPEG", "file");
        check(picture, "multipart/form-data; boundary=",
              "before--BOUNDARY\r\nContent-Disposition: form-data; name=\"file\"; filename=\"image.jpeg\"\r\n"
              "Content-Length: 4\r\nContent-Type: image/jpeg\r\n\r\nJPEG\r\n--BOUNDARY--\r\n");
        QVERIFY(picture.header("Content-Length").isEmpty());
    }
};

QTEST_GUILESS_MAIN(PostDataTest)
#include "t_postdata.moc"
