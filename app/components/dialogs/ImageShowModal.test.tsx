/*
 * Mounts the gallery under a `LayerHost`, opens it through its ref and checks the page widths and
 * the offset it scrolls to.
 */
import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { createRef } from 'react';
import { ScrollView, StyleSheet } from 'react-native';
import { ImageShowModal, type ImageShowModalRef } from './ImageShowModal';
import { LayerHost } from './Layer';

type Shown = { parent: Shown | null; props: { style?: object; pagingEnabled?: boolean } };
/** The distance between two pictures. */
function widthOfPage({ parent, props }: Shown): number {
  // Climbs from the picture to the nearest ancestor whose style has a width. A tree without one
  // would fail at the null parent of the root.
  const { width } = StyleSheet.flatten(props.style) as { width?: number };
  return width ?? widthOfPage(parent as Shown);
}

test('opens on the picture that was pressed, a whole number of pages from the first', async () => {
  const gallery = createRef<ImageShowModalRef>();
  await render(
    <LayerHost>
      <ImageShowModal ref={gallery} />
    </LayerHost>,
  );
  const images = ['a', 'b', 'c'].map((id) => ({ id, url: `https://school.test/${id}.png` }));
  await act(() => gallery.current?.show({ index: 2, images }));

  const drawn = (name: string) => screen.container.queryAll(({ type }) => type === name);
  const widths = drawn('Image').map((picture) => widthOfPage(picture as never));
  expect(widths).toEqual([750, 750, 750]);
  // Nothing is laid out in a test, so the event is fired by hand: the gallery scrolls only in its
  // `onLayout` handler.
  await fireEvent(drawn('RCTScrollView')[0] as never, 'layout');
  // Every scroll view of the tests shares its methods.
  const { scrollTo } = new ScrollView({});
  // Index 2 with pages of 750 gives 750 * 2 = 1500.
  expect(scrollTo).toHaveBeenLastCalledWith({ x: 1500, animated: false });
});
