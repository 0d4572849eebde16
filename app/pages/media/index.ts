export { default as OpenNewWebviewPage } from './OpenNewWebviewPage';
