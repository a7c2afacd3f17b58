import { type ReactNode, useCallback, useLayoutEffect, useRef, useState } from 'react';
import type { ActiveTab } from '../../api/tabsView';
import { useT } from '../../i18n/I18nProvider';
import { useToast } from '../../kit/toast/useToast';
import { useCan } from '../../session/permissions/useCan';
import { TableBillsSheet } from '../../till/bills/TableBillsSheet';
import { TableEditSheet } from '../edit/TableEditSheet';
import { TableDetailOverlay } from './TableDetailOverlay';
import { useOpenTable } from './useOpenTable';
import type { BoardTable } from './useTablesBoard';

/** What a tap on a table leads to: the till, or first a question, which is the `sheet` to be drawn. */
export function usePicks(tables: readonly BoardTable[]): {
  sheet: ReactNode;
  pick: (tableId: string) => void;
  ask: (tableId: string) => void;
} {
  const t = useT();
  const toast = useToast();
  const openTable = useOpenTable();
  const mayEdit = useCan('settings.tables.manage');
  const [asked, setAsked] = useState<{ tableId: string; about: 'bills' | 'table' | 'edit' } | null>(null);
  const close = () => setAsked(null);
  const ask = useCallback((tableId: string) => setAsked({ tableId, about: 'table' }), []);

  const order = ({ table, status, bills }: BoardTable) => {
    close();
    if (bills.length > 1) setAsked({ tableId: table.id, about: 'bills' });
    else if (bills[0]) openTable.resume(bills[0]);
    else if (status === 'rusak')
      toast.show(t('tables.outOfOrderTpl', { code: table.code }), { tone: 'warn' });
    else openTable.start(table);
  };
  const find = (tableId?: string) => tables.find(({ table }) => table.id === tableId);
  const pickNow = (tableId: string) => {
    const place = find(tableId);
    // Nobody is sent to a table that isn't cleared.
    if (place?.status === 'dirty') ask(tableId);
    else if (place) order(place);
  };
  // Always the same function, so that only tables that change are drawn anew.
  const latest = useRef(pickNow);
  useLayoutEffect(() => {
    latest.current = pickNow;
  });
  const pick = useCallback((tableId: string) => latest.current(tableId), []);

  const resume = (bill: ActiveTab) => {
    close();
    openTable.resume(bill);
  };
  const sheets = {
    bills: ({ table, bills }: BoardTable) => (
      <TableBillsSheet tableCode={table.code} bills={bills} onOpen={resume} onClose={close} />
    ),
    table: (place: BoardTable) => (
      <TableDetailOverlay
        place={place}
        onOrder={() => order(place)}
        onEdit={mayEdit ? () => setAsked({ tableId: place.table.id, about: 'edit' }) : undefined}
        onClose={close}
      />
    ),
    edit: ({ table }: BoardTable) => (
      <TableEditSheet table={table} tables={tables.map((each) => each.table)} onClose={close} />
    ),
  };
  const place = find(asked?.tableId);
  return { sheet: place && asked ? sheets[asked.about](place) : null, pick, ask };
}
