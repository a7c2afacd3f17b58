/*
 * Shows the total of the chosen delivery and one button that either books it or names what is
 * still to be done. ReceiveFoot works out the first obstacle from the deliveries store, the
 * connection, the supplier and the other outlets; without one, a press runs the function from
 * useReceive. That one settles open questions, passes the guard, sends the delivery and then
 * reports the result by toast. Receiving, ordering and transferring share this path and differ by
 * wayOf and by what sendDelivery returns.
 */
import { preorderOn } from '@meradin/domain/outlet/serviceFeatures';
import { StyleSheet, View } from 'react-native';
import { translateApiError } from '../../api/http/translateApiError';
import { useOnlineStatus } from '../../api/online/onlineStatus';
import { peekBoolPref } from '../../api/outlet/settingsPrefs';
import { getTillOutlet, useTillPairing } from '../../api/outlet/useTillOutlet';
import { useCostAccess } from '../../catalog/costAccess';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { PrimaryCta } from '../../kit/controls/PrimaryCta';
import { fmtIDR } from '../../kit/format/money';
import { groupThousands } from '../../kit/format/quantity';
import { AmountText } from '../../kit/pad/AmountText';
import { useIsPhone } from '../../kit/phone/useIsPhone';
import { SubText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { useToast } from '../../kit/toast/useToast';
import { receiptActions } from '../../payment/receiptActions';
import { useStore } from '../../platform/createStore';
import { offerArrived } from '../../preorder/arrivals/ArrivalSheet';
import { offerLabels } from '../labels/LabelOffer';
import { openStockPlace } from '../stockPlace';
import { useGuardedGoods } from '../useGuardedGoods';
import {
  chosenDelivery,
  comingLines,
  costOf,
  deliveries,
  lackOf,
  lacksPayer,
  openLine,
  toPay,
  wayOf,
} from './deliveries';
import { labelsFor } from './labelsFor';
import { useSettledOrder } from './OrderedAfterAll';
import { askTotal } from './PayStrip';
import { useReceiveSupplier } from './receiveSupplier';
import { useSettledSent } from './SentBefore';
import { deletedGoods, isReceiving, sendDelivery } from './sendDelivery';
import { useSuppliers } from './useOpenOrders';
import { useOtherOutlets } from './useOtherOutlets';
import { useSendOrder } from './useSendOrder';

/** Long enough to reach for the phone. */
const ASKED_MS = 10_000;

/** What the delivery costs, and the button that books it. */
export function ReceiveFoot({ isAlone = false }: { isAlone?: boolean }) {
  const t = useT();
  const theme = useThemeOnly();
  const isPhone = useIsPhone();
  const seesAny = useCostAccess().visible;
  const isOffline = useOnlineStatus() === 'offline';
  const busy = useStore(isReceiving);
  const all = useStore(deliveries);
  const delivery = chosenDelivery(all);
  const way = wayOf(all.chosen);
  const isTransfer = way === 'transfer';
  const supplierId = useReceiveSupplier();
  const supplier = useSuppliers().find(({ id }) => id === supplierId);
  const outlets = useOtherOutlets();
  const receive = useReceive();
  const lines = comingLines(delivery);
  const lacking = lines.filter((line) => lackOf(line) !== null);
  // A transfer shows no costs, even to those who may see them.
  const seesCosts = seesAny && !isTransfer;
  // The supplier's bill, where somebody has typed its sum: goods cost what is paid for them.
  const total = toPay(delivery);
  // Counts only lines whose cost is unknown. A line that costs 0 has a price and isn't counted.
  const unpriced = lines.filter((line) => costOf(line) === undefined).length;
  // On a phone there is no button until something is on the delivery. The return stands below all
  // hooks, which have to run on each render.
  if (isPhone && lines.length === 0) return null;

  // Who pays is asked only when receiving, and only where there are other outlets. With a single
  // outlet the delivery can be booked without an answer.
  const lacksPay = way === 'receive' && outlets.length > 0 && lacksPayer(delivery);
  // A transfer needs an outlet to go to, an order needs a supplier. Goods received need neither.
  const lacksWhom = (isTransfer && !delivery.to) || (way === 'order' && !supplierId);
  /** What has to be done before: the button says it, and leads there if it can. */
  const before = ((): { label: string; press?: () => void; withSum?: true } | undefined => {
    // The order of these checks decides what the button says, as the first match returns. An entry
    // without `press` leaves the button disabled, as here: offline, nothing can be booked and no
    // tap would help.
    if (isOffline) return { label: t('stock.save.offline') };
    // Whom an order went to can still be unchosen: without them it would be another one.
    if (delivery.isUnsure && !lacksWhom) return { label: t('stock.save.again'), press: receive };
    // The label counts all lacking lines, but a press opens only the first. Once that one is
    // complete, the next press leads to the next.
    const [line] = lacking;
    if (line)
      return {
        label: t('receive.lackingTpl', { n: lacking.length }),
        press: () => openLine(line.key),
      };
    // On a phone, whoever puts an order together reads its sum nowhere else.
    if (lacksWhom) return { label: t(isTransfer ? 'transfer.choose' : 'order.choose'), withSum: true };
    if (lacksPay) return { label: t('receive.pay.choose') };
    // A bill without a sum would owe nothing.
    if (delivery.payment && total === 0) return { label: t('receive.pay.lacksSum'), press: askTotal };
    return undefined;
  })();
  // With lines the label carries their number, so 3 lines pass n = 3; without any it only names
  // the way, and the button is disabled.
  const submit =
    lines.length > 0
      ? t(`${way}.submitTpl`, { n: lines.length })
      : t(isTransfer ? 'transfer.submit' : `stock.place.${way}`);
  // The last one stays chosen, on phones mostly beyond the edge. An order has a supplier of its own.
  const from = isPhone && way === 'receive' && !delivery.order && supplier?.name;
  return (
    <View style={isAlone && styles.alone}>
      {isAlone && (
        <SubText style={styles.hint}>{t(delivery.order ? 'receive.orderHint' : `${way}.hint`)}</SubText>
      )}
      {!isPhone && seesCosts && lines.length > 0 && (
        <View style={styles.total}>
          <View style={styles.texts}>
            <Text style={styles.word}>{t('receive.total')}</Text>
            {unpriced > 0 && (
              <Text style={[styles.missing, { color: theme.tonesGold.fg }]}>
                {t('receive.unpricedTpl', { n: unpriced })}
              </Text>
            )}
          </View>
          <AmountText size={32}>{fmtIDR(total)}</AmountText>
        </View>
      )}
      <PrimaryCta
        label={before?.label ?? submit}
        amount={isPhone && (!before || before.withSum) && seesCosts && total > 0 ? total : undefined}
        sub={from && !before ? t('receive.fromTpl', { name: from }) : undefined}
        busy={busy}
        disabled={lines.length === 0 || (before && !before.press)}
        onPress={() => void (before?.press ?? receive)()}
        style={isPhone && styles.float}
        testID="stock-receive"
      />
    </View>
  );
}

/**
 * Gathers through hooks what booking needs and returns the function that does it. Nothing is sent
 * before both questions are settled and the guard has let it through.
 */
function useReceive() {
  const t = useT();
  const toast = useToast();
  const pays = chosenDelivery(useStore(deliveries)).payment?.from === 'drawer';
  const guard = useGuardedGoods();
  const sendOrder = useSendOrder();
  const outletId = useTillPairing()?.outletId;
  const outlets = useOtherOutlets();
  const locale = useLocale();
  const supplierId = useReceiveSupplier() ?? undefined;
  const settleOrder = useSettledOrder(supplierId);
  const settleSent = useSettledSent(supplierId);
  return async () => {
    // The two questions come one after the other: if the first is answered with going back, the
    // second isn't asked and nothing is booked.
    if (!(await settleSent()) || !(await settleOrder())) return;
    // Read from the store only now, because settling the order may have written its answer to the
    // delivery through cameOf.
    const all = deliveries.get();
    const delivery = chosenDelivery(all);
    const goods = comingLines(delivery);
    const names = goods.map(({ name, text, unit }) => `${name} ${groupThousands(text)} ${unit.label}`.trim());
    // Tells whoever is asked to approve what it is about: the number of goods, the cash taken from
    // the drawer if any, and the names with their amounts.
    const about = {
      title: t(`${wayOf(all.chosen)}.submitTpl`, { n: goods.length }),
      subtitle: [pays && `${t('receive.pay.drawer')} ${fmtIDR(toPay(delivery))}`, names.join(', ')]
        .filter(Boolean)
        .join(' · '),
    };
    // The guard is told whether cash leaves the drawer. It may call back without an approval, so
    // the token is optional.
    await guard(pays)(async (approval) => {
      if (!outletId) return;
      try {
        const done = await sendDelivery(outletId, {
          approval: approval?.token,
          supplierId,
          paidFor: t('receive.pay.reason'),
        });
        // Without a result nothing is announced and the screen stays where it is.
        if (!done) return;
        const { order, lines, to, asked, eventId } = done;
        // The drawer opens only for a cash payment, and only after the booking went through. The
        // preference counts as on if nobody has set it, and a till without kickDrawer skips this.
        if (pays && peekBoolPref('receipt.openDrawer', true)) receiptActions.get().kickDrawer?.(eventId);
        // An order has only been placed, so no goods have come: it returns before labels and
        // arrivals, and its toast offers to send the order to the supplier.
        if (asked) {
          toast.show(t('order.doneTpl', { order: asked.po_number }), {
            tone: 'success',
            ms: ASKED_MS,
            wrap: true,
            action: { label: t('order.sendNow'), onPress: () => void sendOrder(asked) },
          });
          openStockPlace('shelf');
          return;
        }
        // The destination is checked first, then the order. An outlet that isn't found in the list
        // leaves its name blank.
        const said = to
          ? t('transfer.doneTpl', {
              n: lines.length,
              outlet: outlets.find(({ id }) => id === to)?.name ?? '',
            })
          : order
            ? t('receive.doneOrderTpl', { order: order.po_number, n: lines.length })
            : t('receive.doneTpl', { n: lines.length });
        // Goods sent away get no labels here. With an empty list the toast has no action.
        const labels = to ? [] : labelsFor(lines, locale);
        const action = { label: t('label.offer'), onPress: () => offerLabels(labels) };
        const text = !to && lacksPayer(done) ? t('receive.unpaidTpl', { done: said }) : said;
        toast.show(text, { tone: 'success', wrap: true, ...(labels.length > 0 && { action }) });
        openStockPlace('shelf');
        // Only goods received without an order get here, and only where the outlet takes
        // preorders. It isn't awaited, so the booking counts as finished without it.
        if (!to && !order && preorderOn(getTillOutlet()))
          void offerArrived(
            outletId,
            lines.map(({ variantId }) => variantId),
          );
      } catch (error) {
        // If the error names goods that were deleted, the message names them too; any other error
        // gets its general translation. The toast is all that happens here, so the user stays with
        // the delivery.
        const deleted = deletedGoods(error);
        const text = deleted ? t('receive.deletedTpl', { name: deleted }) : translateApiError(error, t);
        toast.show(text, { tone: 'danger', wrap: true });
      }
    }, about);
  };
}

const styles = StyleSheet.create({
  alone: { flex: 1, justifyContent: 'flex-end', paddingHorizontal: 16, paddingBottom: 12 },
  hint: { flex: 1, paddingTop: 24, fontSize: 14, lineHeight: 20 },
  total: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', paddingBottom: 12 },
  texts: { flexShrink: 1 },
  word: { fontSize: 15, lineHeight: 20, fontWeight: '700' },
  missing: { fontSize: 13, lineHeight: 18, fontWeight: '600' },
  float: { boxShadow: '0px 10px 28px rgba(29,78,216,0.34)' },
});
