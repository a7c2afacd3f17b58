/*
 * Shows the chosen delivery's lines and, below them, the stock that could be added, with one
 * search box for names and codes. Above the list stand strips that depend on the way: the outlet
 * for a transfer, otherwise order, supplier and payment as they apply. entriesOf builds one flat
 * list from rows, delivery and search text. Picks go to the deliveries store through addGoods,
 * while scanned and typed codes go to the parent through onScan and onTyped. The delivery then
 * comes back as a prop with the new line.
 */
import type { PurchaseOrder } from '@meradin/wire/stock/purchasing';
import { useCallback, useDeferredValue, useEffect, useMemo, useRef, useState } from 'react';
import { FlatList, StyleSheet, View } from 'react-native';
import { useCostAccess } from '../../catalog/costAccess';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { ChipRow } from '../../kit/controls/ChipRow';
import { FilterChip } from '../../kit/controls/FilterChip';
import { SearchBox } from '../../kit/form/SearchBox';
import { I } from '../../kit/icons/I';
import { Press } from '../../kit/Press';
import { useIsPhone } from '../../kit/phone/useIsPhone';
import { releaseFocus } from '../../kit/releaseFocus';
import { CameraScanSheet, type ScanOutcome } from '../../kit/scan/CameraScanSheet';
import { codeAtEnd } from '../../kit/scan/codeAtEnd';
import { MutedText } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { useArrowKeys } from '../../platform/arrowKeys';
import { daysUntil, useOutletToday } from '../outletDay';
import { findByCode, type StockRow, type StockSize, sizeName } from '../stockRows';
import {
  addGoods,
  chooseDelivery,
  type Delivery,
  isFixed,
  lackOf,
  NO_ORDER,
  openLine,
  proposeOrder,
  type ReceiveLine,
  receivedOf,
  takeOneOff,
  type wayOf,
} from './deliveries';
import { OpenOrderActs } from './OpenOrderActs';
import { OutletStrip } from './OutletStrip';
import { hasBegun } from './onItsWay';
import { PayStrip } from './PayStrip';
import { PickRow, RECEIVE_ROW_HEIGHT, ReceiveRow } from './ReceiveRow';
import { cameFigure, dueText, lineNote } from './receiveTexts';
import { SupplierStrip } from './SupplierStrip';
import { useOnItsWay } from './useOnItsWay';
import { useSuppliers } from './useOpenOrders';

/**
 * The kinds are told apart by whether they have `line` or `row`, so a new kind must not reuse
 * either name. Keys of stock entries start with '+' to keep them apart from those of lines.
 */
type Entry =
  | { key: string; line: ReceiveLine }
  | { key: string; row: StockRow; size: StockSize; name: string }
  | { key: string; heading: string };

/** What has come, and below it what else may have: first what has run out. */
export function ReceiveList(props: {
  rows: readonly StockRow[];
  orders: readonly PurchaseOrder[] | undefined;
  delivery: Delivery;
  way: ReturnType<typeof wayOf>;
  query: string;
  onQuery: (query: string) => void;
  onScan: (code: string) => ScanOutcome;
  onTyped: (code: string) => void;
}) {
  const t = useT();
  const theme = useThemeOnly();
  const isPhone = useIsPhone();
  const coming = useOnItsWay();
  const isTransfer = props.way === 'transfer';
  const showsCosts = useCostAccess().visible && !isTransfer;
  const [scanning, setScanning] = useState(false);
  const list = useRef<FlatList<Entry>>(null);
  useArrowKeys(list);
  const { rows, delivery, way, query, onQuery } = props;
  // Deferred so that typing stays quick while a long list is filtered. For a moment the list may
  // therefore show the result of an earlier text.
  const wanted = useDeferredValue(query.trim().toLowerCase());
  const entries = useMemo(
    () => entriesOf(rows, delivery, wanted, isTransfer),
    [rows, delivery, wanted, isTransfer],
  );
  // A line knows only its variant, so the selling price side of a row is looked up here by that
  // id.
  const sellsFor = useMemo(
    () => new Map(rows.flatMap(({ sizes }) => sizes.map((size) => [size.variantId, size.sellsFor]))),
    [rows],
  );
  // Clearing the search brings the whole list back, with the new line in it. useCallback keeps the
  // function the same between renders as long as onQuery is.
  const pick = useCallback(
    (row: StockRow, size: StockSize) => {
      addGoods(row, size);
      onQuery('');
    },
    [onQuery],
  );
  // A new line stands on top, wherever it was picked.
  const first = delivery.order ? undefined : delivery.lines[0]?.key;
  // Depends on the first line's key alone, so changing an amount in that line doesn't pull the
  // list back to the top.
  useEffect(() => {
    if (first) list.current?.scrollToOffset({ offset: 0, animated: false });
  }, [first]);
  /** What is counted needs no pad, so the camera stays for the next one. */
  const scanCounted = (code: string) => {
    // 'counted' closes the pad and leaves the camera open, 'opened' closes the camera so that the
    // pad can be used. Any other outcome leaves both as they are.
    const outcome = props.onScan(code);
    if (outcome.kind === 'counted') openLine(null);
    if (outcome.kind === 'opened') setScanning(false);
    return outcome;
  };
  // Only stock that can still be added; lines already on the delivery and the heading fall out.
  const picks = entries.flatMap((entry) => ('row' in entry ? entry : []));
  const submit = (typed: string) => {
    const isKnown = (code: string) => findByCode(rows, code) !== undefined;
    // Looks for a known code at the end of the text, as a scan may land behind a word typed
    // before. Without one, the whole text is taken as it is.
    const code = codeAtEnd(typed, isKnown) ?? typed;
    const [only, ...others] = picks;
    // A scanner is quicker than the list, which may still show what the word before its code has found.
    const isShown = code === typed || wanted === typed.toLowerCase();
    // The search picks by itself only if the text is no known code and exactly one article is left
    // to add. With two matches, or a known code, the text goes to onTyped instead.
    if (!isKnown(code) && isShown && only && others.length === 0) {
      releaseFocus();
      pick(only.row, only.size);
    } else if (typed) props.onTyped(code);
  };
  return (
    <View style={styles.list}>
      <View style={styles.search}>
        <SearchBox value={query} onChange={onQuery} onSubmit={submit} label={t('receive.search')} />
        {isPhone && (
          <Press
            label={t('scan.title')}
            onPress={() => setScanning(true)}
            style={[styles.scan, { backgroundColor: theme.surface }]}
          >
            <I.Scan />
          </Press>
        )}
      </View>
      {isTransfer ? (
        <OutletStrip delivery={delivery} />
      ) : (
        <>
          {way === 'receive' && <OrderStrip rows={rows} orders={props.orders} delivery={delivery} />}
          {!delivery.order && <SupplierStrip delivery={delivery} isOrder={way === 'order'} />}
          {way === 'receive' && <PayStrip delivery={delivery} />}
        </>
      )}
      <FlatList
        ref={list}
        data={entries}
        keyExtractor={({ key }) => key}
        renderItem={({ item }) =>
          'line' in item ? (
            <ReceiveRow
              line={item.line}
              selected={item.line.key === delivery.current}
              showsCosts={showsCosts}
              sellsFor={sellsFor.get(item.line.variantId)}
              // What was sent without an answer may be on its way by now, and would look as if it were ordered twice.
              coming={way === 'order' && !isFixed(delivery) ? coming([item.line], item.line.baseUnit) : ''}
            />
          ) : 'row' in item ? (
            <PickRow
              row={item.row}
              size={item.size}
              name={item.name}
              coming={isTransfer ? '' : coming([item.size], item.row.unit)}
              onPick={pick}
            />
          ) : (
            <MutedText style={styles.heading}>{t(item.heading)}</MutedText>
          )
        }
        getItemLayout={(_, index) => ({
          length: RECEIVE_ROW_HEIGHT,
          offset: RECEIVE_ROW_HEIGHT * index,
          index,
        })}
        initialNumToRender={14}
        windowSize={7}
        keyboardShouldPersistTaps="handled"
        contentContainerStyle={styles.rows}
        ListFooterComponent={
          // Of most orders that have begun nothing more comes: nobody should look for the way to end them.
          delivery.order && !delivery.isUnsure && hasBegun(delivery.order) ? (
            <View style={styles.acts}>
              <OpenOrderActs order={delivery.order} />
            </View>
          ) : null
        }
        ListEmptyComponent={
          <MutedText style={styles.empty}>{t(rows.length ? 'stock.noneFound' : 'stock.empty')}</MutedText>
        }
      />
      <CameraScanSheet
        open={scanning}
        onClose={() => setScanning(false)}
        onCode={scanCounted}
        lineOf={(key) => {
          // The sheet knows lines by key only. One that has been removed since gives null.
          const line = delivery.lines.find((each) => each.key === key);
          if (!line) return null;
          // The same note goes to one of two places: as a flag if the line lacks something,
          // otherwise as the plain text below.
          const flag = lackOf(line) ? lineNote(t, line) : undefined;
          return {
            qty: receivedOf(line),
            qtyText: cameFigure(t, line).join(' '),
            sub: flag ? '' : lineNote(t, line),
            flag,
          };
        }}
        onMinusOne={
          delivery.order
            ? undefined
            : (key) => {
                // Offered only without an order. The line is looked up at the moment of the tap,
                // so takeOneOff gets its present amount, and a line that is gone is left alone.
                const line = delivery.lines.find((each) => each.key === key);
                if (line) takeOneOff(line);
              }
        }
      />
    </View>
  );
}

function entriesOf(
  rows: readonly StockRow[],
  { lines, order }: Delivery,
  wanted: string,
  isTransfer: boolean,
): Entry[] {
  // Lines are searched by name only, the stock below also by code. An empty search matches every
  // name and keeps them all.
  const came = lines
    .filter(({ name }) => name.toLowerCase().includes(wanted))
    .map((line) => ({ key: line.key, line }));
  // An order brings its own lines, so no other stock is offered beside them.
  if (order) return came;
  // Built from all lines, not only from those the search found. Otherwise a line hidden by the
  // search would be offered again below as if it were new.
  const taken = new Set(lines.map(({ variantId }) => variantId));
  const others = rows.flatMap((row) => {
    // Derived rows can't be picked here.
    if (row.class === 'derived') return [];
    return row.sizes.flatMap((size) => {
      const name = sizeName(row, size);
      const isWanted =
        name.toLowerCase().includes(wanted) ||
        [...row.codes, ...size.codes].some((code) => code.includes(wanted));
      // What has come can go on, also before anybody has counted what lay there earlier.
      const isThere = !isTransfer || size.quantity > 0;
      return isWanted && isThere && !taken.has(size.variantId)
        ? { key: `+${size.variantId}`, row, size, name }
        : [];
    });
  });
  // What has run out most likely came, then what is short.
  others.sort((a, b) => rankOf(a) - rankOf(b));
  // The heading only divides two groups, so it is left out if either is empty. Its key is fixed,
  // as there is at most one.
  const heading = came.length > 0 && others.length > 0 ? [{ key: 'others', heading: 'receive.others' }] : [];
  return [...came, ...heading, ...others];
}

/**
 * Lower comes first. A counted size with 0 left ranks 0, whatever its row's class. A size with 0
 * that was never counted isn't known to have run out, so it ranks 1 if the row is low and 2
 * otherwise. Equal ranks keep the order of the stock rows.
 */
const rankOf = ({ row, size }: { row: StockRow; size: StockSize }) =>
  !size.neverCounted && size.quantity <= 0 ? 0 : row.class === 'low' ? 1 : 2;

/**
 * Lets the user choose which open order the goods belong to, or none. What can be done with the
 * chosen order stands at the end of the strip until it has begun; after that the list's footer
 * shows it instead.
 */
function OrderStrip(props: {
  rows: readonly StockRow[];
  orders: readonly PurchaseOrder[] | undefined;
  delivery: Delivery;
}) {
  const t = useT();
  const theme = useThemeOnly();
  const locale = useLocale();
  const today = useOutletToday();
  const suppliers = useSuppliers();
  const { rows, delivery } = props;
  // Orders that haven't loaded count as none, so the strip stays away unless the delivery itself
  // has an order.
  const known = props.orders ?? [];
  // What was sent without an answer stays, though the order may have been received by now.
  const orders =
    !delivery.order || known.some(({ id }) => id === delivery.order?.id) ? known : [delivery.order, ...known];
  if (orders.length === 0) return null;
  const nameOf = ({ supplier_id }: PurchaseOrder) => suppliers.find(({ id }) => id === supplier_id)?.name;
  return (
    <ChipRow inset={8} style={styles.strip}>
      {orders.map((order) => {
        // True if no other order shown has the same supplier. Then the supplier's name is enough;
        // with two orders from one supplier, both chips add their number. An order whose supplier
        // has no known name shows its number in any case.
        const isAlone = orders.every(
          ({ id, supplier_id }) => id === order.id || supplier_id !== order.supplier_id,
        );
        const supplier = [nameOf(order), (!isAlone || !nameOf(order)) && order.po_number]
          .filter(Boolean)
          .join(' · ');
        // Late means the expected day has passed: a result of -1 marks the chip, 0 for today
        // doesn't. An order without a day gets no mark.
        const isLate = order.expected_at !== undefined && daysUntil(order.expected_at, today) < 0;
        return (
          <FilterChip
            key={order.id}
            label={[supplier, dueText(t, order, today, locale)].filter(Boolean).join(' · ')}
            active={delivery.order?.id === order.id}
            dot={isLate ? theme.tonesGold.border : undefined}
            onPress={() => {
              // chooseDelivery gets nothing but the id, so the order and the stock rows have to be
              // handed over first.
              proposeOrder(order, rows);
              chooseDelivery(order.id);
            }}
          />
        );
      })}
      <FilterChip
        label={t('receive.noOrder')}
        active={!delivery.order}
        onPress={() => chooseDelivery(NO_ORDER)}
      />
      {delivery.order && !delivery.isUnsure && !hasBegun(delivery.order) && (
        <OpenOrderActs order={delivery.order} />
      )}
    </ChipRow>
  );
}

/**
 * The heading takes RECEIVE_ROW_HEIGHT because getItemLayout counts every entry with it: the one
 * at index 5 is expected at 5 times that height. An entry of another height would shift all below
 * it against where the list looks for them.
 */
const styles = StyleSheet.create({
  list: { flex: 1, minHeight: 0 },
  search: { height: 60, flexDirection: 'row', gap: 8, padding: 8 },
  scan: { width: 44, height: 44, borderRadius: 14, alignItems: 'center', justifyContent: 'center' },
  strip: { marginBottom: 8 },
  heading: {
    height: RECEIVE_ROW_HEIGHT,
    paddingTop: 30,
    paddingHorizontal: 37,
    fontSize: 13,
    lineHeight: 18,
    fontWeight: '600',
  },
  rows: { paddingBottom: 84 },
  acts: { flexDirection: 'row', gap: 8, padding: 8 },
  empty: { paddingTop: 64, paddingHorizontal: 24, fontSize: 15, lineHeight: 21, textAlign: 'center' },
});
