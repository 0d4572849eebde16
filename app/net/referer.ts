import type { Course, DocumentNode, ResourceNode, Subgroup } from '#/domain/records';
import { topLevelOf } from '#/domain/tree';
import { readState } from '#/session/session';

/** What the user has open: a course, a sub-group and a resource in it, or the documents. */
export interface Context {
  group?: Partial<Course>;
  subgroup?: Partial<Subgroup>;
  node?: Partial<ResourceNode>;
  document?: DocumentNode[];
}

export const currentContext = (): Context =>
  readState(({ home }) => ({
    group: home.course,
    subgroup: home.currentSubGroup,
    node: home.courseCurrentNode,
    document: topLevelOf(home.documents),
  }));

/** Where the user works, as a path that the services get with every request and report. */
export function getRootRouterName({ group, subgroup, document }: Context) {
  if (!group?.id) return document?.length ? 'mynote' : 'other';
  const course = `mycourse/${group.id}`;
  return subgroup?.id ? `${course}/subgroup/${subgroup.subgroup_schemas_id}/${subgroup.id}` : course;
}

export const getHeaderReferer = () => getRootRouterName(currentContext());
