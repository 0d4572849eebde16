import { browserOnly } from './browserOnly';

/** For short texts that stand alone: their last line is never a single character. Each platform has its own word for it. */
export const evenLines = {
  textBreakStrategy: 'balanced',
  lineBreakStrategyIOS: 'push-out',
} as const;
export const evenLinesStyle = browserOnly({ textWrap: 'pretty' });
