import { inTurn } from '#/flows/inTurn';

/**
 * What a class is told goes out one after the other: the last rating has to hold, and none may come late and cover what
 * the class has gone on to.
 */
export const tellClass = <Answer>(course_id: string, tell: () => Promise<Answer>) => inTurn(`class ${course_id}`, tell);
