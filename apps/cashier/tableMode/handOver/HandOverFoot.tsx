/*
 * Draws the bar under the table picker: a row for unsent cart lines, a summary of the chosen table
 * and the button that starts the hand-over. Without a place the first two are left out and the
 * button is disabled. The press goes to onGo, so the caller settles which bill is used. Sending
 * the drafts is a separate press, and the hand-over button doesn't wait for it.
 */
import { StyleSheet, View } from 'react-native';
import { useTillOutlet } from '../../api/outlet/useTillOutlet';
import { useSendDrafts } from '../../bills/useSendDrafts';
import { newCountOf } from '../../cart/cart';
import { useCart } from '../../cart/cartStore';
import { outletPayMode } from '../../cart/payMode';
import { useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { PrimaryCta } from '../../kit/controls/PrimaryCta';
import { fmtIDR } from '../../kit/format/money';
import { useIsPhone } from '../../kit/phone/useIsPhone';
import { Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import {
  canPrintKitchenTickets,
  isKitchenConnected,
  isPrintedAtAnotherTill,
  lacksKitchenDisplay,
} from '../../printer/kitchenConnected';
import type { BoardTable } from '../../tables/board/useTablesBoard';
import { useTableFacts } from './PickerTile';

/** The chosen table once more, where its orders will go, and the press that gives the device away. */
export function HandOverFoot(props: {
  place: BoardTable | undefined;
  margin: number;
  busy: boolean;
  onGo: () => void;
}) {
  const t = useT();
  const theme = useThemeOnly();
  const isPhone = useIsPhone();
  const { place } = props;
  // The wording follows the number of bills, not the table's status: no place gives pickFirst, a
  // place with no bills handOver, and one with two bills addAndHandOver.
  const label = !place ? 'pickFirst' : place.bills.length > 0 ? 'addAndHandOver' : 'handOver';
  return (
    <View style={[styles.foot, { borderColor: theme.rowRule, paddingHorizontal: props.margin }]}>
      {place && <UnsentDrafts tableId={place.table.id} />}
      <View style={isPhone ? styles.column : styles.row}>
        {place && <Chosen place={place} />}
        <PrimaryCta
          label={t(`meja.pick.${label}`)}
          disabled={!place}
          busy={props.busy}
          onPress={props.onGo}
          style={isPhone ? undefined : styles.go}
        />
      </View>
    </View>
  );
}

function Chosen({ place }: { place: BoardTable }) {
  const t = useT();
  const { textSub, tonesGold } = useThemeOnly();
  const outlet = useTillOutlet();
  const { code, word, due, open } = useTableFacts(place);
  const isHeard = isKitchenConnected(outlet);
  // Another till's printing settles it at once. Otherwise this till must be able to print and the
  // outlet must do without a kitchen display: uses_kds with a display present gives false even
  // where this till could print. An outlet that isn't loaded counts as not using one.
  const isPrinted =
    isPrintedAtAnotherTill(outlet) ||
    (canPrintKitchenTickets() && (!outlet?.uses_kds || lacksKitchenDisplay(outlet)));
  const isPaidFirst = outletPayMode(outlet) === 'pay_first';
  const heard = isPrinted ? 'phone.mejaPicker.kitchenPrinter' : 'phone.mejaPicker.kitchenKds';
  // Pay-first wins over printer or display, but the text is shown only while isHeard holds;
  // otherwise kitchenNone takes its place in gold.
  const way = isPaidFirst ? 'phone.mejaPicker.paidFirst' : heard;
  return (
    <View style={styles.chosen}>
      <Text numberOfLines={1} style={styles.title}>
        {[t('sellCart.tableTpl', { code }), due === undefined ? word : fmtIDR(due), open]
          .filter(Boolean)
          .join(' · ')}
      </Text>
      <Text style={[styles.way, { color: isHeard ? textSub : tonesGold.fg }]}>
        {t(isHeard ? way : 'phone.mejaPicker.kitchenNone')}
      </Text>
    </View>
  );
}

/** What the cashier has keyed for these guests and not sent: they would wait for it. */
function UnsentDrafts({ tableId }: { tableId: string }) {
  const t = useT();
  const send = useSendDrafts();
  // The cart may belong to another table, or to none. Its new lines count as 0 here then, and the
  // row stays away.
  const count = useCart((cart) => (cart.table?.id === tableId ? newCountOf(cart) : 0));
  // Blocks a second press while a send is under way.
  const isSending = useCart((cart) => cart.sending.length > 0);
  if (count === 0) return null;
  return (
    <View style={styles.row}>
      <Text style={styles.unsent}>{t('meja.handOver.unsent', { n: count })}</Text>
      <GhostButton disabled={isSending} onPress={() => void send()}>
        {t('meja.handOver.sendNow')}
      </GhostButton>
    </View>
  );
}

const styles = StyleSheet.create({
  foot: { borderTopWidth: 1, paddingVertical: 14, gap: 12 },
  row: { flexDirection: 'row', alignItems: 'center', gap: 16 },
  column: { gap: 12 },
  chosen: { flexGrow: 1, flexShrink: 1, gap: 2 },
  title: { fontSize: 16, lineHeight: 22, fontWeight: '700' },
  way: { fontSize: 14, lineHeight: 19 },
  go: { minWidth: 280, marginLeft: 'auto' },
  unsent: { flex: 1, fontSize: 15, lineHeight: 21, fontWeight: '600' },
});
