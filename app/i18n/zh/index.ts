/*
 * Gathers the Chinese texts under the space names that text keys start with.
 */
import { app } from './app';
import { auth } from './auth';
import { home } from './home';
import { message } from './message';
import { mine } from './mine';

export const zh = { app, home, auth, mine, message } as const;
