/*
 * Shows what a question is about: the note and the whole sum on top, then a line for each time
 * that cash was taken. It only draws what it is given, and the times come written by the caller,
 * so they read the same as on the tiles.
 */
import { StyleSheet, View } from 'react-native';
import { useT } from '../../../i18n/I18nProvider';
import { fmtNum } from '../../../kit/format/money';
import { SubText, Text } from '../../../kit/text/Text';
import { useThemeOnly } from '../../../kit/theme/useTheme';
import { FittedAmount } from '../../../payment/FittedAmount';
import { ReceiptThumb } from '../photos/ReceiptThumb';
import type { ReviewItem } from './reviewRows';

/** The cash that is asked about: its note, its sum, and each time that it was taken. */
export function Subject(props: {
  item: ReviewItem;
  /**
   * The width there is to share. Half of it goes to the sum, so a room of 400 leaves 200 for that,
   * and the note takes the rest.
   */
  room: number;
  whenOf: (row: { at: string; actorName: string }) => string;
}) {
  const t = useT();
  const theme = useThemeOnly();
  // The sum on top covers all rows. A row shows its own amount only when there are several, as
  // with a single one it would say the same thing twice.
  const { item, room, whenOf } = props;
  return (
    <View>
      <View style={styles.head}>
        <Text role="heading" numberOfLines={3} style={styles.note}>
          {item.note || t('pg.kat.noNote')}
        </Text>
        <FittedAmount
          amount={item.amount}
          size={34}
          lineHeight={42}
          room={room * 0.5}
          color={theme.text}
          symbolColor={theme.textMuted}
        />
      </View>
      {item.rows.map((row, at) => (
        <View key={row.id} style={[styles.row, at > 0 && { borderTopWidth: 1, borderColor: theme.rowRule }]}>
          <SubText numberOfLines={1} style={styles.when}>
            {whenOf(row)}
          </SubText>
          {row.hasPhoto && <ReceiptThumb record={{ id: row.id, has_receipt_photo: true }} />}
          {item.rows.length > 1 && <Text style={styles.amount}>{fmtNum(row.amount)}</Text>}
        </View>
      ))}
    </View>
  );
}

/**
 * The note and the time both flex, which pushes the sum, the photo and the row's amount to the
 * right edge.
 */
const styles = StyleSheet.create({
  head: { flexDirection: 'row', alignItems: 'center', gap: 12, paddingBottom: 4 },
  note: { flex: 1, fontSize: 20, lineHeight: 26, fontWeight: '700' },
  row: { minHeight: 44, flexDirection: 'row', alignItems: 'center', gap: 12, paddingVertical: 4 },
  when: { flex: 1, fontSize: 14, lineHeight: 19, fontWeight: '500' },
  amount: { fontSize: 15, lineHeight: 20, fontWeight: '600', fontVariant: ['tabular-nums'] },
});
