/** No event tells what colleagues change of a course: its settings look again and again while they show. */
export const FOLLOWS = { fresh: true, every: 10_000 };
