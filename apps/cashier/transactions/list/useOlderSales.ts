import { useCallback, useEffect, useState } from 'react';
import { findRecentOrders, type RecentOrder } from '../../api/transactions/recentOrders';
import { settledAt } from './txRows';

interface Older {
  /** What it was asked for. */
  number: string;
  orders: readonly RecentOrder[];
  state: 'looking' | 'found' | 'failed';
}

const NOTHING: Older = { number: '', orders: [], state: 'found' };
/** People go on typing. */
const PAUSE_MS = 400;

const PLATE = /^[a-z]{1,2}\s*\d{1,4}\s*[a-z]{0,3}$/i;

/** A number on paper, as somebody types it; names and dishes are looked for in the chosen days only. */
export const numberIn = (text: string): string => {
  const typed = text.trim().replace(/^#/, '');
  const number = PLATE.test(typed) ? typed.replace(/\s/g, '') : typed;
  return number.length > 1 && /\d/.test(number) && !/\s/.test(number) ? number : '';
};

const latestFirst = (a: RecentOrder, b: RecentOrder) => (settledAt(a) < settledAt(b) ? 1 : -1);

/** Sales of before the chosen days, by the number on their paper: a guest may bring it after weeks. */
export function useOlderSales(outletIds: readonly string[], text: string | null) {
  const places = outletIds.join();
  const number = numberIn(text ?? '');
  const [older, setOlder] = useState(NOTHING);
  const [reads, setReads] = useState(0);
  useEffect(() => {
    if (!number) return setOlder(NOTHING);
    let isWanted = true;
    const tell = (next: Omit<Older, 'number'>) => isWanted && setOlder({ ...next, number });
    setOlder((known) => (known.number === number ? known : { number, orders: [], state: 'looking' }));
    const read = () =>
      Promise.all(places.split(',').map((id) => findRecentOrders(id, number))).then(
        (found) => tell({ orders: found.flat().sort(latestFirst), state: 'found' }),
        () => tell({ orders: [], state: 'failed' }),
      );
    const timer = setTimeout(() => void read(), reads > 0 ? 0 : PAUSE_MS);
    return () => {
      isWanted = false;
      clearTimeout(timer);
    };
  }, [places, number, reads]);
  const readAgain = useCallback(() => setReads((times) => times + 1), []);
  return { ...(older.number === number ? older : { ...NOTHING, state: 'looking' as const }), readAgain };
}
