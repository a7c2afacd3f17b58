import { memberNoOf } from '@meradin/domain/membership/memberNo';
import type { MemberNoBlock } from '@meradin/wire/membership/memberships';
import { createTurns } from '../../platform/createTurns';
import { secureStore } from '../../platform/storage/secureStore';
import { apiSend } from '../http/client';

export interface MemberNoScope {
  tenantId: string;
  deviceId: string;
}

interface Block {
  block: string;
  /** The last number that was given. */
  seq: number;
}

const keyOf = ({ tenantId, deviceId }: MemberNoScope) => `meradin.member.no.v1.${tenantId}.${deviceId}`;

/** Two sales never take the same number. */
const inTurn = createTurns();

async function readBlock(scope: MemberNoScope): Promise<Block | null> {
  try {
    const { block, seq } = JSON.parse((await secureStore.get(keyOf(scope))) ?? '{}');
    return typeof block === 'string' && block && Number.isSafeInteger(seq) ? { block, seq } : null;
  } catch {
    return null;
  }
}

async function ask(scope: MemberNoScope): Promise<Block | null> {
  const path = `/v1/devices/${encodeURIComponent(scope.deviceId)}/member-no-blocks`;
  const given = await apiSend<MemberNoBlock>('POST', path).catch(() => null);
  if (!given?.block) return null;
  const block = { block: given.block, seq: 0 };
  await secureStore.set(keyOf(scope), JSON.stringify(block));
  return block;
}

/** Asks for the digits of this till as it starts: new members get numbers without a connection, too. */
export const ensureMemberNoBlock = (scope: MemberNoScope): Promise<string | null> =>
  inTurn(async () => ((await readBlock(scope)) ?? (await ask(scope)))?.block ?? null);

/** Null on a till that was never connected since members are on: its sales go without a number. */
export const nextTillMemberNo = (scope: MemberNoScope, prefix: string): Promise<string | null> =>
  inTurn(async () => {
    // Nobody waits for the server while they pay.
    const known = await readBlock(scope);
    if (!known) return null;
    const next = { ...known, seq: known.seq + 1 };
    await secureStore.set(keyOf(scope), JSON.stringify(next));
    return memberNoOf(prefix, next.block, next.seq);
  }).catch(() => null);
