/**
 * What the server sends, one reader a record. Only the fields that the app reads are named; all others travel along.
 * The first group of fields is needed: without them it is no such record. Yes and no are often 2 and 1.
 */

export * from './app';
export * from './classroom';
export * from './courses';
export * from './events';
export * from './media';
export * from './messageRecords';
export * from './messages';
export * from './people';
export * from './resources';
export * from './subgroups';
export * from './tasks';
