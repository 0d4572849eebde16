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
  /** Reloads the picture, and resets its position and zoom. */
  refresh(): void;
};
type LargePictureProps = {
  /** the query for the stored file */
  file: Pick<ReturnType<typeof useQuery<unknown, { url: string }>>, 'data' | 'busy' | 'failed' | 'retry' | 'refresh'>;
  /** URL of a picture that isn't a stored file */
  address?: string;
  ref?: Ref<LargePictureRef>;
};

/** A picture that fills its box, and can be zoomed. */
export function LargePicture({ file, address = file.data?.url, ref }: LargePictureProps) {
  const [boxSize, setBoxSize] = useState({ width: 0, height: 0 });
  /** the URL that failed to load */
  const [failedAddress, setFailedAddress] = useState<string>();
  const viewer = useRef<CustomPreviewImageRef>(null);
  useOnStale(() => setFailedAddress(undefined));
  const reloadWith = (reload: () => void) => () => {
    setFailedAddress(undefined);
    reload();
    viewer.current?.rotate();
  };
  useImperativeHandle(ref, () => ({ refresh: reloadWith(file.refresh) }));
  return (
    <View style={styles.ground} onLayout={({ nativeEvent }) => setBoxSize(nativeEvent.layout)}>
      {/* A visible picture stays if reloading it fails. */}
      {(address ? failedAddress === address : file.failed) ? (
        <FailedView onRetry={reloadWith(file.retry)} style={styles.failed} />
      ) : (
        <LoadingView showLoading={(file.busy && !address) || !boxSize.width}>
          <CustomPreviewImage
            ref={viewer}
            source_url={address}
            onError={() => setFailedAddress(address)}
            {...boxSize}
          />
        </LoadingView>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  ground: { flex: 1, backgroundColor: colors.BLACK },
  failed: { backgroundColor: colors.BG },
});
