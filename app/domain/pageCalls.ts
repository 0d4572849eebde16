import type { AppraisalResults, GivenScores, JudgeSheet, PlayerResult } from './appraise';
import type { Patch } from './diff';
import { isRecord } from './json';
import type { CourseBoard, MemberPortrait, SchemaPortrait, SubgroupPortrait } from './portraits';
import type { Question } from './questions';
import type { RankedStudent } from './ranking';
import type { ReflectionText } from './reflections';

/** Where a note lies: in a course, among the user's own documents, or among those that somebody else shares. */
export const NOTE_PLACES = ['course', 'subgroup', 'document', 'shared'] as const;
export type NotePlace = { node_id: string; group_id: string; type: (typeof NOTE_PLACES)[number] };
export type SchemaPlace = { group_id: string; schema_id: string };
export type SubgroupPlace = { group_id: string; subgroup_id: string };
/** A member of a course; `role` decides between the portrait of a student and that of a teacher. */
export type MemberPlace = { group_id: string; user_id: string; role: string };
/** A chapter of a course's introduction. */
export type OutlinePlace = { group_id: string; outline_id: string };
/** The description of a course. Its page knows only the `site_id` of the current course. */
export type DescriptionPlace = { site_id: string; group_id?: string };
export type AppraisalPlace = { group_id: string; activity_id: string };
export type PaperPlace = { group_id: string; paper_id: string };

/** `isComposing`: an input method is still composing the last word, which may change. */
type Composing = { isComposing?: boolean };
/**
 * A text, with a patch that restores the version from which it was made: this way a long text is sent once, not twice.
 */
export type WrittenText = { content: string; before?: Patch } & Composing;

/** Why the server refuses; the page shows it. */
export type Refused = { refusal: string };
export const isRefused = (result: unknown): result is Refused => isRecord(result) && 'refusal' in result;

export const MAX_PICTURE_BYTES = 10 * 1024 * 1024;
/** `uri` is a data URL; empty if the picture is too large. */
export type PastedPicture = { uri: string; name: string; type: string; size: number };

/**
 * The calls that the bundled web pages can make to the app, with their payloads and results; undefined means that there
 * is no result. A save returns the content merged with what others have written, for texts as a patch to the one that
 * was sent.
 */
type PageCalls = {
  note: (place: NotePlace) => { content: string } | undefined;
  saveNote: (note: NotePlace & WrittenText) => Patch | undefined;
  outline: (place: OutlinePlace) => { content: string } | undefined;
  description: (course: DescriptionPlace) => { content: string } | undefined;
  questions: (place: PaperPlace) => Question[] | undefined;
  saveQuestions: (
    paper: PaperPlace & { questions: Question[]; before?: Question[] } & Composing,
  ) => Question[] | undefined;
  schemaPortrait: (place: SchemaPlace) => SchemaPortrait | undefined;
  subgroupPortrait: (place: SubgroupPlace) => SubgroupPortrait | undefined;
  courseBoard: (course: { group_id: string }) => CourseBoard | undefined;
  memberPortrait: (place: MemberPlace) => MemberPortrait | undefined;
  judgeSheet: (place: AppraisalPlace) => JudgeSheet | Refused | undefined;
  /** Drafts of scores are only stored on the device. */
  keepScores: (sheet: AppraisalPlace & GivenScores) => void;
  submitScores: (sheet: AppraisalPlace & GivenScores) => boolean;
  appraisalResults: (place: AppraisalPlace) => AppraisalResults | Refused | undefined;
  playerResult: (place: AppraisalPlace & { player_id: string }) => PlayerResult | Refused | undefined;
  ranking: (course: { group_id: string }) => RankedStudent[] | Refused | undefined;
  /** The page knows only the reflection; its screen adds the course. */
  reflection: (place: { reflect_id: string; group_id?: string }) => ReflectionText | undefined;
  /** The user picks a picture unless they have pasted one; its address comes back once it is stored. */
  picture: (wish: { pasted?: PastedPicture }) => string | undefined;
  /** Tells the user that a picture or formula can't be pasted. */
  toastNoPaste: (wish: object) => void;
};
export type PageCall = keyof PageCalls;
export type CallPayload<Name extends PageCall> = Parameters<PageCalls[Name]>[0];
export type CallResult<Name extends PageCall> = ReturnType<PageCalls[Name]>;
