import type { RentalConfig, RentalConfigOp, RentalKelas } from '@meradin/domain/rental/config';
import type { RentalTable } from '@meradin/wire/rental/rentalConfig';
import {
  peekCachedRentalConfig,
  postRentalConfigBatch,
  saveCachedRentalConfig,
} from '../../api/rental/rentalConfig';
import { announceRentalConfigChange } from '../../api/rental/rentalConfigChange';
import { getActiveTenant } from '../../api/storage/activeTenant';
import { newClientEventId } from '../../api/write/clientEventId';
import { createStore, useStore } from '../../platform/createStore';
import {
  type ConfigDraft,
  draftOps,
  isEmptyDraft,
  NO_CHANGES,
  unsentOf,
  withKelas,
  withOps,
} from './configDraft';

interface Editing {
  draft: ConfigDraft;
  saving: boolean;
  /** Why the last save was refused. */
  failure: unknown;
  tenant: string | null;
}

const NOTHING: Editing = { draft: NO_CHANGES, saving: false, failure: null, tenant: null };

/** The rental settings that are being edited. They outlive their pages, but not the business. */
const editing = createStore<Editing>(NOTHING);
const present = () => (editing.get().tenant === getActiveTenant() ? editing.get() : NOTHING);
export function useRentalEditing(): Editing {
  useStore(editing);
  return present();
}

const edit = (draft: ConfigDraft) =>
  editing.set({ ...present(), draft, failure: null, tenant: getActiveTenant() });

export const putOps = (...ops: RentalConfigOp[]) => edit(withOps(present().draft, ops));

/** False when the prices that follow from it make no sense. */
export function putKelas(kelas: RentalKelas, base = peekCachedRentalConfig()): boolean {
  const draft = base && withKelas(base, present().draft, kelas);
  if (draft) edit(draft);
  return Boolean(draft);
}

/** A unit that is new or has another name. */
export function putTable(table: RentalTable): void {
  const { draft } = present();
  edit({ ...draft, tables: new Map([...draft.tables, [table.id, table]]) });
}

/** Takes a unit out of rental; one that was never saved is gone. */
export function removeUnit(table_id: string): void {
  const { draft } = present();
  if (peekCachedRentalConfig()?.units.some((unit) => unit.table_id === table_id)) {
    putOps({ op: 'unit.put', data: { table_id, kelas_id: null } });
    return;
  }
  const without = <T>(all: ReadonlyMap<string, T>, key: string) =>
    new Map([...all].filter(([each]) => each !== key));
  edit({ ops: without(draft.ops, `unit:${table_id}`), tables: without(draft.tables, table_id) });
}

export const discardRentalEdits = () => editing.set(NOTHING);

/** Whose answer may have been lost: the same content is sent under the same id again, and any other under a new one. */
let lastSent = { text: '', id: '' };

/** Saves everything or nothing; true when there is nothing left to save of what was there. */
export async function saveRentalEdits(): Promise<boolean> {
  const { draft, saving } = present();
  if (saving) return false;
  if (isEmptyDraft(draft)) return true;
  const body = { tables: [...draft.tables.values()], ops: draftOps(draft) };
  const text = JSON.stringify(body);
  if (text !== lastSent.text) lastSent = { text, id: newClientEventId() };
  editing.set({ ...present(), saving: true, failure: null });
  try {
    const { config } = await postRentalConfigBatch({ client_event_id: lastSent.id, ...body });
    lastSent = { text: '', id: '' };
    await saveCachedRentalConfig(config as RentalConfig).catch(() => {});
    editing.set((now) => ({ ...now, draft: unsentOf(now.draft, draft), saving: false }));
    announceRentalConfigChange();
    return true;
  } catch (failure) {
    editing.set((now) => ({ ...now, failure, saving: false }));
    return false;
  }
}
