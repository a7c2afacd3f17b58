import type { IdentifierKind } from '@meradin/wire/session/identifiers';
import type { Channel } from '@meradin/wire/session/otp';
import { accounts, type UserRow } from './identity.ts';
import type { Sender } from './sender.ts';
import type { Store } from './store/store.ts';
import type { RowOf } from './store/table.ts';

type AccountRow = RowOf<typeof accounts>;

/** By which way a number or an address is reached. */
export const CHANNELS: Record<IdentifierKind, Channel> = { phone: 'whatsapp', email: 'email' };

/**
 * Only typed, or proven by a code that whoever runs the server had read in the inbox. It may open the account, but might be a
 * stranger's: nobody writes there before a code has really arrived. That takes a way there, so until then nobody is asked.
 */
export const isDoubtful = (
  { unreached }: AccountRow,
  kind: IdentifierKind,
  { ways, keeps }: Sender,
): boolean => !keeps && ways.includes(CHANNELS[kind]) && unreached?.includes(kind) === true;

/** Where somebody of a business surely reads what it writes to them. */
export interface Reach {
  phone: string | null;
  email: string | null;
}

export function reachBy(
  { server }: Store,
  sender: Sender,
  { account_id, phone_e164, email }: UserRow,
): Reach {
  const account = account_id ? server.find(accounts, account_id) : undefined;
  const isSure = (kind: IdentifierKind) =>
    sender.ways.includes(CHANNELS[kind]) && !(account && isDoubtful(account, kind, sender));
  return { phone: isSure('phone') ? phone_e164 : null, email: isSure('email') ? email : null };
}
