import { readNota } from '@meradin/domain/titipan/notaNumber';
import { createTurns } from '../../platform/createTurns';
import { secureStore } from '../../platform/storage/secureStore';
import { DISMISSED_NOTAS_PREFIX, NOTA_RECORDS_PREFIX } from '../storage/keys';

/** Of a nota that a customer holds although the order or its money took another way. */
export type NotaRecord = {
  notaNumber: string;
  /** ISO time. */
  at: string;
  /** Of the write that brought the money. */
  eventId?: string;
} & (
  | {
      kind: 'handed_back';
      amountMinor: number;
      method: 'cash' | 'transfer';
      reference?: string;
      approverUserId: string;
      /** Of the write that brought the money. */
      eventId?: string;
    }
  /** It was deleted before the server knew of it. */
  | { kind: 'deleted' }
);

export interface RecordScope {
  tenantId: string;
  outletId: string;
}

const MAX_NOTA_RECORDS = 100;
const MAX_DISMISSED = 200;

const keyOf = (prefix: string, { tenantId, outletId }: RecordScope) => `${prefix}${tenantId}.${outletId}`;
const inTurn = createTurns();

async function read<T>(key: string): Promise<T[]> {
  try {
    const list: unknown = JSON.parse((await secureStore.get(key)) ?? '[]');
    return Array.isArray(list) ? list : [];
  } catch {
    return [];
  }
}

export const listNotaRecords = (scope: RecordScope): Promise<NotaRecord[]> =>
  read(keyOf(NOTA_RECORDS_PREFIX, scope));

export const recordNota = (scope: RecordScope, record: NotaRecord): Promise<void> =>
  inTurn(async () => {
    const known = await listNotaRecords(scope);
    // Its money has gone back once, however often somebody presses.
    if (record.eventId && known.some(({ eventId }) => eventId === record.eventId)) return;
    const records = pruned([...known, record]);
    await secureStore.set(keyOf(NOTA_RECORDS_PREFIX, scope), JSON.stringify(records));
  });

/** The newest, and of each letter the highest number, below which no till may begin again. */
export function pruned(records: readonly NotaRecord[]): readonly NotaRecord[] {
  if (records.length <= MAX_NOTA_RECORDS) return records;
  const tops = new Map<string, { record: NotaRecord; seq: number }>();
  for (const record of records) {
    const nota = readNota(record.notaNumber);
    if (nota && nota.seq > (tops.get(nota.letter)?.seq ?? 0))
      tops.set(nota.letter, { record, seq: nota.seq });
  }
  const highest = new Set([...tops.values()].map((top) => top.record));
  return records.filter((record, at) => at >= records.length - MAX_NOTA_RECORDS || highest.has(record));
}

/** The highest number under a letter that somebody may hold on paper and no server knows. */
export async function recordsFloor(scope: RecordScope, letter: string): Promise<number> {
  const notas = (await listNotaRecords(scope)).map(({ notaNumber }) => readNota(notaNumber));
  return Math.max(0, ...notas.map((nota) => (nota?.letter === letter ? nota.seq : 0)));
}

/** Numbers that stand twice, and of which somebody has said that it doesn't matter. */
export const dismissedDuplicates = async (scope: RecordScope): Promise<ReadonlySet<string>> =>
  new Set(await read<string>(keyOf(DISMISSED_NOTAS_PREFIX, scope)));

export const dismissDuplicate = (scope: RecordScope, orderId: string): Promise<void> =>
  inTurn(async () => {
    const ids = await read<string>(keyOf(DISMISSED_NOTAS_PREFIX, scope));
    if (ids.includes(orderId)) return;
    const kept = [...ids, orderId].slice(-MAX_DISMISSED);
    await secureStore.set(keyOf(DISMISSED_NOTAS_PREFIX, scope), JSON.stringify(kept));
  });
