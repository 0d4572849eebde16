import {
  createContext,
  type ReactNode,
  useContext,
  useEffect,
  useLayoutEffect,
  useRef,
  useSyncExternalStore,
} from 'react';
import { Animated, KeyboardAvoidingView, Platform, StatusBar, StyleSheet, View } from 'react-native';
import { onBackKey } from '#/platform/backKey';
import { focusDialog, inert, saveFocus } from '#/platform/focus';
import { browserOnly } from '../basics/browserOnly';
import { CustomPressable } from '../basics/CustomPressable';
import { ErrorBoundary } from './ErrorBoundary';

/** Higher levels lie above lower ones, so that a toast is never hidden; within a level the latest is on top. */
const LEVELS = ['sheet', 'dialog', 'toast'] as const;
type Level = (typeof LEVELS)[number];
/** The level of the surrounding layer: what opens from inside it must not end up behind it. */
const MinLevel = createContext<Level>('sheet');
const higherLevel = (a: Level, b: Level) => (LEVELS.indexOf(a) > LEVELS.indexOf(b) ? a : b);

type LayerProps = {
  open: boolean;
  /** Called by a touch outside, the back key and Escape; without it only the content can close the layer. */
  onClose?: () => void;
  /** Replaces `onClose` for the back key and Escape. */
  onBack?: () => void;
  /** Where the content stands; `free` leaves it to the content. */
  place?: 'center' | 'bottom' | 'top' | 'left' | 'right' | 'free';
  level?: Level;
  /** Whether what lies behind is darkened. */
  dim?: boolean;
  /** Leaves the focus on the screen behind, which stays usable. */
  isNonModal?: boolean;
  /** Keeps the content while it is closed, so that a list stands where the user has left it. */
  isKept?: boolean;
  /** Name for screen readers. */
  label?: string;
  children: ReactNode;
};
type LayerState = Omit<LayerProps, 'open'> & {
  id: number;
  level: Level;
  /** A closed layer stays until it has faded out; one that failed to render isn't tried again. */
  closed?: 'closing' | 'failed';
};

let currentLayers: LayerState[] = [];
const listeners = new Set<() => void>();
function setLayers(next: LayerState[]) {
  currentLayers = next;
  for (const listener of listeners) listener();
}
const setClosed = (id: number, closed: LayerState['closed']) =>
  setLayers(currentLayers.map((layer) => (layer.id === id ? { ...layer, closed } : layer)));
const removeLayer = (id: number) => setLayers(currentLayers.filter((layer) => layer.id !== id));
const closeLayer = (id: number) =>
  currentLayers.some((layer) => layer.id === id && layer.closed === 'failed')
    ? removeLayer(id)
    : setClosed(id, 'closing');
const subscribe = (listener: () => void) => {
  listeners.add(listener);
  return () => listeners.delete(listener);
};

const sortByLevel = (layers: LayerState[]) => LEVELS.flatMap((name) => layers.filter(({ level }) => level === name));
const pressBack = ({ onClose, onBack = onClose }: LayerState) => onBack?.();
const topModal = (layers: LayerState[]) => layers.filter(({ level, closed }) => !closed && level !== 'toast').at(-1);

/** Whether a dialog or sheet lies above the screen. */
export const isCovered = () => Boolean(topModal(sortByLevel(currentLayers)));

/** Asks the dialog or sheet on top to close, as the back key does; false when there is none. */
export function closeTopLayer() {
  const layer = topModal(sortByLevel(currentLayers));
  if (layer) pressBack(layer);
  return Boolean(layer);
}

let lastId = 0;

/** Shows its children above every screen. All dialogs, sheets, menus, pickers and toasts use it. */
export function Layer({ open, level = 'sheet', ...props }: LayerProps) {
  const { isKept = false } = props;
  /** Each opening has its own id, so that a layer can reopen while its last opening still fades out; kept ones have one. */
  const openingId = useRef(0);
  const minLevel = useContext(MinLevel);
  const isToast = level === 'toast';
  useLayoutEffect(() => {
    if (!open) return;
    const id = (isKept && openingId.current) || ++lastId;
    openingId.current = id;
    // The next effect adds it again, on top of the others.
    if (isKept) removeLayer(id);
    const restoreFocus = isToast ? undefined : saveFocus();
    return () => {
      closeLayer(id);
      restoreFocus?.();
    };
  }, [open, isToast, isKept]);
  useEffect(() => {
    if (isKept) return () => removeLayer(openingId.current);
  }, [isKept]);
  useLayoutEffect(() => {
    if (!open) return;
    const id = openingId.current;
    const thisLayer = { ...props, level: higherLevel(level, minLevel), id };
    if (currentLayers.some((layer) => layer.id === id))
      return setLayers(
        currentLayers.map((layer) => (layer.id === id ? { ...thisLayer, closed: layer.closed } : layer)),
      );
    // A new toast replaces one that is still fading out.
    const remaining = isToast
      ? currentLayers.filter((layer) => layer.level !== 'toast' || layer.closed !== 'closing')
      : currentLayers;
    setLayers([...remaining, thisLayer]);
  });
  return null;
}

/** Wraps the screens, and renders the layers above them. There is only one. */
export function LayerHost({ children }: { children: ReactNode }) {
  const layers = sortByLevel(useSyncExternalStore(subscribe, () => currentLayers)).filter(
    ({ closed }) => closed !== 'failed',
  );
  const modal = topModal(layers);
  const isBlocked = Boolean(modal) && !modal?.isNonModal;
  const top = layers.filter(({ closed }) => !closed).at(-1);
  // Without a host no layer can finish fading out.
  useEffect(() => () => setLayers(currentLayers.filter(({ closed }) => !closed)), []);
  useEffect(() => {
    if (!top) return;
    return onBackKey(() => {
      // Toasts close by themselves; while one shows, the back key does nothing.
      if (top.level !== 'toast') pressBack(top);
      return true;
    });
  }, [top]);

  return (
    <View style={styles.fill}>
      <View style={styles.fill} {...inert(isBlocked)}>
        {children}
      </View>
      {layers.map((layer) => (
        <MinLevel key={layer.id} value={layer.level}>
          <ErrorBoundary onError={() => setClosed(layer.id, 'failed')}>
            <Frame {...layer} isBehind={isBlocked && layer !== modal && layer.level !== 'toast'} />
          </ErrorBoundary>
        </MinLevel>
      ))}
    </View>
  );
}

/** Where the content slides in from. */
const enterFrom = {
  center: {},
  free: {},
  bottom: { translateY: 300 },
  top: { translateY: -300 },
  left: { translateX: -300 },
  right: { translateX: 300 },
} as const;

type FrameProps = LayerState & { isBehind: boolean };

function Frame(props: FrameProps) {
  const {
    id,
    closed,
    place = 'center',
    level,
    dim = true,
    label,
    isNonModal,
    isKept,
    onClose,
    isBehind,
    children,
  } = props;
  const isModal = level !== 'toast' && !isNonModal;
  const box = useRef<View>(null);
  const visibility = useRef(new Animated.Value(0)).current;
  const isClosing = closed === 'closing';

  useEffect(() => {
    const animation = isClosing ? { toValue: 0, duration: 120 } : { toValue: 1, duration: 160 };
    Animated.timing(visibility, { ...animation, useNativeDriver: Platform.OS !== 'web' }).start(
      () => isClosing && !isKept && removeLayer(id),
    );
  }, [visibility, isClosing, isKept, id]);
  useEffect(() => {
    if (isModal && !isClosing) focusDialog(box.current);
  }, [isModal, isClosing]);

  const transform = Object.entries(enterFrom[place]).map(([axis, distance]) => ({
    [axis]: visibility.interpolate({ inputRange: [0, 1], outputRange: [distance, 0] }),
  }));
  return (
    <View
      style={[StyleSheet.absoluteFill, styles.above]}
      pointerEvents={isClosing ? 'none' : 'box-none'}
      // Hides a closing layer from screen readers, also in browsers that don't support `inert`.
      aria-hidden={isClosing}
      {...inert(isBehind || isClosing)}
    >
      {/* A picture or a dark page fills the whole screen. */}
      {place === 'free' && dim && <StatusBar barStyle="light-content" />}
      <Animated.View style={[StyleSheet.absoluteFill, dim && styles.dim, { opacity: visibility }]}>
        <CustomPressable
          ignoresEarlyTaps={level !== 'toast'}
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
          style={[styles.box, place === 'free' && styles.fill, { opacity: visibility, transform: transform as never }]}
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
  /** The box gets the focus when it opens, and needs no focus ring. */
  box: { maxWidth: '100%', maxHeight: '100%', ...browserOnly({ outlineStyle: 'none' }) },
  center: { justifyContent: 'center', alignItems: 'center' },
  bottom: { justifyContent: 'flex-end' },
  top: { justifyContent: 'flex-start' },
  left: { flexDirection: 'row', justifyContent: 'flex-start' },
  right: { flexDirection: 'row', justifyContent: 'flex-end' },
  free: {},
});
