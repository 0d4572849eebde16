/*
 * Joins the slices under their state keys and derives the type of the whole store from them.
 */
import { combineReducers } from 'redux';
import { auth } from './auth';
import { home } from './home';
import { im } from './im';
import { message } from './message';
import { mine } from './mine';

export const rootReducer = combineReducers({ auth, im, home, mine, message });
export type RootState = ReturnType<typeof rootReducer>;
