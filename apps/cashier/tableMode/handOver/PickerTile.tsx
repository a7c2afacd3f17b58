/*
 * Turns a board table into the short facts a cashier reads, and draws them as a tile that can be
 * chosen. The facts hook also feeds the line in HandOverFoot, so the two agree on status word,
 * amount and time. Both show the amount in place of the word once there are bills.
 */
import { addAmounts } from '@meradin/domain/money/amounts';
import { StyleSheet } from 'react-native';
import { clockNow } from '../../api/http/serverClock';
import { useTabAmountDue } from '../../bills/useTabAmountDue';
import { useT } from '../../i18n/I18nProvider';
import { fmtIDR, fmtNum } from '../../kit/format/money';
import { elapsedMins, elapsedShort } from '../../kit/format/orderAge';
import { Press } from '../../kit/Press';
import { Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import type { BoardTable } from '../../tables/board/useTablesBoard';
import { pickerStatusLook } from '../../tables/states/pickerStatus';

/** What there is to know of a table before guests there get the device. */
export function useTableFacts({ table, status, bills, booking }: BoardTable) {
  const t = useT();
  const { dark } = useThemeOnly();
  const dueOf = useTabAmountDue();
  // The first bill is taken for the oldest, so the board has to list them in that order. Without
  // bills it is undefined, and so are due and open. Bills owing 50.000 and 30.000 give a due of
  // 80.000, with the time counted from the first. A due of zero is still shown as an amount,
  // because readers test for undefined.
  const [oldest] = bills;
  return {
    code: table.code,
    word: t(pickerStatusLook(status, booking?.seated ?? false, dark).key),
    due: oldest && addAmounts(bills.map(dueOf)),
    open: oldest && elapsedShort(elapsedMins(oldest.opened_at, clockNow()), t),
  };
}

export function PickerTile(props: { place: BoardTable; isChosen: boolean; onPress: () => void }) {
  const t = useT();
  const theme = useThemeOnly();
  const { code, word, due, open } = useTableFacts(props.place);
  const { isChosen } = props;
  // Bills decide the tint, not the status, so a booked table without bills keeps the plain chip
  // colours. Being chosen overrides both.
  const isTaken = props.place.bills.length > 0;
  const ground = isTaken ? theme.brandTint : theme.chip;
  const ink = isTaken ? theme.brandText : theme.textMuted;
  return (
    <Press
      label={[t('sellCart.tableTpl', { code }), word, due !== undefined && fmtIDR(due), open]
        .filter(Boolean)
        .join(', ')}
      selected={isChosen}
      onPress={props.onPress}
      style={[styles.tile, { backgroundColor: isChosen ? theme.chosen : ground }]}
    >
      <Text numberOfLines={1} style={[styles.code, isChosen && { color: theme.onChosen }]}>
        {code}
      </Text>
      <Text numberOfLines={open ? 1 : 2} style={[styles.state, { color: isChosen ? theme.onChosen : ink }]}>
        {due === undefined ? word : fmtNum(due)}
      </Text>
      {open && (
        <Text numberOfLines={1} style={[styles.open, { color: isChosen ? theme.onChosen : theme.textSub }]}>
          {open}
        </Text>
      )}
    </Press>
  );
}

const styles = StyleSheet.create({
  tile: { height: 104, borderRadius: 16, padding: 12 },
  code: { fontSize: 22, lineHeight: 28, fontWeight: '700' },
  state: { marginTop: 'auto', fontSize: 14, lineHeight: 18, fontWeight: '600' },
  open: { fontSize: 13, lineHeight: 18, fontWeight: '500' },
});
