import type { RentalConfig, RentalConfigOp, RentalKelas } from '@meradin/domain/rental/config';
import { isApiErrorLike } from '../../api/http/errors';
import {
  peekCachedRentalConfig,
  peekRentalUnit,
  postRentalConfigBatch,
  reloadRentalConfig,
  saveCachedRentalConfig,
} from '../../api/rental/rentalConfig';
import { announceRentalConfigChange } from '../../api/rental/rentalConfigChange';
import { getActiveTenant } from '../../api/storage/activeTenant';
import { newClientEventId } from '../../api/write/clientEventId';
import { createStore, useStore } from '../../platform/createStore';
import {
  type ConfigDraft,
  type DraftTable,
  draftOps,
  draftTables,
  isEmptyDraft,
  NO_CHANGES,
  rebased,
  unsentOf,
  withKelas,
  withOps,
} from './configDraft';
import { pageOfOp } from './pageOfOp';
import { openRentalPage } from './settingsPage';

interface Editing {
  draft: ConfigDraft;
  /** The drafts before each edit, the last one last; `about` is the class that was changed, `entry` the field typed into. */
  past: readonly { draft: ConfigDraft; about: string; entry?: object | undefined }[];
  /** What the draft changes. */
  base: RentalConfig | null;
  saving: boolean;
  /** Why the last save was refused. */
  failure: unknown;
  /** How often edits were saved or thrown away. */
  ended: number;
  tenant: string | null;
}

const NOTHING: Editing = {
  draft: NO_CHANGES,
  past: [],
  base: null,
  saving: false,
  failure: null,
  ended: 0,
  tenant: null,
};

/** The rental settings that are being edited. They outlive their pages, but not the business. */
const editing = createStore<Editing>(NOTHING, 'form');
/** Whoever left the till meanwhile finds their edits as they were when they were sent. */
let isSending = false;
function present(): Editing {
  const now = editing.get();
  if (now.tenant !== getActiveTenant()) return NOTHING;
  return now.saving && !isSending ? { ...now, saving: false } : now;
}
export function useRentalEditing(): Editing {
  useStore(editing);
  return present();
}

const MOST_STEPS = 50;

const edit = (draft: ConfigDraft, about = '', entry?: object) =>
  editing.set({
    ...present(),
    draft,
    past: [...present().past, { draft: present().draft, about, entry }].slice(-MOST_STEPS),
    base: present().base ?? peekCachedRentalConfig() ?? null,
    failure: null,
    tenant: getActiveTenant(),
  });

/** Lays what is edited over a configuration that somebody else has changed. */
export function rebaseEdits(config: RentalConfig): void {
  const { draft, past, base } = present();
  if (!base || base === config) return;
  editing.set({
    ...present(),
    draft: rebased(draft, base, config),
    past: past.map((step) => ({ ...step, draft: rebased(step.draft, base, config) })),
    base: config,
  });
}

export const putOps = (...ops: RentalConfigOp[]) =>
  edit(withOps(present().draft, ops, present().base ?? peekCachedRentalConfig()));

/** False when the prices that follow from it make no sense. */
export function putKelas(kelas: RentalKelas, base = peekCachedRentalConfig(), entry?: object): boolean {
  const draft = base && withKelas(base, present().draft, kelas);
  if (draft) edit(draft, kelas.id, entry);
  return Boolean(draft);
}

/** What is typed into one field, key by key, is one edit: the last counts. Null takes it back. */
export function typeKelas(entry: object, kelas: RentalKelas | null): void {
  if (present().past.at(-1)?.entry === entry) undoRentalEdit();
  if (kelas) putKelas(kelas, undefined, entry);
}

/** Takes back the last edit. */
export function undoRentalEdit(): void {
  const { past, saving } = present();
  const last = past.at(-1);
  if (last && !saving) {
    editing.set({ ...present(), draft: last.draft, past: past.slice(0, -1), failure: null });
  }
}

/** A unit that is new or has another name, or a table that becomes one. */
export function putTable(table: DraftTable): void {
  const { draft } = present();
  edit({ ...draft, tables: new Map([...draft.tables, [table.id, table]]) });
}

/** Takes a unit out of rental; one that was never saved is gone. */
export function removeUnit(table_id: string): void {
  const { draft } = present();
  if (peekRentalUnit(table_id)) {
    putOps({ op: 'unit.put', data: { table_id, kelas_id: null } });
    return;
  }
  const without = <T>(all: ReadonlyMap<string, T>, key: string) =>
    new Map([...all].filter(([each]) => each !== key));
  edit({ ops: without(draft.ops, `unit:${table_id}`), tables: without(draft.tables, table_id) });
}

export const discardRentalEdits = () =>
  editing.set({ ...NOTHING, ended: present().ended + 1, tenant: getActiveTenant() });

/** Whose answer may have been lost: the same content is sent under the same id again, and any other under a new one. */
let lastSent = { text: '', id: '' };

/** Saves everything or nothing; true when there is nothing left to save of what was there. */
export async function saveRentalEdits(): Promise<boolean> {
  if (isSending) return false;
  if (isEmptyDraft(present().draft)) return true;
  isSending = true;
  editing.set({ ...present(), saving: true, failure: null, ended: present().ended + 1 });
  let sent: RentalConfigOp[] = [];
  try {
    // Somebody else may have changed another field of the same record since.
    await reloadRentalConfig();
    rebaseEdits(peekCachedRentalConfig()!);
    const { draft } = present();
    if (isEmptyDraft(draft)) {
      editing.set({ ...present(), saving: false });
      return true;
    }
    const body = { tables: draftTables(draft), ops: draftOps(draft) };
    sent = body.ops;
    const text = JSON.stringify(body);
    if (text !== lastSent.text) lastSent = { text, id: newClientEventId() };
    const { config } = await postRentalConfigBatch({ client_event_id: lastSent.id, ...body });
    lastSent = { text: '', id: '' };
    await saveCachedRentalConfig(config as RentalConfig).catch(() => {});
    editing.set((now) => ({ ...now, draft: unsentOf(now.draft, draft), past: [], saving: false }));
    rebaseEdits(config as RentalConfig);
    announceRentalConfigChange();
    return true;
  } catch (failure) {
    editing.set((now) => ({ ...now, failure, saving: false }));
    const blamed = isApiErrorLike(failure) && (failure.body as { op_index?: number } | null)?.op_index;
    const op = typeof blamed === 'number' ? sent[blamed] : undefined;
    if (op) openRentalPage(pageOfOp(op));
    return false;
  } finally {
    isSending = false;
  }
}
