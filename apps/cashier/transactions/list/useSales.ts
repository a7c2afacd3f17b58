import {
  useCallback,
  useDeferredValue,
  useEffect,
  useMemo,
  useRef,
  useState,
  useSyncExternalStore,
} from 'react';
import { createCoalescer } from '../../api/async';
import { billsBefore } from '../../api/bills/tabsCache';
import { useOutboxValue } from '../../api/outbox/useOutboxValue';
import { peekCachedRentalConfig, subscribeRentalConfigCache } from '../../api/rental/rentalConfig';
import { useOrderStream } from '../../api/stream/stream';
import type { RecentOrder } from '../../api/transactions/recentOrders';
import { subscribeTakenWrites } from '../../api/write/takenWrites';
import { useCurrentLang } from '../../i18n/I18nProvider';
import { useLoadView } from '../../kit/load/useLoadView';
import { useStore } from '../../platform/createStore';
import { rentsAt } from '../../rental/alarm/bell';
import { askedSales } from '../../shell/serviceRequests';
import { useShift } from '../../shift/ShiftContext';
import { useEntryLook } from '../../sync/useEntryLook';
import { useMinuteNow } from '../../sync/useMinuteNow';
import { type TxPeriod, type TxRange, txPeriodRange } from '../api/txPeriod';
import { useOutletDayOffsetMin } from '../states/outletDayOffset';
import { ALL, figuresOf, isFound, offeredFilters, RETURNED, UNASSIGNED } from './txFilters';
import { txRows } from './txRows';
import { readUnsentSales, unsentSale, withUnsent } from './unsentSales';
import { rangeOfReturns, useGatewayReturns } from './useGatewayReturns';
import { numberIn, useOlderSales } from './useOlderSales';
import { useOtherOutlets } from './useOtherOutlets';
import { useTxList } from './useTxList';

/** Several changes within this time are read at once. */
const CATCH_UP_MS = 1_000;

const none: readonly RecentOrder[] = [];

const isNumbered = ({ order_number }: RecentOrder, asked: string): boolean => `#${order_number}` === asked;
const hasGoneOn = ({ continued_as }: RecentOrder): boolean => continued_as !== undefined;

/** The sales that somebody looks through: which there are, and which of them are asked for. */
export function useSales(outletId: string) {
  const lang = useCurrentLang();
  const offsetMin = useOutletDayOffsetMin(outletId);
  const shiftStart = useShift().shift?.opened_at;
  const look = useEntryLook();
  const [chosen, setPeriod] = useState<TxPeriod | null>(null);
  const [query, setQuery] = useState('');
  const [filterId, setFilter] = useState(ALL.id);
  const asked = useStore(askedSales);
  const [askedFor, setAskedFor] = useState('');
  useEffect(() => {
    if (!asked) return;
    askedSales.set(null);
    const isOfCustomer = asked !== 'unassigned';
    setPeriod(isOfCustomer && !asked.isToday ? '30d' : 'today');
    setFilter(isOfCustomer ? ALL.id : UNASSIGNED);
    setQuery(isOfCustomer ? asked.customer : '');
    setAskedFor(isOfCustomer ? asked.customer : '');
  }, [asked]);
  const returns = useGatewayReturns(outletId);
  /** Instead of a period: the days of sales whose money the gateway has given back. */
  const [returnedWithin, setReturnedWithin] = useState<TxRange | null>(null);

  // The day may turn while the list is open, and the evening's sales are still those that guests ask about.
  const now = useMinuteNow(true);
  const today = txPeriodRange('today', now, null, offsetMin)!;
  const beganBefore = shiftStart !== undefined && Date.parse(shiftStart) < Date.parse(today.from);
  const period = chosen ?? (beganBefore ? 'shift' : 'today');
  const ofPeriod = txPeriodRange(period, now, shiftStart, offsetMin)!;
  const { from, to, window } = returnedWithin ?? ofPeriod;
  const {
    orders,
    refundsIssued,
    fetch,
    catchUp: readChanges,
    ...list
  } = useTxList(outletId, { from, to, window });
  const { read: readReturns } = returns;
  const catchUp = useCallback(() => {
    readChanges();
    readReturns();
  }, [readChanges, readReturns]);
  useFollowedSales(outletId, catchUp);

  const entries = useOutboxValue(readUnsentSales, null);
  const sales = useMemo(() => {
    const billOf = billsBefore();
    const unsent = entries?.map((entry) => unsentSale(entry, look, billOf)) ?? none;
    return withUnsent(orders ?? none, unsent, { from, to });
  }, [orders, entries, look, from, to]);

  const readRents = () => rentsAt(peekCachedRentalConfig(), outletId);
  const rents = useSyncExternalStore(subscribeRentalConfigCache, readRents);
  const filters = useMemo(() => offeredFilters(sales, filterId, { rents }), [sales, filterId, rents]);
  const filter = filters.find(({ id }) => id === filterId) ?? ALL;
  const filtered = useMemo(() => sales.filter(filter.matches), [sales, filter]);
  const figures = useMemo(
    () => figuresOf(filter, filtered, refundsIssued),
    [filter, filtered, refundsIssued],
  );
  const wanted = useDeferredValue(query.trim());
  const isAsked = askedFor !== '' && wanted === askedFor;
  /** A screen that asks for "#0012" means that one, not a share of it, nor another whose slip ends with these digits. */
  const asksForOne = isAsked && wanted.startsWith('#');
  const found = useMemo(() => {
    if (asksForOne) return filtered.filter((order) => isNumbered(order, wanted));
    return wanted ? filtered.filter((order) => isFound(order, wanted, lang)) : filtered;
  }, [filtered, wanted, asksForOne, lang]);
  const hasData = orders !== null || sales.length > 0;
  const others = useOtherOutlets(outletId);
  /** What was asked of the other outlets. Each counts from 0001, so their receipts never stand among those of this one. */
  const [elsewhere, setElsewhere] = useState('');
  const isElsewhere = wanted !== '' && elsewhere === wanted;
  // What goes on as another order may still be open, and is no sale of these days.
  const isOlder = isElsewhere || found.every(hasGoneOn);
  const atAnyTime = useOlderSales(isElsewhere ? others : [outletId], hasData && isOlder ? wanted : null);
  const older = asksForOne
    ? { ...atAnyTime, orders: atAnyTime.orders.filter((order) => isNumbered(order, wanted)) }
    : atAnyTime;
  const { readAgain: readOlder } = older;
  const readAgain = useCallback(() => {
    catchUp();
    readOlder();
  }, [catchUp, readOlder]);
  const listed = isElsewhere || older.orders.length > 0 ? older.orders : found;
  const [asOne, ...more] = listed.filter((order) => !hasGoneOn(order));
  const rows = useMemo(
    () => txRows(listed, offsetMin, Date.parse(today.from)),
    [listed, offsetMin, today.from],
  );

  return {
    ...list,
    /** Another screen has asked for sales, and there is just this one. */
    onlyAsked: isAsked && asOne && more.length === 0 ? asOne.id : null,
    catchUp: readAgain,
    /** Of before the chosen days, or of other outlets. */
    older,
    /** Missing where there is no other outlet, or no number to look for. */
    lookElsewhere:
      others.length > 0 && !isElsewhere && numberIn(wanted) ? () => setElsewhere(wanted) : undefined,
    state: useLoadView(fetch, hasData, sales.length === 0),
    range: { from, to },
    offsetMin,
    /** None while it shows what the gateway has given back. */
    period: returnedWithin ? null : period,
    setPeriod(next: TxPeriod) {
      if (returnedWithin) setFilter(ALL.id);
      setReturnedWithin(null);
      setPeriod(next);
    },
    returns: returns.rows,
    returnedTwice: returns.twice.length,
    showReturns() {
      setReturnedWithin(rangeOfReturns(returns.rows));
      setFilter(RETURNED);
      setQuery('');
    },
    query,
    setQuery: (text: string) => setQuery(text),
    filters,
    filter,
    setFilter(id: string) {
      if (id !== RETURNED) setReturnedWithin(null);
      setFilter(id);
    },
    sales,
    rows,
    /** Null while only a part of the sales is known, which would come to too little. */
    figures: hasData && !list.truncated ? figures : null,
  };
}

export type Sales = ReturnType<typeof useSales>;

/** Follows the sales of all tills, and those of this one that were sent later. */
function useFollowedSales(outletId: string, catchUp: () => void): void {
  const latest = useRef(catchUp);
  latest.current = catchUp;
  const [soon] = useState(() => createCoalescer(() => latest.current(), CATCH_UP_MS));
  useOrderStream(outletId, soon.trigger);
  useEffect(() => {
    const end = subscribeTakenWrites(soon.trigger);
    return () => {
      end();
      soon.cancel();
    };
  }, [soon]);
}
