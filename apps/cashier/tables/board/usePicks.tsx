import { type ReactNode, useCallback, useLayoutEffect, useRef, useState } from 'react';
import type { ActiveTab } from '../../api/bills/tabsView';
import { TableBillsSheet } from '../../bills/TableBillsSheet';
import { useT } from '../../i18n/I18nProvider';
import { useToast } from '../../kit/toast/useToast';
import { useCan } from '../../session/permissions/useCan';
import { TableEditSheet } from '../edit/TableEditSheet';
import { mergeableTabs } from '../moves/mergeableTabs';
import { TableMergePickerModal } from '../moves/TableMergePickerModal';
import { TableMovePickerModal } from '../moves/TableMovePickerModal';
import { TableDetailOverlay } from './TableDetailOverlay';
import { useOpenTable } from './useOpenTable';
import type { BoardTable } from './useTablesBoard';

type About = 'bills' | 'table' | 'edit' | 'whoMoves' | 'move' | 'merge';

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
  const mayMerge = useCan('sales.order.create');
  const [asked, setAsked] = useState<{ tableId: string; about: About; bill?: ActiveTab } | null>(null);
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
    // Nobody is sent to a table that isn't cleared, or is kept for others.
    if (place?.status === 'dirty' || place?.status === 'booking') ask(tableId);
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
  const askAbout = (about: About, bill?: ActiveTab) =>
    setAsked((before) => before && { ...before, about, bill });
  const open = tables.flatMap(({ bills }) => bills);
  const canMerge = (bill?: ActiveTab) =>
    mayMerge && bill !== undefined && mergeableTabs(open, bill).length > 0;
  const sheets = {
    bills: ({ table, bills }: BoardTable) => (
      <TableBillsSheet
        tableCode={table.code}
        bills={bills}
        onOpen={resume}
        onMerge={canMerge(bills[0]) ? (bill) => askAbout('merge', bill) : undefined}
        onClose={close}
      />
    ),
    whoMoves: ({ table, bills }: BoardTable) => (
      <TableBillsSheet
        tableCode={table.code}
        bills={bills}
        question={t('moveTable.whichBill')}
        onOpen={(bill) => askAbout('move', bill)}
        onClose={close}
      />
    ),
    move: () => asked?.bill && <TableMovePickerModal bill={asked.bill} onClose={close} />,
    merge: () => asked?.bill && <TableMergePickerModal bill={asked.bill} onClose={close} />,
    table: (place: BoardTable) => (
      <TableDetailOverlay
        place={place}
        onOrder={() => order(place)}
        onSeat={() => {
          close();
          openTable.seat(place.table);
        }}
        onMove={() => askAbout(place.bills.length > 1 ? 'whoMoves' : 'move', place.bills[0])}
        onMerge={canMerge(place.bills[0]) ? () => askAbout('merge', place.bills[0]) : undefined}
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
