/*
 * Checks how files are sorted into kinds, given icons, judged as showable and renamed, all from
 * plain strings with no real file. Many rows pit the MIME type against the extension, because
 * either one can decide and the order of the tables in `files.ts` settles ties.
 */
import {
  amendMimetype,
  cleanFileName,
  getFileIconByType,
  getFileType,
  hasPreview,
  isAudioFile,
  isPdfFile,
  isShowable,
  isVideoFile,
  nameWithTime,
} from './files';

// An `.mp3` sent as `video/mp4` matches both kinds and is audio because `ORDER` tries audio before
// video. MIME types are compared with their case, so `IMAGE/PNG` matches nothing.
test.each([
  ['pdf', undefined, 'pdf'],
  ['报告.PDF', null, 'pdf'],
  ['lecture.webm', '', 'audio'],
  ['lecture.mp3', 'video/mp4', 'audio'],
  ['lecture.mp4', undefined, 'video'],
  ['a.b.docx', undefined, 'doc'],
  ['photo', 'image/webp', 'image'],
  ['photo', 'IMAGE/PNG', 'other'],
  ['notes.md', 'text/markdown', 'txt'],
  ['unknown.bin', 'application/octet-stream', 'other'],
])('%s with the type %s is %s', (name, mimetype, kind) => {
  expect(getFileType(name, mimetype)).toBe(kind);
});

test('a file can match two kinds, by its MIME type and by its extension', () => {
  expect([isVideoFile('a.mp3', 'video/mp4'), isAudioFile('a.mp3', 'video/mp4')]).toEqual([true, true]);
  expect(isVideoFile('a.webm')).toBe(false);
  expect(isPdfFile('a.pdf.txt')).toBe(false);
  expect(['a.7z', 'a.java', 'a.xlsx', 'a.png'].map((name) => hasPreview(name))).toEqual([true, true, true, false]);
});

// Icons have their own order, with video first. Names count only for type 6; any other type is
// looked up by number.
test.each([
  ['slides', getFileIconByType(6, '课件.pptx'), 'ppt_file'],
  ['a file of two kinds', getFileIconByType(6, 'a.txt', 'video/mp4'), 'video_file'],
  ['a packed file', getFileIconByType(6, '包.zip'), 'other_file'],
  ['an unknown resource', getFileIconByType(4, 'a.pdf'), 'other_file'],
])('icon of %s', (_, { icon }, expected) => expect(icon).toBe(expected));

// With an empty MIME type the extension stands in, so `IMG_1.HEIC` is tested as `image/heic`.
test.each([
  ['a.rmvb', 'application/vnd.rn-realmedia', false],
  ['a.ts', 'text/vnd.trolltech.linguist', false],
  ['a.mts', 'video/mp2t', true],
  ['a.mov', 'video/quicktime', true],
  ['IMG_1.HEIC', '', false],
  ['IMG_1.HEIC', 'image/heif', false],
  ['a.png', 'image/png', true],
  ['实验.dat', '', true],
])('%s of the type "%s" can be shown in browsers: %s', (name, mimetype, expected) => {
  expect(isShowable(name, mimetype)).toBe(expected);
});

test('an upload gets the MIME type of its extension', () => {
  expect(amendMimetype({ filename: 'A.DOCX', mimetype: 'application/zip' }).mimetype).toContain('wordprocessingml');
  expect(amendMimetype({ filename: 'a.txt', mimetype: 'text/plain' }).mimetype).toBe('text/plain');
});

// Slashes go first, then leading dots, so `..` leaves an empty name.
test.each([
  ['../../databases/secret.db', 'databasessecret.db'],
  ['..\\..\\a.png', 'a.png'],
  ['.hidden', 'hidden'],
  ['高数 第1章\n.pdf', '高数 第1章.pdf'],
  ['..', ''],
])('the file name %j is cleaned to %j', (name, kept) => {
  expect(cleanFileName(name)).toBe(kept);
});

test.each([
  ['讲义.pdf', '讲义-T.pdf'],
  ['讲义', '讲义-T'],
  ['讲义.v2.pdf', 'T'],
])('a second file named %s is renamed to %s', (name, second) => {
  expect(nameWithTime(name, 'T')).toBe(second);
});
