import { useState } from 'react';
import { readState } from '#/session/session';
import { courseIdSelector } from '#/state/selectors';

/** The id of the current course, read once, since the store may drop the course before the screen has closed. */
export const useCourseId = () => useState(() => readState(courseIdSelector) ?? '')[0];
