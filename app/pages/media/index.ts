export { default as AudioPage } from './AudioPage';
export { CourseNoteWebviewPage, LocalWebviewPage } from './LocalPages';
export { default as OpenNewWebviewPage } from './OpenNewWebviewPage';
export { default as VideoPage } from './VideoPage';
