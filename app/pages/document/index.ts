export { default as DocumentFolderPage } from './DocumentFolderPage';
export { default as DocumentMovePage } from './DocumentMovePage';
export { default as DocumentPage } from './DocumentPage';
export { default as DocumentTagDetailPage } from './DocumentTagDetailPage';
export { default as ShareDocumentFolderPage } from './ShareDocumentFolderPage';
