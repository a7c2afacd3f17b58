import { getStringSync, setStringSync } from '../../api/storage/fastStorage';
import { RENTAL_SETUP_DONE_KEY } from '../../api/storage/keys';

export interface SetupDoneEntry {
  units: number;
  /** Names of the kinds, in small letters. */
  kind: string;
  /** The entertainment tax is still open. */
  pajak: boolean;
  at: string;
  dismissed: boolean;
}

interface TextStore {
  get: (key: string) => string | null;
  set: (key: string, text: string) => void;
}
const fast: TextStore = { get: getStringSync, set: setStringSync };

function readAll(store: TextStore): Record<string, SetupDoneEntry> {
  try {
    const all: unknown = JSON.parse(store.get(RENTAL_SETUP_DONE_KEY) ?? '');
    return typeof all === 'object' && all !== null && !Array.isArray(all)
      ? (all as Record<string, SetupDoneEntry>)
      : {};
  } catch {
    return {};
  }
}

function write(store: TextStore, outletId: string, entry: SetupDoneEntry): void {
  try {
    store.set(RENTAL_SETUP_DONE_KEY, JSON.stringify({ ...readAll(store), [outletId]: entry }));
  } catch {
    // Without it the board only has no reminder.
  }
}

/** Leaves word for the board that an outlet has just begun to rent, and what its owner left for later. */
export function markSetupDone(
  outletId: string,
  summary: Pick<SetupDoneEntry, 'units' | 'kind' | 'pajak'>,
  nowMs: number,
  store = fast,
): void {
  write(store, outletId, { ...summary, at: new Date(nowMs).toISOString(), dismissed: false });
}

export function readSetupDone(outletId: string, store = fast): SetupDoneEntry | null {
  const entry = readAll(store)[outletId];
  return typeof entry?.units === 'number' ? entry : null;
}

export function dismissSetupDone(outletId: string, store = fast): void {
  const entry = readAll(store)[outletId];
  if (entry) write(store, outletId, { ...entry, dismissed: true });
}

export const laterItems = (
  { pajak }: Pick<SetupDoneEntry, 'pajak'>,
  isAlarmTested: boolean,
): ('pajak' | 'alarm')[] => [
  ...(pajak ? (['pajak'] as const) : []),
  ...(isAlarmTested ? [] : (['alarm'] as const)),
];
