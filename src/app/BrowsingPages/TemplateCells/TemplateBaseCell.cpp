#include "BrowsingPages/TemplateCells/TemplateBaseCell.h"
#include "UIHelpper/Views/Face.h"

void TemplateBaseCell::setContent(const SafeArrayPtr &content, TapBlock tapBlock)
{
    m_datas = content ? records<TemplateData>(objectOf(content)) : QList<Card>();
    m_tapBlock = std::move(tapBlock);
    takeBackPress(this);
    fill();
}

void TemplateBaseCell::onButtonClick(int tag)
{
    const Card card = m_datas.value(tag);
    if (card && m_tapBlock)
        m_tapBlock(card);
}

const TemplateData &TemplateBaseCell::first() const
{
    static const TemplateData none;
    return m_datas.isEmpty() ? none : *m_datas.first();
}

#include "moc_TemplateBaseCell.cpp"
