import type { Role } from '@meradin/wire/team/users';
import { createStaff } from '../../api/team/createStaff';
import { newClientEventId } from '../../api/write/clientEventId';
import { createStore, useStore } from '../../platform/createStore';
import { randomPin } from '../../team/newPerson';

/** Somebody who will work the till. */
export interface TeamRow {
  /** Made with the row: sent again, it makes nobody twice. */
  id: string;
  name: string;
  role: Role;
  pin: string;
  isAdded?: boolean;
}

/** In memory only: a PIN is written down nowhere but with the person who gets it. */
const rows = createStore<readonly TeamRow[]>([]);
export const useTeamRows = () => useStore(rows);
export const forgetTeam = () => rows.set([]);

export const addTeamRow = (name: string, role: Role) =>
  rows.set((all) => [...all, { id: newClientEventId(), name: name.trim(), role, pin: randomPin() }]);
export const removeTeamRow = (id: string) => rows.set((all) => all.filter((row) => row.id !== id));

/** Makes those who aren't there yet. The first refusal is thrown; who was made before it stays made. */
export async function saveTeam(outletId: string): Promise<void> {
  for (const { id, name, role, pin, isAdded } of rows.get()) {
    if (isAdded) continue;
    await createStaff({ displayName: name, role, pin, outletIds: [outletId], clientEventId: id });
    rows.set((all) => all.map((row) => (row.id === id ? { ...row, isAdded: true } : row)));
  }
}
