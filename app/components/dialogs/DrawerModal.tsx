import type { ReactNode } from 'react';
import { Platform, StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { colors } from '#/assets/theme';
import { useAppSize } from '../basics/AppColumn';
import { Layer } from './Layer';

type DrawerModalProps = {
  open?: boolean;
  placement?: 'left' | 'right' | 'top' | 'bottom';
  /** asks the owner to close the drawer */
  onOpenChange?: (open: boolean) => void;
  label?: string;
  children?: ReactNode;
};

/** A panel that slides over the screen from one of its edges. Closing it doesn't unmount its content. */
export function DrawerModal({
  open = false,
  placement = 'left',
  onOpenChange = () => {},
  label = '侧边栏',
  children,
}: DrawerModalProps) {
  const { height } = useAppSize();
  const { top } = useSafeAreaInsets();
  const isVertical = placement === 'left' || placement === 'right';
  const statusBar = Platform.OS === 'android' && placement !== 'bottom' ? top : 0;
  return (
    <Layer isKept open={open} onClose={() => onOpenChange(false)} place={placement} label={label}>
      <View style={[styles.panel, { marginTop: statusBar }, isVertical && { height: height - statusBar }]}>
        {children}
      </View>
    </Layer>
  );
}

const styles = StyleSheet.create({ panel: { backgroundColor: colors.WHITE } });
