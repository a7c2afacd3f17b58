/*
 * Draws rows for time that is still owed. OvertimeRow starts from a cart line, finds its session
 * and then the player in it, and hands label, price and press to OwedTimeRow. OwedTimeRow knows
 * nothing of sessions, so that PlayingStrip can also use it for units that aren't billed yet.
 */
import { StyleSheet } from 'react-native';
import { fmtNum } from '../../kit/format/money';
import { I } from '../../kit/icons/I';
import { Press } from '../../kit/Press';
import { Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import type { CartLine } from '../../order/cartLine';
import { isSame } from '../session/openTable';
import { findRentalSession } from '../session/rentalStore';

/** What a player of an open table has played past their ticket, and the bill doesn't say yet. */
export function OvertimeRow({ line, onOpen }: { line: CartLine; onOpen: (tableId: string) => void }) {
  // The empty object lets the destructuring go through when no session is found; the row is then
  // left out, as it is when the player is missing.
  const { session } = findRentalSession(line.rentalSessionId ?? '') ?? {};
  // The detail of a line is read by key and made a string before isSame compares it with the
  // player's id.
  const player = session?.players.find(({ id }) => isSame(id, String(line.rentalDetail?.['playerId'])));
  if (!session || !player) return null;
  return (
    <OwedTimeRow
      text={`${player.label} · ${line.name}`}
      price={line.price}
      onPress={() => onOpen(session.table_id)}
    />
  );
}

/** Time that somebody has to look at before the bill is paid. */
export function OwedTimeRow(props: { text: string; price: number; onPress: () => void }) {
  // The colours are the same rose tones that the clock header takes once a unit is over its time.
  const { bg, fg } = useThemeOnly().tonesRose;
  const { text, price, onPress } = props;
  return (
    <Press
      label={`${text}, ${fmtNum(price)}`}
      onPress={onPress}
      style={[styles.row, { backgroundColor: bg }]}
    >
      <I.Clock size={18} color={fg} />
      <Text numberOfLines={1} style={[styles.name, { color: fg }]}>
        {text}
      </Text>
      <Text style={[styles.price, { color: fg }]}>{fmtNum(price)}</Text>
    </Press>
  );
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
  name: { flex: 1, minWidth: 0, fontSize: 15, lineHeight: 20, fontWeight: '600' },
  price: { fontSize: 15, lineHeight: 20, fontWeight: '700', fontVariant: ['tabular-nums'] },
});
