let news = 0;
/**
 * Notes that the school may hold something else by now: the user has changed it, or was told that others have. What was
 * asked for before tells of the time before.
 */
export const noteNews = () => {
  news++;
};
/** Another number after each piece of news. */
export const latestNews = () => news;
