import { type Ref, useImperativeHandle, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { colors } from '#/assets/theme';
import {
  CustomPreviewImage,
  type CustomPreviewImageRef,
  FailedView,
  LoadingView,
  useOnStale,
  type useQuery,
} from '#/components';

export type LargePictureRef = {
  /** Loads it again, and brings it back to its place. */
  refresh(): void;
};
type LargePictureProps = {
  /** the stored file, as its screen has asked for it */
  file: Pick<ReturnType<typeof useQuery<unknown, { url: string }>>, 'data' | 'busy' | 'failed' | 'retry' | 'refresh'>;
  /** for a picture that is no stored file */
  address?: string;
  ref?: Ref<LargePictureRef>;
};

/** One picture that fills its box, to be looked at closely. */
export function LargePicture({ file, address = file.data?.url, ref }: LargePictureProps) {
  const [room, setRoom] = useState({ width: 0, height: 0 });
  /** the address that holds no picture */
  const [broken, setBroken] = useState<string>();
  const viewer = useRef<CustomPreviewImageRef>(null);
  useOnStale(() => setBroken(undefined));
  const load = (ask: () => void) => () => {
    setBroken(undefined);
    ask();
    viewer.current?.rotate();
  };
  useImperativeHandle(ref, () => ({ refresh: load(file.refresh) }));
  return (
    <View style={styles.ground} onLayout={({ nativeEvent }) => setRoom(nativeEvent.layout)}>
      {/* A picture that shows stays when it can't be had again. */}
      {(address ? broken === address : file.failed) ? (
        <FailedView onRetry={load(file.retry)} style={styles.failed} />
      ) : (
        <LoadingView showLoading={(file.busy && !address) || !room.width}>
          <CustomPreviewImage ref={viewer} source_url={address} onError={() => setBroken(address)} {...room} />
        </LoadingView>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  ground: { flex: 1, backgroundColor: colors.BLACK },
  failed: { backgroundColor: colors.BG },
});
