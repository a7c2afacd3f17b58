/*
 * Draws the small chips of the tablet's top bar: one for a program update that is ready, one for
 * orders being polled, and one for a count. They share a base style and take their colours from
 * the theme or the caller. Which form a chip has is decided outside, from widths estimated before
 * drawing, so a change to padding or text here can make those estimates wrong.
 */
import { StyleSheet, View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { I } from '../../kit/icons/I';
import { Press } from '../../kit/Press';
import { Text } from '../../kit/text/Text';
import type { ToneGroup } from '../../kit/theme/cashierTheme';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { useUpdateChipPress } from '../update/applyUpdate';
import type { ChipForm } from './placeMenuChip';

/**
 * 'none' is excluded by type: the caller then has to leave the chip out.
 */
export function UpdateReadyChip({ form }: { form: Exclude<ChipForm, 'none'> }) {
  const t = useT();
  const { tonesNavy } = useThemeOnly();
  const onPress = useUpdateChipPress();
  // Only the short form has a text of its own. The icon form draws no text, but the accessible
  // label keeps the full wording in every form.
  const label = t(form === 'short' ? 'shell.update.chipShort' : 'shell.update.chip');
  return (
    <Press
      testID="topbar-update-ready"
      label={t('shell.update.chip')}
      reach={{ top: 3, bottom: 3 }}
      onPress={() => void onPress()}
      style={[
        styles.chip,
        styles.update,
        { backgroundColor: tonesNavy.bg, borderColor: tonesNavy.border },
        form !== 'icon' && styles.padded,
      ]}
    >
      <I.Refresh size={18} color={tonesNavy.fg} />
      {form !== 'icon' && (
        <Text numberOfLines={1} style={[styles.label, { color: tonesNavy.fg }]}>
          {label}
        </Text>
      )}
    </Press>
  );
}

/** New orders don't arrive by themselves at the moment: the till asks for them now and then. */
export function PollingChip({ compact = false }: { compact?: boolean }) {
  // A plain View, because there is nothing to press. Its aria-label stays when compact, where the
  // dot alone would say nothing to a screen reader.
  const t = useT();
  const { tonesGold } = useThemeOnly();
  return (
    <View
      accessibilityRole="text"
      aria-label={t('topbar.pollingModeA11y')}
      style={[styles.chip, { backgroundColor: tonesGold.bg }, compact ? styles.square : styles.padded]}
    >
      <View style={[styles.dot, { backgroundColor: tonesGold.border }]} />
      {!compact && (
        <Text numberOfLines={1} style={[styles.label, { color: tonesGold.fg }]}>
          {t('topbar.pollingMode')}
        </Text>
      )}
    </View>
  );
}

/** A count that asks for attention. */
export function AlertChip(props: { label: string; a11yLabel: string; tone: ToneGroup; onPress: () => void }) {
  // The visible label can be as terse as a sign and a number, so the caller passes a separate one
  // to be read aloud.
  return (
    <Press
      label={props.a11yLabel}
      onPress={props.onPress}
      style={[styles.chip, styles.padded, { backgroundColor: props.tone.bg }]}
    >
      <Text numberOfLines={1} style={[styles.label, { color: props.tone.fg }]}>
        {props.label}
      </Text>
    </Press>
  );
}

/**
 * No label at all for 0. A count of 9 shows as 9 and 10 as 9+, so the chip can't keep growing with
 * the count.
 */
export const rentalChipLabel = (count: number): string | undefined =>
  count > 0 ? `⚠ ${count > 9 ? '9+' : count}` : undefined;

/**
 * Later styles win: `update` lowers the height from 44 to 38, and the reach of 3 above and below
 * makes up the difference. Without shrinking, a chip keeps the width that its content needs.
 */
const styles = StyleSheet.create({
  chip: {
    height: 44,
    minWidth: 44,
    borderRadius: 14,
    flexShrink: 0,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 8,
  },
  padded: { paddingHorizontal: 12 },
  square: { width: 44 },
  update: { height: 38, borderWidth: 1 },
  label: { fontWeight: '700' },
  dot: { width: 8, height: 8, borderRadius: 4 },
});
