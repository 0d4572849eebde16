import { browserOnly } from './browserOnly';

/**
 * Balances the lines of short texts, so that the last one isn't a single character. Each platform has its own name for
 * this.
 */
export const balancedLines = {
  textBreakStrategy: 'balanced',
  lineBreakStrategyIOS: 'push-out',
} as const;
export const balancedLinesStyle = browserOnly({ textWrap: 'pretty' });
