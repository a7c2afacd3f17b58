import { getPairedDeviceId } from '../../api/http/pairedDevice';
import { resolveOrderId } from '../../api/outbox/ids/serverIds';
import { getCachedActiveShift } from '../../api/shift/shifts';
import { getStringSync, setStringSync } from '../../api/storage/fastStorage';
import { ALL_AREAS } from '../areas/areaKeys';

/** What this device remembers of each outlet's board. */
const keyOf = (what: 'boardArea' | 'boardKind' | 'boardOrder' | 'boardView', outletId: string) =>
  `meradin.cashier.${what}.v1.${outletId}`;

function read(key: string): string | null {
  try {
    return getStringSync(key);
  } catch {
    return null;
  }
}

function keep(key: string, text: string): void {
  try {
    setStringSync(key, text);
  } catch (error) {
    console.warn('tables: a choice is remembered only until the next start', error);
  }
}

/** The area whose tables this device has shown last. */
export const loadAreaTab = (outletId: string): string => read(keyOf('boardArea', outletId)) || ALL_AREAS;
export const saveAreaTab = (outletId: string, area: string) => keep(keyOf('boardArea', outletId), area);

export const BOARD_VIEWS = ['kompak', 'lega', 'peta'] as const;
export type BoardView = (typeof BOARD_VIEWS)[number];

export const loadBoardView = (outletId: string): BoardView => {
  const stored = read(keyOf('boardView', outletId));
  return BOARD_VIEWS.find((view) => view === stored) ?? 'kompak';
};
export const saveBoardView = (outletId: string, view: BoardView) => keep(keyOf('boardView', outletId), view);

/** "busy" has the tables with guests in front, "plan" leaves each in its place. */
export type BoardOrder = 'busy' | 'plan';

export const loadBoardOrder = (outletId: string): BoardOrder =>
  read(keyOf('boardOrder', outletId)) === 'plan' ? 'plan' : 'busy';
export const saveBoardOrder = (outletId: string, order: BoardOrder) =>
  keep(keyOf('boardOrder', outletId), order);

const shiftNow = () => resolveOrderId(getCachedActiveShift(getPairedDeviceId() ?? '')?.id ?? '');

/** Of which kind the places are that a hall's board shows: null for all of them, as at the start of each shift. */
export function loadBoardKind(outletId: string): string | null {
  const [shift, kind] = read(keyOf('boardKind', outletId))?.split('\n') ?? [];
  return kind && resolveOrderId(shift ?? '') === shiftNow() ? kind : null;
}
export const saveBoardKind = (outletId: string, kind: string) =>
  keep(keyOf('boardKind', outletId), `${shiftNow()}\n${kind}`);
