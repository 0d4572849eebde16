import type { SubgroupSchema } from './records';

const FREE = 3;

/** Students see the schemes in which they have a sub-group, and those in which they choose one; others see all. */
export const visibleSchemas = (schemas: SubgroupSchema[]) =>
  schemas.filter(({ is_student, is_joined, type }) => !is_student || is_joined || type === FREE);
