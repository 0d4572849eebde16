import type { IconName } from '#/assets/icons';
import { colors } from '#/assets/theme';
import { NodeType } from './tree';

const KINDS = {
  doc: {
    types:
      'application/msword application/vnd.openxmlformats-officedocument.wordprocessingml.document application/vnd.ms-works',
    endings: 'doc docx',
  },
  ppt: {
    types: 'application/vnd.ms-powerpoint application/vnd.openxmlformats-officedocument.presentationml.presentation',
    endings: 'ppt pptx',
  },
  xls: {
    types: 'application/vnd.ms-excel application/vnd.openxmlformats-officedocument.spreadsheetml.sheet',
    endings: 'xls xlsx',
  },
  txt: { types: 'application/json', prefix: 'text', endings: 'txt js json css sql xml java cs' },
  image: { prefix: 'image', endings: 'jpg jpeg bmp gif png' },
  video: {
    prefix: 'video',
    endings: '3gp asf avi flv f4v m2t m3u8 m4v mj2 mjpeg mkv mov mp4 mpe mpg mpeg mts qt rm rmvb swf ts vob',
  },
  audio: { prefix: 'audio', endings: 'wmv webm mp3 ogg wma wav aac ra m4a flac ape ac3 amr caf acm' },
  zip: { types: 'application/x-zip-compressed', endings: 'zip rar 7z' },
  pdf: { types: 'application/pdf', endings: 'pdf' },
} satisfies Record<string, { types?: string; prefix?: string; endings: string }>;
type FileKind = keyof typeof KINDS;

const includesWord = (words: string | undefined, word: string) => (words ?? '').split(' ').includes(word);

/** A name without a dot counts as its own extension. */
export const getExtension = (name: string) => name.slice(name.lastIndexOf('.') + 1).toLowerCase();

type FileTest = (name: string, mimetype?: string | null) => boolean;
/** A file is of a kind by its MIME type or by the ending of its name, so it may be of two kinds at once. */
const isKind =
  (...kinds: FileKind[]): FileTest =>
  (name, mimetype) =>
    kinds.some((kind) => {
      const { types, prefix, endings }: { types?: string; prefix?: string; endings: string } = KINDS[kind];
      const byType = mimetype && (includesWord(types, mimetype) || (prefix && mimetype.startsWith(prefix)));
      return Boolean(byType) || includesWord(endings, getExtension(name));
    });

export const isDocFile = isKind('doc');
export const isPptFile = isKind('ppt');
export const isXlsFile = isKind('xls');
export const isTxtFile = isKind('txt');
export const isImageFile = isKind('image');
export const isVideoFile = isKind('video');
export const isAudioFile = isKind('audio');
export const isZipFile = isKind('zip');
export const isPdfFile = isKind('pdf');
export const isPdfAddress = (address: string) => isPdfFile(address.replace(/[?#].*/, ''));
export const isOfficeFile = isKind('doc', 'ppt', 'xls');
/** Whether the preview service shows it. */
export const hasPreview = isKind('doc', 'ppt', 'xls', 'pdf', 'zip', 'txt');

const ORDER: FileKind[] = ['image', 'audio', 'ppt', 'doc', 'xls', 'pdf', 'txt', 'zip', 'video'];
export const getFileType = (name: string, mimetype?: string | null) =>
  ORDER.find((kind) => isKind(kind)(name, mimetype)) ?? 'other';

type FileIcon = { icon: IconName; color: string };
const nodeIcons: Record<number, FileIcon> = {
  [NodeType.folder]: { icon: 'folder', color: colors.MIDDLEBLACK },
  [NodeType.note]: { icon: 'note_file', color: '#CCC597' },
  [NodeType.mindMap]: { icon: 'mind_map_file', color: '#C59A77' },
  [NodeType.questions]: { icon: 'qa_file', color: '#A4D9CC' },
  [NodeType.discussion]: { icon: 'discuss_file', color: '#99B6E2' },
  [NodeType.video]: { icon: 'video_file', color: '#84CBDC' },
  [NodeType.audio]: { icon: 'audio_file', color: '#F19292' },
  [NodeType.teachingDesign]: { icon: 'teach_design', color: '#E4826D' },
};
/** The first match counts, since a file may match two kinds. */
const fileIcons: [is: typeof isDocFile, FileIcon][] = [
  [isVideoFile, { icon: 'video_file', color: '#84CBDC' }],
  [isAudioFile, { icon: 'audio_file', color: '#F19292' }],
  [isImageFile, { icon: 'image_file', color: '#E4B34D' }],
  [isTxtFile, { icon: 'txt_file', color: '#9B97BA' }],
  [isPdfFile, { icon: 'pdf_file', color: '#C54442' }],
  [isDocFile, { icon: 'doc_file', color: '#7392AF' }],
  [isXlsFile, { icon: 'xlsx_file', color: '#86A77C' }],
  [isPptFile, { icon: 'ppt_file', color: '#C56464' }],
];
export function getFileIconByType(type: number, name = '', mimetype?: string | null): FileIcon {
  const known = type === NodeType.file ? fileIcons.find(([is]) => is(name, mimetype))?.[1] : nodeIcons[type];
  return known ?? { icon: 'other_file', color: '#B1B1B1' };
}

const DOWNLOADABLE = 2;
/** Whether the user may save what a screen shows: a document, or a resource of a course. */
export const mayDownload = ({ is_copyable, download }: { is_copyable?: boolean; download?: number }) =>
  is_copyable === true || download === DOWNLOADABLE;

/**
 * Whether a file that is picked in a browser can be shown later. Most browsers leave an iPhone's own pictures blank.
 * Films play only from the video service, which gets what the browser knows as a video.
 */
export const isShowable = (name: string, mimetype: string) =>
  !/^image\/hei[cf]/.test(mimetype || `image/${getExtension(name)}`) &&
  (!isVideoFile(name) || mimetype.startsWith('video/'));

/** Phones and browsers report different MIME types for these extensions; the platform expects these. */
const MIME_TYPES: Record<string, string> = {
  doc: 'application/msword',
  docx: 'application/vnd.openxmlformats-officedocument.wordprocessingml.document',
  ppt: 'application/vnd.ms-powerpoint',
  pptx: 'application/vnd.openxmlformats-officedocument.presentationml.presentation',
  xls: 'application/vnd.ms-excel',
  xlsx: 'application/vnd.openxmlformats-officedocument.spreadsheetml.sheet',
  ogg: 'audio/ogg',
  mp2: 'audio/mpeg',
  voc: 'audio/voc',
};
/** Corrects the MIME type of an uploaded file by its extension. */
export const amendMimetype = <File extends { filename: string; mimetype?: string }>(file: File): File => ({
  ...file,
  mimetype: MIME_TYPES[getExtension(file.filename)] ?? file.mimetype,
});

/** Removes what could lead out of the target folder, since file names come from web pages and other people. */
export const cleanFileName = (name: string) =>
  name
    // biome-ignore lint/suspicious/noControlCharactersInRegex: these are what must go
    .replace(/[\u0000-\u001f\u007f\\/:*?"<>|]/g, '')
    .replace(/^[.\s]+|\s+$/g, '');

/**
 * Adds the time before the extension, for a second file of the same name. With several dots the extension is unclear,
 * so the time replaces the whole name.
 */
export function nameWithTime(name: string, time: string) {
  const pieces = name.split('.');
  if (pieces.length > 2) return time;
  const [stem, ending] = pieces;
  return `${stem}-${time}${ending === undefined ? '' : `.${ending}`}`;
}
