import type { KitchenTicketRow } from '@meradin/wire/kitchen/kitchenTickets';
import { useMemo } from 'react';
import { useCurrentLang } from '../i18n/I18nProvider';
import { inWordsOf } from '../kitchen/reprintRound';

type NameDishes = <Row extends KitchenTicketRow>(rows: readonly Row[]) => readonly Row[];

/** Names dishes and their options in the language of this screen. A line that hasn't changed stays the same object. */
export function useDishNames(): NameDishes {
  const lang = useCurrentLang();
  return useMemo(() => {
    const named = new WeakMap<KitchenTicketRow, KitchenTicketRow>();
    return (rows) =>
      rows.map((row) => {
        const known = named.get(row) ?? inWordsOf(row, lang);
        named.set(row, known);
        return known as typeof row;
      });
  }, [lang]);
}
