import { tellNumberOnPaper } from '../kitchen/kitchenPrints';
import { raceWithTimeout } from '../write/acknowledgement';
import type { QueuedWrite } from '../write/raceOrEnqueue';
import { subscribeTakenWrites } from '../write/takenWrites';
import { papersWaiting } from './ownNumber';

/** So long paper waits for the server's number before it goes out with the till's own. */
const NUMBER_GRACE_MS = 1_500;

interface Paper {
  own?: string;
  isTaken?: boolean;
  /** By which the kitchen calls its guest, once the server has heard of the paper. */
  called?: Promise<string | undefined>;
}

const REMEMBERED = 100;

/** By writes whose first request has gone out, which names no number: the server may have taken that one. */
const papers = new Map<string, Paper>();

/** The answer that numbers the paper, if it comes in time. Null where the till's own number goes on it. */
export async function answerForPaper<T>(
  clientEventId: string,
  own: string | undefined,
  { why, late }: QueuedWrite<T>,
): Promise<T | null> {
  // Without a connection the queue brings the order, and the number with it.
  if (why === 'offline') return null;
  const paper: Paper = {};
  papers.set(clientEventId, paper);
  if (papers.size > REMEMBERED) papers.delete(papers.keys().next().value!);
  papersWaiting.add(clientEventId);
  const race = late && (await raceWithTimeout(late, NUMBER_GRACE_MS).catch(() => null));
  papersWaiting.delete(clientEventId);
  if (race?.kind === 'settled') return race.result;
  paper.own = own;
  tell(clientEventId, paper);
  return null;
}

/** By which the kitchen calls whoever has a paper with the till's own number. */
export const calledOnPaper = async (clientEventId: string): Promise<string | undefined> =>
  papers.get(clientEventId)?.called;

subscribeTakenWrites(({ clientEventId }) => {
  const paper = papers.get(clientEventId);
  if (!paper) return;
  paper.isTaken = true;
  tell(clientEventId, paper);
});

function tell(clientEventId: string, paper: Paper): void {
  const { own, isTaken } = paper;
  if (!own || !isTaken) return;
  paper.called ??= tellNumberOnPaper(clientEventId, own).catch((error) => {
    console.warn('bills: the kitchen calls another number than the paper', error);
    return undefined;
  });
}
