import { type ReactNode, useRef } from 'react';
import { Platform, StyleSheet, useWindowDimensions, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { AnimatedView, cubicBezier } from '../../platform/animated';
import { centredCardShare } from '../keyboard/cardSize';
import { AppModal } from '../modal/AppModal';
import { useNoModalAbove } from '../modal/appModalStack';
import { Backdrop } from '../modal/Backdrop';
import { useReducedMotion } from '../motion/reduceMotion';
import { SHORT_PHONE } from '../phone/gridLayout';
import { useThemeOnly } from '../theme/useTheme';
import { useToastHeight } from '../toast/useToast';
import { sheetBottomPad } from './sheetBottomPad';
import { SheetKeyboardContext } from './sheetKeyboard';
import { useDragDown } from './useDragDown';
import { useKeyboardLift } from './useKeyboardLift';

export interface SheetProps {
  open: boolean;
  onClose: () => void;
  /** Its title, by which screen readers call it. */
  label: string;
  /** Share of the window's height that it may take. */
  maxHeightPct?: number;
  /** Its own header and scrolling area included. */
  children?: ReactNode;
}

/** The phone's sheet, which rises from the bottom edge. It goes at once: the next tap must not wait for it. */
export function Sheet({ open, onClose, label, ...card }: SheetProps) {
  return (
    <AppModal visible={open} onRequestClose={onClose} label={label}>
      <SheetCard {...card} onClose={onClose} />
    </AppModal>
  );
}

function SheetCard({ onClose, maxHeightPct = 0.92, children }: Omit<SheetProps, 'open' | 'label'>) {
  const theme = useThemeOnly();
  const window = useWindowDimensions();
  const insets = useSafeAreaInsets();
  const toastHeight = useToastHeight();
  const still = useReducedMotion();
  const { dragged, panHandlers } = useDragDown(onClose);
  const { lift: keyboardLift, tracking } = useKeyboardLift();
  // The keyboard of a sheet above is no reason to lay out this one anew.
  const lift = useNoModalAbove() ? keyboardLift : 0;
  const heightBefore = useRef(window.height);
  if (lift === 0) heightBefore.current = window.height;
  const bottom = sheetBottomPad({
    kbHeight: lift,
    windowShrunk: heightBefore.current - window.height,
    insetsBottom: insets.bottom,
    os: Platform.OS,
    // The toolkit tells the height without the bar on every version, as Android does since 11.
    apiLevel: 30,
  });
  // A short phone has none to leave above it.
  const share = window.height < SHORT_PHONE ? 1 : maxHeightPct;
  const room = centredCardShare(window.height, share) + bottom - insets.bottom;

  return (
    <>
      <AnimatedView style={[StyleSheet.absoluteFill, !still && fade]}>
        <Backdrop onPress={onClose} />
      </AnimatedView>
      <AnimatedView
        style={[
          styles.card,
          {
            backgroundColor: theme.modalSurface,
            paddingBottom: bottom,
            maxHeight: Math.min(room, window.height - insets.top - Math.max(8, toastHeight)),
          },
          { transform: [{ translateY: dragged }] },
          !still && rise,
        ]}
      >
        <View {...panHandlers} style={styles.handle}>
          <View style={[styles.bar, { backgroundColor: theme.chipBorder }]} />
        </View>
        <SheetKeyboardContext value={tracking}>{children}</SheetKeyboardContext>
      </AnimatedView>
    </>
  );
}

const motion = { animationDuration: 240, animationTimingFunction: cubicBezier(0.22, 1, 0.36, 1) };
const fade = { ...motion, animationName: { from: { opacity: 0 }, to: { opacity: 1 } } };
const rise = {
  ...motion,
  animationName: { from: { transform: 'translateY(100%)' }, to: { transform: 'translateY(0%)' } },
};

const styles = StyleSheet.create({
  card: { marginTop: 'auto', borderTopLeftRadius: 24, borderTopRightRadius: 24, overflow: 'hidden' },
  handle: { paddingTop: 8, paddingBottom: 4, alignItems: 'center' },
  bar: { width: 36, height: 4, borderRadius: 2 },
});
