/*
 * Lifts content out of the place where it is declared and draws it above the screens. A Layer
 * renders nothing itself: after each render it writes its props into a module-level list, and
 * LayerHost, subscribed to that list, draws one Frame per entry. The host sorts entries by level,
 * marks what lies behind the topmost non-toast layer as inert and sends the back key to the
 * uppermost layer. Layers appear only while a LayerHost is mounted.
 */
import { type ReactNode, useEffect, useId, useLayoutEffect, useRef, useSyncExternalStore } from 'react';
import { Animated, KeyboardAvoidingView, Platform, Pressable, StyleSheet, View } from 'react-native';
import { onBackKey } from '#/platform/backKey';
import { holdFocus, setInert } from '#/platform/focus';

/** Later ones lie above earlier ones, so that a toast is never hidden. */
const LEVELS = ['sheet', 'dialog', 'toast'] as const;

type LayerProps = {
  open: boolean;
  /** A touch outside, the back key and Escape ask for this; without it only the content can close the layer. */
  onClose?: () => void;
  /** Where the content stands; `free` leaves it to the content. */
  place?: 'center' | 'bottom' | 'left' | 'right' | 'free';
  level?: (typeof LEVELS)[number];
  /** Whether what lies behind is darkened. */
  dim?: boolean;
  /** Name for screen readers. */
  label?: string;
  children: ReactNode;
};
type Shown = Omit<LayerProps, 'open'> & { id: string };

/**
 * Replaced by a new array on each change and not mutated, since useSyncExternalStore recognises a
 * change by identity.
 */
let shown: Shown[] = [];
const listeners = new Set<() => void>();
function change(next: Shown[]) {
  shown = next;
  for (const listener of listeners) listener();
}
const subscribe = (listener: () => void) => {
  listeners.add(listener);
  return () => listeners.delete(listener);
};

/** Shows its children above every screen: the one way for dialogs, sheets, menus, pickers and toasts. */
export function Layer({ open, ...props }: LayerProps) {
  const id = useId();
  // Has no dependency list on purpose: it runs after every render, so the host gets the newest
  // children and handlers. An entry already listed is replaced in place and keeps its position.
  useLayoutEffect(() => {
    if (!open) return;
    const mine = { ...props, id };
    change(shown.some((layer) => layer.id === id) ? shown.map((l) => (l.id === id ? mine : l)) : [...shown, mine]);
  });
  // Removal, on closing or unmounting, is an effect of its own. If the effect above cleaned up
  // after itself, each render would put the entry back last, above layers opened later.
  useLayoutEffect(() => {
    if (open) return () => change(shown.filter((layer) => layer.id !== id));
  }, [open, id]);
  return null;
}

/** Stands once, around the screens, and draws the layers above them. */
export function LayerHost({ children }: { children: ReactNode }) {
  const layers = useSyncExternalStore(subscribe, () => shown);
  // Entries opened as toast, dialog, sheet come out as sheet, dialog, toast; within one level the
  // order of opening stays.
  const inOrder = LEVELS.flatMap((name) => layers.filter(({ level = 'sheet' }) => level === name));
  const modal = inOrder.filter(({ level }) => level !== 'toast').at(-1);
  const screens = useRef<View>(null);
  const top = inOrder.at(-1);

  useEffect(() => setInert(screens.current, Boolean(modal)), [modal]);
  useEffect(() => {
    if (!top) return;
    // Answers true whether or not the top layer has an onClose.
    return onBackKey(() => {
      top.onClose?.();
      return true;
    });
  }, [top]);

  return (
    <View style={styles.fill}>
      <View ref={screens} style={styles.fill}>
        {children}
      </View>
      {inOrder.map((layer) => (
        <Frame key={layer.id} {...layer} behind={Boolean(modal) && layer !== modal && layer.level !== 'toast'} />
      ))}
    </View>
  );
}

/**
 * Offsets the content starts from: a bottom layer stands 300 units low at progress 0, 150 at 0.5
 * and in place at 1.
 */
const from = {
  center: {},
  free: {},
  bottom: { translateY: 300 },
  left: { translateX: -300 },
  right: { translateX: 300 },
} as const;

function Frame({ place = 'center', level, dim = true, label, onClose, behind, children }: Shown & { behind: boolean }) {
  const frame = useRef<View>(null);
  const box = useRef<View>(null);
  const progress = useRef(new Animated.Value(0)).current;

  useEffect(() => {
    Animated.timing(progress, { toValue: 1, duration: 160, useNativeDriver: Platform.OS !== 'web' }).start();
  }, [progress]);
  // Toasts are left out, so a passing message does not take the focus.
  useEffect(() => (level === 'toast' ? undefined : holdFocus(box.current)), [level]);
  useEffect(() => setInert(frame.current, behind), [behind]);

  const move = Object.entries(from[place]).map(([axis, distance]) => ({
    [axis]: progress.interpolate({ inputRange: [0, 1], outputRange: [distance, 0] }),
  }));
  // With box-none, touches that miss the content fall through to the Pressable behind it, which
  // calls onClose.
  return (
    <View ref={frame} style={[StyleSheet.absoluteFill, styles.above]} pointerEvents="box-none">
      <Animated.View style={[StyleSheet.absoluteFill, dim && styles.dim, { opacity: progress }]}>
        <Pressable
          style={styles.fill}
          onPress={onClose}
          accessible={false}
          tabIndex={-1}
          importantForAccessibility="no"
          testID="outside"
        />
      </Animated.View>
      <KeyboardAvoidingView
        behavior={Platform.OS === 'ios' ? 'padding' : undefined}
        style={[StyleSheet.absoluteFill, styles[place]]}
        pointerEvents="box-none"
      >
        <Animated.View
          ref={box}
          style={[place === 'free' && styles.fill, { opacity: progress, transform: move as never }]}
          pointerEvents="box-none"
          {...(level !== 'toast' && { role: 'dialog' as const, 'aria-modal': true, 'aria-label': label, tabIndex: -1 })}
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
  center: { justifyContent: 'center', alignItems: 'center' },
  bottom: { justifyContent: 'flex-end' },
  left: { alignItems: 'flex-start' },
  right: { alignItems: 'flex-end' },
  free: {},
});
