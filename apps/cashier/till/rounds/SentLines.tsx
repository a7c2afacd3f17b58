/*
 * Lists the sent part of the cart's order in rounds, each a head with its time followed by its
 * lines. Lines that still stand and lines that were cancelled come from two sources, are merged,
 * grouped by batch and flattened into one row list, so that the `FlatList` can draw heads and
 * lines alike. A round's state stands in its head, and a line shows its own only where that tells
 * more. A round that still waits in the outbox is shown as queued, whatever its lines say.
 */
import { isPaketComponent } from '@meradin/domain/bill/billLine';
import type { KitchenState } from '@meradin/wire/bills/bills';
import { useMemo, useSyncExternalStore } from 'react';
import { FlatList, StyleSheet, View } from 'react-native';
import { getLists, subscribe } from '../../api/outbox/queue/lists';
import { outletUtcOffsetMin } from '../../api/outlet/outlets';
import { useTillOutlet } from '../../api/outlet/useTillOutlet';
import { KitchenStatePill } from '../../bills/KitchenStatePill';
import { groupSentLinesByBatch, type SentBatch } from '../../bills/sentBatches';
import { useCart } from '../../cart/cartStore';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { fmtWall } from '../../kit/format/clock';
import { MutedText } from '../../kit/text/Text';
import type { CartLine } from '../../order/cartLine';
import { useCancelledLines } from '../cancel/useCancelledLines';
import { LineItemRow } from '../order/LineItemRow';

/**
 * `ahead` is set only where the line has to show its own state; otherwise the head speaks for it.
 */
type Row = { batch: SentBatch } | { line: CartLine; first: boolean; ahead?: KitchenState };

/**
 * The word in front keeps the key of a head apart from the id of a line, as both stand in one
 * list.
 */
const keyOf = (row: Row) => ('batch' in row ? `batch ${row.batch.batchId}` : row.line.id);

/** What the kitchen has, round by round, the latest first. */
export function SentLines() {
  const { order, baseline } = useCart((cart) => cart);
  const cancelled = useCancelledLines();
  // While the outlet isn't known, this is false, and of the states of whole rounds only `held` is
  // shown.
  const tellsStates = useTillOutlet()?.uses_kds === true;
  const rows = useMemo(() => {
    // The cart learns of a cancel a moment later.
    const gone = new Set(cancelled.map(({ id }) => id));
    // The slice has to come before the filter, because `baseline` counts places in the whole
    // order. With 3 sent and one of them cancelled, this leaves 2; the other way round, a line not
    // yet sent would move up into the third place.
    const standing = order.slice(0, baseline).filter(({ id }) => !gone.has(id));
    return rowsOf(
      [...standing, ...cancelled].filter((line) => !isPaketComponent(line)),
      tellsStates,
    );
  }, [order, baseline, cancelled, tellsStates]);
  return (
    <FlatList
      data={rows}
      keyExtractor={keyOf}
      renderItem={({ item }) =>
        'batch' in item ? (
          <BatchHead batch={item.batch} tellsState={tellsStates} />
        ) : (
          <LineItemRow line={item.line} first={item.first} sent state={item.ahead} />
        )
      }
      initialNumToRender={14}
      maxToRenderPerBatch={6}
      windowSize={7}
      keyboardShouldPersistTaps="handled"
      style={styles.list}
      contentContainerStyle={styles.content}
    />
  );
}

/**
 * A cancelled line always says so. Without kitchen states, only a held line in a round that isn't
 * held as a whole does; with them, any state that differs from the round's.
 */
const saysMore = ({ kitchenState }: CartLine, batch: SentBatch, tellsStates: boolean): boolean =>
  kitchenState === 'cancelled' ||
  ((tellsStates || kitchenState === 'held') && kitchenState !== batch.collectiveState);

/** A line that is further than the rest of its round says so itself. */
const rowsOf = (lines: readonly CartLine[], tellsStates: boolean): Row[] =>
  groupSentLinesByBatch(lines).flatMap((batch) => [
    { batch },
    ...batch.lines.map((line, at) => ({
      line,
      first: at === 0,
      ahead: saysMore(line, batch, tellsStates) ? line.kitchenState : undefined,
    })),
  ]);

function BatchHead({ batch, tellsState }: { batch: SentBatch; tellsState: boolean }) {
  const t = useT();
  // The time is told by the outlet's clock, not by the zone this device is set to.
  const offset = outletUtcOffsetMin(useTillOutlet()?.id ?? '');
  const time = fmtWall(Date.parse(batch.batchSentAt), offset, useLocale());
  const isQueued = useIsQueued(batch.batchId);
  // Being in the queue goes before the state of the lines. Where the outlet doesn't tell states, a
  // queued round therefore shows no pill, not even if its lines are held.
  const state = isQueued ? 'queued' : batch.collectiveState;
  return (
    <View style={styles.head}>
      <MutedText style={styles.time}>{t('order.sentAtTpl', { time })}</MutedText>
      {(tellsState || state === 'held') && state && <KitchenStatePill state={state} />}
    </View>
  );
}

const useIsQueued = (batchId: string): boolean => {
  // Gives a plain boolean, so the head is drawn again only when the answer flips, not on each
  // change of the queue.
  const read = () => getLists().queue.some(({ clientEventId }) => clientEventId === batchId);
  return useSyncExternalStore(subscribe, read);
};

const styles = StyleSheet.create({
  list: { flex: 1 },
  content: { paddingHorizontal: 16, paddingBottom: 8 },
  head: {
    minHeight: 36,
    flexDirection: 'row',
    alignItems: 'flex-end',
    justifyContent: 'space-between',
    paddingTop: 8,
    paddingBottom: 4,
  },
  time: { fontSize: 12.5, lineHeight: 24, fontWeight: '600' },
});
