import { useState } from 'react';
import { readState } from '#/session/session';

/** The course that was open when the screen opened; it may close before the screen does. */
export const useCourseId = () => useState(() => readState(({ home }) => home.course.id ?? ''))[0];
