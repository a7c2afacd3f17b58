import type { NewFeedback } from '@meradin/wire/device/feedback';
import { sendEntry } from '../drainRequest';
import type { DrainStep } from '../step';
import { knownIsDone, settled } from './settled';

export const drainFeedback: DrainStep<'feedback'> = (entry) => {
  const body = {
    category: entry.category,
    severity: entry.severity,
    message: entry.message,
    context: entry.context,
    client_event_id: entry.clientEventId,
    screenshot_path: entry.screenshotPath || undefined,
  } satisfies NewFeedback;
  return settled(sendEntry(entry, 'POST', '/v1/feedback', body), knownIsDone);
};
