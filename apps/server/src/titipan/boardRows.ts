/*
 * Chooses the order states that the board of an outlet shows and turns them into rows for the
 * wire. A query for overpaid orders wins over one for statuses; without either, the open, the
 * lately ended and the money-owing states are merged. The typed search runs last, on the finished
 * rows, because it compares texts that stand there, such as the customer's name.
 */
import type { TitipanBoardQuery, TitipanRow, TitipanStatus } from '@meradin/wire/titipan/titipanRow';
import type { Static } from 'typebox';
import type { BusinessCall } from '../core/call.ts';
import { OPEN_STATES, type TitipanStateRow, titipanStates } from './rows.ts';
import { titipanRows } from './titipanRows.ts';

/** So many that were fetched stay on the board, and as many that were called off. */
const CLOSED_ON_BOARD = 50;

/** What stands on the board of an outlet: all that is open, the last that has ended, and what money is still owed for. */
export function boardRows(
  { db, now, settings }: Pick<BusinessCall, 'db' | 'now' | 'settings'>,
  query: Static<typeof TitipanBoardQuery>,
): TitipanRow[] {
  const { outlet_id, board = 'dropoff', status, overpaid, called_off, q, limit } = query;
  const isOfBoard = ({ kind }: TitipanStateRow) => kind === board;
  const of = (statuses: TitipanStatus[], most?: number) =>
    db.list(
      titipanStates,
      { outlet_id, kind: board, status: statuses },
      { order: '-status_changed_at', ...(most !== undefined && { limit: most }) },
    );
  const owed = db.list(titipanStates, { outlet_id, owes_back: true }).filter(isOfBoard);
  // A function, so that the store is asked only when the whole board is wanted.
  const short = () => db.list(titipanStates, { outlet_id, left_short: true }).filter(isOfBoard);
  const wanted = status
    ? of(status.split(',') as TitipanStatus[], limit)
    : [
        ...of(OPEN_STATES),
        ...of(['collected'], CLOSED_ON_BOARD),
        ...(called_off ? of(['cancelled'], CLOSED_ON_BOARD) : []),
      ];
  // Keyed by id, since a collected order that owes money back is in two of the lists and must show
  // once.
  const all = overpaid
    ? owed
    : status
      ? wanted
      : [...new Map([...wanted, ...owed, ...short()].map((row) => [row.id, row])).values()];
  const states = all.filter((row) => !row.taken_up_as || row.owes_back);
  const rows = titipanRows(db, states, { serverUrl: settings.url, now });
  const typed = q?.trim().toLowerCase();
  const found = typed ? rows.filter((row) => isFoundBy(row, typed)) : rows;
  return limit === undefined ? found : found.slice(0, limit);
}

/**
 * Exactly four digits also match the end of a phone number; a shorter or longer number is looked
 * for in the texts only.
 */
const isFoundBy = (row: TitipanRow, typed: string): boolean =>
  [row.nota_number, row.customer_name, row.legacy_number ?? '', row.ref_label ?? ''].some((text) =>
    text.toLowerCase().includes(typed),
  ) ||
  (/^\d{4}$/.test(typed) && row.customer_phone_e164?.endsWith(typed) === true);
