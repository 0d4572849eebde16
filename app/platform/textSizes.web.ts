import { useEffect, useState } from 'react';

/** Browsers have their own settings for this. */
export const disableFontScaling = () => undefined;

const RULER_HEIGHT = 100;
/** How many times their designed size texts have: some browsers enlarge only these instead of zooming the page. */
export function useTextScale() {
  const [scale, setScale] = useState(1);
  useEffect(() => {
    const ruler = document.createElement('div');
    ruler.style.cssText = `position: fixed; top: 0; visibility: hidden; line-height: ${RULER_HEIGHT}px`;
    ruler.textContent = '0';
    document.body.append(ruler);
    const observer = new ResizeObserver(() => setScale(Math.max(1, ruler.offsetHeight / RULER_HEIGHT)));
    observer.observe(ruler);
    return () => {
      observer.disconnect();
      ruler.remove();
    };
  }, []);
  return scale;
}
