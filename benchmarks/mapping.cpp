#include "NetworkModel/JsonData.h"
#include <QElapsedTimer>
#include <QJsonArray>
#include <QJsonDocument>
#include <algorithm>
#include <cstdio>

// Mapping a reply to records, against what Qt's parser takes to read it.
class BenchVideo : public PhoneRestAutoMappingObject
{
    Q_GADGET
    RECORD(BenchVideo, PhoneRestAutoMappingObject)
    VALUE(videoId)
    VALUE(name)
    VALUE(desc)
    VALUE(image)
    VALUE(icon)
    VALUE(tag)
    VALUE(videoIndex)
    VALUE(playCount)
    VALUE(time)
    VALUE(isFull)
    VALUE(isvip)
    VALUE(collectionId)
    VALUE(collectionName)
};

class BenchVideos : public JsonData
{
    Q_GADGET
    RECORD(BenchVideos, JsonData)
    DATA_MANY(BenchVideo)
};

template<class Work>
static double best(Work work)                           // of many, so that what else runs doesn't count
{
    double least = 1e9;
    for (int i = 0; i < 50; ++i) {
        QElapsedTimer timer;
        timer.start();
        work();
        least = std::min(least, double(timer.nsecsElapsed()) / 1e6);
    }
    return least;
}

int main()
{
    QJsonArray items;
    for (int i = 0; i < 3000; ++i)
        items << QJsonObject{{"videoId", 100000 + i}, {"name", QStringLiteral("晚间新闻 第%1期").arg(i)},
                             {"desc", "The evening's news, with guests"}, {"image", QStringLiteral("http://img.example.com/poster/%1.jpg").arg(i)},
                             {"icon", "http://img.example.com/icon/vip.png"}, {"tag", "更新至12集"}, {"videoIndex", i},
                             {"playCount", "1.2万"}, {"time", 2400}, {"isFull", 1}, {"isvip", 0},
                             {"collectionId", 77}, {"collectionName", "晚间新闻"}};
    const QByteArray reply = QJsonDocument(QJsonObject{{"err_code", 200}, {"err_msg", ""}, {"data", items}}).toJson(QJsonDocument::Compact);

    QJsonDocument parsed;
    const double parsing = best([&] { parsed = QJsonDocument::fromJson(reply); });
    RecordPtr mapped;
    const double mapping = best([&] { mapped = BenchVideos::restObjectMapping().processObject(parsed.object()); });
    if (!mapped->isValid() || record<BenchVideos>(objectOf(mapped))->dataRecords().size() != 3000)
        return 1;
    std::printf("map a reply of %.1f MB, 3000 records (ms)\t%.2f\t%.2f\t%.2f\n", reply.size() / 1048576.0, mapping, parsing, mapping / parsing);
}

#include "mapping.moc"
