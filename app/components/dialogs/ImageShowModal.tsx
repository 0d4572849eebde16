/*
 * Shows a row of pictures on black, one page each, which the user swipes through. The owner opens
 * it through a ref with the pictures and the index to start at, and that one piece of state
 * decides both whether the layer is open and what it holds. Once the scroll view has a layout, it
 * jumps to the start page without animation.
 */
import { type Ref, useImperativeHandle, useRef, useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { colors, sizes } from '#/assets/theme';
import { useAppSize } from '../basics/AppColumn';
import { IconButton } from '../basics/IconButton';
import { CustomFastImage } from '../pictures/CustomFastImage';
import { Layer } from './Layer';

type Gallery = { index: number; images: { id?: string; url?: string }[] };
export type ImageShowModalRef = { show(gallery: Gallery): void; hide(): void };

/** Shows pictures large, one after the other. */
export function ImageShowModal({ ref }: { ref?: Ref<ImageShowModalRef> }) {
  const [gallery, setGallery] = useState<Gallery>();
  const scroller = useRef<ScrollView>(null);
  const { width, height } = useAppSize();
  const hide = () => setGallery(undefined);
  // `show` is the state setter itself, so one call stores the pictures and opens the layer.
  useImperativeHandle(ref, () => ({ show: setGallery, hide }));

  // The defaults serve the closed state. They don't blank the pictures during the fade-out,
  // because `Layer` takes over new content only while it is open.
  const { index = 0, images = [] } = gallery ?? {};
  return (
    <Layer open={Boolean(gallery)} onClose={hide} place="free" label="图片">
      <View style={styles.ground}>
        <ScrollView
          ref={scroller}
          horizontal
          pagingEnabled
          showsHorizontalScrollIndicator={false}
          onLayout={() => scroller.current?.scrollTo({ x: width * index, animated: false })}
        >
          {images.map(({ id, url }, position) => (
            <View key={id ?? position} style={[styles.page, { width, height }]}>
              <CustomFastImage uri={url} accessibilityLabel={`图片${position + 1}`} style={styles.picture} />
            </View>
          ))}
        </ScrollView>
        <IconButton
          icon="close"
          label="关闭"
          size={sizes.BigMoreIcon}
          color={colors.WHITE}
          style={styles.close}
          onPress={hide}
        />
      </View>
    </Layer>
  );
}

/**
 * The padding lies inside the width set on each page, so it separates the pictures without
 * changing the scroll offsets.
 */
const styles = StyleSheet.create({
  ground: { flex: 1, backgroundColor: colors.BLACK },
  page: { paddingHorizontal: 10, paddingTop: 20, paddingBottom: 60 },
  picture: { flex: 1, borderRadius: sizes.SmallRadius },
  close: { position: 'absolute', bottom: 8, alignSelf: 'center', padding: 8 },
});
