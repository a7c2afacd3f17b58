import { createTurns } from '../../platform/createTurns';
import { getItemAsync, setItemAsync } from '../storage/fastStorage';
import { DEVICE_SEQ_KEY } from '../storage/keys';

/** The number that this device gave its latest sale; the next one gets the number after it. */
export const getCursor = async (): Promise<number> => Number(await getItemAsync(DEVICE_SEQ_KEY)) || 0;

export const setCursor = (sequence: number): Promise<void> => setItemAsync(DEVICE_SEQ_KEY, String(sequence));

/**
 * The server takes only rising numbers, with gaps. The cursor may be ahead of it, by the sales that wait in the
 * queue: lowering it would give their numbers away a second time. Never fails, since the server's next refusal
 * tells the number again.
 */
export async function raiseCursor(sequence: number): Promise<void> {
  try {
    if (sequence > (await getCursor())) await setCursor(sequence);
  } catch (error) {
    console.warn('device: the sale number was not kept', error);
  }
}

const inTurn = createTurns();

/** The number of a new sale. Nobody gets it again, whatever becomes of the sale. */
export const takeSequence = (): Promise<number> =>
  inTurn(async () => {
    const next = (await getCursor()) + 1;
    await raiseCursor(next);
    return next;
  });
