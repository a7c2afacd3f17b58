/*
 * Changes, archives and unarchives people of the staff with direct requests, and has the list of
 * staff read again once the server has accepted one.
 */
import type { User, UserChange } from '@meradin/wire/team/users';
import { apiSend } from '../http/client';
import type { WriteMethod } from '../http/request';
import { type Leaving, leavingWith } from './leavingWith';
import { listStaff } from './staff';

async function write(
  method: WriteMethod,
  id: string,
  action: string,
  body?: object,
  managerToken?: string,
): Promise<void> {
  await apiSend<User>(method, `/v1/users/${encodeURIComponent(id)}${action}`, body, {
    approval: managerToken,
  });
}

/** Gates and approvals offer people from the list that the device keeps. */
async function andListAgain(written: Promise<void>): Promise<void> {
  await written;
  // Neither awaited nor allowed to fail: the write has succeeded by now, and a list that can't be
  // read must not make it look refused.
  listStaff({ revalidate: true }).catch(() => undefined);
}

export const patchStaff = (id: string, change: UserChange) => andListAgain(write('PATCH', id, '', change));
export const archiveStaff = (id: string, leaving: Leaving) =>
  andListAgain(write('POST', id, `/archive${leavingWith(leaving)}`));
export const unarchiveStaff = (id: string) => andListAgain(write('POST', id, '/unarchive'));
