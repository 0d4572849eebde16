import { colors } from '#/assets/theme';
import { EmptyView, Header, PageContainer } from '#/components';
import { SpacesButton } from './SpacesButton';

/** Stands in for a space that is still to come, and leads back to the others. */
export const SpaceToCome = ({ title }: { title?: string }) => (
  <PageContainer>
    <Header title={title} LeftAction={<SpacesButton color={colors.NavTitle} />} />
    <EmptyView title={`“${title}”尚未开放`} />
  </PageContainer>
);
