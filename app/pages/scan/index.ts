export { default as ScanLoginPage } from './ScanLoginPage';
export { default as ScanPage } from './ScanPage';
