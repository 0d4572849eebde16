export { CourseNoteWebviewPage, LocalWebviewPage } from './LocalPages';
export { default as OpenNewWebviewPage } from './OpenNewWebviewPage';
