export { default as DiscoverPage } from './DiscoverPage';
