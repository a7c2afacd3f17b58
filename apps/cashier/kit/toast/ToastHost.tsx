import { useContext, useEffect, useState } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useStore } from '../../platform/createStore';
import { useKeyboardTop } from '../keyboard/useKeyboardTop';
import type { Toaster } from './createToaster';
import { ToastCard } from './ToastCard';
import { ToastContext } from './useToast';

/** Draws the toasts of the nearest provider. Every modal window has one; only that of the window on top draws. */
export function ToastHost({ onTop }: { onTop?: boolean | undefined }) {
  const toaster = useContext(ToastContext);
  return toaster ? <Host toaster={toaster} isAbove={onTop === true} /> : null;
}

function Host({ toaster, isAbove }: { toaster: Toaster; isAbove: boolean }) {
  const [me] = useState(() => ({}));
  useEffect(() => toaster.addHost(me), [toaster, me]);
  const onTop = useStore(toaster.hosts, (hosts) => hosts.at(-1) === me);
  const toast = useStore(toaster.current);
  const baseLift = useStore(toaster.baseLift);
  const insets = useSafeAreaInsets();
  const keyboardTop = useKeyboardTop();
  const { height } = useWindowDimensions();

  const urgent = toast?.tone === 'danger';
  const foot = keyboardTop === null ? insets.bottom + (toast?.lift || baseLift) : height - keyboardTop;
  return (
    <View
      aria-live={urgent ? 'assertive' : 'polite'}
      style={[
        styles.layer,
        isAbove
          ? { justifyContent: 'flex-start', paddingTop: insets.top + 8 }
          : { paddingBottom: foot + (urgent ? 56 : 28) },
      ]}
    >
      {toast && onTop ? (
        <ToastCard key={toast.id} toast={toast} onDone={() => toaster.hide(toast.id)} />
      ) : null}
    </View>
  );
}

const styles = StyleSheet.create({
  layer: {
    position: 'absolute',
    inset: 0,
    zIndex: 100,
    elevation: 100,
    alignItems: 'center',
    justifyContent: 'flex-end',
    pointerEvents: 'box-none',
  },
});
