import type { ScrollView } from 'react-native';

/** Lets a vertical mouse wheel scroll a horizontal list, and the page once the list has reached its end. */
export function enableWheelScroll(list: ScrollView | null) {
  const element = list as unknown as HTMLElement | null;
  const onWheel = (event: WheelEvent) => {
    if (!element || event.deltaX) return;
    const before = element.scrollLeft;
    element.scrollLeft += event.deltaY;
    if (element.scrollLeft !== before) event.preventDefault();
  };
  element?.addEventListener('wheel', onWheel, { passive: false });
}
