import type { FeedbackContext, FeedbackScreenshot } from '@meradin/wire/device/feedback';
import { appendUpload, type UploadPart } from '../http/appendUpload';
import { apiSend } from '../http/client';
import type { EntryOf } from '../outbox/queue/entry';
import { newWrite } from '../write/newWrite';
import { raceOrEnqueue } from '../write/raceOrEnqueue';
import { sendWrite } from '../write/sendWrite';

const PATIENCE_MS = 5_000;

export interface Feedback {
  /** Made when the form opens: pressed twice, it arrives once. */
  clientEventId: string;
  category: string;
  /** Somebody can't go on working. */
  isBlocking: boolean;
  message: string;
  context: FeedbackContext;
  screenshot?: UploadPart | undefined;
}

/** Sends it now or later. The words count: they go without the picture where that can't be sent. */
export async function sendFeedback(
  written: Feedback,
): Promise<{ hasArrived: boolean; isWithoutPicture: boolean }> {
  const { clientEventId, isBlocking, screenshot, ...feedback } = written;
  const severity = isBlocking ? 'blocking' : 'normal';
  const path = screenshot && (await upload(screenshot).catch(() => undefined));
  const entry: EntryOf<'feedback'> = {
    ...newWrite(clientEventId),
    kind: 'feedback',
    ...feedback,
    severity,
    screenshotPath: path,
  };
  const { kind } = await raceOrEnqueue(entry, () => sendWrite(entry), PATIENCE_MS);
  return { hasArrived: kind === 'answered', isWithoutPicture: screenshot !== undefined && !path };
}

async function upload(picture: UploadPart): Promise<string> {
  const body = new FormData();
  appendUpload(body, 'image', picture);
  return (await apiSend<FeedbackScreenshot>('POST', '/v1/feedback/screenshots', body)).screenshot_path;
}
