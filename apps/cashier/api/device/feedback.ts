import type { FeedbackContext, NewFeedback } from '@meradin/wire/device/feedback';
import { apiSend } from '../http/client';
import { newWrite } from '../write/newWrite';
import { raceOrEnqueue } from '../write/raceOrEnqueue';

const PATIENCE_MS = 5_000;

export interface Feedback {
  /** Made when the form opens: pressed twice, it arrives once. */
  clientEventId: string;
  category: string;
  /** Somebody can't go on working. */
  isBlocking: boolean;
  message: string;
  context: FeedbackContext;
}

/** Answers whether it has arrived; otherwise it is sent later. */
export async function sendFeedback({ clientEventId, isBlocking, ...feedback }: Feedback): Promise<boolean> {
  const severity = isBlocking ? 'blocking' : 'normal';
  const body: NewFeedback = { ...feedback, severity, client_event_id: clientEventId };
  const { kind } = await raceOrEnqueue(
    { ...newWrite(clientEventId), kind: 'feedback', ...feedback, severity },
    () => apiSend<unknown>('POST', '/v1/feedback', body),
    PATIENCE_MS,
  );
  return kind === 'answered';
}
