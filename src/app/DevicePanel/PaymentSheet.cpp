#include "DevicePanel/PaymentSheet.h"
#include "UIHelpper/Alerts/ActionSheet.h"

void showPaymentSheet(const StoreProduct &product, std::function<void(PaymentQueue::Answer)> answer)
{
    auto *sheet = new ActionSheet({"支付 ¥" + product.price, "支付失败"}, "取消", [answer](int index) { answer(PaymentQueue::Answer(index)); });
    sheet->title = QStringLiteral("模拟商店：%1（不会扣款）").arg(product.title);
    sheet->showAnimation();
}
