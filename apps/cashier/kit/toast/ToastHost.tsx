import { useContext, useEffect, useState } from 'react';
import { type LayoutRectangle, StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useStore } from '../../platform/createStore';
import { useIsPhone } from '../phone/useIsPhone';
import type { Toaster } from './createToaster';
import { ToastCard } from './ToastCard';
import { isStatusAtEnd } from './toastPlace';
import { ToastContext } from './useToast';

/** In the bar at the top, where nobody presses next. */
const TOP = 10;
/** Between the edge of a phone and its bar, and between a toast and the sheet below it. */
const PHONE_TOP = 6;
/** Of a page's head, its way back stays free under what stands there until somebody answers. */
const WAY_BACK = 60;
/** Large sheets begin soon below. */
const IN_SHEET_TOP = 4;
/** A second press on "undo" must not reach what lay under the toast. */
const GUARD_MS = 400;

/** Draws the toasts of the nearest provider. Every modal window has one; only that of the window on top draws. */
export function ToastHost({ inSheet }: { inSheet?: boolean | undefined }) {
  const toaster = useContext(ToastContext);
  return toaster ? <Host toaster={toaster} inSheet={inSheet === true} /> : null;
}

function Host({ toaster, inSheet }: { toaster: Toaster; inSheet: boolean }) {
  const [me] = useState(() => ({}));
  useEffect(() => toaster.addHost(me), [toaster, me]);
  const onTop = useStore(toaster.hosts, (hosts) => hosts.at(-1) === me);
  const toast = useStore(toaster.current);
  const insets = useSafeAreaInsets();
  const isPhone = useIsPhone();
  const isAtEnd = useStore(isStatusAtEnd) && !inSheet;
  const [place, setPlace] = useState<LayoutRectangle | null>(null);
  const isGone = toast === null;

  useEffect(() => {
    if (!isGone) return;
    const end = setTimeout(() => setPlace(null), GUARD_MS);
    return () => clearTimeout(end);
  }, [isGone]);

  // The sheet under it gives way: its head says what is paid, and its tabs are pressed next.
  const takesRoom = isPhone && inSheet && onTop && !isGone;
  useEffect(() => {
    if (!takesRoom) return;
    return () => toaster.height.set(0);
  }, [toaster, takesRoom]);
  const onLayout = (at: LayoutRectangle) => {
    if (toast?.action) setPlace(at);
    if (takesRoom) toaster.height.set(at.height + PHONE_TOP);
  };

  return (
    <View
      aria-live={toast?.tone === 'danger' ? 'assertive' : 'polite'}
      style={[
        styles.layer,
        (toast || place) && styles.open,
        isPhone ? styles.phone : isAtEnd && styles.atEnd,
        isPhone && !inSheet && toast?.action && { paddingLeft: WAY_BACK },
        { paddingTop: insets.top + (isPhone ? PHONE_TOP : inSheet ? IN_SHEET_TOP : TOP) },
      ]}
    >
      {toast && onTop ? (
        <ToastCard
          key={toast.id}
          toast={toast}
          form={isPhone ? 'strip' : isAtEnd ? 'narrow' : 'wide'}
          onLayout={onLayout}
          onDone={() => toaster.hide(toast.id)}
        />
      ) : null}
      {!toast && place && <View style={[styles.guard, place]} />}
    </View>
  );
}

const styles = StyleSheet.create({
  layer: {
    position: 'absolute',
    top: 0,
    left: 0,
    right: 0,
    zIndex: 100,
    elevation: 100,
    alignItems: 'center',
    pointerEvents: 'box-none',
  },
  /** Only then over everything: what lies below it can't be checked for its colours. */
  open: { bottom: 0 },
  phone: { alignItems: 'stretch', paddingHorizontal: 8 },
  atEnd: { alignItems: 'flex-end', paddingRight: 16 },
  guard: { position: 'absolute', pointerEvents: 'auto' },
});
