export { default as AudioPage } from './AudioPage';
export { default as CommonWebViewScreen } from './CommonWebViewScreen';
export { default as ImagePage } from './ImagePage';
export { default as ProblemPage } from './ProblemPage';
export { default as VideoPage } from './VideoPage';
export { default as WebPageScreen } from './WebPageScreen';
