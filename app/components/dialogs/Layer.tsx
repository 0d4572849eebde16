import {
  createContext,
  type ReactNode,
  useContext,
  useEffect,
  useLayoutEffect,
  useRef,
  useSyncExternalStore,
} from 'react';
import { Animated, KeyboardAvoidingView, Platform, StyleSheet, View } from 'react-native';
import { onBackKey } from '#/platform/backKey';
import { holdFocus, inert, keepFocus } from '#/platform/focus';
import { browserOnly } from '../basics/browserOnly';
import { CustomPressable } from '../basics/CustomPressable';
import { ErrorBoundary } from './ErrorBoundary';

/** Higher levels lie above lower ones, so that a toast is never hidden; within a level the latest is on top. */
const LEVELS = ['sheet', 'dialog', 'toast'] as const;
type Level = (typeof LEVELS)[number];
/** What opens from inside a layer may not end up behind it. */
const Floor = createContext<Level>('sheet');
const higher = (a: Level, b: Level) => (LEVELS.indexOf(a) > LEVELS.indexOf(b) ? a : b);

type LayerProps = {
  open: boolean;
  /** A touch outside, the back key and Escape ask for this; without it only the content can close the layer. */
  onClose?: () => void;
  /** Where the back key and Escape do something else than a touch outside. */
  onBack?: () => void;
  /** Where the content stands; `free` leaves it to the content. */
  place?: 'center' | 'bottom' | 'top' | 'left' | 'right' | 'free';
  level?: Level;
  /** Whether what lies behind is darkened. */
  dim?: boolean;
  /** Whoever is typing goes on behind it. */
  leavesFocus?: boolean;
  /** Name for screen readers. */
  label?: string;
  children: ReactNode;
};
type Shown = Omit<LayerProps, 'open'> & {
  id: number;
  level: Level;
  /** A layer that has closed stays until it has faded; one that could not be drawn is not tried again. */
  gone?: 'leaving' | 'failed';
};

let shown: Shown[] = [];
const listeners = new Set<() => void>();
function change(next: Shown[]) {
  shown = next;
  for (const listener of listeners) listener();
}
const mark = (id: number, gone: Shown['gone']) =>
  change(shown.map((layer) => (layer.id === id ? { ...layer, gone } : layer)));
const forget = (id: number) => change(shown.filter((layer) => layer.id !== id));
const leave = (id: number) =>
  shown.some((layer) => layer.id === id && layer.gone === 'failed') ? forget(id) : mark(id, 'leaving');
const subscribe = (listener: () => void) => {
  listeners.add(listener);
  return () => listeners.delete(listener);
};

const inOrder = (layers: Shown[]) => LEVELS.flatMap((name) => layers.filter(({ level }) => level === name));
const goBackIn = ({ onClose, onBack = onClose }: Shown) => onBack?.();
const topModal = (layers: Shown[]) => layers.filter(({ level, gone }) => !gone && level !== 'toast').at(-1);

/** Whether a dialog or sheet lies above the screen. */
export const isCovered = () => Boolean(topModal(inOrder(shown)));

/** Asks the dialog or sheet on top to close, as the back key does; false when there is none. */
export function closeTopLayer() {
  const layer = topModal(inOrder(shown));
  if (layer) goBackIn(layer);
  return Boolean(layer);
}

let openings = 0;

/** Shows its children above every screen: the one way for dialogs, sheets, menus, pickers and toasts. */
export function Layer({ open, level = 'sheet', ...props }: LayerProps) {
  /** Each opening has its own, so that it starts anew while the last one still fades. */
  const opening = useRef(0);
  const floor = useContext(Floor);
  const toast = level === 'toast';
  useLayoutEffect(() => {
    if (!open) return;
    const id = ++openings;
    opening.current = id;
    const giveBack = toast ? undefined : keepFocus();
    return () => {
      leave(id);
      giveBack?.();
    };
  }, [open, toast]);
  useLayoutEffect(() => {
    if (!open) return;
    const id = opening.current;
    const mine = { ...props, level: higher(level, floor), id };
    if (shown.some((layer) => layer.id === id))
      return change(shown.map((layer) => (layer.id === id ? { ...mine, gone: layer.gone } : layer)));
    // Nobody can read one toast through another.
    const others = toast ? shown.filter((layer) => layer.level !== 'toast' || layer.gone !== 'leaving') : shown;
    change([...others, mine]);
  });
  return null;
}

/** Stands once, around the screens, and draws the layers above them. */
export function LayerHost({ children }: { children: ReactNode }) {
  const layers = inOrder(useSyncExternalStore(subscribe, () => shown)).filter(({ gone }) => gone !== 'failed');
  const modal = topModal(layers);
  const isTaken = Boolean(modal) && !modal?.leavesFocus;
  const top = layers.filter(({ gone }) => !gone).at(-1);
  // Without a host, nothing is left to fade.
  useEffect(() => () => change(shown.filter(({ gone }) => !gone)), []);
  useEffect(() => {
    if (!top) return;
    return onBackKey(() => {
      // A toast goes by itself; while it shows, the key does nothing.
      if (top.level !== 'toast') goBackIn(top);
      return true;
    });
  }, [top]);

  return (
    <View style={styles.fill}>
      <View style={styles.fill} {...inert(isTaken)}>
        {children}
      </View>
      {layers.map((layer) => (
        <Floor key={layer.id} value={layer.level}>
          <ErrorBoundary onFail={() => mark(layer.id, 'failed')}>
            <Frame {...layer} behind={isTaken && layer !== modal && layer.level !== 'toast'} />
          </ErrorBoundary>
        </Floor>
      ))}
    </View>
  );
}

/** The way from which the content comes in. */
const from = {
  center: {},
  free: {},
  bottom: { translateY: 300 },
  top: { translateY: -300 },
  left: { translateX: -300 },
  right: { translateX: 300 },
} as const;

type FrameProps = Shown & { behind: boolean };

function Frame(props: FrameProps) {
  const { id, gone, place = 'center', level, dim = true, label, leavesFocus, onClose, behind, children } = props;
  const isModal = level !== 'toast' && !leavesFocus;
  const box = useRef<View>(null);
  const progress = useRef(new Animated.Value(0)).current;
  const leaving = gone === 'leaving';

  useEffect(() => {
    const way = leaving ? { toValue: 0, duration: 120 } : { toValue: 1, duration: 160 };
    Animated.timing(progress, { ...way, useNativeDriver: Platform.OS !== 'web' }).start(() => leaving && forget(id));
  }, [progress, leaving, id]);
  useEffect(() => {
    if (isModal) holdFocus(box.current);
  }, [isModal]);

  const move = Object.entries(from[place]).map(([axis, distance]) => ({
    [axis]: progress.interpolate({ inputRange: [0, 1], outputRange: [distance, 0] }),
  }));
  return (
    <View
      style={[StyleSheet.absoluteFill, styles.above]}
      pointerEvents={leaving ? 'none' : 'box-none'}
      // What fades is gone for screen readers, also in browsers that don't know what is out of reach.
      aria-hidden={leaving}
      {...inert(behind || leaving)}
    >
      <Animated.View style={[StyleSheet.absoluteFill, dim && styles.dim, { opacity: progress }]}>
        <CustomPressable
          arrival={level !== 'toast'}
          role="none"
          style={styles.fill}
          onPress={onClose}
          accessible={false}
          tabIndex={-1}
          importantForAccessibility="no"
          testID="outside"
        />
      </Animated.View>
      <KeyboardAvoidingView
        behavior="padding"
        style={[StyleSheet.absoluteFill, styles[place]]}
        pointerEvents="box-none"
      >
        <Animated.View
          ref={box}
          style={[styles.box, place === 'free' && styles.fill, { opacity: progress, transform: move as never }]}
          pointerEvents="box-none"
          {...(isModal && { role: 'dialog' as const, 'aria-modal': true, 'aria-label': label, tabIndex: -1 })}
        >
          {children}
        </Animated.View>
      </KeyboardAvoidingView>
    </View>
  );
}

const styles = StyleSheet.create({
  fill: { flex: 1 },
  above: { zIndex: 100 },
  dim: { backgroundColor: 'rgba(0, 0, 0, 0.45)' },
  /** The box takes the focus when it opens, which needs no frame around it. */
  box: { maxWidth: '100%', maxHeight: '100%', ...browserOnly({ outlineStyle: 'none' }) },
  center: { justifyContent: 'center', alignItems: 'center' },
  bottom: { justifyContent: 'flex-end' },
  top: { justifyContent: 'flex-start' },
  left: { flexDirection: 'row', justifyContent: 'flex-start' },
  right: { flexDirection: 'row', justifyContent: 'flex-end' },
  free: {},
});
