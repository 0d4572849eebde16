import { createSelector } from 'reselect';
import type { RootState } from './index';

/** The user's courses: those studied, then those taught. */
export const groupsSelector = createSelector(
  (state: RootState) => state.home.courseStuList,
  (state: RootState) => state.home.courseTeachList,
  (studied, taught) => [...studied, ...taught],
);
