/*
 * Asks, after goods have come in, which waiting orders they are for, and marks the ticked ones.
 * offerArrived refreshes the board, groups the waiting orders by variant and puts the groups in a
 * module store; ArrivalSheet shows a sheet for as long as that store isn't empty. The free pieces
 * are shared out anew on each change of the ticks. Confirming sends the marks and empties the
 * store, which closes the sheet.
 */
import { shareArrived } from '@meradin/domain/preorder/shareArrived';
import type { TitipanRow } from '@meradin/wire/titipan/titipanRow';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { translateApiError } from '../../api/http/translateApiError';
import { preorderBoard } from '../../api/preorder/board';
import { markPreorderReady } from '../../api/preorder/preorders';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { Tick } from '../../kit/controls/Tick';
import { fmtQty } from '../../kit/format/quantity';
import { I } from '../../kit/icons/I';
import { useOneAtATime } from '../../kit/load/oneAtATime';
import { ButtonSheet } from '../../kit/modal/ButtonSheet';
import { Press } from '../../kit/Press';
import { SubText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { useToast } from '../../kit/toast/useToast';
import { createStore, useStore } from '../../platform/createStore';
import { openView } from '../../shell/currentView';
import { lineSummary, saidNumber } from '../../titipan/board/goodsWords';

/** Of one size: who waits for it, and how many lie on the shelf for nobody else. */
interface Arrival {
  /**
   * All of one goods_variant_id and all still waiting; never empty, since offerArrived skips a
   * variant that nobody waits for.
   */
  rows: readonly TitipanRow[];
  free: number;
}

const arrived = createStore<readonly Arrival[]>([]);

/**
 * Missing text and text that is no number both become 0, so NaN never gets into the sums and
 * comparisons below.
 */
const number = (text: string | null | undefined) => Number(text ?? 0) || 0;
/**
 * An order with 1 of 2 pieces kept still waits; one with 2 of 2 doesn't. The quantities are
 * compared as numbers because as text '10' would come before '9'.
 */
const isWaiting = ({ status, unavailable_at, goods_qty, goods_ready_qty }: TitipanRow) =>
  status === 'received' && !unavailable_at && number(goods_ready_qty) < number(goods_qty);
/**
 * Of each share, gets says whether the order receives something from this delivery, and ready is
 * the quantity that is shown and sent to the server.
 */
const sharesOf = ({ rows, free }: Arrival) =>
  shareArrived(
    rows.map((row) => ({
      orderId: row.order_id,
      orderedAt: row.created_at,
      wanted: number(row.goods_qty),
      ready: number(row.goods_ready_qty),
    })),
    free,
  );

/** Goods have come that customers may wait for: asks whether they are for them. */
export async function offerArrived(outletId: string, variantIds: readonly string[]): Promise<void> {
  // Must finish before the peek below, or the sheet would count with the stock and the orders as
  // they were before.
  await preorderBoard.refresh(outletId);
  const rows = (preorderBoard.peek(outletId) ?? []).filter(isWaiting);
  // The Set matters: a variant named twice would offer the same free pieces twice and list its
  // orders double.
  const arrivals = [...new Set(variantIds)].flatMap((id): Arrival | [] => {
    const own = rows.filter(({ goods_variant_id }) => goods_variant_id === id);
    const [first] = own;
    if (!first) return [];
    // What is kept for an order counts as free for it alone.
    const free = number(first.preorder?.stock_free) - number(first.goods_ready_qty);
    // With a stock_free of 5 and 2 pieces already kept for the first order, 3 are free. At 0 or
    // below, nobody is asked about this variant.
    return free > 0 ? { rows: own, free } : [];
  });
  arrived.set(arrivals);
}

export function ArrivalSheet() {
  const arrivals = useStore(arrived);
  // Closing unmounts OpenSheet, so the next delivery starts with fresh ticks.
  return arrivals.length > 0 && <OpenSheet arrivals={arrivals} />;
}

function OpenSheet({ arrivals }: { arrivals: readonly Arrival[] }) {
  const t = useT();
  const theme = useThemeOnly();
  const toast = useToast();
  const locale = useLocale();
  // Starts with a tick for each order that gets something when all take part. The function runs on
  // the first render only, so later changes of the ticks are kept.
  const [picked, pick] = useState(
    () =>
      new Set(
        arrivals.flatMap((arrival) =>
          sharesOf(arrival).flatMap(({ gets, orderId }) => (gets > 0 ? orderId : [])),
        ),
      ),
  );
  // What one doesn't get goes to the next.
  const shares = new Map(
    arrivals
      .flatMap(({ rows, free }) => sharesOf({ free, rows: rows.filter((row) => picked.has(row.order_id)) }))
      .map((share) => [share.orderId, share]),
  );
  const rows = arrivals.flatMap((arrival) => arrival.rows);
  // Goes by the shares and not by the ticks: a ticked order for which nothing is left isn't
  // marked, nor counted on the button.
  const marked = rows.filter(({ order_id }) => (shares.get(order_id)?.gets ?? 0) > 0);
  const close = () => arrived.set([]);
  const mark = useOneAtATime(async () => {
    // The marks go out together, and one refusal doesn't stop the others. Each row in marked has a
    // share, which is what makes the non-null assertion hold.
    const outcomes = await Promise.allSettled(
      marked.map((row) => markPreorderReady(row, String(shares.get(row.order_id)!.ready))),
    );
    // Only the first failure is shown, even if several marks were refused.
    const failed = outcomes.find(({ status }) => status === 'rejected') as PromiseRejectedResult | undefined;
    if (failed) {
      toast.show(translateApiError(failed.reason, t, 'titipanHandover.failed'), {
        tone: 'danger',
        wrap: true,
      });
    } else {
      toast.show(t('preorderArrivals.done', { n: marked.length }), {
        tone: 'success',
        ms: 7_000,
        action: { label: t('preorderArrivals.see'), onPress: () => openView('preorder') },
      });
    }
    // Runs after success and failure alike; the toast is what remains on screen.
    close();
  });
  return (
    <ButtonSheet
      icon={I.Calendar}
      title={t('preorderArrivals.title')}
      width={520}
      onClose={close}
      testID="mark-arrived"
      label={t('preorderArrivals.go', { n: marked.length })}
      disabled={marked.length === 0}
      onPress={mark}
    >
      {rows.map((row) => {
        const isPicked = picked.has(row.order_id);
        const share = shares.get(row.order_id);
        // An order without a tick has no share, so it falls back to what was already kept: 1 of 3
        // stays 1 of 3.
        const count = t('preorderArrivals.of', {
          n: fmtQty(share?.ready ?? number(row.goods_ready_qty)),
          all: fmtQty(number(row.goods_qty)),
        });
        // Builds a new Set each time, because React skips the render when it gets back the same
        // object.
        const toggle = () =>
          pick(
            (all) =>
              new Set(isPicked ? [...all].filter((id) => id !== row.order_id) : [...all, row.order_id]),
          );
        return (
          <Press
            key={row.order_id}
            role="checkbox"
            checked={isPicked}
            label={`${saidNumber(row)} ${row.customer_name}, ${lineSummary(row, locale)}, ${count}`}
            onPress={toggle}
            style={[styles.row, { borderColor: theme.rowRule }]}
          >
            <Tick isOn={isPicked} />
            <View style={styles.texts}>
              <Text numberOfLines={1} style={styles.name}>
                {saidNumber(row)} {row.customer_name}
              </Text>
              <SubText numberOfLines={2} style={styles.sub}>
                {lineSummary(row, locale)}
              </SubText>
            </View>
            <Text style={[styles.count, !isPicked && { color: theme.textSub }]}>{count}</Text>
          </Press>
        );
      })}
    </ButtonSheet>
  );
}

/**
 * minWidth 0 lets long names shrink and be cut off instead of pushing the count out of the row;
 * tabular figures keep the counts from shifting as they change.
 */
const styles = StyleSheet.create({
  row: { minHeight: 64, flexDirection: 'row', alignItems: 'center', gap: 12, borderTopWidth: 1 },
  texts: { flex: 1, minWidth: 0 },
  name: { fontSize: 15, lineHeight: 20, fontWeight: '600' },
  sub: { fontSize: 13, lineHeight: 17 },
  count: { fontSize: 15, lineHeight: 20, fontWeight: '700', fontVariant: ['tabular-nums'] },
});
