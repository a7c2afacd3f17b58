/*
 * Declares what can be done with one table and with the whole board, and hands both lists to
 * `offerActions`. It exports nothing and takes effect when it is imported. An entry names its icon
 * and label, and where needed the permission (`needs`) and the condition on the table (`suits`).
 * What follows a tap is a `Sheet`, an `onPress`, or both.
 */
import { newGuest } from '../booking/desk';
import { I } from '../kit/icons/I';
import { type BoardAction, offerActions, type TableAction } from '../tables/actions/actions';
import { CodeOfTable } from '../tables/actions/CodeOfTable';
import { EditTable } from '../tables/actions/EditTable';
import { canMerge, MergeBills } from '../tables/actions/MergeBills';
import { MoveGuests } from '../tables/actions/MoveGuests';
import { CodesSheet } from '../tables/code/CodesSheet';
import { QuickTableCreateSheet } from '../tables/edit/QuickTableCreateSheet';
import { seatedWithoutBill } from '../tables/moves/useMoveSeat';
import { PlanEditor } from '../tables/planEditor/PlanEditor';
import { AreaOrderSheet } from '../tables/settings/AreaOrderSheet';
import { printTableBon, TableBillCheck } from '../till/billCheck/TableBillCheck';

/**
 * Printing a bill makes no sense at a table without one, so an empty list rules the action out.
 */
const hasBills: TableAction['suits'] = ({ bills }) => bills.length > 0;
/**
 * One permission for editing a table and for the board's entries, so these are granted or withheld
 * together.
 */
const manages = 'settings.tables.manage';

/** What the sheet of a table offers, one line for each. Those that are done all evening stand two in a row. */
const atTable: TableAction[] = [
  {
    id: 'move',
    icon: I.Swap,
    labelKey: 'moveTable.title',
    isFrequent: true,
    // Guests can sit at a table before anything is ordered. They can be moved as well, so a
    // seating without a bill counts just like a bill.
    suits: (place) => place.bills.length > 0 || seatedWithoutBill(place) !== undefined,
    Sheet: MoveGuests,
  },
  {
    id: 'merge',
    icon: I.Merge,
    labelKey: 'merge.title',
    isFrequent: true,
    needs: 'sales.order.create',
    suits: canMerge,
    Sheet: MergeBills,
  },
  {
    id: 'check',
    icon: I.Print,
    labelKey: 'tables.printBill',
    isFrequent: true,
    suits: hasBills,
    onPress: printTableBon,
    Sheet: TableBillCheck,
  },
  {
    id: 'reserve',
    icon: I.Calendar,
    labelKey: 'reservasi.reserveTable',
    isFrequent: true,
    needs: 'sales.order.create',
    // No sheet here: the tap starts a new reservation with this table already filled in.
    onPress: ({ table }) => newGuest('reservation', { tableId: table.id }),
  },
  { id: 'code', icon: I.Qr, labelKey: 'qrTables.all', Sheet: CodeOfTable },
  { id: 'edit', icon: I.Pencil, labelKey: 'tables.edit', needs: manages, Sheet: EditTable },
];

/** What the "⋯" of the board offers, one line for each. */
const onBoard: BoardAction[] = [
  { id: 'add', icon: I.Plus, labelKey: 'tables.add', needs: manages, Sheet: QuickTableCreateSheet },
  { id: 'plan', icon: I.Map, labelKey: 'planEditor.open', needs: manages, Sheet: PlanEditor },
  {
    id: 'order',
    icon: I.Rows,
    labelKey: 'areaOrder.title',
    needs: manages,
    onlyOnBoard: true,
    Sheet: AreaOrderSheet,
  },
  { id: 'codes', icon: I.Qr, labelKey: 'qrTables.all', needs: manages, Sheet: CodesSheet },
];

// Has to stay below both lists, as `const` values can't be read before their own lines have run.
offerActions({ atTable, onBoard });
