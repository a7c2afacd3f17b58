/*
 * Lays out one prepaid item as a figure with its unit, two texts and optional buttons. The figure
 * and texts are built once and then put either into a pressable area or into a plain view,
 * depending on `onOpen`. On a phone the buttons move below the texts.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { Press } from '../../kit/Press';
import { useIsPhone } from '../../kit/phone/useIsPhone';
import { SubText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';

/** Something that a member has paid ahead: how much of it is left, what it is, and what can be done with it. */
export function PaidAheadRow(props: {
  /**
   * Kept on one line: a long figure is drawn smaller instead of wrapping.
   */
  figure: string | number;
  unit: string;
  title: string;
  about: string;
  /** It ends soon. */
  isUrgent?: boolean;
  /**
   * Without it the row is not pressable, but its buttons still work.
   */
  onOpen?: () => void;
  /** Its buttons, the main one last. */
  children?: ReactNode;
}) {
  const theme = useThemeOnly();
  const isPhone = useIsPhone();
  // Colours the `about` text only. When nothing is urgent this is false or undefined, which a
  // style array skips.
  const gold = props.isUrgent && { color: theme.tonesGold.fg };
  const texts = (
    <>
      <View style={[styles.figure, isPhone && styles.narrow]}>
        <Text numberOfLines={1} adjustsFontSizeToFit style={styles.number}>
          {props.figure}
        </Text>
        <SubText numberOfLines={1} style={styles.unit}>
          {props.unit}
        </SubText>
      </View>
      <View style={styles.texts}>
        <Text numberOfLines={2} style={styles.title}>
          {props.title}
        </Text>
        <SubText numberOfLines={5} style={[styles.about, gold]}>
          {props.about}
        </SubText>
      </View>
    </>
  );
  // The buttons stand beside the pressable area, not in it, so pressing one doesn't open the item
  // as well.
  return (
    <View style={[styles.row, isPhone && styles.wrap, { borderColor: theme.rowRule }]}>
      {props.onOpen ? (
        <Press label={`${props.title}, ${props.about}`} onPress={props.onOpen} style={styles.open}>
          {texts}
        </Press>
      ) : (
        <View style={styles.open}>{texts}</View>
      )}
      {props.children && <View style={[styles.buttons, isPhone && styles.below]}>{props.children}</View>}
    </View>
  );
}

/**
 * The fixed width of `figure` lines up the titles of rows below each other. Its padding counts in:
 * 88 leaves 76 for the number, and 72 on a phone leaves 60.
 */
const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: 12, paddingVertical: 12, borderBottomWidth: 1 },
  wrap: { flexDirection: 'column', alignItems: 'stretch', gap: 8 },
  open: {
    flexGrow: 1,
    flexShrink: 1,
    minWidth: 0,
    minHeight: 48,
    flexDirection: 'row',
    alignItems: 'center',
  },
  figure: { width: 88, paddingRight: 12 },
  narrow: { width: 72 },
  number: { fontSize: 26, lineHeight: 32, fontWeight: '700', fontVariant: ['tabular-nums'] },
  unit: { fontSize: 13, lineHeight: 17 },
  texts: { flex: 1, minWidth: 0 },
  title: { fontSize: 16, lineHeight: 22, fontWeight: '600' },
  about: { fontSize: 13.5, lineHeight: 18 },
  buttons: { flexDirection: 'row', gap: 8 },
  below: { justifyContent: 'flex-end' },
});
