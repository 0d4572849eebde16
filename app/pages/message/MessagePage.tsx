import { EmptyView, Header, PageContainer } from '#/components';
import { t } from '#/i18n/t';

export default function MessagePage() {
  return (
    <PageContainer>
      <Header title={t('app:containers.sub_page.navigator.TabNavigator.Message.title')} showBackAction={false} />
      <EmptyView title={t('message:sub_page.msgContent.renderList.MessageList.getMsgEmptyTitle.switch.default')} />
    </PageContainer>
  );
}
