import type { Question } from '#/domain/questions';
import { record, writtenText } from '#/domain/read';
import { service } from '../../endpoint';

const inner = service('baseApi_inner');

type OfNode = { node_id: string };
type NoteText = OfNode & { group_id: string; content: string };
type PaperText = { group_id: string; paper_id: string; questions: Question[] };

/** The text is required: without it a note would look empty, and be saved like that. */
const note = record({ resource: record({ content: writtenText }, {}) }, {});

/** Required, too, so that a course doesn't lose its description. */
const described = record({ description: writtenText }, {});

/** What people write in the app: notes and question sets. */
export const textApi = {
  queryNote: inner.get<OfNode>('resource/queryResource').gives(note),
  updateNote: inner.post<NoteText>('resource/updateResource'),
  querySubgroupNote: inner.get<OfNode>('subgroup/resource/queryResource').gives(note),
  updateSubgroupNote: inner.post<NoteText>('subgroup/resource/updateResource'),
  queryDocumentNote: inner.get<OfNode>('ta_node/queryNode').gives(note),
  querySharedNote: inner.get<OfNode & { from_type: 1; from_user_id?: string }>('ta_node/queryNodeAnyway').gives(note),
  updateDocumentNote: inner.post<OfNode & { content: string }>('ta_node/updateNode'),
  queryDescription: inner.get<{ group_id: string }>('group/queryGroup/:group_id').gives(described),
  updatePaper: inner.post<PaperText>('survey/updatePaper'),
};
