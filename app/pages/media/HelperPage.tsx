import { CommonWebView, EmptyView, Header, PageContainer } from '#/components';
import { t } from '#/i18n/t';
import { getApiPrefix } from '#/net/prefix';

export default function HelperPage() {
  const address = getApiPrefix('chatApi');
  return (
    <PageContainer>
      <Header title={t('app:containers.sub_page.helper.render.title')} showBackAction={false} />
      {address ? <CommonWebView address={address} withTokens canBack={false} /> : <EmptyView title="助手尚未开放" />}
    </PageContainer>
  );
}
