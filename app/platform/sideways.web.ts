import type { ScrollView } from 'react-native';

/** Most mice have a single wheel. Over a strip that runs sideways it moves that, and the page once the strip has ended. */
export function wheelSideways(strip: ScrollView | null) {
  const element = strip as unknown as HTMLElement | null;
  const turn = (event: WheelEvent) => {
    if (!element || event.deltaX) return;
    const before = element.scrollLeft;
    element.scrollLeft += event.deltaY;
    if (element.scrollLeft !== before) event.preventDefault();
  };
  element?.addEventListener('wheel', turn, { passive: false });
}
