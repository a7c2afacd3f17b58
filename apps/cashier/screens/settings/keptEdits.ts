/*
 * Keeps unsaved edits of settings pages in a store for the current outlet and staff member.
 * `keptEdits` opens that store before it reads; `keepEdits` writes to whichever was opened last,
 * so reading has to come first.
 */
import { getPairing } from '../../api/device/pairing';
import { SETTINGS_EDITS_PREFIX } from '../../api/storage/keys';
import { getStaffSession } from '../../session/staffSession';
import { createKeptStore } from '../../stock/keptStore';

type Edits = Readonly<Record<string, object>>;

/** By the page's fields: whoever looks up a tax number elsewhere may find the till started anew. */
const kept = createKeptStore<Edits>(
  SETTINGS_EDITS_PREFIX,
  {},
  {
    write: (edits) => (Object.keys(edits).length > 0 ? edits : null),
    read: (edits: Edits) => edits,
  },
);

/**
 * The sorted field names are the key, so two pages need different sets of fields.
 */
const pageOf = (saved: object) => Object.keys(saved).sort().join();

export function keptEdits<T extends object>(saved: T): Partial<T> {
  kept.openFor([getPairing()?.outletId, getStaffSession()?.staffId].join('.'));
  return (kept.get()[pageOf(saved)] as Partial<T> | undefined) ?? {};
}

export function keepEdits<T extends object>(saved: T, edits: Partial<T>): void {
  const { [pageOf(saved)]: known, ...others } = kept.get();
  // Empty edits remove the page's entry, and nothing is written if there was none.
  if (Object.keys(edits).length > 0) kept.set({ ...others, [pageOf(saved)]: edits });
  else if (known) kept.set(others);
}
