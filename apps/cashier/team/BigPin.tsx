/*
 * Draws PIN_LENGTH boxes and fills them from the left with the characters of `pin`; places without
 * one stay blank. The box that comes next is marked, so the row can also show a PIN that is still
 * incomplete.
 */
import { PIN_LENGTH } from '@meradin/domain/access/pinLength';
import { StyleSheet, View } from 'react-native';
import { Text } from '../kit/text/Text';
import { useThemeOnly } from '../kit/theme/useTheme';

/** A PIN to be told to someone, digit by digit. */
export function BigPin({ pin }: { pin: string }) {
  const theme = useThemeOnly();
  // Spaces between the digits let a screen reader say “1 2” rather than twelve. With “12” the mark
  // is on place 2, the third box; with a full PIN no place equals pin.length, so none is marked.
  return (
    <View role="img" aria-label={[...pin].join(' ')} style={styles.row}>
      {Array.from({ length: PIN_LENGTH }, (_, place) => (
        <View
          // biome-ignore lint/suspicious/noArrayIndexKey: the boxes are their places
          key={place}
          style={[
            styles.box,
            { backgroundColor: theme.chip },
            place === pin.length && { backgroundColor: theme.surface, borderColor: theme.brand },
          ]}
        >
          <Text allowFontScaling={false} style={styles.digit}>
            {pin[place] ?? ''}
          </Text>
        </View>
      ))}
    </View>
  );
}

/**
 * The border is there from the start, only transparent, so marking a box changes its colour and
 * not its size.
 */
const styles = StyleSheet.create({
  row: { flexDirection: 'row', justifyContent: 'center', gap: 12 },
  box: {
    width: 60,
    height: 64,
    borderRadius: 16,
    borderWidth: 2,
    borderColor: 'transparent',
    alignItems: 'center',
    justifyContent: 'center',
  },
  digit: { fontSize: 28, lineHeight: 34, fontWeight: '700', fontVariant: ['tabular-nums'] },
});
