import type { Knowledge } from '#/domain/records';

const firstOfEach = (entries: Knowledge[], key: 'knowledge_id' | 'title') =>
  entries.filter((entry, index) => entries.findIndex((other) => other[key] === entry[key]) === index);

/** Entries of a knowledge graph come first. */
const byPlace = (entries: Knowledge[]) => ({
  placed: entries.filter(({ kg_vertic_id }) => kg_vertic_id),
  others: entries.filter(({ kg_vertic_id }) => !kg_vertic_id),
});

/** The knowledge points of a resource, each once. */
export function knowledgePoints(entries: Knowledge[]) {
  const { placed, others } = byPlace(entries);
  return [...firstOfEach(placed, 'knowledge_id'), ...firstOfEach(others, 'title')];
}

/** The tags of a resource, as they were given. */
export function tagsOf(entries: Knowledge[]) {
  const { placed, others } = byPlace(entries);
  return [...placed, ...others];
}
