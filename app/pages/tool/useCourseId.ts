import { useState } from 'react';
import { select } from '#/session/session';

/** The course that was open when the screen opened; it may close before the screen does. */
export const useCourseId = () => useState(() => select(({ home }) => home.course.id ?? ''))[0];
