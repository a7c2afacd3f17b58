import { StyleSheet, View } from 'react-native';
import { useCart } from '../../cart/cartStore';
import { useT } from '../../i18n/I18nProvider';
import { fmtNum } from '../../kit/format/money';
import { I } from '../../kit/icons/I';
import { Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { fmtHourLabelT } from '../fmtHourLabelT';
import { unitCodeOf } from '../session/unitCode';
import { usePlayingOnBill } from './playing';

/** Above the order of guests who play meanwhile: on which unit, how long, and what that comes to by now. */
export function PlayingStrip() {
  const t = useT();
  const { bg, fg } = useThemeOnly().tonesGold;
  const { sessions, lines } = usePlayingOnBill(useCart(({ orderId }) => orderId));
  return sessions.map(({ id, table_id }) => {
    const ofUnit = lines.filter(({ rentalSessionId }) => rentalSessionId === id);
    const minutes = Number(ofUnit[0]?.rentalDetail?.['playedMinutes']) || 0;
    return (
      <View key={id} style={[styles.row, { backgroundColor: bg }]}>
        <I.Clock size={18} color={fg} />
        <Text numberOfLines={1} style={[styles.name, { color: fg }]}>
          {`${unitCodeOf(table_id)} · ${fmtHourLabelT(minutes, t)}`}
        </Text>
        <Text style={[styles.price, { color: fg }]}>
          {fmtNum(ofUnit.reduce((sum, { price }) => sum + price, 0))}
        </Text>
      </View>
    );
  });
}

const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 10,
    minHeight: 44,
    marginHorizontal: 16,
    marginBottom: 8,
    paddingHorizontal: 14,
    borderRadius: 14,
  },
  name: { flex: 1, fontSize: 15, lineHeight: 20, fontWeight: '600' },
  price: { fontSize: 15, lineHeight: 20, fontWeight: '700', fontVariant: ['tabular-nums'] },
});
