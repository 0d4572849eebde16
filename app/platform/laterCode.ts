/** Code that is only needed later: `await laterCode(() => import('./thing'))`. On phones it is there from the start. */
export const laterCode = <Code>(load: () => Promise<Code>) => load();
