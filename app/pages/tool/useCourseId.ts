import { useState } from 'react';
import { readState } from '#/session/session';

/** The id of the current course, read once, since the store may drop the course before the screen has closed. */
export const useCourseId = () => useState(() => readState(({ home }) => home.course.id ?? ''))[0];
