export const wait = (time: number) => new Promise<void>((resolve) => setTimeout(resolve, time));

/** How long to wait before something that failed is tried again. Of many phones, each takes another time. */
export const aWhile = () => 2000 + Math.random() * 4000;
