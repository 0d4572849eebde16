import { EmptyView } from '#/components';

/** The resources of a sub-group are still to come. */
export const SubgroupSource = () => <EmptyView title="“资源”尚未开放" />;
