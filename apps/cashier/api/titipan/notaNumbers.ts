import { createTurns } from '../../platform/createTurns';
import { ApiError } from '../http/apiError';
import { getStringSync, setStringSync } from '../storage/fastStorage';
import { NOTA_NUMBERS_PREFIX } from '../storage/keys';
import { recordsFloor } from './notaRecords';
import { assignNotaLetter } from './titipan';

/** Whose numbers they are: each till of an outlet counts by itself. */
export interface NotaScope {
  tenantId: string;
  outletId: string;
  deviceId: string;
}

export interface Nota {
  letter: string;
  seq: number;
}

/** The letter of this till and the highest number that it has given. */
const keyOf = ({ tenantId, outletId, deviceId }: NotaScope) =>
  `${NOTA_NUMBERS_PREFIX}${tenantId}.${outletId}.${deviceId}`;

function known(scope: NotaScope): Nota | null {
  try {
    const { letter, seq }: Partial<Nota> = JSON.parse(getStringSync(keyOf(scope)) ?? '{}');
    return letter && Number.isInteger(seq) ? { letter, seq: seq! } : null;
  } catch {
    return null;
  }
}

const keep = (scope: NotaScope, nota: Nota) => setStringSync(keyOf(scope), JSON.stringify(nota));

const inTurn = createTurns();

/** Asks for the letter while the server can be asked, so that numbers can be given without it. */
export const primeNotaLetter = (scope: NotaScope): Promise<Nota> =>
  inTurn(async () => {
    const before = known(scope);
    if (before) return before;
    const { letter, last_seq } = await assignNotaLetter(scope.deviceId);
    const now = { letter, seq: last_seq };
    keep(scope, now);
    return now;
  });

/** Above every number that this till has given or deleted, and above `extraFloor`, where the board knows a higher one. */
export async function nextNota(
  scope: NotaScope,
  { extraFloor = () => 0 }: { extraFloor?: (letter: string) => number } = {},
): Promise<Nota> {
  if (!known(scope)) await primeNotaLetter(scope).catch(() => undefined);
  const letter = known(scope)?.letter;
  const deleted = letter ? await recordsFloor(scope, letter) : 0;
  // Read again: somebody else may have drawn one meanwhile.
  const last = known(scope);
  if (!last) throw new ApiError('nota: this till has no letter yet', 422, { error: 'titipan_no_letter' });
  const nota = { letter: last.letter, seq: Math.max(last.seq, deleted, extraFloor(last.letter)) + 1 };
  keep(scope, nota);
  return nota;
}

/** It is in use after all, such as when somebody takes back that they cleared the order. */
export function holdNota(scope: NotaScope, { letter, seq }: Nota): void {
  const last = known(scope);
  if (last?.letter === letter && last.seq < seq) keep(scope, { letter, seq });
}

/** Nothing was taken in under it: the next customer gets it, so that no number is missing on the shelf. */
export function giveNotaBack(scope: NotaScope, { letter, seq }: Nota): void {
  const last = known(scope);
  if (last?.letter === letter && last.seq === seq) keep(scope, { letter, seq: seq - 1 });
}
