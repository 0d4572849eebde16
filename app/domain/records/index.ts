/**
 * What the server sends, one interface a record. Only the fields that the app reads are named; all others travel along.
 * Times are texts as the server writes them. Yes and no are often 2 and 1.
 */

export type * from './app';
export type * from './classroom';
export type * from './courses';
export * from './events';
export * from './messageRecords';
export type * from './messages';
export type * from './people';
export type * from './resources';
export type * from './subgroups';
export type * from './tasks';
