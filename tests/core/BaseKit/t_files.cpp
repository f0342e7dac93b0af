#include "BaseKit/DataDiskCache.h"
#include "BaseKit/FilePathHelper.h"
#include "BaseKit/FileSizeUtils.h"
#include "unused/core/MemorySizeUtil.h"
#include "TestService.h"
#include "platform/Archive.h"
#include "platform/Clock.h"
#include "platform/Folders.h"
#include <QDir>
#include <QtTest>

class FilesTest : public QObject
{
    Q_OBJECT
    TestHome home;
private slots:
    void keepsDataByKey()
    {
        const auto cache = DataDiskCache::cacheWithKeyPath("ads/pictures");
        QVERIFY(cache);
        QCOMPARE(DataDiskCache::cacheWithKeyPath("ads/pictures"), cache);
        cache->cacheDataForUrl("http://a/b.png", "picture", true);
        QCOMPARE(cache->cacheForUrl("http://a/b.png"), "picture");
        QCOMPARE(QFileInfo(cache->pathForUrl("http://a/b.png")).fileName(), "http:__a_b.png");
        cache->cacheDataForUrl("http://a/b.png", "new", true);
        QCOMPARE(cache->cacheForUrl("http://a/b.png"), "new");
        QVERIFY(Folders::isExcludedFromBackup(cache->pathForUrl("http://a/b.png")));
        QVERIFY(cache->removeCacheForUrl("http://a/b.png"));
        QVERIFY(cache->removeCacheForUrl("http://a/b.png"));               // gone already
        QVERIFY(cache->cacheForUrl("http://a/b.png").isNull());
    }

    void aKeyStaysInItsFolder()
    {
        const auto cache = DataDiskCache::cacheWithKeyPath("ads");
        const QString outside = DataDiskCache::cachePathForKeyPath("secret");
        Archive::writeFile(outside, "x");
        for (const char *key : {"../secret", "a/../../secret", ".."}) {
            cache->cacheData(key, "overwritten", true);
            QVERIFY(cache->dataForKey(key).isNull());
            QVERIFY(!cache->removeCacheForKey(key));
        }
        QCOMPARE(FileSizeUtils::fileSizeAtPath(outside), 1);
        QVERIFY(!DataDiskCache::documentWithKeyPath("../Library/Caches/secret"));  // a file is there
        QCOMPARE(DataDiskCache::documentPathForKeyPath("/tmp/a"), Folders::documents() + "/tmp/a");
    }

    void removesWhatIsOld()
    {
        const auto cache = DataDiskCache::documentWithKeyPath("old");
        cache->cacheData("a", "1", true);
        cache->cacheData("b/c", "no such folder", true);
        QDir(cache->path).mkdir("sub");
        cache->cacheData("sub/d", "2", true);
        QCOMPARE(DataDiskCache::getFilenamelistFromDirPath(cache->path), QStringList(cache->pathForKey("a")));
        QVERIFY(DataDiskCache::getFilenamelistFromDirPath("/nowhere").isEmpty());
        cache->clearCacheWithExpiredTime(-3600);
        QVERIFY(!cache->dataForKey("a").isNull());
        const double later = Clock::now() + 3700;
        Clock::set([later] { return later; });
        cache->clearCacheWithExpiredTime(-3600);
        Clock::set({});
        QVERIFY(cache->dataForKey("a").isNull());
        QCOMPARE(cache->dataForKey("sub/d"), "2");
    }

    void movesAndDeletes()
    {
        Archive::writeFile(DataDiskCache::cachePathForKeyPath("download.db"), "records");
        DataDiskCache::moveFile("download.db");
        const QString moved = DataDiskCache::documentPathForKeyPath("download.db");
        QCOMPARE(FileSizeUtils::fileSizeAtPath(moved), 7);
        QVERIFY(Folders::isExcludedFromBackup(moved));
        FilePathHelper::deleteFile(moved);
        QVERIFY(!FilePathHelper::isExistFile(moved));

        const QString folder = DataDiskCache::documentPathForKeyPath("tree");
        QDir().mkpath(folder + "/inner");
        Archive::writeFile(folder + "/inner/file", QByteArray(5000, 'x'));
        Archive::writeFile(DataDiskCache::documentPathForKeyPath("kept"), "x");
        QFile::link(Folders::documents(), folder + "/link");
        QCOMPARE(FileSizeUtils::folderSizeAtPath(folder),
                 5000 + FileSizeUtils::fileSizeAtPath(folder + "/inner") + Folders::documents().toUtf8().size());
        FilePathHelper::deleteFile(folder);
        QVERIFY(!FilePathHelper::isExistFile(folder));
        QVERIFY(FilePathHelper::isExistFile(DataDiskCache::documentPathForKeyPath("kept")));   // links aren't followed
        QCOMPARE(FileSizeUtils::folderSizeAtPath(folder), 0);
    }

    void sizesAsPeopleReadThem()
    {
        QCOMPARE(FilePathHelper::getFileSizeString(1023), "1023.00B");
        QCOMPARE(FilePathHelper::getFileSizeString("1024"), "1.00K");
        QCOMPARE(FilePathHelper::getFileSizeString(1048576), "1.00M");
        QCOMPARE(FilePathHelper::getFileSizeNumber("1.50M"), 1572864.f);
        QCOMPARE(FilePathHelper::getFileSizeNumber("2K"), 2048.f);
        QCOMPARE(FilePathHelper::getFileSizeNumber("12.5"), 12.5f);
        QVERIFY(FilePathHelper::getTotalDiskspace() >= FilePathHelper::getFreeDiskspace());
        QVERIFY(FilePathHelper::getDiskSpaceInfo().contains(" GB 可用/总共 "));
        QVERIFY(MemorySizeUtil::usedMemory() > 0 && MemorySizeUtil::totalMemory() > MemorySizeUtil::usedMemory());
    }
};

QTEST_GUILESS_MAIN(FilesTest)
#include "t_files.moc"
