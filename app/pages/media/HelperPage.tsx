import { EmptyView } from '#/components/EmptyView';
import { Header } from '#/components/Header';
import { PageContainer } from '#/components/PageContainer';
import { t } from '#/i18n/t';

export default function HelperPage() {
  return (
    <PageContainer>
      <Header title={t('app:containers.sub_page.helper.render.title')} showBackAction={false} />
      <EmptyView title="助手尚未开放" />
    </PageContainer>
  );
}
