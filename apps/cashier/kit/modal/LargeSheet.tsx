import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useKeyboardTop } from '../keyboard/useKeyboardTop';
import { useLargeSheetSize } from '../sheet/useLargeSheetSize';
import { useThemeOnly } from '../theme/useTheme';
import { AnimatedModalCard } from './AnimatedModalCard';
import { AppModal } from './AppModal';

/** A card that stands in for a screen: nearly all of a phone, the middle of a tablet. */
export function LargeSheet(props: {
  label: string;
  /** Without it the person can't leave the sheet. */
  onClose: (() => void) | undefined;
  /** What a tap beside it does; nothing without it, since much may have been typed. */
  onPressBeside?: (() => void) | undefined;
  testID?: string;
  /** Drawn above the card in the same window. */
  overlay?: ReactNode;
  /** Its card and the veil around it are gone; only taps still end here. */
  isGone?: boolean;
  children?: ReactNode;
}) {
  const theme = useThemeOnly();
  const insets = useSafeAreaInsets();
  const { isPhone, width, height } = useLargeSheetSize();
  // The keyboard covers the system's bar.
  const barBelow = useKeyboardTop() === null ? insets.bottom : 0;
  if (props.isGone) return <AppModal visible label={props.label} />;
  return (
    <AppModal visible onRequestClose={props.onClose} label={props.label}>
      <AnimatedModalCard dismiss={props.onPressBeside} anchor={isPhone ? 'bottom' : 'center'}>
        <View
          testID={props.testID}
          style={[
            styles.sheet,
            isPhone && [styles.phone, { marginTop: insets.top, paddingBottom: barBelow }],
            { width, height: height + (isPhone ? insets.bottom : 0) },
            { backgroundColor: theme.modalSurface, boxShadow: theme.sheetShadow },
          ]}
        >
          {props.children}
        </View>
      </AnimatedModalCard>
      {props.overlay}
    </AppModal>
  );
}

const styles = StyleSheet.create({
  sheet: { borderRadius: 24, overflow: 'hidden', flexShrink: 1 },
  phone: { borderBottomLeftRadius: 0, borderBottomRightRadius: 0 },
});
