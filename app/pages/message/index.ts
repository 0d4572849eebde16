export { default as MessageApnsDetailPage } from './MessageApnsDetailPage';
export { default as MessageContent } from './MessageContent';
export { default as MessageDetailPage } from './MessageDetailPage';
