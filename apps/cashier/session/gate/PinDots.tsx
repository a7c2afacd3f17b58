/*
 * Draws PIN_LENGTH boxes from a count of digits, with a dot in each one that is filled. To
 * assistive technology the row is a single image whose label gives the progress in words, as the
 * dots alone would say nothing.
 */
import { PIN_LENGTH } from '@meradin/domain/access/pinLength';
import { StyleSheet, View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { useThemeOnly } from '../../kit/theme/useTheme';

/** How many digits are there, and where the next goes. */
export function PinDots(props: { filled: number; height: number; wrong?: boolean; off?: boolean }) {
  const { filled, height, wrong, off } = props;
  const theme = useThemeOnly();
  const t = useT();
  return (
    <View
      role="img"
      aria-label={t('pin.progress', { n: filled, of: PIN_LENGTH })}
      style={[styles.row, { height }]}
    >
      {Array.from({ length: PIN_LENGTH }, (_, place) => {
        // With filled at 2, places 0 and 1 hold dots and place 2 is next. Once all are filled no
        // place matches, so no box is marked as next.
        const isNext = place === filled && !off;
        // A wrong PIN rings every box in rose; otherwise the ring is in the brand colour and goes
        // round the next box alone.
        const ring = wrong ? theme.tonesRose.border : theme.brand;
        return (
          <View
            // biome-ignore lint/suspicious/noArrayIndexKey: the boxes are their places
            key={place}
            style={[
              styles.box,
              { height, backgroundColor: isNext ? theme.surface : theme.chip },
              (isNext || wrong) && { borderWidth: 2, borderColor: ring },
            ]}
          >
            {place < filled && <View style={[styles.dot, { backgroundColor: theme.text }]} />}
          </View>
        );
      })}
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', justifyContent: 'center', gap: 12 },
  box: { width: 60, borderRadius: 16, alignItems: 'center', justifyContent: 'center' },
  dot: { width: 14, height: 14, borderRadius: 7 },
});
