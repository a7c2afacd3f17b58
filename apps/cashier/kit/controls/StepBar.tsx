/*
 * Draws one bar per step, coloured up to and including the current one, with the progress in words
 * behind them. The same sentence names the whole row for screen readers.
 */
import { StyleSheet, View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { SubText } from '../text/Text';
import { useThemeOnly } from '../theme/useTheme';

/** How far one is in a form of several steps; the first step is 1. */
export function StepBar({ step, labels }: { step: number; labels: readonly string[] }) {
  const theme = useThemeOnly();
  const t = useT();
  // `step` counts from 1 and the array from 0: step 2 of ['Toko', 'Menu'] names 'Menu' and colours
  // bars 0 and 1. A step outside the labels leaves the name empty.
  const progress = t('stepBar.progressTpl', { n: step, total: labels.length, step: labels[step - 1] ?? '' });
  return (
    <View role="img" aria-label={progress} style={styles.row}>
      {labels.map((label, index) => (
        <View
          key={label}
          style={[styles.bar, { backgroundColor: index < step ? theme.brand : theme.chipBorder }]}
        />
      ))}
      <SubText style={styles.caption}>{progress}</SubText>
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: 6 },
  bar: { width: 34, height: 5, borderRadius: 3 },
  caption: { marginLeft: 6, fontSize: 13, lineHeight: 18, fontWeight: '600' },
});
