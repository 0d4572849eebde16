import { useRoute } from '@react-navigation/native';
import { EmptyView, Header, PageContainer } from '#/components';

/** Stands in for a screen that is still to come, and names it. */
export default function PlainPage() {
  const { name, params } = useRoute();
  const { title = name } = (params ?? {}) as { title?: string };
  return (
    <PageContainer>
      <Header title={title} />
      <EmptyView title={`“${title}”尚未开放`} subTitle={name} />
    </PageContainer>
  );
}
