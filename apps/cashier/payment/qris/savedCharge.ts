import type { QrisCharge } from '@meradin/wire/payment/qris';
import { deleteSync, getStringSync, setStringSync } from '../../api/storage/fastStorage';
import { QRIS_CHARGE_INDEX_KEY, QRIS_CHARGE_PREFIX } from '../../api/storage/keys';

const KEPT = 200;
const VALID_MS = 24 * 60 * 60 * 1000;

/** The code that a bill was given, so that opening the bill again shows the same one. */
export interface QrisChargeFile extends QrisCharge {
  order_id: string;
  amount: number;
  /** The guest has paid, and the bill is still to be closed with it. */
  awaitingClose: boolean;
  /** It was ended without hearing whether the guest has paid it: nobody is shown it again, but money may name it. */
  isUnheard?: boolean;
  /** In milliseconds. */
  savedAt: number;
}

/** The till had to leave it without hearing whether the guest has paid it. */
export interface UnheardCode {
  id: string;
  amount: number;
}
export const unheardOf = ({
  payment_id: id,
  amount,
}: Pick<QrisChargeFile, 'payment_id' | 'amount'>): UnheardCode => ({
  id,
  amount,
});

export function saveQrisCharge(
  orderId: string,
  charge: Omit<QrisChargeFile, 'order_id' | 'savedAt'> & { savedAt?: number },
): void {
  quietly(() => {
    setStringSync(
      QRIS_CHARGE_PREFIX + orderId,
      JSON.stringify({ v: 1, order_id: orderId, savedAt: Date.now(), ...charge }),
    );
    if (!index().includes(orderId)) keepIndex([...index(), orderId]);
  });
}

export function loadQrisCharge(orderId: string): QrisChargeFile | null {
  const kept = quietly(() => JSON.parse(getStringSync(QRIS_CHARGE_PREFIX + orderId) ?? 'null'));
  if (kept?.v !== 1) return null;
  if (!(Date.now() - kept.savedAt <= VALID_MS)) {
    clearQrisCharge(orderId);
    return null;
  }
  if (!kept.payment_id && kept.awaitingClose !== true) return null;
  const { v: _version, ...charge } = kept;
  return {
    ...charge,
    payment_id: kept.payment_id ?? '',
    order_id: kept.order_id ?? orderId,
    amount: typeof kept.amount === 'number' ? kept.amount : 0,
    awaitingClose: kept.awaitingClose === true,
  };
}

export function clearQrisCharge(orderId: string): void {
  quietly(() => {
    deleteSync(QRIS_CHARGE_PREFIX + orderId);
    keepIndex(index().filter((id) => id !== orderId));
  });
}

export function clearAllQrisCharges(): void {
  for (const id of index()) quietly(() => deleteSync(QRIS_CHARGE_PREFIX + id));
  quietly(() => keepIndex([]));
}

const index = (): string[] => quietly(() => JSON.parse(getStringSync(QRIS_CHARGE_INDEX_KEY) ?? '[]')) ?? [];

function keepIndex(ids: readonly string[]): void {
  for (const id of ids.slice(0, -KEPT)) deleteSync(QRIS_CHARGE_PREFIX + id);
  if (ids.length === 0) deleteSync(QRIS_CHARGE_INDEX_KEY);
  else setStringSync(QRIS_CHARGE_INDEX_KEY, JSON.stringify(ids.slice(-KEPT)));
}

/** The server knows every charge as well: a full disk may not stand between a guest and the payment. */
function quietly<Result>(work: () => Result): Result | null {
  try {
    return work();
  } catch {
    return null;
  }
}
